#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "records/Invitation.h"
#include "shell/waiting/Loading.h"

/// Opens the room that an invite link leads to.
class DeepLinks : public Object {
public:
    DeepLinks() { provide<DeepLinks>(*this); }

    /// Handles an invite link that the player has opened, and ignores all other links. A short link waits
    /// until the server is connected.
    void open(const std::string& link);

    /// True if the player has opened an invite link, but the game hasn't handled it yet.
    bool hasPendingLink() const { return dynamicLinkResponse || !pendingShortPath.empty(); }
    /// An invitation that the player opened before the home screen was ready. The home screen joins its room,
    /// and clears this field.
    std::optional<Invitation> dynamicLinkResponse;
    /// The home screen's loading indicator, shown while the player joins a room.
    Ref<Loading> loading;

private:
    void requestLongLink();
    void OnDynamicLink(const std::string& link);

    std::string pendingShortPath; ///< the short link that the server still has to resolve
    Subscription connectionListener;
};

inline DeepLinks& deepLinks() { return *find<DeepLinks>(); }

#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "records/Invitation.h"
#include "shell/waiting/Loading.h"

/// Opens the room that an invite link leads to.
class DeepLinks : public Object {
public:
    DeepLinks() { provide<DeepLinks>(*this); }

    /// Handles a link that the player has opened, long or short. Can be called at any time, even between two
    /// frames. A short link waits for a connection to the server. A link that isn't an invitation is ignored.
    void open(const std::string& link);

    /// True if a link waits until the game can follow it, or until the server has resolved it.
    bool isWaiting() const { return dynamicLinkResponse || !shortPath.empty(); }
    /// The latest invitation that arrived before the game could follow it. The home screen passes it to
    /// `onDynamicLinkProcessing`, and clears this field.
    std::optional<Invitation> dynamicLinkResponse;
    /// The home screen's loading indicator, shown while the player joins a room.
    Ref<Loading> loading;

private:
    void askForLongLink();
    void OnDynamicLink(const std::string& link);

    std::string shortPath; ///< the short link that the server still has to resolve
    Listening connection;
};

/// Returns the instance of the running app.
inline DeepLinks& deepLinks() { return *find<DeepLinks>(); }

#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "records/Invitation.h"
#include "shell/waiting/Loading.h"

/// Takes the player into the room that a link has invited him to.
class DeepLinks : public Object {
public:
    DeepLinks() { provide<DeepLinks>(*this); }

    /// The player has opened a link, long or short; from outside the game's frame too. A short one waits for
    /// a line to the server. What is no invitation is dropped.
    void open(const std::string& link);

    /// One has yet to be followed, or to be explained by the server.
    bool isWaiting() const { return dynamicLinkResponse || !shortPath.empty(); }
    /// The latest one that came before anybody could take it. The home screen hands it to
    /// `onDynamicLinkProcessing`, and clears it.
    std::optional<Invitation> dynamicLinkResponse;
    /// The home screen's, for the wait of a join.
    Ref<Loading> loading;

private:
    void askForLongLink();
    void OnDynamicLink(const std::string& link);

    std::string shortPath; ///< of the link that the server has yet to explain
    Listening connection;
};

/// Those of the running game.
inline DeepLinks& deepLinks() { return *find<DeepLinks>(); }

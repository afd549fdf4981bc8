#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"
#include "records/Invitation.h"
#include "records/PushMessage.h"
#include "shell/waiting/Loading.h"

#include <deque>

class ChallengePopup;

/// Leads the player to what they have opened outside the game. An invite link or the notification of a
/// challenge leads to a friend's room, and news about a friend to the friends' page.
///
/// A link or message waits here until the game is connected and signed in, and no online match is running.
/// `DeepLinks` deletes the link or message when the player has arrived, or knows why they can't.
class DeepLinks : public Object {
public:
    DeepLinks() { provide<DeepLinks>(*this); }

    /// Opens an invite link, and ignores all other links. A later link replaces one that is still waiting.
    void open(const std::string& link);
    /// Opens a friend's message, as if the player had tapped its notification. News about a friend replaces
    /// earlier news, and waits for the home screen.
    void open(const PushMessage& message);
    /// Removes all messages. Must be called when another account signs in, because they were sent to the
    /// previous one.
    void removeMessages();

    /// True if something that the player has opened is still waiting.
    bool hasPendingLink() const {
        return !pendingShortPath.empty() || invitation || !challenges.empty() || friendsNews;
    }
    /// Calls `done` as soon as nothing is waiting, unless an invitation leads the player away.
    void whenHandled(Reply<> done) { onHandled = std::move(done); }
    /// The home screen's loading indicator, shown while the player joins a room.
    Ref<Loading> loading;

private:
    void requestLongLink();
    void OnDynamicLink(const std::string& link);

    void frame() override;
    void joinLinkedRoom();
    void openChallenge(const PushMessage& challenge);
    void offerChallenge(const PushMessage& challenge, int betId);
    void removeFirstChallenge();

    std::string pendingShortPath; ///< the short link that the server still has to resolve
    Subscription connectionListener;
    std::optional<Invitation> invitation; ///< from the last invite link
    std::optional<PushMessage> friendsNews;
    std::deque<PushMessage> challenges;
    /// The room of the first challenge. Empty until the server has sent the room.
    std::optional<Snapshot> challengedRoom;
    Subscription roomListener;
    Ref<ChallengePopup> question; ///< asks whether to accept the first of `challenges`
    std::optional<int> busyScene; ///< number of a scene in which no link is opened, such as that of a match
    /// True until the player knows that an opened link must wait for a connection.
    bool isOfflineToastDue = false;
    Reply<> onHandled;
};

inline DeepLinks& deepLinks() { return *find<DeepLinks>(); }

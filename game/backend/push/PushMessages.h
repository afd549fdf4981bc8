#pragma once

#include "backend/push/PushInbox.h"

#include <set>

/// Handles messages that friends have sent to the player.
class PushMessages : public Object {
public:
    PushMessages();

    PushInbox inbox{*this};
    /// The latest message that arrived while the app was starting. The home screen shows it, and then clears
    /// this field.
    std::optional<PushMessage> fcmData;
    /// Ids of the friends whom the player has challenged. `InviteFriendList_Toast` has only those who haven't
    /// answered yet.
    std::set<std::string> InviteFriendList, InviteFriendList_Toast;

    void OnMessageReceived(const PushMessage& message);
    /// Handles a friend's message. `onHandled` gets false if the player joins a room, otherwise true.
    void showFcmMessages(const PushMessage& message, Reply<bool> onHandled = {});

private:
    void reloadFriendsIfUnknown(const std::string& uid);
    /// Shows a friend's challenge. If a match has just ended, waits until its celebration is over.
    void showChallenge(const PushMessage& challenge);
    void handleDeclined(const PushMessage& message);
    void showFriendsPage(const PushMessage& message);
    void offerChallenge(const PushMessage& challenge, Reply<bool> onHandled);
    void showCoomPopup(const PushMessage& challenge, int betId, Reply<bool> onHandled);
};

inline PushMessages& pushMessages() { return *find<PushMessages>(); }

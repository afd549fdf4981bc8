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
    /// Handles a friend's message. `stays` gets false if the player joins a room, otherwise true.
    void showFcmMessages(const PushMessage& message, Reply<bool> stays = {});

private:
    void lookForFriend(const std::string& uid);
    /// Shows a friend's challenge. If a match has just ended, waits until its celebration is over.
    void slideIn(const PushMessage& challenge);
    void tellDeclined(const PushMessage& message);
    void showFriendsPage(const PushMessage& message);
    void follow(const PushMessage& challenge, Reply<bool> stays);
    void showCoomPopup(const PushMessage& challenge, int betId, Reply<bool> stays);
};

inline PushMessages& pushMessages() { return *find<PushMessages>(); }

#pragma once

#include "backend/push/PushInbox.h"

#include <set>

/// What the game does with a message from a friend.
class PushMessages : public Object {
public:
    PushMessages();

    PushInbox inbox{*this};
    /// The latest message that came during the start-up. The home screen shows it, and clears it.
    std::optional<PushMessage> fcmData;
    /// Ids of the friends whom the player has challenged, and of those whose reminder is still to come.
    std::set<std::string> InviteFriendList, InviteFriendList_Toast;

    void OnMessageReceived(const PushMessage& message);
    /// Answers when it is dealt with: false when the player joins a room, true when he stays.
    void showFcmMessages(const PushMessage& message, Reply<bool> stays = {});

private:
    void lookForFriend(const std::string& uid);
    /// Not before a match's end has been seen.
    void slideIn(const PushMessage& challenge);
    void tellDeclined(const PushMessage& message);
    void showFriendsPage(const PushMessage& message);
    void follow(const PushMessage& challenge, Reply<bool> stays);
    void showCoomPopup(const PushMessage& challenge, int betId, Reply<bool> stays);
};

/// Those of the running game.
inline PushMessages& pushMessages() { return *find<PushMessages>(); }

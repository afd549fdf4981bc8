#pragma once

#include "backend/push/PushInbox.h"

#include <set>

/// Handles messages that friends have sent to the player.
class PushMessages : public Object {
public:
    PushMessages();

    PushInbox inbox{*this};
    /// Ids of the friends whom the player has challenged. `InviteFriendList_Toast` has only those who haven't
    /// answered yet.
    std::set<std::string> InviteFriendList, InviteFriendList_Toast;

    /// Shows a friend's message. If the player has tapped its notification, `DeepLinks` leads them to what
    /// the message is about.
    void showFcmMessages(const PushMessage& message);
    /// Opens the home screen's page of friends, with the list that contains the sender.
    void showFriendsPage(const PushMessage& message);

private:
    void reloadFriendsIfUnknown(const std::string& uid);
    void handleDeclined(const PushMessage& message);
};

inline PushMessages& pushMessages() { return *find<PushMessages>(); }

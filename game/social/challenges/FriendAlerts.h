#pragma once

#include "platform/Object.h"
#include "shared/services/Friends.h"

#include <map>

/// Tells the player when a friend comes online or ends a match, and offers to challenge that friend. It also
/// notifies the friends when the player comes online.
class FriendAlerts : public Object {
private:
    void started() override;
    void checkPresence(FriendList list);

    struct KnownFriend {
        double notifyFrom = 0; ///< a friend who appears before this time was already online
        int presence = 0;
    };
    std::map<std::string, KnownFriend> knownFriends;
};

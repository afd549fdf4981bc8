#pragma once

#include "platform/Object.h"
#include "shared/services/Friends.h"

#include <map>

/// Tells the player when one of his friends comes into the game, and lets him challenge the friend. His own
/// coming is told to those friends whose games are off.
class FriendsComing : public Object {
private:
    void started() override;
    void look(FriendList which);
    void tellOfPlayer();

    struct Seen {
        double newsFrom = 0; ///< when it is worth telling that he has come
        int presence = 0;
    };
    std::map<std::string, Seen> seen;
    bool hasTold = false;
};

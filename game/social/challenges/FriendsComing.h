#pragma once

#include "platform/Object.h"
#include "shared/services/Friends.h"

#include <map>

/// Tells the player when one of his friends comes into the game, or out of a match, and lets him challenge
/// the friend. His own coming is told to them.
class FriendsComing : public Object {
private:
    void started() override;
    void look(FriendList which);

    struct Seen {
        double newsFrom = 0; ///< he was there before, until then
        int presence = 0;
    };
    std::map<std::string, Seen> seen;
};

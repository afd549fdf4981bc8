#pragma once

#include "platform/Signal.h"

#include <vector>

/// Who of the player's friends is in the game.
class FriendsPresence {
public:
    virtual ~FriendsPresence() = default;
    /// Of each friend: 0 away, 1 there, 2 in a match.
    virtual std::vector<int> states() const = 0;
    Event<> onChange;
};

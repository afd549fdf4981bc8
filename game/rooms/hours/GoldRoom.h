#pragma once

#include "records/BetRoom.h"
#include "rooms/hours/OpeningHours.h"

/// A classic match of two for a high, fixed bet. The room is open only at some hours of the day.
struct GoldRoom {
    BetRoom bet;
    std::string startTimes, endTimes; ///< lists of times of day, in the format of `DaySlot`
    int level = 0;                    ///< recommended level; a player with enough coins can play at any level

    /// Returns the configured gold room. Empty if the room never opens, or if its bet isn't known.
    static std::optional<GoldRoom> find();

    OpeningHours hours() const { return *OpeningHours::current(startTimes, endTimes); }
    /// Returns whether the player can pay the entry fee.
    bool HaveSufficientCoins() const;
};

#pragma once

#include "records/BetRoom.h"
#include "rooms/hours/OpeningHours.h"

/// A classic match of two for a high bet, which is fixed. It is open at some hours of the day.
struct GoldRoom {
    BetRoom bet;
    std::string starts, ends; ///< lists of times of day, as `DaySlot` reads them
    int level = 0;            ///< from which on it suits players; who has the coins plays at any

    /// As it is configured; nothing where it never opens, or nobody knows its bet.
    static std::optional<GoldRoom> find();

    OpeningHours hours() const { return *OpeningHours::now(starts, ends); }
    /// The player can pay for a seat.
    bool HaveSufficientCoins() const;
};

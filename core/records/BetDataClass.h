#pragma once

#include "platform/Record.h"

/// The chests that a player can win in matches of one city.
struct BetId {
    /// Codes of the chest types, separated by commas: "p" pro, "e" elite, "m" master, "gm" grand master.
    std::string chestTypes;
    int maxChests = 0; ///< maximum number of chests

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::chestTypes}, {"u", &Me::maxChests}};
};

/// The chests of all cities. The keys are positions in `BetRoomItemList`.
using BetDataClass = TextMap<BetId>;

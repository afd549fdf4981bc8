#pragma once

#include "platform/Record.h"

/// The chests that a win in one city can bring.
struct BetId {
    /// The codes of their kinds, with commas: "p" pro, "e" elite, "m" master, "gm" grand master.
    std::string c;
    int u = 0; ///< how many at most

    template <class Me> static inline const Field<Me> fields[] = {{"c", &Me::c}, {"u", &Me::u}};
};

/// The same of all cities, by their places in `BetRoomItemList`.
using BetDataClass = TextMap<BetId>;

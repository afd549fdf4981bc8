#pragma once

#include "platform/Record.h"

/// Statistics of matches against the computer.
struct SoloStats_Node {
    int total_Pot = 0; ///< tokens pocketed
    int playedCount = 0;
    int total_win = 0;
    int total_PowerAim = 0; ///< number of power aims; negative: none

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"t", &Me::total_Pot},
        {"p", &Me::playedCount},
        {"w", &Me::total_win},
        {"s", &Me::total_PowerAim},
    };
    bool operator==(const SoloStats_Node&) const = default;
};

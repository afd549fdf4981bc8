#pragma once

#include "platform/Record.h"

/// The player's position in the leagues.
struct CurrentLeagueData {
    int week = 0;
    int tier = 0; ///< tier, from 1 to 6
    int group = 0;
    int h = 0;
    int badges = 0;      ///< crystal badges
    int settledWeek = 0; ///< id of the last week whose reward the server has settled
    long long coins = 0; ///< league coins

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"w", &Me::week},   {"t", &Me::tier},        {"c", &Me::group}, {"h", &Me::h},
        {"k", &Me::badges}, {"o", &Me::settledWeek}, {"e", &Me::coins},
    };
};

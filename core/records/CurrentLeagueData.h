#pragma once

#include "platform/Record.h"

/// The player's position in the leagues.
struct CurrentLeagueData {
    int w = 0;
    int t = 0; ///< tier, from 1 to 6
    int c = 0;
    int h = 0;
    int k = 0;       ///< crystal badges
    int o = 0;       ///< id of the last week whose reward the server has settled
    long long e = 0; ///< league coins

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"w", &Me::w}, {"t", &Me::t}, {"c", &Me::c}, {"h", &Me::h},
        {"k", &Me::k}, {"o", &Me::o}, {"e", &Me::e},
    };
};

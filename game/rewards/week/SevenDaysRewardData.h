#pragma once

#include "platform/Record.h"

/// How a player's welcome week stands, as the server tells it.
struct SevenDaysRewardData {
    int c = 0;        ///< see `WelcomeWeek::take`
    int64_t ends = 0; ///< when its present day ends, Unix milliseconds
    /// "cday" is the present day, "d1" to "d7" lead to the assets, and those by their ids to how they stand.
    TextMap<std::string> data;

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::c}, {"ends", &Me::ends}, {"data", &Me::data}};
};

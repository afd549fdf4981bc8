#pragma once

#include "platform/Record.h"

/// State of a player's welcome week, as the server sends it.
struct SevenDaysRewardData {
    int c = 0;        ///< result code, see `WelcomeWeek::take`
    int64_t ends = 0; ///< when the current day ends, Unix milliseconds
    /// "cday" is the current day. "d1" to "d7" are the ids of the items. Each of these ids is a key, too: its
    /// value is the state of the gift.
    TextMap<std::string> data;

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::c}, {"ends", &Me::ends}, {"data", &Me::data}};
};

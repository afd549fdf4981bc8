#pragma once

#include "platform/Record.h"

/// State of a player's welcome week, as the server sends it.
struct SevenDaysRewardData {
    int code = 0;     ///< result code, see `WelcomeWeek::applyReply`
    int64_t ends = 0; ///< when the current day ends, Unix milliseconds
    /// On day 3, for example {"cday": "d3", "d1": "81", "81": "2"}. Here, item 81 is the gift of day 1, and
    /// its state is 2, `Gift::Given`.
    TextMap<std::string> data;

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::code}, {"ends", &Me::ends}, {"data", &Me::data}};
};

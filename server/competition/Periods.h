#pragma once

#include <cstdint>

/// A day, a week or a month in UTC. Weeks begin on Monday.
struct Period {
    int64_t number = 0;
    int64_t start = 0; ///< in Unix milliseconds

    static Period day(int64_t moment);
    static Period week(int64_t moment);
    /// Returns the month that is `monthsBack` months earlier than the month of `moment`.
    static Period month(int64_t moment, int monthsBack = 0);
    /// Returns a single period that never ends.
    static Period ever(int64_t) { return {}; }
};

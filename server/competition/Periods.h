#pragma once

#include <cstdint>

/// Days, weeks that begin on Monday, and months, by the clock of UTC.
struct Period {
    int64_t number = 0;
    int64_t start = 0; ///< Unix milliseconds

    static Period day(int64_t moment);
    static Period week(int64_t moment);
    /// So many months before the one in which that moment lies.
    static Period month(int64_t moment, int before = 0);
    /// All of time.
    static Period ever(int64_t) { return {}; }
};

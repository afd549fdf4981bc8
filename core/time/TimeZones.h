#pragma once

#include <string_view>

/// Names the device's time zone for the server.
struct TimeZones {
    /// One fixed zone for each offset from UTC, with the summer's hour; empty for an offset that no row has.
    static const char* getTimeZone();
    /// The seconds by which clocks there are ahead of UTC; 0 for a name that no row has.
    static int offsetOf(std::string_view zone);
};

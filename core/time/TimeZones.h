#pragma once

#include <string_view>

/// Time zones for the server: finds a name for the device's zone, and the offset of a named zone.
struct TimeZones {
    /// Returns the name of a time zone that has the device's current offset from UTC, including daylight
    /// saving time. If the table has no such zone, uses the standard offset. Returns an empty text if that
    /// fails, too.
    static const char* getTimeZone();
    /// Returns how many seconds a time zone is ahead of UTC, or 0 if the table doesn't have the zone.
    static int offsetOf(std::string_view zone);
};

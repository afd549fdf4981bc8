#pragma once

#include <string_view>

/// Time zones for the server: finds a name for the device's zone, and the offset of a named zone.
struct TimeZones {
    /// Returns a fixed zone name for the device's current offset from UTC, which includes daylight saving
    /// time. Returns an empty text if the table has no such offset.
    static const char* getTimeZone();
    /// Returns how many seconds a time zone is ahead of UTC, or 0 if the table doesn't have the zone.
    static int offsetOf(std::string_view zone);
};

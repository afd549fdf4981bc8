#pragma once

#include <string_view>

/// Time zones for the server: finds a name for the device's zone, and the offset of a named zone.
struct TimeZones {
    /// Returns the name of a time zone with the device's current offset from UTC. Returns an empty text if no
    /// known zone fits.
    static const char* getTimeZone();
    /// Returns how many seconds a time zone is ahead of UTC, or 0 if the zone is unknown.
    static int offsetOf(std::string_view zone);
};

#pragma once

/// Names the device's time zone for the server.
struct TimeZones {
    /// One fixed zone for each standard offset from UTC; empty for an offset that no row has.
    static const char* getTimeZone();
};

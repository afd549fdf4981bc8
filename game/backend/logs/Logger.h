#pragma once

#include "platform/Log.h"

#include <sstream>

/// Writes log lines for developers: `Logger::Log("bet ", id, " chosen")`. Only builds with the option
/// ENABLE_LOGS write them; in other builds the calls compile to nothing. Use `logLine` and `logFailure` for
/// messages that players' logs should contain.
struct Logger {
#ifdef ENABLE_LOGS
    static constexpr bool Enabled = true;
#else
    static constexpr bool Enabled = false;
#endif

    template <class... Parts> static void Log(const Parts&... parts) {
        if constexpr (Enabled) {
            std::ostringstream line;
            (line << ... << parts);
            logLine(line.str());
        }
    }
    template <class... Parts> static void LogWarning(const Parts&... parts) { Log("Warning: ", parts...); }
    template <class... Parts> static void LogError(const Parts&... parts) { Log("Error: ", parts...); }

    /// Logs all entries of a map, one per line.
    template <class Map> static void LogDictionary(std::string_view prefix, const Map& dictionary) {
        if constexpr (Enabled)
            for (auto& [key, value] : dictionary) Log(prefix, " Key:", key, "  ||   Value: ", value);
    }
};

#pragma once

#include <string>
#include <string_view>

/// Writes a line to the log of the current `App`, or to standard error if there is none.
void logLine(std::string_view line);

/// Logs a failure after which the app can continue. `App::failures()` counts these failures.
void logFailure(std::string_view line);

/// Returns the log line for a caught exception.
std::string exceptionLine(std::string_view message);

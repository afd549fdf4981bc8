#pragma once

#include <string>
#include <string_view>

/// Writes a line to the log of the running game, or to standard error if no game is running.
void logLine(std::string_view line);

/// Logs a failure that the game survives. `App::failures()` counts these failures.
void logFailure(std::string_view line);

/// Returns the log line for a caught exception.
std::string exceptionLine(std::string_view message);

#pragma once

#include <string>
#include <string_view>

/// One line into the log of the running game (standard error where no game runs).
void logLine(std::string_view line);

/// The same for a failure that the game survives; `App::failures()` counts them.
void logFailure(std::string_view line);

/// The line that a caught exception leaves behind.
std::string exceptionLine(std::string_view message);

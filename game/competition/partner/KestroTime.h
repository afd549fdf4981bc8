#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// All times are Unix milliseconds. They are compared with the server's clock, because a wrong clock of the
// device would end tournaments too early or too late.

/// Converts an ISO 8601 time such as "2026-01-31T18:00:00.000Z" to Unix milliseconds. A time without a time
/// zone is in UTC.
std::optional<int64_t> parseIsoTime(std::string_view text);

/// Formats a time as "dd/MM/yyyy HH:mm:ss" in UTC, as the preferences store it.
std::string storedTime(int64_t time);
std::optional<int64_t> parseStoredTime(const std::string& text);
/// Converts a stored time to a date such as "2026-01-31". Returns "" if the text is invalid.
std::string isoDay(const std::string& stored);

/// Returns true from `start` on.
bool IsTournamentStarted(int64_t start);
/// Returns true after `end`, but still false at `end` itself.
bool IsTournamentEnded(int64_t end);

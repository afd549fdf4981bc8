#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Instants are Unix milliseconds. They are compared with the server's clock, so that a wrong one of the
// device neither ends a tournament nor keeps it open.

/// Of an ISO 8601 text such as "2026-01-31T18:00:00.000Z"; in UTC where it names no zone.
std::optional<int64_t> instantOfIso(std::string_view text);

/// "dd/MM/yyyy HH:mm:ss" in UTC, as the preferences keep it.
std::string storedTime(int64_t instant);
std::optional<int64_t> instantOfStored(const std::string& text);
/// "2026-01-31" of such a text; empty for any other.
std::string isoDay(const std::string& stored);

/// True from that very moment on.
bool IsTournamentStarted(int64_t start);
/// Still false at that very moment.
bool IsTournamentEnded(int64_t end);

#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

/// Opening hours of a game mode on one day, in Unix milliseconds.
struct DaySlot {
    int64_t start = 0, end = 0;
    bool isOpen(int64_t now) const { return start <= now && now <= end; }

    // `starts` and `ends` are lists of times of day in UTC, such as "15:30:00", separated by commas.

    /// Returns all opening hours on the UTC day of `instant`. Returns an empty list if `starts` or `ends` is
    /// invalid.
    static std::vector<DaySlot> ofDay(int64_t instant, std::string_view starts, std::string_view ends);
    /// Returns the opening hours at the time `now`. If the game mode is closed then, returns its next opening
    /// hours.
    static std::optional<DaySlot> at(int64_t now, std::string_view starts, std::string_view ends);
};

/// Returns the instant of a time of day, such as "06:30:00", on the UTC day of `instant`. Returns nothing if
/// the text isn't a time of day.
std::optional<int64_t> timeOfDay(int64_t instant, std::string_view time);

#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

/// A period in which something is open every day. `start` and `end` are in Unix milliseconds.
struct DaySlot {
    int64_t start = 0, end = 0;
    bool isOpen(int64_t now) const { return start <= now && now <= end; }

    // `starts` and `ends` are lists of times of day in UTC, such as "15:30:00", separated by commas.

    /// Returns all periods on the UTC day of an instant. Returns none if the lists have different lengths or
    /// contain an invalid time.
    static std::vector<DaySlot> ofDay(int64_t instant, std::string_view starts, std::string_view ends);
    /// Returns the period that is open at `now`. If there is none, returns the next period, which may be
    /// tomorrow.
    static std::optional<DaySlot> at(int64_t now, std::string_view starts, std::string_view ends);
};

/// Returns the instant of a time of day, such as "06:30:00", on the UTC day of `instant`. Returns nothing if
/// the text isn't a time of day.
std::optional<int64_t> timeOfDay(int64_t instant, std::string_view time);

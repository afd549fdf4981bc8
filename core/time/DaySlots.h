#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

/// Hours at which something is open every day, from `start` to `end`: Unix milliseconds.
struct DaySlot {
    int64_t start = 0, end = 0;
    bool isOpen(int64_t now) const { return start <= now && now <= end; }

    // The lists hold times of day in UTC, "15:30:00", with commas between them.

    /// Those of the UTC day of an instant; none when the lists don't fit each other or hold something else.
    static std::vector<DaySlot> ofDay(int64_t instant, std::string_view starts, std::string_view ends);
    /// The one that is open then, or else the next one, maybe tomorrow's.
    static std::optional<DaySlot> at(int64_t now, std::string_view starts, std::string_view ends);
};

/// That time of day, "06:30:00", on the UTC day of an instant; nothing for a text that is no time of day.
std::optional<int64_t> timeOfDay(int64_t instant, std::string_view time);

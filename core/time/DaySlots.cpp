#include "time/DaySlots.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <string>

namespace chrono = std::chrono;

namespace {

/// Reads a list of times of day, separated by commas. Returns their instants on the UTC day of `instant`, or
/// an empty list if one of them is invalid.
std::vector<int64_t> timesOfDay(int64_t instant, std::string_view list) {
    std::vector<int64_t> times;
    for (size_t from = 0, to = 0; to != list.npos; from = to + 1) {
        to = list.find(',', from);
        auto time = timeOfDay(instant, list.substr(from, to - from));
        if (!time) return {};
        times.push_back(*time);
    }
    return times;
}

} // namespace

std::optional<int64_t> timeOfDay(int64_t instant, std::string_view time) {
    unsigned hour, minute, second;
    char surplus;
    int valuesRead =
        std::sscanf(std::string(time).c_str(), "%2u:%2u:%2u %c", &hour, &minute, &second, &surplus);
    bool isTime = valuesRead == 3; // a fourth value would mean that the text has a surplus character
    if (!isTime || hour > 23 || minute > 59 || second > 59) return {};
    return chrono::milliseconds(chrono::floor<chrono::days>(chrono::milliseconds(instant)) +
                                chrono::hours(hour) + chrono::minutes(minute) + chrono::seconds(second))
        .count();
}

std::vector<DaySlot> DaySlot::ofDay(int64_t instant, std::string_view starts, std::string_view ends) {
    auto startTimes = timesOfDay(instant, starts), endTimes = timesOfDay(instant, ends);
    std::vector<DaySlot> slots;
    if (startTimes.size() == endTimes.size())
        for (size_t i = 0; i < startTimes.size(); ++i) slots.push_back({startTimes[i], endTimes[i]});
    return slots;
}

std::optional<DaySlot> DaySlot::at(int64_t now, std::string_view starts, std::string_view ends) {
    constexpr int64_t Day = chrono::milliseconds(chrono::days(1)).count();
    auto slots = ofDay(now, starts, ends);
    if (slots.empty()) return {};
    auto currentOrNext = std::ranges::find_if(slots, [now](auto& slot) { return now <= slot.end; });
    if (currentOrNext != slots.end()) return *currentOrNext;
    // Today's last slot is over, so the next one is the first slot of tomorrow.
    return DaySlot{slots.front().start + Day, slots.front().end + Day};
}

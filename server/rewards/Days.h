#pragma once

#include "server/records/Change.h"

#include <string_view>

/// The days by which daily rewards are counted. For each reward, rewards.json defines when a day begins: at
/// midnight UTC, or at midnight in the time zone that the player's client sends.
namespace Days {

/// Returns the number of the current day. Days begin at midnight in the time zone `zone` if `midnight` is
/// "player", and at midnight UTC if it is "UTC".
int64_t today(const Change& change, std::string_view midnight, const Json& zone);
/// Returns when a day begins, in Unix milliseconds.
int64_t startOf(int64_t day, std::string_view midnight, const Json& zone);
/// Returns when today ends, or when the day `lastRewardDay` ends if that is later. `lastRewardDay` is the day
/// of the player's last reward. After a journey to the west, it can be tomorrow's date.
int64_t endOfDay(const Change& change, std::string_view midnight, const Json& zone,
                 int64_t lastRewardDay = 0);

/// Counts how often a player does something each day. The count of the previous day is stored, too, because
/// the player's date can go back when they travel.
struct Count {
    int64_t day = 0, count = 0;
    int64_t previousCount = 0; ///< count of the previous day, which another device may still report

    int64_t countOn(int64_t today) const {
        if (today > day) return 0;
        return isPreviousDay(today) ? previousCount : count;
    }
    void add(int64_t today, int64_t times = 1) {
        if (today > day) *this = {.day = today, .count = 0, .previousCount = countOn(today - 1)};
        (isPreviousDay(today) ? previousCount : count) += times;
    }
    bool isPreviousDay(int64_t today) const { return today == day - 1; }

    template <class Me>
    static inline const Field<Me> fields[] = {{"d", &Me::day}, {"n", &Me::count}, {"b", &Me::previousCount}};
};

} // namespace Days

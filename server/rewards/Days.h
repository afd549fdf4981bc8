#pragma once

#include "server/records/Change.h"

#include <string_view>

/// The days by which rewards are counted. Each count has one midnight, which rewards.json names: that of UTC,
/// or that of the zone that the player's game tells.
namespace Days {

/// The number of the day that it is for such a count.
int64_t today(const Change& change, std::string_view midnight, const Json& zone);
/// When a day begins, Unix milliseconds.
int64_t startOf(int64_t day, std::string_view midnight, const Json& zone);
/// When the next one brings something new, to who has had what that of `counted` brings: a journey to the
/// west takes him back to the day before.
int64_t end(const Change& change, std::string_view midnight, const Json& zone, int64_t counted = 0);

/// How often a player has done something on the last day that he did, and on the day before that. Another
/// zone, or a clock that was wrong, opens no day anew.
struct Count {
    int64_t day = 0, done = 0;
    int64_t before = 0; ///< that day: another device may yet hand in what it had earned then

    int64_t on(int64_t today) const { return day < today ? 0 : today == day - 1 ? before : done; }
    void add(int64_t today, int64_t times = 1) {
        if (today > day) *this = {today, 0, on(today - 1)};
        (today == day - 1 ? before : done) += times;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"d", &Me::day}, {"n", &Me::done}, {"b", &Me::before}};
};

} // namespace Days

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
/// Returns when the next day begins on which the player can get a reward. `counted` is the last day for which
/// they already got it. If the player has travelled west since, their local date may have gone back, and
/// `counted` can be tomorrow.
int64_t end(const Change& change, std::string_view midnight, const Json& zone, int64_t counted = 0);

/// How often a player has done something on the latest counted day and on the day before. A change of the
/// time zone, or a wrong clock that is corrected, doesn't reset the count.
struct Count {
    int64_t day = 0, done = 0;
    int64_t before = 0; ///< count of the previous day, which another device may still report

    int64_t on(int64_t today) const { return day < today ? 0 : today == day - 1 ? before : done; }
    void add(int64_t today, int64_t times = 1) {
        if (today > day) *this = {today, 0, on(today - 1)};
        (today == day - 1 ? before : done) += times;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"d", &Me::day}, {"n", &Me::done}, {"b", &Me::before}};
};

} // namespace Days

#include "server/competition/Periods.h"

#include "time/Spans.h"

#include <chrono>

using Span::Day;

Period Period::day(int64_t moment) { return {moment / Day, moment / Day * Day}; }

Period Period::week(int64_t moment) {
    constexpr int64_t Week = 7 * Day, FirstMonday = 4 * Day;
    auto number = (moment - FirstMonday) / Week;
    return {number, FirstMonday + number * Week};
}

Period Period::month(int64_t moment, int monthsBack) {
    using namespace std::chrono;
    year_month_day date{sys_days(days(moment / Day))};
    auto month = date.year() / date.month() - months(monthsBack);
    auto first = sys_days(month / 1).time_since_epoch().count();
    return {int(month.year()) * 12 + int(unsigned(month.month())), first * Day};
}

/*
 * Reads the current time from the server's clock, or from the device if there is no `ServerTime`,
 * and formats remaining time as text. The day and the once-per-second check both use `serverNow`,
 * so they follow the same clock.
 */
#include "shared/time/Countdown.h"

#include "platform/App.h"
#include "shared/services/Backend.h"
#include "time/Dates.h"

#include <algorithm>

int64_t serverNow() {
    auto* clock = find<ServerTime>();
    return clock ? clock->now() : app().utc();
}

std::string serverDay() { return Dates::utcDay(serverNow()); }

std::string timeLeftText(int64_t milliseconds, const TimeFormat& format) {
    constexpr int64_t unitSeconds[] = {24 * 3600, 3600, 60, 1};
    // 1 ms and 1000 ms both give 1 second, so 0 appears only when the time is over.
    auto seconds = (std::max<int64_t>(0, milliseconds) + 999) / 1000; // rounded up
    auto unitsLeft = std::ranges::count_if(format.units, [](auto* unit) { return unit != nullptr; });
    std::string text;
    int shownCount = 0;
    for (size_t i = 0; i < std::size(unitSeconds) && shownCount < format.maxUnits; ++i) {
        if (!format.units[i]) continue; // this unit isn't shown
        auto count = std::to_string(seconds / unitSeconds[i]);
        seconds %= unitSeconds[i];
        // Leaves out zeros at the beginning, as long as at least `minUnits` units remain.
        bool isLeadingZero = shownCount == 0 && count == "0";
        // With `Tab`, 309 seconds drop the hours, because 3 units exceed the minimum of 2, and
        // give "5m 9s".
        if (isLeadingZero && unitsLeft > format.minUnits) {
            --unitsLeft;
            continue;
        }
        if (shownCount > 0) text += format.separator;
        ++shownCount;
        text += (format.twoDigits && count.size() < 2 ? "0" : "") + count + format.units[i];
    }
    return text;
}

bool SecondHand::updateSecond() {
    auto now = serverNow() / 1000;
    // Any different second counts as new, even an earlier one after the clock has changed.
    bool isNew = now != second;
    second = now;
    return isNew;
}

#include "shared/time/Countdown.h"

#include "time/Spans.h"

#include <gtest/gtest.h>

TEST(CountdownTest, EachScreenHasItsOwnFormat) {
    using namespace Span;
    using namespace TimeForms;
    struct {
        const TimeFormat& format;
        int64_t timeLeft;
        const char* text;
    } cases[] = {
        // Hours can exceed 24 if days aren't shown.
        {Clock, 26 * Hour + 59 * Second + 1, "26:01:00"}, // rounded up to whole seconds
        {Clock, 1, "00:00:01"},
        {Clock, -Day, "00:00:00"}, // the time is over
        {Whole, 5 * Minute, "00h 05m 00s"},
        // No seconds.
        {Minutes, 26 * Hour + 3 * Minute, "26h 03m"},
        {Minutes, 5 * Minute, "00h 05m"},
        // Only the largest unit that isn't 0, or seconds.
        {Largest, 5 * Hour + 59 * Minute, "05h"},
        {Largest, 12 * Minute, "12m"},
        {Largest, 0, "00s"},
        // No hours if there are none, and no zeros before a digit.
        {Tasks, 5 * Hour + 20 * Second, "5h 0m 20s"},
        {Tasks, 20 * Second, "0m 20s"},
        // The two largest units.
        {Tab, 3 * Hour + 7 * Minute + 5 * Second, "3h 7m"},
        {Tab, 5 * Minute + 9 * Second, "5m 9s"},
        // Days and hours. In the last day, hours and minutes.
        {League, Day, "1D 0h"},
        {League, 7 * Minute, "0h 7m"},
        // Only the larger of hours and minutes.
        {LeagueCard, 7 * Minute, "7m"},
        // Days, hours and minutes, without those before the first that isn't 0.
        {Tournament, 12 * Day + 90 * Minute, "12d 01h 30m"},
        {Tournament, 10 * Hour, "10h 00m"},
        {Tournament, 5 * Minute, "05m"},
    };
    for (auto& [format, timeLeft, text] : cases) EXPECT_EQ(timeLeftText(timeLeft, format), text);
}

/*
 * Checks how dates and times are read, written and compared, against a simulated app whose clock
 * stands at a fixed instant. The tests set the device's UTC offsets or advance the clock with
 * `tick`, then call static functions, which take the time and the offset from the app that has
 * been entered. Expected texts can therefore be written out literally and don't depend on the
 * machine that runs the tests.
 */
#include "time/Dates.h"
#include "time/Spans.h"
#include "time/TimeZones.h"

#include "platform/App.h"
#include "platform/Device.h"

#include <gtest/gtest.h>

using namespace std::chrono;

namespace {

using Span::Minute, Span::Hour, Span::Day;
/// 13 June 2024, 21:15:30 UTC
constexpr int64_t Evening = 1'718'313'330'000;

class DatesTest : public testing::Test {
protected:
    App game{{.assets = "assets", .utc = Evening}};
    App::Enter in{game};

    /// The device's offset from UTC: without summer time, and now.
    struct Offset {
        std::chrono::seconds standard, now;
    };
    void setOffset(Offset offset) {
        game.device().utcOffset = int(offset.standard.count());
        game.device().utcOffsetNow = int(offset.now.count());
    }
};

// The clock shows 21:15:30 UTC, and the offset of 3 hours now in force makes it 00:15:30 on the
// next day. Using the standard offset of 1 hour would give 22:15:30 on the 13th.
TEST_F(DatesTest, WritesTheLocalDayInSummerTime) {
    setOffset({.standard = 1h, .now = 3h});
    EXPECT_EQ(Dates::getCurrentDate(), "2024-06-14") << "21:15 UTC is after midnight here";
    EXPECT_EQ(Dates::GetCurrentDateLocal(), "14/06/2024");
    EXPECT_EQ(Dates::getCurrentDateTimeWhole(), "14/06/2024 00:15:30");
    EXPECT_EQ(Dates::ReadDateTime(Dates::getCurrentDateTime()), Dates::getLocalTime());
    EXPECT_STREQ(TimeZones::getTimeZone(), "Africa/Addis_Ababa") << "a zone that is always 3 hours ahead";
    // The lookup must go by the offset now in force, not by the standard one. Here that is -2:30,
    // which only summer time produces, so the zone is found by its standard offset of -3:30
    // instead.
    setOffset({.standard = -3h - 30min, .now = -2h - 30min});
    EXPECT_STREQ(TimeZones::getTimeZone(), "America/St_Johns")
        << "no known zone has the offset of the summer time";
}

TEST_F(DatesTest, NamesTheZoneOfAnOffset) {
    auto zoneAt = [&](std::chrono::seconds offset) {
        setOffset({.standard = offset, .now = offset});
        return std::string(TimeZones::getTimeZone());
    };
    EXPECT_EQ(zoneAt(5h + 30min), "Asia/Kolkata");
    EXPECT_EQ(zoneAt(-9h - 30min), "Pacific/Marquesas");
    EXPECT_EQ(zoneAt(0h), "Africa/Abidjan");
    EXPECT_EQ(zoneAt(-4h - 30min), "") << "no known zone has this offset";
}

// The calendar has the years 1 to 9999.
TEST_F(DatesTest, ReturnsTheEpochForTimesOutsideTheCalendar) {
    const int64_t beginOfYear10000 = 253'402'300'800'000;
    // The last value is the first millisecond after 9999-12-31, so it checks the exact upper
    // limit. The two extreme values must not overflow during the conversion.
    for (int64_t instant : {INT64_MAX, INT64_MIN, beginOfYear10000})
        EXPECT_EQ(Dates::GetDateTimeFromUnixTimeStampInMilliseconds(instant), LocalTime()) << instant;
}

// If both numbers could be the month, the first one is the day. If the year has two digits, the first one is
// the month.
TEST_F(DatesTest, ReadsDatesInManyFormats) {
    auto june = [](int day, int hour, int minute) {
        return LocalTime(local_days(2024y / June / day) + hours(hour) + minutes(minute));
    };
    // A number above 12 can't be a month, so 13 is the day wherever it stands, even before a
    // two-digit year. An empty optional means that the text must be rejected.
    const std::pair<const char*, std::optional<LocalTime>> cases[] = {
        {"05-06-2024 10:00:00", june(5, 10, 0)},
        {"13.06.2024 22.05.00", june(13, 22, 5)},
        {"06-13-2024 10:00:00", june(13, 10, 0)},
        {"06/13/2024 1:05:00 PM", june(13, 13, 5)},
        {"13/06/2024 12:05:00 AM", june(13, 0, 5)},
        {"6:13:2024 10:00:00", june(13, 10, 0)},
        {"13-06-24 10:00:00", june(13, 10, 0)},
        // These texts are invalid.
        {"6/13/2024 10:00:00", {}},     // before a slash, the month needs two digits
        {"31/06/2024 10:00:00", {}},    // June has 30 days
        {"13/06/2024 24:00:00", {}},    // a day ends at 23:59:59
        {"13/06/2024 13:05:00 PM", {}}, // with "PM", hours end at 12
        {"13/06/2024 10:00:00 ", {}},   // a space at the end
        {"13/06/2024", {}},             // no time
        {"", {}},
    };
    for (auto& [text, time] : cases) EXPECT_EQ(Dates::GetParsedTime(text), time) << text;
}

TEST_F(DatesTest, CountsCalendarDaysAcrossTheYear) {
    // Subtracting the day numbers within each year would give 1 - 366 = -365 here.
    EXPECT_EQ(Dates::getDayOfYearDifference("2024-12-31", "2025-01-01"), 1);
    // Only the dates count: these moments are just 2 days and 1 second apart, yet the result is 3.
    EXPECT_EQ(Dates::getDayOfYearDifference("2025-03-01 23:59:59", "2025-03-04"), 3);
    EXPECT_EQ(Dates::getDayOfYearDifference("2025-03-04", "2025-03-01"), -3);
    EXPECT_EQ(Dates::getDayOfYearDifference("", "2025-03-01"), 0) << "no date";
}

TEST_F(DatesTest, WritesTheTimeLeft) {
    // The argument is the end as an instant in milliseconds, and the result is the time from the
    // app's clock until then.
    EXPECT_EQ(Dates::GetValidTime(Evening + Day + 2 * Hour + 5 * Minute), "1:2:5") << "days:hours:minutes";
    EXPECT_EQ(Dates::GetValidTime(Evening + 90 * Minute), "0:1:30");
    EXPECT_EQ(Dates::GetValidTime(Evening), "1") << "the code for a time that has passed";
    EXPECT_EQ(Dates::GetValidTime(-5), "0") << "the code for no time";

    EXPECT_EQ(Dates::GetInTimeFormat("2", "0", "0"), "2d 0h left");
    EXPECT_EQ(Dates::GetInTimeFormat("0", "3", "59"), "3h left");
    EXPECT_EQ(Dates::GetInTimeFormat("0", "0", "0"), "0") << "no time is left";

    // 25h 10min leaves 1h 10m after a whole day is dropped.
    EXPECT_EQ(Dates::GetinTimeFormat(25h + 10min), "1h 10m") << "days are left out";
    EXPECT_EQ(Dates::GetinTimeFormat(59min + 5s), "59m 5s");
}

TEST_F(DatesTest, StoppedStopwatchKeepsItsTime) {
    Dates::StartStopwatch();
    game.tick(0.25, Evening + 250);
    EXPECT_EQ(Dates::GetStopTimespan(), 250ms);
    Dates::StopStopwatch();
    game.tick(0.25, Evening + 500);
    // If this second stop measured again, the result would be 500 ms.
    Dates::StopStopwatch(); // has no effect
    EXPECT_EQ(Dates::GetStopTimespan(), 250ms);
}

} // namespace

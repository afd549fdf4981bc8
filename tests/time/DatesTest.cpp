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
};

TEST_F(DatesTest, WritesTheLocalDayInSummerTime) {
    game.device().utcOffset = 3600;
    game.device().utcOffsetNow = 3 * 3600;
    EXPECT_EQ(Dates::getCurrentDate(), "2024-06-14");
    EXPECT_EQ(Dates::GetCurrentDateLocal(), "14/06/2024");
    EXPECT_EQ(Dates::getCurrentDateTimeWhole(), "14/06/2024 00:15:30");
    EXPECT_EQ(Dates::ReadDateTime(Dates::getCurrentDateTime()), Dates::getLocalTime());
    EXPECT_STREQ(TimeZones::getTimeZone(), "Africa/Addis_Ababa") << "the server's day is the same";
    game.device().utcOffset = -12600;
    game.device().utcOffsetNow = -9000;
    EXPECT_STREQ(TimeZones::getTimeZone(), "America/St_Johns");
}

TEST_F(DatesTest, NamesTheZoneOfAnOffset) {
    auto zone = [&](int hours, int minutes) {
        game.device().utcOffset = game.device().utcOffsetNow = hours * 3600 + minutes * 60;
        return std::string(TimeZones::getTimeZone());
    };
    EXPECT_EQ(zone(5, 30), "Asia/Kolkata");
    EXPECT_EQ(zone(-9, -30), "Pacific/Marquesas");
    EXPECT_EQ(zone(0, 0), "Africa/Abidjan");
    EXPECT_EQ(zone(-4, -30), "");
}

TEST_F(DatesTest, ReturnsTheEpochForTimesOutsideTheCalendar) {
    for (int64_t instant : {INT64_MAX, INT64_MIN, int64_t(253'402'300'800'000)})
        EXPECT_EQ(Dates::GetDateTimeFromUnixTimeStampInMilliseconds(instant), LocalTime()) << instant;
}

TEST_F(DatesTest, ReadsDatesDayFirstWhereBothFit) {
    auto june = [](int day, int hour, int minute) {
        return LocalTime(local_days(2024y / June / day) + hours(hour) + minutes(minute));
    };
    const std::pair<const char*, std::optional<LocalTime>> cases[] = {
        {"05-06-2024 10:00:00", june(5, 10, 0)},
        {"13.06.2024 22.05.00", june(13, 22, 5)},
        {"06-13-2024 10:00:00", june(13, 10, 0)},
        {"06/13/2024 1:05:00 PM", june(13, 13, 5)},
        {"13/06/2024 12:05:00 AM", june(13, 0, 5)},
        {"6:13:2024 10:00:00", june(13, 10, 0)},
        {"13-06-24 10:00:00", june(13, 10, 0)},
        {"6/13/2024 10:00:00", {}},
        {"31/06/2024 10:00:00", {}},
        {"13/06/2024 24:00:00", {}},
        {"13/06/2024 13:05:00 PM", {}},
        {"13/06/2024 10:00:00 ", {}},
        {"13/06/2024", {}},
        {"", {}},
    };
    for (auto& [text, time] : cases) EXPECT_EQ(Dates::GetParsedTime(text), time) << text;
}

TEST_F(DatesTest, CountsCalendarDaysAcrossTheYear) {
    EXPECT_EQ(Dates::getDayOfYearDifference("2024-12-31", "2025-01-01"), 1);
    EXPECT_EQ(Dates::getDayOfYearDifference("2025-03-01 23:59:59", "2025-03-04"), 3);
    EXPECT_EQ(Dates::getDayOfYearDifference("2025-03-04", "2025-03-01"), -3);
    EXPECT_EQ(Dates::getDayOfYearDifference("", "2025-03-01"), 0);
}

TEST_F(DatesTest, TellsTheTimeLeft) {
    EXPECT_EQ(Dates::GetValidTime(Evening + Day + 2 * Hour + 5 * Minute), "1:2:5");
    EXPECT_EQ(Dates::GetValidTime(Evening + 90 * Minute), "0:1:30");
    EXPECT_EQ(Dates::GetValidTime(Evening), "1");
    EXPECT_EQ(Dates::GetValidTime(-5), "0");

    EXPECT_EQ(Dates::GetInTimeFormat("2", "0", "0"), "2d 0h left");
    EXPECT_EQ(Dates::GetInTimeFormat("0", "3", "59"), "3h left");
    EXPECT_EQ(Dates::GetInTimeFormat("0", "0", "0"), "0");

    EXPECT_EQ(Dates::GetinTimeFormat(25h + 10min), "1h 10m");
    EXPECT_EQ(Dates::GetinTimeFormat(59min + 5s), "59m 5s");
}

TEST_F(DatesTest, StopwatchStandsStillOnceStopped) {
    Dates::StartStopwatch();
    game.tick(0.25, Evening + 250);
    EXPECT_EQ(Dates::GetStopTimespan(), 250ms);
    Dates::StopStopwatch();
    game.tick(0.25, Evening + 500);
    Dates::StopStopwatch();
    EXPECT_EQ(Dates::GetStopTimespan(), 250ms);
}

} // namespace

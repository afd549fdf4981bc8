#include "time/DaySlots.h"
#include "time/Spans.h"

#include <gtest/gtest.h>

namespace {

using Span::Second, Span::Minute, Span::Hour, Span::Day;
constexpr int64_t Midnight = 1797552000000; // 2026-12-18

TEST(DaySlots, ReturnTheOpenSlotOrTheNextOne) {
    struct OpeningHours {
        const char *starts, *ends;
    };
    const OpeningHours OnceADay{"15:30:00", "17:30:00"}, TwiceADay{"10:00:00,14:00:00", "11:00:00,15:00:00"};
    // `now`, `start` and `end` are hours since midnight. The last moment, `end`, is still open.
    const struct {
        OpeningHours openingHours;
        double now, start, end;
        bool isOpen;
    } cases[] = {
        {.openingHours = OnceADay, .now = 16, .start = 15.5, .end = 17.5, .isOpen = true},
        {.openingHours = OnceADay, .now = 17.5, .start = 15.5, .end = 17.5, .isOpen = true},
        {.openingHours = OnceADay, .now = 18, .start = 24 + 15.5, .end = 24 + 17.5, .isOpen = false},
        {.openingHours = TwiceADay, .now = 12, .start = 14, .end = 15, .isOpen = false},
        {.openingHours = TwiceADay, .now = 9, .start = 10, .end = 11, .isOpen = false},
    };
    for (auto& [openingHours, hours, start, end, isOpen] : cases) {
        SCOPED_TRACE(std::string(openingHours.starts) + ", now " + std::to_string(hours));
        auto now = Midnight + int64_t(hours * Hour);
        auto slot = DaySlot::at(now, openingHours.starts, openingHours.ends);
        ASSERT_TRUE(slot);
        EXPECT_EQ(slot->start, Midnight + int64_t(start * Hour));
        EXPECT_EQ(slot->end, Midnight + int64_t(end * Hour));
        EXPECT_EQ(slot->isOpen(now), isOpen);
    }
}

TEST(DaySlots, InvalidListsHaveNoSlot) {
    const struct {
        const char *starts, *ends;
    } cases[] = {
        {"", ""},
        {"10:00:00,14:00:00", "11:00:00"}, // an end is missing
        {"10:00:00", "soon"},
        {"24:00:00", "24:30:00"}, // a day ends at 23:59:59
    };
    for (auto [starts, ends] : cases) EXPECT_FALSE(DaySlot::at(Midnight, starts, ends)) << starts;
}

// The time of day is a text like "06:30:05". The result is this time on the same day as the given moment.
TEST(DaySlots, TimeOfDayMustHaveTheExactFormat) {
    const auto endOfDay = Midnight + Day - 1;
    EXPECT_EQ(timeOfDay(endOfDay, "06:30:05"), Midnight + 6 * Hour + 30 * Minute + 5 * Second);
    for (auto* invalid : {"", "6:30", "24:00:00", "06:30:00 pm"})
        EXPECT_FALSE(timeOfDay(Midnight, invalid)) << invalid;
}

} // namespace

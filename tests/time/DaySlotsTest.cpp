#include "time/DaySlots.h"
#include "time/Spans.h"

#include <gtest/gtest.h>

namespace {

using Span::Hour, Span::Day;
constexpr int64_t Midnight = 1797552000000; // 2026-12-18

TEST(DaySlots, ReturnTheOpenSlotOrTheNextOne) {
    const struct {
        const char *starts, *ends;
        double now, start, end; // in hours
    } cases[] = {
        {"15:30:00", "17:30:00", 16, 15.5, 17.5},
        {"15:30:00", "17:30:00", 17.5, 15.5, 17.5},
        {"15:30:00", "17:30:00", 18, 39.5, 41.5}, // the next slot is tomorrow
        {"10:00:00,14:00:00", "11:00:00,15:00:00", 12, 14, 15},
        {"10:00:00,14:00:00", "11:00:00,15:00:00", 9, 10, 11},
    };
    for (auto& c : cases) {
        auto now = Midnight + int64_t(c.now * Hour);
        auto slot = DaySlot::at(now, c.starts, c.ends);
        ASSERT_TRUE(slot) << c.now;
        EXPECT_EQ(slot->start, Midnight + int64_t(c.start * Hour)) << c.now;
        EXPECT_EQ(slot->end, Midnight + int64_t(c.end * Hour)) << c.now;
        EXPECT_EQ(slot->isOpen(now), c.start <= c.now) << c.now;
    }
}

TEST(DaySlots, InvalidListsHaveNoSlot) {
    const std::pair<const char*, const char*> cases[] = {
        {"", ""}, {"10:00:00,14:00:00", "11:00:00"}, {"10:00:00", "soon"}, {"24:00:00", "24:30:00"}};
    for (auto [starts, ends] : cases) EXPECT_FALSE(DaySlot::at(Midnight, starts, ends)) << starts;
}

TEST(DaySlots, TimeOfDayMustHaveTheExactFormat) {
    EXPECT_EQ(timeOfDay(Midnight + Day - 1, "06:30:05"), Midnight + 6 * Hour + 1805'000);
    for (auto* bad : {"", "6:30", "24:00:00", "06:30:00 pm"}) EXPECT_FALSE(timeOfDay(Midnight, bad)) << bad;
}

} // namespace

/*
 * Checks how daily time slots, given as lists of start and end times, are turned into instants
 * around a given moment. `DaySlot::at` gets the moment as an argument, so no app or clock is
 * needed. The cases cover the choice of the slot and the rejection of malformed texts.
 */
#include "time/DaySlots.h"
#include "time/Spans.h"

#include <gtest/gtest.h>

namespace {

using Span::Second, Span::Minute, Span::Hour, Span::Day;
using Slots = std::pair<const char*, const char*>; ///< the starts, and the ends
constexpr int64_t Midnight = 1797552000000;        // 2026-12-18

TEST(DaySlots, ReturnTheOpenSlotOrTheNextOne) {
    // Starts and ends are paired by position: 10:00 to 11:00, and 14:00 to 15:00.
    constexpr Slots OnceADay{"15:30:00", "17:30:00"}, TwiceADay{"10:00:00,14:00:00", "11:00:00,15:00:00"};
    const struct {
        Slots slots;
        // Values above 24 lie on the next day: 24 + 15.5 is 15:30 tomorrow.
        double now, start, end; ///< in hours since midnight
        bool isOpen;
    } cases[] = {
        {.slots = OnceADay, .now = 16, .start = 15.5, .end = 17.5, .isOpen = true},
        {.slots = OnceADay, .now = 17.5, .start = 15.5, .end = 17.5, .isOpen = true}, // the last moment
        {.slots = OnceADay, .now = 18, .start = 24 + 15.5, .end = 24 + 17.5, .isOpen = false}, // tomorrow
        {.slots = TwiceADay, .now = 12, .start = 14, .end = 15, .isOpen = false},
        {.slots = TwiceADay, .now = 9, .start = 10, .end = 11, .isOpen = false},
    };
    for (auto& c : cases) {
        auto now = Midnight + int64_t(c.now * Hour);
        auto slot = DaySlot::at(now, c.slots.first, c.slots.second);
        // Stops here if there is no slot, because the next lines dereference it.
        ASSERT_TRUE(slot) << c.now;
        EXPECT_EQ(slot->start, Midnight + int64_t(c.start * Hour)) << c.now;
        EXPECT_EQ(slot->end, Midnight + int64_t(c.end * Hour)) << c.now;
        EXPECT_EQ(slot->isOpen(now), c.isOpen) << c.now;
    }
}

TEST(DaySlots, InvalidListsHaveNoSlot) {
    // One missing end invalidates the whole list, although its first pair alone would be a valid
    // slot.
    constexpr Slots EndIsMissing{"10:00:00,14:00:00", "11:00:00"}, AfterMidnight{"24:00:00", "24:30:00"};
    for (auto [starts, ends] : {Slots{"", ""}, EndIsMissing, Slots{"10:00:00", "soon"}, AfterMidnight})
        EXPECT_FALSE(DaySlot::at(Midnight, starts, ends)) << starts;
}

// The time of day is a text like "06:30:05". The result is this time on the same day as the given moment.
TEST(DaySlots, TimeOfDayMustHaveTheExactFormat) {
    // From the last millisecond of the day, the result must go back to 06:30:05 on that day, not
    // forward to the next.
    const auto endOfDay = Midnight + Day - 1;
    EXPECT_EQ(timeOfDay(endOfDay, "06:30:05"), Midnight + 6 * Hour + 30 * Minute + 5 * Second);
    for (auto* invalid : {"", "6:30", "24:00:00", "06:30:00 pm"})
        EXPECT_FALSE(timeOfDay(Midnight, invalid)) << invalid;
}

} // namespace

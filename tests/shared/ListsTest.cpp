#include "shared/Lists.h"

#include <gtest/gtest.h>

TEST(Lists, AfterTheLastSeatComesTheFirst) {
    auto nextSeat = [](int seat, int step, int first, int last) {
        Next(seat, step, first, last);
        return seat;
    };
    const int first = 0, last = 3;
    EXPECT_EQ(nextSeat(3, 1, first, last), first);
    EXPECT_EQ(nextSeat(3, 2, first, last), first + 1);
    EXPECT_EQ(nextSeat(1, 2, first, last), last);
    EXPECT_EQ(nextSeat(4, 1, 1, 4), 1) << "seats 1 to 4";
}

TEST(Lists, SumAddsTheLastEntries) {
    EXPECT_EQ(Sum({5, 7, 9}, 2), 7 + 9);
    EXPECT_EQ(Sum({5, 7, 9}, 0), 0);
}

TEST(Lists, SplitMakesPartsOfEqualSizeAndARest) {
    using Chunks = std::vector<std::vector<int>>;
    EXPECT_EQ(Split<int>({1, 2, 3, 4, 5}, 2), (Chunks{{1, 2}, {3, 4}, {5}}));
    EXPECT_EQ(Split<int>({1, 2}, 2), (Chunks{{1, 2}}));
    EXPECT_EQ(Split<int>({}, 2), Chunks{});
}

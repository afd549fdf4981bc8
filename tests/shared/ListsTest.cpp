#include "shared/Lists.h"

#include <gtest/gtest.h>

TEST(Lists, AfterTheLastSeatComesTheFirst) {
    auto nextSeat = [](int seat, int step, int first, int last) {
        Next(seat, step, first, last);
        return seat;
    };
    EXPECT_EQ(nextSeat(3, 1, 0, 3), 0);
    EXPECT_EQ(nextSeat(3, 2, 0, 3), 1);
    EXPECT_EQ(nextSeat(4, 1, 1, 4), 1);
    EXPECT_EQ(nextSeat(1, 2, 0, 3), 3);
}

TEST(Lists, SumAddsTheLastEntries) {
    EXPECT_EQ(Sum({5, 7, 9}, 2), 16);
    EXPECT_EQ(Sum({5, 7, 9}, 0), 0);
}

TEST(Lists, SplitMakesPartsOfEqualSizeAndARest) {
    using Chunks = std::vector<std::vector<int>>;
    EXPECT_EQ(Split<int>({1, 2, 3, 4, 5}, 2), (Chunks{{1, 2}, {3, 4}, {5}}));
    EXPECT_EQ(Split<int>({1, 2}, 2), (Chunks{{1, 2}}));
    EXPECT_EQ(Split<int>({}, 2), Chunks{});
}

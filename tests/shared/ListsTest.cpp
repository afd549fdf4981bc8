#include "shared/Lists.h"

#include <gtest/gtest.h>

TEST(Lists, SeatsStepInACircle) {
    auto next = [](int value, int step, int start, int end) {
        Next(value, step, start, end);
        return value;
    };
    EXPECT_EQ(next(3, 1, 0, 3), 0);
    EXPECT_EQ(next(3, 2, 0, 3), 1);
    EXPECT_EQ(next(4, 1, 1, 4), 1);
    EXPECT_EQ(next(1, 2, 0, 3), 3);
}

TEST(Lists, SumTakesTheLastEntries) {
    EXPECT_EQ(Sum({5, 7, 9}, 2), 16);
    EXPECT_EQ(Sum({5, 7, 9}, 0), 0);
}

TEST(Lists, SplitKeepsOrderAndRest) {
    using Chunks = std::vector<std::vector<int>>;
    EXPECT_EQ(Split<int>({1, 2, 3, 4, 5}, 2), (Chunks{{1, 2}, {3, 4}, {5}}));
    EXPECT_EQ(Split<int>({1, 2}, 2), (Chunks{{1, 2}}));
    EXPECT_EQ(Split<int>({}, 2), Chunks{});
}

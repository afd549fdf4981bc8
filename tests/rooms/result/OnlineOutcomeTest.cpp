#include "rooms/result/OnlineOutcome.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

/// Returns four players with different statistics. Player 1 has 1 win in a row and 1 experience point, player
/// 4 has 4 of each.
Users_Node users(bool isPrivate = false) {
    auto won = [](int streak) {
        return Node_S{.multiplayerStats = {.level = 3, .xp = streak, .streak = streak}};
    };
    return {.isPrivateMatch = isPrivate,
            .Player1_Stats = won(1),
            .Player2_Stats = won(2),
            .Player3_Stats = won(3),
            .Player4_Stats = won(4)};
}

/// Returns a side's result as text, such as "0 2* x3" for the players in seats 0 and 2 and a streak of three
/// wins. A star marks a player who has left.
std::string told(const OnlineOutcome::Side& side) {
    std::string text;
    for (int seat : side.seats)
        text += std::to_string(seat) + (std::ranges::count(side.leftSeats, seat) ? "* " : " ");
    return text + "x" + std::to_string(side.streak);
}

TEST(OnlineOutcome, ReturnsSeatsAndStatisticsOfEachSide) {
    auto record =
        readRecordText<WinnerNode>(R"({"c1": 900, "t": 1, "t2": 1, "x1": 11, "x2": 12, "x3": 13, "x4": 14,
        "lx": 50, "lx1": 51, "lx2": 52, "lx3": 53, "lx4": 54, "ll": 5, "ll1": 6, "ll2": 7, "ll3": 8, "ll4": 9,
        "cx1": 61, "cx2": 62, "cx3": 63, "cx4": 64, "l1": 16, "l2": 17, "l3": 18, "l4": 19})");
    ASSERT_TRUE(record);
    struct {
        int own, winner;
        bool four;
        const char *winners, *losers;
        bool won;
        int xp;
        Progress before, after;
    } cases[] = {
        {0, 0, false, "0 x2", "2* x2", true, 11, {5, 50}, {16, 61}},
        {0, 2, false, "2 x3", "0* x1", false, 11, {3, 1}, {}},
        {2, 2, false, "2 x3", "0* x1", true, 11, {5, 50}, {17, 61}},
        {2, -1, false, "0 x2", "2* x2", false, 11, {3, 2}, {}},
        {0, 2, true, "0 2 x2", "1* 3 x2", true, 11, {6, 51}, {16, 61}},
        {1, 2, true, "2 0 x4", "1* 3 x2", false, 0, {7, 52}, {17, 62}},
        {2, 0, true, "2 0 x4", "3 1* x4", true, 13, {8, 53}, {18, 63}},
        {3, 1, true, "3 1* x5", "0 2 x1", true, 14, {9, 54}, {19, 64}},
        {3, -1, true, "0 2 x2", "3 1* x4", false, 0, {9, 54}, {19, 64}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.own) + " sees " + std::to_string(c.winner) + " win");
        auto outcome = onlineOutcome(*record, users(), c.own, c.winner, c.four, 0);
        EXPECT_EQ(told(outcome.winners), c.winners);
        EXPECT_EQ(told(outcome.losers), c.losers);
        EXPECT_EQ(outcome.hasWon, c.won);
        EXPECT_EQ(outcome.winAmount, 900);
        EXPECT_EQ(outcome.winXP, c.xp);
        EXPECT_EQ(outcome.progressBefore, c.before);
        EXPECT_EQ(outcome.progressAfter, c.after);
    }
}

TEST(OnlineOutcome, PrivateMatchChangesOnlyTheCoins) {
    WinnerNode record{.winAmount = {900}, .winXP = {11}};
    for (auto [room, pair] : {std::pair(true, 0), {false, 1}}) {
        auto outcome = onlineOutcome(record, users(room), 0, 0, !room, pair);
        EXPECT_TRUE(outcome.isPrivate);
        EXPECT_EQ(outcome.winners.streak + outcome.losers.streak + outcome.winXP, 0);
        EXPECT_EQ(outcome.progressBefore, Progress());
        EXPECT_EQ(outcome.winAmount, 900);
    }
}

TEST(OnlineOutcome, PlayerAtTheDailyLimitHasNoPrize) {
    WinnerNode record{.winAmount = {900}, .isUnpaid = {0, 0, 1}};
    EXPECT_EQ(onlineOutcome(record, users(), 2, 0, true, 0).winAmount, 0);
    EXPECT_EQ(onlineOutcome(record, users(), 0, 0, true, 0).winAmount, 900)
        << "the partner still has a prize";
}

TEST(OnlineOutcome, IsBookedIfTheAccountHasOneMoreMatchOrNewCoins) {
    OnlineOutcome outcome;
    MultiplayerStats_Node before{.totalCoins = 500, .totalPlayed = 7};
    EXPECT_TRUE(outcome.isIncludedIn(before)) << "without earlier statistics, the match counts as booked";
    outcome.startStats = before;
    EXPECT_FALSE(outcome.isIncludedIn(before));
    EXPECT_FALSE(outcome.isIncludedIn({.totalCoins = 200, .totalPlayed = 7})) << "a gift was paid";
    EXPECT_TRUE(outcome.isIncludedIn({.totalCoins = 200, .totalPlayed = 8}));
    EXPECT_FALSE(outcome.isIncludedIn({.totalCoins = 900, .totalPlayed = 7})) << "coins were bought";
    outcome.isPrivate = true;
    EXPECT_TRUE(outcome.isIncludedIn({.totalCoins = 900, .totalPlayed = 7}));
}

} // namespace

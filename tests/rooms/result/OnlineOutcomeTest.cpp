#include "rooms/result/OnlineOutcome.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

constexpr bool TwoSeats = false, FourSeats = true;
constexpr int PublicMatch = 0, MatchOfPair = 1;

/// Returns the players' statistics from before the match. The four players have won 1, 2, 3 and 4 matches in
/// a row, and have as many experience points.
Users_Node usersBeforeMatch(bool isPrivateMatch = false) {
    auto winsInARow = [](int count) {
        return Node_S{.multiplayerStats = {.level = 3, .xp = count, .streak = count}};
    };
    return {.isPrivateMatch = isPrivateMatch,
            .Player1_Stats = winsInARow(1),
            .Player2_Stats = winsInARow(2),
            .Player3_Stats = winsInARow(3),
            .Player4_Stats = winsInARow(4)};
}

/// Describes one side of the match, for example "seats 0, 2 (left), streak 3".
std::string describe(const OnlineOutcome::Side& side) {
    std::string text = side.seats.size() > 1 ? "seats " : "seat ";
    for (int seat : side.seats)
        text += std::to_string(seat) + (std::ranges::count(side.leftSeats, seat) ? " (left), " : ", ");
    return text + "streak " + std::to_string(side.streak);
}

TEST(OnlineOutcome, ReturnsSeatsAndStatisticsOfEachSide) {
    // The result as the server stores it. All numbers are different, so that none can stand for another.
    // clang-format off
    auto record = readRecordText<WinnerNode>(
        R"({"c1": 900,)"                                   // coins for each winner
        R"("t": 1, "t2": 1,)"                              // match of two: the loser has left; of four: the second player
        R"("x1": 11, "x2": 12, "x3": 13, "x4": 14,)"       // experience from the match
        R"("ll": 5, "lx": 50,)"                            // match of two: the winner's progress before it
        R"("ll1": 6, "ll2": 7, "ll3": 8, "ll4": 9,)"       // match of four: levels before it
        R"("lx1": 51, "lx2": 52, "lx3": 53, "lx4": 54,)"   // match of four: experience before it
        R"("l1": 16, "l2": 17, "l3": 18, "l4": 19,)"       // levels after the match
        R"("cx1": 61, "cx2": 62, "cx3": 63, "cx4": 64})"); // experience after the match
    ASSERT_TRUE(record);

    // Before the match, the players had won 1, 2, 3 and 4 matches in a row. A side's streak is that of its
    // first player, and the winners' streak includes this match. The local player is the first of their side.
    // Without a winner (-1), each player sees a loss.
    constexpr bool Won = true, Lost = false;
    struct {
        int ownSeat, winnerSeat;
        bool hasWon;
        int winXP;
        Progress before, after; // level and experience
        const char *winners, *losers;
        bool fourSeats = false;
    } cases[] = {
        // A match of two has the seats 0 and 2. The record has only the winner's experience and progress. The
        // loser's earlier progress comes from the statistics before the match.
        {0,  0, Won,  11, {5, 50}, {16, 61}, "seat 0, streak 2", "seat 2 (left), streak 2"},
        {0,  2, Lost, 11, {3, 1},  {},       "seat 2, streak 3", "seat 0 (left), streak 1"},
        {2,  2, Won,  11, {5, 50}, {17, 61}, "seat 2, streak 3", "seat 0 (left), streak 1"},
        {2, -1, Lost, 11, {3, 2},  {},       "seat 0, streak 2", "seat 2 (left), streak 2"},
        // In a match of four, partners have the seats 0 and 2, or 1 and 3. The result doesn't show
        // the losers' experience.
        {0,  2, Won,  11, {6, 51}, {16, 61}, "seats 0, 2, streak 2", "seats 1 (left), 3, streak 2", FourSeats},
        {1,  2, Lost,  0, {7, 52}, {17, 62}, "seats 2, 0, streak 4", "seats 1 (left), 3, streak 2", FourSeats},
        {2,  0, Won,  13, {8, 53}, {18, 63}, "seats 2, 0, streak 4", "seats 3, 1 (left), streak 4", FourSeats},
        {3,  1, Won,  14, {9, 54}, {19, 64}, "seats 3, 1 (left), streak 5", "seats 0, 2, streak 1", FourSeats},
        {3, -1, Lost,  0, {9, 54}, {19, 64}, "seats 0, 2, streak 2", "seats 3, 1 (left), streak 4", FourSeats},
    };
    // clang-format on
    for (auto& c : cases) {
        SCOPED_TRACE("seat " + std::to_string(c.ownSeat) + " sees seat " + std::to_string(c.winnerSeat) +
                     " win a match of " + (c.fourSeats ? "four" : "two"));
        auto outcome =
            onlineOutcome(*record, usersBeforeMatch(), c.ownSeat, c.winnerSeat, c.fourSeats, PublicMatch);
        EXPECT_EQ(describe(outcome.winners), c.winners);
        EXPECT_EQ(describe(outcome.losers), c.losers);
        EXPECT_EQ(outcome.hasWon, c.hasWon);
        EXPECT_EQ(outcome.winAmount, 900);
        EXPECT_EQ(outcome.winXP, c.winXP);
        EXPECT_EQ(outcome.progressBefore, c.before);
        EXPECT_EQ(outcome.progressAfter, c.after);
    }
}

TEST(OnlineOutcome, MatchWithAFriendChangesOnlyTheCoins) {
    constexpr int OwnSeat = 0, WinnerSeat = 0; // the player has won
    WinnerNode record{.winAmount = {900}, .winXP = {11}};
    auto fromPrivateRoom = onlineOutcome(record, usersBeforeMatch(/*isPrivateMatch=*/true), OwnSeat,
                                         WinnerSeat, TwoSeats, PublicMatch);
    auto asPair = onlineOutcome(record, usersBeforeMatch(), OwnSeat, WinnerSeat, FourSeats, MatchOfPair);
    for (auto& outcome : {fromPrivateRoom, asPair}) {
        EXPECT_TRUE(outcome.isPrivate);
        EXPECT_EQ(outcome.winners.streak + outcome.losers.streak + outcome.winXP, 0);
        EXPECT_EQ(outcome.progressBefore, Progress());
        EXPECT_EQ(outcome.winAmount, 900);
    }
}

TEST(OnlineOutcome, PlayerAtTheDailyLimitHasNoPrize) {
    constexpr int Winner = 0, Partner = 2;
    WinnerNode record{.winAmount = {900}, .isUnpaid = {0, 0, 1}};
    auto prizeOf = [&](int seat) {
        return onlineOutcome(record, usersBeforeMatch(), seat, Winner, FourSeats, PublicMatch).winAmount;
    };
    EXPECT_EQ(prizeOf(Partner), 0);
    EXPECT_EQ(prizeOf(Winner), 900) << "only the partner has reached the limit";
}

} // namespace

#include "rooms/result/OnlineOutcome.h"

#include "platform/Json.h"

#include <gtest/gtest.h>

namespace {

/// Players with names a to d, levels 1 to 4 and that many wins in a row, by seat key.
Users_Node users(bool isPrivate = false) {
    Json record{{"t", int(isPrivate)}};
    for (int key = 1; key <= 4; ++key) {
        auto number = std::to_string(key);
        record["n" + number] = std::string(1, char('a' + key - 1));
        record["s" + number] = {{"m", {{"l", key}, {"s", key}}}};
    }
    return readRecord<Users_Node>(record).value();
}

/// "a1 c3*" for a and c, at levels 1 and 3, c having left.
std::string told(const OnlineOutcome::Side& side) {
    std::string text;
    for (auto& player : side.players)
        text += (text.empty() ? "" : " ") + player.name + std::to_string(player.level) +
                (player.hasLeft ? "*" : "");
    return text + " x" + std::to_string(side.streak);
}

TEST(OnlineOutcome, SaysWhoSitsWhereAndWhatEachHas) {
    auto record =
        readRecordText<WinnerNode>(R"({"c1": 900, "t": 1, "t2": 1, "x1": 11, "x2": 12, "x3": 13, "x4": 14,
        "lx": 50, "lx1": 51, "lx2": 52, "lx3": 53, "lx4": 54, "ll": 5, "ll1": 6, "ll2": 7, "ll3": 8, "ll4": 9})");
    ASSERT_TRUE(record);
    struct {
        int own, winner;
        bool four;
        const char *winners, *losers;
        bool won;
        int xp, before, level;
    } cases[] = {
        {0, 0, false, "a1 x2", "b2* x2", true, 11, 50, 5},
        {0, 2, false, "b2 x3", "a1* x1", false, 0, 0, 0},
        {2, 2, false, "b2 x3", "a1* x1", true, 11, 50, 5},
        {2, -1, false, "a1 x2", "b2* x2", false, 0, 0, 0},
        {0, 2, true, "a1 c3 x2", "b2* d4 x2", true, 11, 51, 6},
        {1, 2, true, "c3 a1 x4", "b2* d4 x2", false, 0, 0, 0},
        {2, 0, true, "c3 a1 x4", "d4 b2* x4", true, 13, 53, 8},
        {3, 1, true, "d4 b2* x5", "a1 c3 x1", true, 14, 54, 9},
        {3, -1, true, "a1 c3 x2", "d4 b2* x4", false, 0, 0, 0},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.own) + " sees " + std::to_string(c.winner) + " win");
        auto outcome = onlineOutcome(*record, users(), c.own, c.winner, c.four, 0);
        EXPECT_EQ(told(outcome.winners), c.winners);
        EXPECT_EQ(told(outcome.losers), c.losers);
        EXPECT_EQ(outcome.hasWon, c.won);
        EXPECT_EQ(outcome.winAmount, 900);
        EXPECT_EQ(outcome.winXP, c.xp);
        EXPECT_EQ(outcome.levelXp, c.before);
        EXPECT_EQ(outcome.winnerLevel, c.level);
    }
}

TEST(OnlineOutcome, APrivateMatchCountsForNothingButCoins) {
    WinnerNode record{.winAmount = {900}, .winXP = {11}};
    for (auto [room, pair] : {std::pair(true, 0), {false, 1}}) {
        auto outcome = onlineOutcome(record, users(room), 0, 0, !room, pair);
        EXPECT_TRUE(outcome.isPrivate);
        EXPECT_EQ(outcome.winners.streak + outcome.losers.streak + outcome.winXP, 0);
        EXPECT_EQ(outcome.winAmount, 900);
    }
}

} // namespace

#include "match/teamup/TeamMatch.h"

#include <gtest/gtest.h>

namespace {

// All four players use this device. A simulated finger plays for each of them.
TEST(TeamUpMatch, FourPeoplePlayToTheEnd) {
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL}) {
        SCOPED_TRACE(nameOf(variant));
        TeamMatch table(TeamUpEnum::VSDUO, variant);
        Hand hand(table.match(), [&] { table.step(); });
        for (int shots = 0; !table.match().isGameOver && shots < 400; ++shots) {
            ASSERT_LT(table.secondsUntil([&] { return table.canSlide(); }), 60);
            hand.shoot(hand.easiestShot());
            ASSERT_LT(table.secondsUntil([&] { return table.striker().isStrikerRested(); }), 60);
        }
        EXPECT_TRUE(table.match().isGameOver);
        EXPECT_EQ(table.game.failures(), 0);
    }
}

// The board turns so that the next player sits at its near side. Shots are disabled while it turns.
TEST(TeamUpMatch, BoardTurnsToThePlayerOfEachTurn) {
    TeamMatch table(TeamUpEnum::VSDUO, GameModeEnum::BW);
    for (int seat : {0, 1, 2, 3, 0}) {
        SCOPED_TRACE(seat);
        // The board waits for a second, and then turns for a second.
        EXPECT_NEAR(table.secondsUntil([&] { return table.canShoot(); }), 2.1, 0.1);
        EXPECT_EQ(table.match().currentPlayerTurn(), seat);
        EXPECT_NEAR(std::remainder(table.match().board.turn + 90 * seat, 360), 0, 0.001)
            << "a quarter turn for each seat";
        EXPECT_EQ(table.striker().striker.position(), BoardSheet::BaseLineCentres[size_t(seat)]);

        // Nobody shoots, so the turn ends after 30 seconds.
        EXPECT_GT(table.match().timer.timeLeftToPlay, 29.8);
        EXPECT_NEAR(table.secondsUntil([&] { return table.match().timer.isTimerPaused; }), 29.9, 0.1);
    }
}

// Two people play against the computer (`TeamUpEnum::DUO`). They sit at the same side of the board, so the
// board doesn't turn towards the next player.
TEST(TeamUpMatch, BoardDoesNotTurnIfAllPlayersSitAtOneSide) {
    TeamMatch table(TeamUpEnum::DUO, GameModeEnum::BW);
    EXPECT_NEAR(table.secondsUntil([&] { return table.canShoot(); }), 0.6, 0.1) << "only the striker moves";
    for (int seat : {1, 2, 3}) {
        table.secondsUntil([&] { return table.match().currentPlayerTurn() == seat; });
        EXPECT_EQ(table.striker().isCpu, seat == 1 || seat == 3) << "the computer's team";
        EXPECT_EQ(table.match().board.turn, 0);
    }
}

} // namespace

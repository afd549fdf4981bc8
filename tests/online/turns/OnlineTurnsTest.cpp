#include "online/turns/OnlineTurns.h"
#include "match/PlayedMatch.h"
#include "server/match/Referee.h"

#include <gtest/gtest.h>

namespace {

/// The board of an online match. The test sends the records that a server would send.
struct WatchedBoard : Object, TurnSender {
    explicit WatchedBoard(GameManager& match) : turns(*this, match, *this) {}

    void post(const TurnAction::SendAim&) override {}
    void post(const TurnAction::SendShot&) override {}
    void post(const TurnAction::SendSkip&) override {}
    void post(const TurnAction::SendBoard&, TokensFinalPosition, int) override {}

    OnlineTurns turns;
};

/// Fixture with an online match in which it is the opponent's turn.
struct OnlineTurnsTest : testing::Test {
    PlayedMatch table{GameModeEnum::BW, 60, 1, GameTypeEnum::MULTIPLAYER, 0};
    OnlineTurns& turns = table.game.make<WatchedBoard>(table.match()).turns;
    TokensFinalPosition board = Referee::openingBoard({.totalTokenForAPlayerInMultiplayer = 9});

    OnlineTurnsTest() {
        board.shooter = "j";
        turns.receiveBoard(board);
    }
};

TEST_F(OnlineTurnsTest, LateShotIsShownAfterTheStrikerHasDisappeared) {
    table.step(31);
    auto& striker = table.shooter().striker;
    EXPECT_FALSE(striker.body().isActive());

    turns.receiveMove({.turnNumber = board.turnNumber,
                       .shooter = "j",
                       .yaw = BoardSheet::seatYaw(2),
                       .thrust = 2000,
                       .iF = true});
    for (int frames = 0; table.shooter().isStrikerRested() && frames < 60; ++frames) table.step();
    table.step();
    EXPECT_TRUE(striker.body().isActive());
    EXPECT_GT(striker.body().velocity().length(), 1);
    EXPECT_EQ(striker.opacity.get(), 1);
}

TEST_F(OnlineTurnsTest, LongSlideOfTheStrikerIsAnimated) {
    table.step(3);
    turns.receiveMove({.turnNumber = board.turnNumber, .shooter = "j", .slider = 1.35f});
    auto& striker = table.shooter().striker;
    table.step(0.5);
    EXPECT_NEAR(std::abs(striker.position().x), 0.675, 0.1);
    table.step(0.6);
    EXPECT_NEAR(std::abs(striker.position().x), 1.35, 0.001);
}

} // namespace

#include "online/turns/OnlineTurns.h"
#include "match/PlayedMatch.h"
#include "server/match/Referee.h"

#include <gtest/gtest.h>

namespace {

/// The board of an online match. The test sends the records that a server would send.
struct WatchedBoard : Object, TurnSender {
    explicit WatchedBoard(GameManager& match) : turns(*this, match, *this) {}

    void post(const TurnAction::SendAim&) override {}
    void post(const TurnAction::SendShot&, Reply<bool>) override {}
    void post(const TurnAction::SendSkip&) override {}
    void post(const TurnAction::SendBoard&, TokensFinalPosition, int) override {}

    OnlineTurns turns;
};

/// Fixture with an online match in which it is the opponent's turn.
struct OnlineTurnsTest : testing::Test {
    static constexpr const char* Opponent = "j"; ///< letter of the opponent's seat

    PlayedMatch table{GameModeEnum::BW, 60, 1, GameTypeEnum::MULTIPLAYER, 0};
    OnlineTurns& turns = table.game.make<WatchedBoard>(table.match()).turns;
    TokensFinalPosition board = Referee::openingBoard({.totalTokenForAPlayerInMultiplayer = 9});

    OnlineTurnsTest() {
        board.shooter = Opponent;
        turns.receiveBoard(board);
    }
};

// A turn lasts 30 seconds. The opponent's shot was in time, but arrives after that.
TEST_F(OnlineTurnsTest, LateShotIsShownAfterTheStrikerHasDisappeared) {
    table.step(31);
    auto& striker = table.shooter().striker;
    EXPECT_FALSE(striker.body().isActive()) << "the striker disappears at the end of the turn";

    turns.receiveMove({.turnNumber = board.turnNumber,
                       .shooter = Opponent,
                       .yaw = BoardSheet::seatYaw(2),
                       .thrust = 2000,
                       .iF = true}); // a shot, not an aim
    for (int frames = 0; table.shooter().isStrikerRested() && frames < 60; ++frames) table.step();
    table.step();
    EXPECT_TRUE(striker.body().isActive());
    EXPECT_GT(striker.body().velocity().length(), 1);
    EXPECT_EQ(striker.opacity.get(), 1);
}

TEST_F(OnlineTurnsTest, LongSlideOfTheStrikerIsAnimated) {
    constexpr float Target = 1.35f; // the slide begins at 0, and takes a second
    table.step(3);
    turns.receiveMove({.turnNumber = board.turnNumber, .shooter = Opponent, .slider = Target});
    auto& striker = table.shooter().striker;
    table.step(0.5);
    EXPECT_NEAR(std::abs(striker.position().x), Target / 2, 0.1);
    table.step(0.6);
    EXPECT_NEAR(std::abs(striker.position().x), Target, 0.001);
}

} // namespace

#include "server/match/Referee.h"
#include "Game.h"
#include "drive/MatchByHand.h"
#include "match/Hand.h"
#include "shared/session/LocalStorage.h"

#include <gtest/gtest.h>

namespace {

/// The device of the player who shoots. It reads each board from the match record, as all devices of a match
/// do.
struct Device {
    App game;
    App::Enter in{game};
    MatchScene* scene = nullptr;
    const MatchState kind; ///< variant, seats and number of tokens
    const StrikerAttributes striker{.mass = 2.5f, .forceFactor = 300, .friction = 0.1f, .bounciness = 0.8f};

    explicit Device(const MatchState& kind) : game({.assets = "assets", .seed = 4}), kind(kind) {
        installGame(game);
        matchByHand().GameType = GameTypeEnum::MULTIPLAYER;
        matchByHand().GameMode = kind.GameMode;
        matchByHand().GameVsType = kind.fourSeats ? GameVSTypeEnum::VS2 : GameVSTypeEnum::VS1;
        scene = &game.make<MatchScene>();
        scene->match.rules->match.totalTokenForAPlayerInMultiplayer = kind.totalTokenForAPlayerInMultiplayer;
        step(1);
    }
    void step(double seconds) {
        for (int frames = int(seconds * 60); frames > 0; --frames) game.tick(1 / 60., 0);
    }

    /// Starts the turn of this seat's player with the given board.
    void startTurn(const TokensFinalPosition& board, int seat) {
        auto& match = scene->match;
        auto turn = TurnRecord::decode(board, kind.fourSeats);
        ASSERT_TRUE(turn);
        turn->applyTo(match.rules->match, match.scores);
        localStorage().online_me_playerIndex = match.rules->match.localSeat = seat;
        match.rules->match.currentPlayerTurn = seat;
        for (auto& coin : scene->board.coins) {
            auto& place = turn->tokens[size_t(coin.coinIndex)];
            coin.disappearCoin();
            if (place->kind != TokenState::OnBoard) continue;
            coin.place(place->position, 0);
            coin.show();
        }
        match.startTurn(seat);
        step(1);
    }

    /// Shoots as the computer player would, and waits until all pieces rest. Returns the shot.
    Referee::Shot shoot() {
        auto& match = scene->match;
        auto& dragger = *match.dragger(match.currentPlayerTurn());
        auto chosen = Hand(match, {}).easiestShot();
        do dragger.strikerBaseMover.setDirectValue(chosen.slider);
        while (dragger.isStrikerBlocked() && (chosen.slider = game.random().between(-1, 1), true));
        dragger.turnTo(chosen.yaw);
        dragger.applyAttributes(striker);
        dragger.thrust = BoardSheet::thrust(chosen.pull, striker.mass, striker.forceFactor);
        Referee::Shot shot{match.currentPlayerTurn(), float(chosen.slider), dragger.striker.body().yaw(),
                           float(dragger.thrust), striker};
        EXPECT_TRUE(dragger.cpuMouseUp());
        do step(0.1);
        while (!dragger.isStrikerRested());
        return shot;
    }

    /// Returns the board after a shot. `before` is the board before it.
    TokensFinalPosition boardAfter(const TokensFinalPosition& before) {
        std::array<TokenState, Tokens::Count> places;
        for (auto& coin : scene->board.coins) {
            auto& place = places[size_t(coin.coinIndex)] =
                *TokenState::decode(before.tokens[size_t(coin.coinIndex)]);
            if (coin.isCoinActive())
                place = {TokenState::OnBoard, coin.position()};
            else if (place.kind == TokenState::OnBoard)
                place.kind = TokenState::Pocketed;
        }
        return TurnRecord::encode(scene->match.rules->match, scene->match.scores, places);
    }
};

/// Compares two boards, but ignores tiny differences between the positions of the pieces.
void expectSameBoard(TokensFinalPosition one, const TokensFinalPosition& other) {
    constexpr float Apart = 0.001f;
    for (size_t token = 0; token < one.tokens.size(); ++token) {
        auto here = TokenState::decode(one.tokens[token]), there = TokenState::decode(other.tokens[token]);
        if (here->kind == there->kind && distance(here->position, there->position) < Apart)
            one.tokens[token] = other.tokens[token];
    }
    ASSERT_EQ(recordText(one), recordText(other));
}

// In online matches, the server simulates each shot, too. Its board must equal the one on the players'
// devices.
TEST(RefereeTest, ComputesTheSameShotsAsTheDevices) {
    constexpr int MostShots = 150; // each match ends earlier
    int finishedMatches = 0;
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL})
        for (bool fourSeats : {false, true}) {
            SCOPED_TRACE(std::string(nameOf(variant)) + (fourSeats ? ", four seats" : ", two seats"));
            MatchState rules{.GameMode = variant,
                             .fourSeats = fourSeats,
                             .totalTokenForAPlayerInMultiplayer = fourSeats ? 9 : 6};
            Device device(rules);
            auto board = Referee::openingBoard(rules);
            for (int shots = 0, seat = 0; seat >= 0 && shots < MostShots; ++shots) {
                device.startTurn(board, seat);
                auto shot = device.shoot();
                auto verdict = Referee::judge(rules, board, shot);
                ASSERT_TRUE(verdict);
                ASSERT_NO_FATAL_FAILURE(expectSameBoard(device.boardAfter(board), verdict->board))
                    << "shot " << shots;
                bool isOver = verdict->winnerSeat >= 0;
                if (!device.scene->match.isGameOver && !isOver) {
                    ASSERT_EQ(verdict->nextSeat, device.scene->match.rules->match.currentPlayerTurn);
                }
                finishedMatches += isOver;
                board = verdict->board;
                seat = verdict->nextSeat;
            }
        }
    EXPECT_EQ(finishedMatches, 6) << "three variants, with two and with four seats";
}

/// Returns a shot along the base line, where there are no tokens.
Referee::Shot shotThatMisses(int seat) {
    return {seat, 0, BoardSheet::seatYaw(seat) + 85, BoardSheet::MinThrust};
}

// The queen must be covered: the player has to pocket an own token in the next shot.
TEST(RefereeTest, ATurnWithoutACoverPutsTheQueenBack) {
    MatchState rules{.totalTokenForAPlayerInMultiplayer = 6};
    auto board = Referee::openingBoard(rules);
    EXPECT_EQ(TokenState::decode(board.tokens[4])->kind, TokenState::Unused)
        << "only six of the nine black tokens are used";

    // The player at seat 0 has pocketed the queen, and another token lies on her place.
    constexpr int OtherToken = 3;
    board.isQueenHeld = "1";
    board.tokens[Tokens::Queen] = TokenState{TokenState::Pocketed}.encode();
    board.tokens[OtherToken] = TokenState{TokenState::OnBoard, {0, 0}}.encode();
    board.streak1 = "3:0:1"; // a streak of three tokens, no lost turn, and the queen was pocketed

    auto skipped = Referee::skipTurn(rules, board);
    ASSERT_TRUE(skipped);
    EXPECT_EQ(skipped->isQueenHeld, "0");
    EXPECT_EQ(skipped->streak1, "0:1:0") << "no streak, a lost turn, and no queen";
    EXPECT_EQ(skipped->tokens[OtherToken], board.tokens[OtherToken]);
    auto queen = TokenState::decode(skipped->tokens[Tokens::Queen]);
    EXPECT_EQ(queen->kind, TokenState::OnBoard);
    EXPECT_GE(queen->position.length(), 2 * BoardSheet::TokenRadius) << "beside the token on her place";

    auto missed = Referee::judge(rules, board, shotThatMisses(0));
    ASSERT_TRUE(missed);
    EXPECT_EQ(missed->nextSeat, 2) << "in a match of two, the players have the seats 0 and 2";
    EXPECT_EQ(missed->board.tokens[Tokens::Queen], skipped->tokens[Tokens::Queen]);
}

TEST(RefereeTest, StrikerCannotBeShotFromInsideAToken) {
    MatchState rules{.totalTokenForAPlayerInMultiplayer = 6};
    auto board = Referee::openingBoard(rules);
    auto shot = shotThatMisses(0);
    EXPECT_TRUE(Referee::judge(rules, board, shot));
    auto start = BoardSheet::strikerPosition(0, shot.slider);
    board.tokens[0] = TokenState{TokenState::OnBoard, start}.encode();
    EXPECT_FALSE(Referee::judge(rules, board, shot)) << "a token is where the striker starts";
}

// The shots in this test pocket nothing. A match ends after any shot if a player has enough points.
TEST(RefereeTest, FreestyleIsWonByPointsOrInATieByTheLastShooter) {
    MatchState rules{.GameMode = GameModeEnum::FREESTYLE, .totalTokenForAPlayerInMultiplayer = 6};
    // Six black and three white tokens, without the queen. With twelve tokens, 120 points win the match.
    const char* enoughPoints = "120:6:3:0";
    for (int shooter : {0, 2}) {
        auto board = Referee::openingBoard(rules);
        board.score1 = enoughPoints; // the score of seat 0
        EXPECT_EQ(Referee::judge(rules, board, shotThatMisses(shooter))->winnerSeat, 0)
            << "only this player has enough points";
        board.score2 = enoughPoints; // of seat 2
        EXPECT_EQ(Referee::judge(rules, board, shotThatMisses(shooter))->winnerSeat, shooter) << "a tie";
    }
}

} // namespace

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
    const MatchState played;
    const StrikerAttributes striker{.mass = 2.5f, .forceFactor = 300, .friction = 0.1f, .bounciness = 0.8f};

    explicit Device(const MatchState& played) : game({.assets = "assets", .seed = 4}), played(played) {
        installGame(game);
        matchByHand().GameType = GameTypeEnum::MULTIPLAYER;
        matchByHand().GameMode = played.GameMode;
        matchByHand().GameVsType = played.fourSeats ? GameVSTypeEnum::VS2 : GameVSTypeEnum::VS1;
        scene = &game.make<MatchScene>();
        scene->match.rules->match.totalTokenForAPlayerInMultiplayer =
            played.totalTokenForAPlayerInMultiplayer;
        step(1);
    }
    void step(double seconds) {
        for (int frames = int(seconds * 60); frames > 0; --frames) game.tick(1 / 60., 0);
    }

    void take(const TokensFinalPosition& board, int seat) {
        auto& match = scene->match;
        auto turn = TurnRecord::decode(board, played.fourSeats);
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

    Referee::Shot shoot() {
        auto& match = scene->match;
        auto& dragger = *match.dragger(match.currentPlayerTurn());
        auto chosen = Hand(match, {}).choose();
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

    TokensFinalPosition board(const TokensFinalPosition& before) {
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
void expectSame(TokensFinalPosition one, const TokensFinalPosition& other) {
    constexpr float Apart = 0.001f;
    for (size_t token = 0; token < one.tokens.size(); ++token) {
        auto here = TokenState::decode(one.tokens[token]), there = TokenState::decode(other.tokens[token]);
        if (here->kind == there->kind && distance(here->position, there->position) < Apart)
            one.tokens[token] = other.tokens[token];
    }
    ASSERT_EQ(recordText(one), recordText(other));
}

TEST(RefereeTest, ComputesTheSameShotsAsTheDevices) {
    int ended = 0;
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL})
        for (bool four : {false, true}) {
            SCOPED_TRACE(std::string(nameOf(variant)) + (four ? ", four seats" : ""));
            MatchState played{
                .GameMode = variant, .fourSeats = four, .totalTokenForAPlayerInMultiplayer = four ? 9 : 6};
            Device device(played);
            auto board = Referee::openingBoard(played);
            for (int shots = 0, seat = 0; seat >= 0 && shots < 150; ++shots) {
                device.take(board, seat);
                auto shot = device.shoot();
                auto verdict = Referee::judge(played, board, shot);
                ASSERT_TRUE(verdict);
                ASSERT_NO_FATAL_FAILURE(expectSame(device.board(board), verdict->board)) << "shot " << shots;
                if (!device.scene->match.isGameOver && verdict->winnerSeat < 0) {
                    ASSERT_EQ(verdict->nextSeat, device.scene->match.rules->match.currentPlayerTurn);
                }
                ended += verdict->winnerSeat >= 0;
                board = verdict->board;
                seat = verdict->nextSeat;
            }
        }
    EXPECT_EQ(ended, 6);
}

/// Returns a shot along the base line, where there are no tokens.
Referee::Shot missBy(int seat) { return {seat, 0, BoardSheet::seatYaw(seat) + 85, BoardSheet::MinThrust}; }

TEST(RefereeTest, ATurnWithoutACoverPutsTheQueenBack) {
    MatchState played{.totalTokenForAPlayerInMultiplayer = 6};
    auto board = Referee::openingBoard(played);
    EXPECT_EQ(TokenState::decode(board.tokens[4])->kind, TokenState::Unused) << "six of nine play";
    board.isQueenHeld = "1";
    board.tokens[Tokens::Queen] = TokenState{TokenState::Pocketed}.encode();
    board.tokens[3] = TokenState{TokenState::OnBoard, {0, 0}}.encode();
    board.streak1 = "3:0:1";
    auto after = Referee::skipTurn(played, board);
    ASSERT_TRUE(after);
    EXPECT_EQ(after->isQueenHeld, "0");
    EXPECT_EQ(after->streak1, "0:1:0");
    EXPECT_EQ(after->tokens[3], board.tokens[3]);
    auto queen = TokenState::decode(after->tokens[Tokens::Queen]);
    EXPECT_EQ(queen->kind, TokenState::OnBoard);
    EXPECT_GE(queen->position.length(), 2 * BoardSheet::TokenRadius)
        << "beside the token that lies on her spot";

    auto missed = Referee::judge(played, board, missBy(0));
    ASSERT_TRUE(missed);
    EXPECT_EQ(missed->nextSeat, 2);
    EXPECT_EQ(missed->board.tokens[Tokens::Queen], after->tokens[Tokens::Queen]);
}

TEST(RefereeTest, StrikerCannotBeShotFromInsideAToken) {
    MatchState played{.totalTokenForAPlayerInMultiplayer = 6};
    auto board = Referee::openingBoard(played);
    EXPECT_TRUE(Referee::judge(played, board, missBy(0)));
    board.tokens[0] = TokenState{TokenState::OnBoard, BoardSheet::strikerPosition(0, 0)}.encode();
    EXPECT_FALSE(Referee::judge(played, board, missBy(0)));
}

TEST(RefereeTest, FreestyleIsWonByPointsOrInATieByTheLastShooter) {
    MatchState played{.GameMode = GameModeEnum::FREESTYLE, .totalTokenForAPlayerInMultiplayer = 6};
    for (int shooter : {0, 2}) {
        auto board = Referee::openingBoard(played);
        board.score1 = "120:6:3:0";
        EXPECT_EQ(Referee::judge(played, board, missBy(shooter))->winnerSeat, 0);
        board.score2 = board.score1;
        EXPECT_EQ(Referee::judge(played, board, missBy(shooter))->winnerSeat, shooter);
    }
}

} // namespace

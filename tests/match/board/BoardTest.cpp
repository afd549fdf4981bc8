/*
 * Tests what happens to a token that enters a pocket and to one that comes back from there. Both
 * tests place tokens on a real `Board` by hand, let the app run frame by frame, and then read the
 * board's state; no match is started.
 */
#include "match/board/Board.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct BoardTest : testing::Test {
    App game{{.log = [](std::string_view) {}}};
    App::Enter in{game};
    Board& board = game.make<Board>(2);

    void wait(double seconds) {
        // A part of a frame counts as a whole one: 0.2 seconds are 12 frames, and 0.21 would be
        // 13.
        for (int i = 0; i < seconds * 60; ++i) game.tick(1 / 60., 0);
    }
};

TEST_F(BoardTest, ATokenOverAPocketFallsOnce) {
    constexpr int Token = 3;
    std::vector<std::pair<int, std::string>> pocketed; // tokens and names of pockets
    board.onPocketed.connect(&board, [&](CoinController& coin, PocketCoinAnimator& pocket) {
        EXPECT_FALSE(coin.isCoinActive());
        pocketed.push_back({coin.coinIndex, pocket.PocketName});
    });
    // The token rolls towards the fourth pocket.
    board.coins[Token].place({2.1f, -2.1f});
    board.coins[Token].body().setVelocity({2, -2});
    wait(0.2);
    auto& pocket = board.pockets[3];
    EXPECT_THAT(pocketed, ElementsAre(std::pair{Token, std::string("PT4")}));
    EXPECT_TRUE(pocket.glint) << "the pocket shines while the token falls";
    EXPECT_EQ(pocket.falling.size(), 1u);

    wait(1.5);
    EXPECT_FALSE(pocket.glint);
    EXPECT_TRUE(pocket.falling.empty());
    // Still one event: `onPocketed` isn't emitted again while the token falls or when the fall
    // ends.
    EXPECT_EQ(pocketed.size(), 1u);
}

// After a foul, a pocketed token returns to its start position, unless another token lies there.
TEST_F(BoardTest, ReturnedTokenGetsAFreePositionNearby) {
    constexpr float TokenDiameter = 0.34f;
    auto& token = board.coins[4];
    Vec2 home = token.coinPos;
    token.disappearCoin();
    // `token` has to leave `home` first, or the two would overlap here.
    board.coins[12].place(home); // another token now lies there
    token.resetCoinToPos();
    EXPECT_TRUE(token.isCoinActive());
    EXPECT_LT(distance(token.position(), home), 0.7f) << "at most two tokens away";
    for (auto& other : board.coins)
        EXPECT_TRUE(&other == &token || distance(other.position(), token.position()) >= TokenDiameter)
            << other.coinIndex;

    Vec2 returnedTo = token.position();
    wait(0.5);
    EXPECT_EQ(token.position(), returnedTo) << "no overlap pushes the token away";
}

} // namespace

#include "match/board/Board.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct BoardTest : testing::Test {
    App game{{.log = [](std::string_view) {}}};
    App::Enter in{game};
    Board& board = game.make<Board>(2);

    void wait(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) game.tick(1 / 60., 0);
    }
};

TEST_F(BoardTest, ATokenOverAPocketFallsOnce) {
    std::vector<std::pair<int, std::string>> fallen;
    board.onPocketed.connect(&board, [&](CoinController& coin, PocketCoinAnimator& pocket) {
        EXPECT_FALSE(coin.isCoinActive());
        fallen.push_back({coin.coinIndex, pocket.PocketName});
    });
    board.coins[3].place({2.1f, -2.1f});
    board.coins[3].body().setVelocity({2, -2});
    wait(0.2);
    EXPECT_THAT(fallen, ElementsAre(std::pair{3, std::string("PT4")}));
    EXPECT_TRUE(board.pockets[3].glint);
    EXPECT_EQ(board.pockets[3].falling.size(), 1u);
    wait(1.5);
    EXPECT_FALSE(board.pockets[3].glint);
    EXPECT_TRUE(board.pockets[3].falling.empty());
    EXPECT_EQ(fallen.size(), 1u);
}

TEST_F(BoardTest, ReturnedTokenGetsAFreePositionNearby) {
    auto& coin = board.coins[4];
    Vec2 spot = coin.coinPos;
    coin.disappearCoin();
    board.coins[12].place(spot);
    coin.resetCoinToPos();
    EXPECT_TRUE(coin.isCoinActive());
    EXPECT_LT((coin.position() - spot).length(), 0.7f);
    for (auto& other : board.coins)
        EXPECT_TRUE(&other == &coin || (other.position() - coin.position()).length() >= 0.34f)
            << other.coinIndex;
    Vec2 found = coin.position();
    wait(0.5);
    EXPECT_EQ(coin.position(), found) << "no overlap pushes the token away";
}

} // namespace

#include "match/PlayedMatch.h"
#include "records/UserStats_Node.h"
#include "shared/session/PlayerStats.h"

#include <gmock/gmock.h>

#include <optional>

namespace {

/// Fake panel that records what it should show.
struct FakePanel : Object, LevelHud {
    FakePanel() { provide<LevelHud>(*this); }
    void showCounts(int shotsLeft, int tokensLeft) override {
        this->shotsLeft = shotsLeft;
        this->tokensLeft = tokensLeft;
    }
    void breakStriker() override {}
    void UpdateProgress(double value) override { progress = value; }
    void ApplyExtraLife_On_TurnChange() override {}
    void gameOverChallenges(bool isWon) override { this->isWon = isWon; }

    int shotsLeft = 0, tokensLeft = 0;
    double progress = 0;
    std::optional<bool> isWon; ///< empty until the level is over
};

/// Fixture with the match of a level. The test starts the level.
struct LevelMatch : PlayedMatch {
    explicit LevelMatch(GameTypeEnum type = GameTypeEnum::CHALLENGE, GameModeEnum mode = GameModeEnum::BW)
        : PlayedMatch(mode, /*fps=*/60, /*seed=*/1, type) {}
};
/// A shot that pockets nothing.
constexpr Hand::Shot Miss{.yaw = 180, .pull = 0.4f};

/// A level with two black tokens, a white one and an obstacle.
LevelObjectClass levelOfThreeTokens(int shots) {
    auto read = readRecordText<LevelObjectClass>(R"({
        "index": 3, "targetColor": "", "numberOfShots": )" +
                                                 std::to_string(shots) + R"(, "timeInSeconds": 0,
        "coinsList": [{"coinColor": "Black", "x": 1.6, "y": 0, "z": 1.5},
                      {"coinColor": "White", "x": -1.6, "y": 0, "z": 1.5},
                      {"coinColor": "Black", "x": 0, "y": 0, "z": 0.9}],
        "obstacleList": [{"coinColor": "obstacle_2", "x": 0, "y": 0, "z": 2}]})");
    return *read;
}

TEST(LevelMatchTest, IsWonByAClearBoard) {
    LevelMatch table(GameTypeEnum::CHALLENGE, GameModeEnum::FREESTYLE);
    auto& panel = table.game.make<FakePanel>();
    table.match().startGameWithLevel(levelOfThreeTokens(/*shots=*/20));
    table.step(1);
    EXPECT_EQ(panel.tokensLeft, 3);
    EXPECT_EQ(panel.shotsLeft, 19) << "the start of the level uses up one";

    Hand hand(table.match(), [&] { table.step(); });
    for (int shots = 0; !table.match().isGameOver && shots < 40; ++shots) {
        hand.shoot(hand.easiestShot());
        ASSERT_TRUE(table.waitForEndOfShot());
    }
    table.step(2);
    EXPECT_EQ(panel.isWon, true);
    EXPECT_GT(panel.progress, 0) << "pocketed tokens fill the progress bar";
    SetPlayerStats({}); // clears the memory, so that the stored statistics are read again
    EXPECT_EQ(campaignStats().totalPottedToken, 3) << "pocketed tokens are counted and stored";
}

// Extras such as the power aim last for one turn. So each shot must be a turn of its own.
TEST(LevelMatchTest, EachShotIsATurn) {
    LevelMatch table;
    int turns = 0;
    table.match().onTurnStart.connect(&table.match(), [&](int) { ++turns; });
    table.match().startGameWithLevel(levelOfThreeTokens(/*shots=*/9));
    Hand hand(table.match(), [&] { table.step(); });
    for (int shots = 1; shots <= 3; ++shots) {
        table.step(0.5);
        EXPECT_EQ(turns, shots);
        EXPECT_TRUE(table.board().tokenController.whiteShine) << "the tokens to pocket shine";
        ASSERT_TRUE(hand.shoot(Miss));
        ASSERT_TRUE(table.waitForEndOfShot());
    }
}

// The queen may not be the last token on the board. So a message reminds the player when only one other is
// left.
TEST(LevelMatchTest, QueenAsksToBePottedBeforeTheLastToken) {
    for (bool isOneLeft : {false, true}) {
        LevelMatch table;
        LevelObjectClass level{.numberOfShots = 9, .coinsList = {{"Black", 1, 0, 1}, {"Queen", 0, 0, 0}}};
        if (!isOneLeft) level.coinsList.push_back({"White", -1, 0, 1});
        table.match().startGameWithLevel(level);
        auto& message = table.board().tokenController.queenBubble;
        EXPECT_EQ(message.shown(), isOneLeft);
    }
}

TEST(LevelMatchTest, IsLostWithTheLastShot) {
    LevelMatch table;
    auto& panel = table.game.make<FakePanel>();
    table.match().startGameWithLevel(levelOfThreeTokens(/*shots=*/3));
    Hand hand(table.match(), [&] { table.step(); });
    for (int shotsLeft = 2; shotsLeft > 0; --shotsLeft) { // the start of the level uses up the third
        EXPECT_FALSE(table.match().isGameOver);
        ASSERT_TRUE(hand.shoot(Miss));
        ASSERT_TRUE(table.waitForEndOfShot());
        table.step(1);
    }
    EXPECT_FALSE(panel.isWon.has_value()) << "the result comes with a delay";
    table.step(1);
    EXPECT_EQ(panel.isWon, false);
}

TEST(LevelMatchTest, TutorialContinuesUntilTheTokenIsPocketed) {
    struct FakeHud : Object, TutorialHud {
        FakeHud() { provide<TutorialHud>(*this); }
        void setViewForStep2() override { ++secondTries; }
        void finish() override { ++finishes; }
        int secondTries = 0, finishes = 0;
    };
    constexpr Vec2 NearPocket{1.8f, 1.8f};
    constexpr int Token = 8; // the only one in the tutorial
    LevelMatch table(GameTypeEnum::TUTORIAL);
    auto& hud = table.game.make<FakeHud>();
    auto unlockSlider = [&] { table.match().dragger(0)->strikerBaseMover.showSliderBaseMoverTutorial(); };
    table.match().startTutorial(NearPocket);
    unlockSlider();
    table.step(1);
    Hand hand(table.match(), [&] { table.step(); });
    ASSERT_TRUE(hand.shoot({.yaw = -40, .pull = 0.5f})); // misses the token
    ASSERT_TRUE(table.waitForEndOfShot());
    table.step(0.7); // until the striker is back on the base line
    EXPECT_EQ(hud.secondTries, 1);
    EXPECT_EQ(table.board().coins[Token].position(), NearPocket) << "back at its start position";
    for (int shots = 0; !table.match().isGameOver && shots < 20; ++shots) {
        unlockSlider();
        ASSERT_TRUE(hand.shoot(hand.easiestShot()));
        ASSERT_TRUE(table.waitForEndOfShot());
        table.step(0.7);
    }
    EXPECT_EQ(hud.finishes, 1);
}

} // namespace

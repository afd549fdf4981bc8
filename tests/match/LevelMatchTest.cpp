#include "match/PlayedMatch.h"
#include "records/UserStats_Node.h"
#include "shared/session/PlayerStats.h"

#include <gmock/gmock.h>

#include <optional>

namespace {

struct Panel : Object, LevelHud {
    Panel() { provide<LevelHud>(*this); }
    void showCounts(int shotsLeft, int tokensLeft) override { shots = shotsLeft, tokens = tokensLeft; }
    void breakStriker() override { ++broken; }
    void UpdateProgress(double value) override { progress = value; }
    void ApplyExtraLife_On_TurnChange() override {}
    void gameOverChallenges(bool won) override { result = won; }

    int shots = 0, tokens = 0, broken = 0;
    double progress = 0;
    std::optional<bool> result;
};

LevelObjectClass level(int shots) {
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
    PlayedMatch table(GameModeEnum::FREESTYLE, 60, 1, GameTypeEnum::CHALLENGE);
    auto& panel = table.game.make<Panel>();
    table.match().startGameWithLevel(level(20));
    table.step(1);
    EXPECT_EQ(panel.tokens, 3);
    EXPECT_EQ(panel.shots, 19);

    Hand hand(table.match(), [&] { table.step(); });
    for (int shots = 0; !table.match().isGameOver && shots < 40; ++shots) {
        hand.play(hand.choose());
        ASSERT_TRUE(table.settle());
    }
    table.step(2);
    EXPECT_EQ(panel.result, true);
    EXPECT_GT(panel.progress, 0);
    SetPlayerStats({});
    EXPECT_EQ(campaignStats().totalPottedToken, 3) << "pocketed tokens are counted and stored";
}

TEST(LevelMatchTest, EachShotIsATurn) {
    PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::CHALLENGE);
    int turns = 0;
    table.match().onTurnStart.connect(&table.match(), [&](int) { ++turns; });
    table.match().startGameWithLevel(level(9));
    Hand hand(table.match(), [&] { table.step(); });
    for (int shots = 1; shots <= 3; ++shots) {
        table.step(0.5);
        EXPECT_EQ(turns, shots) << "helpers for a single shot end with the turn";
        EXPECT_TRUE(table.board().tokenController.whiteShine);
        ASSERT_TRUE(hand.play({.yaw = 180, .pull = 0.4f}));
        ASSERT_TRUE(table.settle());
    }
}

TEST(LevelMatchTest, QueenAsksToBePottedBeforeTheLastToken) {
    for (bool isLast : {false, true}) {
        PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::CHALLENGE);
        LevelObjectClass level{.numberOfShots = 9, .coinsList = {{"Black", 1, 0, 1}, {"Queen", 0, 0, 0}}};
        if (!isLast) level.coinsList.push_back({"White", -1, 0, 1});
        table.match().startGameWithLevel(level);
        EXPECT_EQ(table.board().tokenController.queenBubble.shown(), isLast);
    }
}

TEST(LevelMatchTest, IsLostWithTheLastShot) {
    PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::CHALLENGE);
    auto& panel = table.game.make<Panel>();
    table.match().startGameWithLevel(level(3));
    Hand hand(table.match(), [&] { table.step(); });
    for (int miss = 1; miss <= 2; ++miss) {
        EXPECT_FALSE(table.match().isGameOver);
        ASSERT_TRUE(hand.play({.yaw = 180, .pull = 0.4f}));
        ASSERT_TRUE(table.settle());
        table.step(1);
    }
    EXPECT_FALSE(panel.result);
    table.step(1);
    EXPECT_EQ(panel.result, false);
}

TEST(LevelMatchTest, TutorialContinuesUntilTheTokenIsPocketed) {
    struct Words : Object, TutorialHud {
        Words() { provide<TutorialHud>(*this); }
        void setViewForStep2() override { ++tries; }
        void finish() override { ++done; }
        int tries = 0, done = 0;
    };
    PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::TUTORIAL);
    auto& words = table.game.make<Words>();
    table.match().startTutorial({1.8f, 1.8f});
    table.match().dragger(0)->strikerBaseMover.showSliderBaseMoverTutorial();
    table.step(1);
    Hand hand(table.match(), [&] { table.step(); });
    ASSERT_TRUE(hand.play({.yaw = -40, .pull = 0.5f}));
    ASSERT_TRUE(table.settle());
    table.step(0.7); // until the striker is back on the base line
    EXPECT_EQ(words.tries, 1);
    EXPECT_EQ(table.board().coins[8].position(), (Vec2{1.8f, 1.8f}));
    for (int shots = 0; !table.match().isGameOver && shots < 20; ++shots) {
        table.match().dragger(0)->strikerBaseMover.showSliderBaseMoverTutorial();
        ASSERT_TRUE(hand.play(hand.choose()));
        ASSERT_TRUE(table.settle());
        table.step(0.7);
    }
    EXPECT_EQ(words.done, 1);
}

} // namespace

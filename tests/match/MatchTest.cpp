#include "match/PlayedMatch.h"

#include "StandIn.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr GameModeEnum Modes[] = {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL};

TEST(MatchTest, TwoPeoplePlayToTheEnd) {
    for (auto mode : Modes)
        for (double fps : {20., 60., 120.}) {
            SCOPED_TRACE(std::string(nameOf(mode)) + " at " + std::to_string(fps));
            PlayedMatch match(mode, fps);
            Hand hand(match.match(), [&] { match.step(); });
            for (int shots = 0; !match.match().isGameOver && shots < 400; ++shots) {
                hand.play(hand.choose());
                ASSERT_TRUE(match.settle());
            }
            EXPECT_TRUE(match.match().isGameOver);
            EXPECT_EQ(match.game.failures(), 0);
        }
}

// After random shots, all tokens must be on the board and must not overlap.
TEST(MatchTest, RandomShotsKeepTheBoardConsistent) {
    constexpr int Shots = 700; // for each game mode
    for (auto mode : Modes) {
        SCOPED_TRACE(nameOf(mode));
        Random random(7);
        int shots = 0;
        for (uint64_t seed = 1; shots < Shots; ++seed) {
            PlayedMatch match(mode, seed % 2 ? 20 : 120, seed);
            Hand hand(match.match(), [&] { match.step(); });
            for (; !match.match().isGameOver && shots < Shots; ++shots) {
                hand.play({.slider = random.between(-1.35, 1.35),
                           .yaw = float(random.between(-180, 180)),
                           .pull = float(random.between(0.3, 1.5))});
                ASSERT_TRUE(match.settle());
                std::vector<Vec2> lying;
                for (auto& coin : match.board().coins)
                    if (coin.isCoinActive()) lying.push_back(coin.position());
                ASSERT_EQ(lying.size(), match.match().rules->match.board.count());
                for (size_t i = 0; i < lying.size(); ++i) {
                    ASSERT_LT(std::max(std::abs(lying[i].x), std::abs(lying[i].z)), 2.545f);
                    for (size_t j = 0; j < i; ++j)
                        ASSERT_GT(distance(lying[i], lying[j]), 0.335f) << i << " " << j;
                }
            }
            ASSERT_EQ(match.game.failures(), 0);
        }
    }
}

// --- The timer of a turn

/// Fake HUD that records the values that it gets.
struct HudNotes : Object, MatchHud {
    HudNotes() { standIn<MatchHud>(*this); }
    void setProfile() override { ++profiles; }
    void bounceProfile(int seat) override { turns.push_back(seat); }
    void bounceOpponentProfile() override {}
    void hideExit() override { exit = false; }
    void addTokens(int seat, int, int count) override { tokens[size_t(seat)] += count; }
    void setQueen(int) override {}
    void setProgress(int, double part) override { left = part; }
    void showTimeAlert(bool on) override { alert = on; }
    void Set_BoltGray() override { ++timeUps; }
    void gameOver() override { ++results; }
    void handleEndBanner() override {}

    std::vector<int> turns;
    std::array<int, 4> tokens{};
    double left = 1;
    bool alert = false, exit = true;
    int profiles = 0, timeUps = 0, results = 0;
};

TEST(MatchTest, TimeUpPassesTheTurnOnce) {
    for (double fps : {20., 60., 120.}) {
        SCOPED_TRACE(fps);
        PlayedMatch match(GameModeEnum::BW, fps);
        auto& hud = match.game.make<HudNotes>();
        match.step(25);
        EXPECT_FALSE(hud.alert);
        EXPECT_NEAR(hud.left, 5.1 / 30, 0.01);
        match.step(1);
        EXPECT_TRUE(hud.alert);

        // The player is still holding the striker when the turn times out.
        Vec2 at = match.shooter().striker.position();
        match.board().field.touch(Surface::Press, at.x, at.z);
        match.board().field.touch(Surface::Move, at.x, at.z - 1);
        match.step(4.5);
        EXPECT_EQ(hud.timeUps, 1);
        EXPECT_FALSE(hud.alert);
        match.board().field.touch(Surface::Release, at.x, at.z - 1);
        EXPECT_THAT(hud.turns, IsEmpty()) << "the next turn begins after a second";
        match.step(1);
        EXPECT_THAT(hud.turns, ElementsAre(2));
        match.step(20);
        EXPECT_THAT(hud.turns, ElementsAre(2));
        EXPECT_EQ(match.match().currentPlayerTurn(), 2);
        match.step(12);
        EXPECT_THAT(hud.turns, ElementsAre(2, 0));
    }
}

TEST(MatchTest, TimerIsPausedDuringAShot) {
    PlayedMatch match;
    auto& hud = match.game.make<HudNotes>();
    match.step(29.5);
    Hand hand(match.match(), [&] { match.step(); });
    ASSERT_TRUE(hand.play({.yaw = 90, .pull = 0.5f}));
    ASSERT_TRUE(match.settle());
    match.step(1);
    EXPECT_EQ(hud.timeUps, 0);
    EXPECT_THAT(hud.turns, ElementsAre(2));
}

// --- The queen

TEST(MatchTest, QueenAsksThePlayerOnceToPotHerBeforeTheLastToken) {
    for (bool isComputer : {false, true}) {
        SCOPED_TRACE(isComputer);
        PlayedMatch match(GameModeEnum::BW, 60, 1, isComputer ? GameTypeEnum::COMPUTER : GameTypeEnum::LOCAL);
        for (auto& coin : match.board().coins)
            if (coin.coinIndex % 9) coin.disappearCoin(); // leaves a token of each colour, and the queen
        auto isAsked = [&](int seat) {
            match.match().startTurn(seat);
            bool isShown = match.board().tokenController.queenBubble.shown();
            match.step(2.1);
            EXPECT_FALSE(match.board().tokenController.queenBubble.shown());
            return isShown;
        };
        EXPECT_EQ(isAsked(2), !isComputer) << "the computer needs no hint";
        EXPECT_EQ(isAsked(0), isComputer);
        EXPECT_FALSE(isAsked(0));
    }
}

// --- Leaving the match

TEST(MatchTest, CanBeLeftAtAnyMoment) {
    for (uint64_t seed = 1; seed <= 60; ++seed) {
        SCOPED_TRACE(seed);
        PlayedMatch match(Modes[seed % 3], 60, seed);
        match.game.scenes().add("Elsewhere", [](Object& scene) { scene.make<Object>(); });
        match.step(0.2);
        for (auto& coin : match.board().coins)
            if (coin.coinIndex > 3 && coin.coinIndex != 9) coin.disappearCoin(); // ends the match soon

        match.match().rules->match.board = match.board().tokensInPlay();
        int frames = match.game.random().range(1, 900);
        struct Left {};
        Hand hand(match.match(), [&] {
            match.step();
            if (--frames < 0) throw Left{};
        });
        try {
            for (;;) {
                if (!match.match().isGameOver) hand.play(hand.choose());
                hand.wait();
            }
        } catch (Left) {
        }
        match.game.scenes().load("Elsewhere");
        match.step(5);
        EXPECT_TRUE(match.game.screens().empty());
        match.game.scenes().load("Game_Local");
        match.step(1);
        EXPECT_EQ(match.game.screens().size(), 2u) << "the board and the HUD";
        EXPECT_EQ(match.game.failures(), 0);
    }
}

} // namespace

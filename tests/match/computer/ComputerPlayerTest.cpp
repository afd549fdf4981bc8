#include "match/computer/ComputerPlayer.h"

#include "drive/SelfPlay.h"
#include "match/PlayedMatch.h"
#include "match/computer/ComputerPrefs.h"
#include "shared/prefs/SettingsPrefs.h"

#include <gmock/gmock.h>

using testing::AnyOf;
using testing::ElementsAre;

namespace {

constexpr int White = 9;

/// Fixture with the computer's first turn, and only a few tokens on the board.
struct Turn : PlayedMatch {
    Turn(AITier tier, const std::map<int, Vec2>& tokens)
        : PlayedMatch(GameModeEnum::BW, 60, 1, GameTypeEnum::COMPUTER) {
        game.find<ComputerPlayer>()->takeOver(2, tier);
        begin(tokens);
    }
    void begin(const std::map<int, Vec2>& tokens) {
        for (auto& coin : board().coins) {
            auto spot = tokens.find(coin.coinIndex);
            spot == tokens.end() ? coin.disappearCoin() : coin.place(spot->second);
        }
        match().rules->match.board = board().tokensInPlay();
        match().startTurn(2);
    }
    StrikerDragger& striker() { return *match().dragger(2); }
    /// Runs frames until the computer shoots. Returns the seconds until then, at most `most`.
    double untilShot(double most = 20) {
        double begin = game.time();
        while (striker().isStrikerRested() && game.time() - begin < most) step();
        return game.time() - begin;
    }
};

TEST(ComputerPlayerTest, WaitsBeforeItShoots) {
    const std::map<int, Vec2> clear{{0, {2, 0}}, {White, {1.2f, -0.9f}}},
        hopeless{{0, {2, 0}}, {White, {0.3f, -2.54f}}};
    constexpr double Think = 1, Look = 4. / 60, Play = 2.5, Simple = 3;
    const struct {
        const char* what;
        AITier tier;
        const std::map<int, Vec2>& tokens;
        double seconds;
        bool isLegacyAI = false;
    } turns[] = {
        {"a shot was found", AITier::HARD, clear, Think + Look + Play},
        {"no shot was found", AITier::EASY, hopeless, Think + Look + 1 + Simple},
        {"the simple computer player", AITier::OLD, clear, Think + 1 + Simple},
        {"the simple computer player at all tiers", AITier::HARD, clear, Think + Simple, true},
    };
    for (auto& [what, tier, tokens, seconds, isLegacyAI] : turns) {
        SCOPED_TRACE(what);
        Turn turn(tier, tokens);
        Prefs::IsLegacyAI = isLegacyAI;
        EXPECT_NEAR(turn.untilShot(), seconds, 0.1);
    }
}

TEST(ComputerPlayerTest, UsesTheTestTierInDeveloperMode) {
    const struct {
        bool isOn;
        int tier;
        bool isSimple;
    } settings[] = {{true, int(AITier::OLD), true}, {false, int(AITier::OLD), false}, {true, -1, false}};
    for (auto [isOn, tier, isSimple] : settings) {
        Turn turn(AITier::HARD, {});
        Prefs::AITier = AITier::HARD;
        Prefs::DevModeOn = isOn;
        Prefs::AITierTesting = tier;
        turn.game.scenes().load("Game_Local");
        turn.step(0.1);
        turn.scene = dynamic_cast<MatchScene*>(turn.game.scenes().root()->children()[0]);
        turn.begin({{0, {2, 0}}, {White, {1.2f, -0.9f}}});
        EXPECT_NEAR(turn.untilShot(), isSimple ? 5 : 3.6, 0.2) << isOn << tier;
    }
}

TEST(ComputerPlayerTest, SlidesAndTurnsTheStrikerSmoothly) {
    Turn turn(AITier::HARD, {{0, {2, 0}}, {White, {1.2f, -0.9f}}});
    turn.step(1);
    std::vector<int> fallen;
    turn.board().onPocketed.connect(turn.scene, [&](auto& coin, auto&) { fallen.push_back(coin.coinIndex); });
    auto& body = turn.striker().striker.body();
    auto before = body.pose();
    int slid = 0, turned = 0;
    while (turn.striker().isStrikerRested()) {
        turn.step();
        auto now = body.pose();
        slid += now.position != before.position;
        turned += now.yaw != before.yaw;
        EXPECT_LT(distance(now.position, before.position), 0.1f);
        EXPECT_LT(std::abs(std::remainder(now.yaw - before.yaw, 360.f)), 10);
        before = now;
    }
    EXPECT_GT(slid, 20);
    EXPECT_GT(turned, 10);
    ASSERT_TRUE(turn.settle());
    EXPECT_THAT(fallen, ElementsAre(White));
}

TEST(ComputerPlayerTest, PullsBackAndShootsAsItAimed) {
    for (auto tier : {AITier::OLD, AITier::EASY, AITier::HARD}) {
        SCOPED_TRACE(int(tier));
        Turn turn(tier, {{0, {2, 0}}, {White, {1.2f, -0.9f}}});
        auto& striker = turn.striker().striker;
        std::vector<double> powers;
        for (; turn.striker().isStrikerRested(); turn.step())
            if (striker.aiming) powers.push_back(striker.aim.power);
        ASSERT_GT(powers.size(), 60u);
        EXPECT_TRUE(std::ranges::is_sorted(powers));
        EXPECT_LT(powers.front(), 1);
        EXPECT_EQ(powers[powers.size() - 20], powers.back()) << "the aim doesn't change before the shot";
        double pull = std::min(turn.striker().thrust / BoardSheet::thrust(1), 1.5);
        EXPECT_NEAR(powers.back(), (2 * pull + 0.9) / 1.5, 0.01);
        EXPECT_NEAR(striker.aim.yaw, striker.body().yaw(), 0.01);
        EXPECT_FALSE(striker.aiming);
    }
}

TEST(ComputerPlayerTest, PlaysTheQueenBeforeItsLastToken) {
    Turn turn(AITier::HARD, {{0, {2, 0}}, {White, {2.2f, -2.2f}}, {Tokens::Queen, {-1.2f, -0.9f}}});
    turn.untilShot();
    while (turn.board().coins[Tokens::Queen].isCoinActive() && !turn.striker().isStrikerRested()) turn.step();
    EXPECT_FALSE(turn.board().coins[Tokens::Queen].isCoinActive());
    EXPECT_TRUE(turn.board().coins[White].isCoinActive());
}

TEST(ComputerPlayerTest, NeverShootsOnceItsTurnIsOver) {
    for (bool timeUp : {false, true})
        for (double after : {0.3, 1.02, 1.5, 2.5, 3.4}) {
            SCOPED_TRACE(std::to_string(after) +
                         (timeUp ? " s, then its time is up" : " s, then the other plays"));
            Turn turn(AITier::HARD, {{0, {2, 0}}, {White, {1.2f, -0.9f}}});
            if (timeUp) turn.match().timer.resetTimer(2, after);
            turn.step(after);
            if (!timeUp) turn.match().startTurn(0);
            EXPECT_GE(turn.untilShot(20), 20);
            EXPECT_EQ(turn.match().currentPlayerTurn(), 0);
            EXPECT_FALSE(turn.striker().striker.aiming);
        }
}

// --- Complete matches

SelfPlay duel(GameModeEnum mode, AITier person, AITier computer, uint64_t seed) {
    return SelfPlay::duel("assets", mode, person, computer, seed);
}

TEST(ComputerPlayerTest, HardTierBeatsEasyTierInEveryMode) {
    constexpr int Matches = 8;
    for (auto mode : membersOf<GameModeEnum>()) {
        SCOPED_TRACE(nameOf(mode));
        int won = 0;
        for (int i = 0; i < Matches; ++i) {
            bool begins = i % 2 == 0;
            auto match = begins ? duel(mode, AITier::HARD, AITier::EASY, uint64_t(i))
                                : duel(mode, AITier::EASY, AITier::HARD, uint64_t(i));
            int winner = match.playToEnd();
            ASSERT_THAT(winner, AnyOf(0, 2));
            EXPECT_EQ(match.game.failures(), 0);
            won += winner == (begins ? 0 : 2);
        }
        EXPECT_GT(won, Matches / 2);
    }
}

TEST(ComputerPlayerTest, TeamsPlayToTheEnd) {
    for (auto type : membersOf<TeamUpEnum>())
        for (auto mode : membersOf<GameModeEnum>()) {
            SCOPED_TRACE(std::string(nameOf(type)) + " " + std::string(nameOf(mode)));
            auto teams = SelfPlay::teams("assets", mode, type, uint64_t(type));
            EXPECT_THAT(teams.playToEnd(), AnyOf(0, 1, 4));
            EXPECT_EQ(teams.game.failures(), 0);
        }
}

// Two `App` objects in the same process must not affect each other.
TEST(ComputerPlayerTest, TwoSimultaneousMatchesDoNotAffectEachOther) {
    constexpr int Seconds = 60;
    auto begin = [](bool second) {
        return second ? duel(GameModeEnum::FREESTYLE, AITier::OLD, AITier::MEDIUM, 2)
                      : duel(GameModeEnum::BW, AITier::HARD, AITier::EASY, 1);
    };
    std::vector<Json> alone[2];
    for (bool second : {false, true}) {
        auto match = begin(second);
        for (int i = 0; i < Seconds; ++i) alone[second].push_back(match.playSecond());
    }
    auto first = begin(false), second = begin(true);
    for (int i = 0; i < Seconds; ++i) {
        ASSERT_EQ(first.playSecond(), alone[0][size_t(i)]);
        ASSERT_EQ(second.playSecond(), alone[1][size_t(i)]);
    }
}

} // namespace

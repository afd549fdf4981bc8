/*
 * Tests the computer player in running matches, from a single turn to complete matches.
 * `ComputerTurn` gives seat 2 to the computer, leaves a few tokens on the board and starts its
 * turn; the tests then step frames and watch the striker through its dragger until the shot
 * starts. The later tests use `SelfPlay`, where computer players hold the seats and the seed makes
 * a match repeatable. Times are those of the game's clock.
 */
#include "match/computer/ComputerPlayer.h"

#include "drive/SelfPlay.h"
#include "match/PlayedMatch.h"
#include "match/computer/ComputerPrefs.h"
#include "shared/prefs/SettingsPrefs.h"

#include <gmock/gmock.h>

using testing::AnyOf;
using testing::ElementsAre;

namespace {

constexpr int PersonSeat = 0, ComputerSeat = 2;
constexpr int BlackToken = 0, WhiteToken = 9; // the computer plays white
using TokenPositions = std::map<int, Vec2>;
// Seen from seat 2, the white token lies at {-1.2, 0.9}, from where a straight shot into the far
// left pocket is possible.
const TokenPositions EasyBoard{{BlackToken, {2, 0}}, {WhiteToken, {1.2f, -0.9f}}};

/// Fixture with the computer's first turn, and only a few tokens on the board.
struct ComputerTurn : PlayedMatch {
    ComputerTurn(AITier tier, const TokenPositions& tokens)
        : PlayedMatch(GameModeEnum::BW, 60, 1, GameTypeEnum::COMPUTER) {
        game.find<ComputerPlayer>()->takeOver(ComputerSeat, tier);
        begin(tokens);
    }
    // Tokens without an entry in `tokens` leave the board, so an empty map clears it.
    void begin(const TokenPositions& tokens) {
        for (auto& coin : board().coins) {
            auto position = tokens.find(coin.coinIndex);
            position == tokens.end() ? coin.disappearCoin() : coin.place(position->second);
        }
        // The rules keep their own record of the tokens in play. It is set after the tokens have
        // changed and before the turn starts, so that the rules judge the shot by this board.
        match().rules->match.board = board().tokensInPlay();
        match().startTurn(ComputerSeat);
    }
    StrikerDragger& dragger() { return *match().dragger(ComputerSeat); }
    bool isShotRunning() { return !dragger().isStrikerRested(); }
    /// Runs frames until the computer shoots. Returns the seconds until then, at most `limit`.
    double secondsUntilShot(double limit = 20) {
        // The result is 0 if a shot is already running, and `limit` or slightly more if none
        // starts.
        double start = game.time();
        while (!isShotRunning() && game.time() - start < limit) step();
        return game.time() - start;
    }
};

TEST(ComputerPlayerTest, WaitsBeforeItShoots) {
    // From seat 2, the white token lies at {-0.3, 2.54}, close to the far rail, where the easy
    // tier finds no shot.
    const TokenPositions hopeless{{BlackToken, {2, 0}}, {WhiteToken, {0.3f, -2.54f}}};
    constexpr double Look = 1;                        // the computer looks at the board
    constexpr double Search = 4. / 60;                // one frame for each pocket
    constexpr double FoundShot = 2.5, SimpleShot = 3; // slides the striker, and aims
    // If the search finds no shot, the computer looks again, and then plays a simple shot.
    const struct {
        const char* what;
        AITier tier;
        const TokenPositions& tokens;
        double seconds;
        bool isLegacyAI = false;
    } turns[] = {
        {"a shot was found", AITier::HARD, EasyBoard, Look + Search + FoundShot},
        {"no shot was found", AITier::EASY, hopeless, Look + Search + Look + SimpleShot},
        {"the weakest tier, which never finds one", AITier::OLD, EasyBoard, Look + Look + SimpleShot},
        {"the search is turned off for all tiers", AITier::HARD, EasyBoard, Look + SimpleShot,
         /*isLegacyAI=*/true},
    };
    for (auto& c : turns) {
        SCOPED_TRACE(c.what);
        ComputerTurn turn(c.tier, c.tokens);
        // The constructor has already begun the turn, so the computer has to read this setting
        // later, when it would search.
        Prefs::IsLegacyAI = c.isLegacyAI;
        // The expected sums are about 3.57, 5.07, 5 and 4 seconds.
        EXPECT_NEAR(turn.secondsUntilShot(), c.seconds, 0.1);
    }
}

// The tier is the computer's strength. Developers can choose one for tests, which players must never get. The
// time until the shot shows which computer player is active.
TEST(ComputerPlayerTest, UsesTheTestTierInDeveloperMode) {
    // `None` means that no test tier is chosen, so `Prefs::AITier` applies.
    constexpr auto None = AITier(-1);
    // These are the sums from the test above: 1 + 1 + 3 seconds for the weakest tier, and 1 + 0.07
    // + 2.5 for a found shot.
    constexpr double SimplePlayer = 5, UsualPlayer = 3.6; // seconds until they shoot
    const struct {
        bool isDeveloperMode;
        AITier testTier;
        double secondsUntilShot;
    } settings[] = {{.isDeveloperMode = true, .testTier = AITier::OLD, .secondsUntilShot = SimplePlayer},
                    {.isDeveloperMode = false, .testTier = AITier::OLD, .secondsUntilShot = UsualPlayer},
                    {.isDeveloperMode = true, .testTier = None, .secondsUntilShot = UsualPlayer}};
    for (auto& c : settings) {
        SCOPED_TRACE(testing::Message() << c.isDeveloperMode << " " << int(c.testTier));
        ComputerTurn turn(AITier::HARD, {});
        Prefs::AITier = AITier::HARD;
        Prefs::DevModeOn = c.isDeveloperMode;
        Prefs::AITierTesting = c.testTier;
        // The settings apply to the next match.
        turn.game.scenes().load("Game_Local");
        turn.step(0.1);
        // From here on, the fixture works with the loaded match, where the tier comes from the
        // settings and not from `takeOver`. Without this, `begin` would change the old board.
        turn.useOpenMatch();
        turn.begin(EasyBoard);
        EXPECT_NEAR(turn.secondsUntilShot(), c.secondsUntilShot, 0.2);
    }
}

TEST(ComputerPlayerTest, SlidesAndTurnsTheStrikerSmoothly) {
    ComputerTurn turn(AITier::HARD, EasyBoard);
    turn.step(1);
    std::vector<int> pocketed;
    turn.board().onPocketed.connect(turn.scene,
                                    [&](auto& coin, auto&) { pocketed.push_back(coin.coinIndex); });
    auto& body = turn.dragger().striker.body();
    auto before = body.pose();
    int framesWithSlide = 0, framesWithTurn = 0;
    while (!turn.isShotRunning()) {
        turn.step();
        auto now = body.pose();
        framesWithSlide += now.position != before.position;
        framesWithTurn += now.yaw != before.yaw;
        EXPECT_LT(distance(now.position, before.position), 0.1f);
        // `remainder` gives the short way round: from 359 to 1 degree is a turn of 2, not of -358.
        EXPECT_LT(std::abs(std::remainder(now.yaw - before.yaw, 360.f)), 10);
        before = now;
    }
    EXPECT_GT(framesWithSlide, 20);
    EXPECT_GT(framesWithTurn, 10);

    ASSERT_TRUE(turn.waitForEndOfShot());
    EXPECT_THAT(pocketed, ElementsAre(WhiteToken));
}

TEST(ComputerPlayerTest, PullsBackAndShootsAsItAimed) {
    for (auto tier : {AITier::OLD, AITier::EASY, AITier::HARD}) {
        SCOPED_TRACE(int(tier));
        ComputerTurn turn(tier, EasyBoard);
        auto& striker = turn.dragger().striker;
        std::vector<double> shownPowers; // in each frame
        for (; !turn.isShotRunning(); turn.step())
            if (striker.aiming) shownPowers.push_back(striker.aim.power);
        ASSERT_GT(shownPowers.size(), 60u);
        EXPECT_TRUE(std::ranges::is_sorted(shownPowers));
        EXPECT_LT(shownPowers.front(), 1);
        // Since the powers are sorted, equal values here mean that all of the last 20 frames show
        // the same power. The size check above keeps the index valid.
        EXPECT_EQ(shownPowers[shownPowers.size() - 20], shownPowers.back())
            << "the aim doesn't change before the shot";

        // Recovers the pull from the thrust, up to 1.5. A pull of 1 gives a power of (2 + 0.9) /
        // 1.5 = 1.93, and the longest gives 3.9 / 1.5 = 2.6.
        double pull = std::min(turn.dragger().thrust / BoardSheet::thrust(1), 1.5);
        double powerOfShot = (2 * pull + 0.9) / 1.5; // the size of the power circle for this pull
        EXPECT_NEAR(shownPowers.back(), powerOfShot, 0.01);
        EXPECT_NEAR(striker.aim.yaw, striker.body().yaw(), 0.01);
        EXPECT_FALSE(striker.aiming);
    }
}

// The last own token would return to the board if the queen were still there.
TEST(ComputerPlayerTest, PlaysTheQueenBeforeItsLastToken) {
    // The white token lies close to a pocket and is tempting, so the test shows that the queen's
    // priority decides.
    ComputerTurn turn(AITier::HARD,
                      {{BlackToken, {2, 0}}, {WhiteToken, {2.2f, -2.2f}}, {Tokens::Queen, {-1.2f, -0.9f}}});
    auto& coins = turn.board().coins;
    turn.secondsUntilShot();
    while (coins[Tokens::Queen].isCoinActive() && turn.isShotRunning()) turn.step();
    EXPECT_FALSE(coins[Tokens::Queen].isCoinActive());
    EXPECT_TRUE(coins[WhiteToken].isCoinActive());
}

TEST(ComputerPlayerTest, NeverShootsOnceItsTurnIsOver) {
    // With this board, the shot would come after about 3.57 seconds, so even 3.4 is just before
    // it.
    for (bool isTimeUp : {false, true})
        for (double seconds : {0.3, 1.02, 1.5, 2.5, 3.4}) { // it looks, searches, slides, aims or holds
            SCOPED_TRACE(testing::Message() << "after " << seconds << " s, "
                                            << (isTimeUp ? "the time is up" : "the person's turn begins"));
            ComputerTurn turn(AITier::HARD, EasyBoard);
            if (isTimeUp) turn.match().timer.resetTimer(ComputerSeat, seconds);
            turn.step(seconds);
            if (!isTimeUp) turn.match().startTurn(PersonSeat);
            constexpr double Never = 20;
            EXPECT_GE(turn.secondsUntilShot(Never), Never);
            // When the time is up, this shows that the turn went to the person without a call from
            // the test.
            EXPECT_EQ(turn.match().currentPlayerTurn(), PersonSeat);
            EXPECT_FALSE(turn.dragger().striker.aiming);
        }
}

// --- Complete matches

/// Starts a match of two computer players, in the seats 0 and 2.
SelfPlay duel(GameModeEnum mode, AITier seat0, AITier seat2, uint64_t seed) {
    return SelfPlay::duel("assets", mode, seat0, seat2, seed);
}

TEST(ComputerPlayerTest, HardTierBeatsEasyTierInEveryMode) {
    constexpr int Matches = 8;
    for (auto mode : membersOf<GameModeEnum>()) {
        SCOPED_TRACE(nameOf(mode));
        int wonByHard = 0;
        for (int i = 0; i < Matches; ++i) {
            // The tiers swap seats after each match, so an advantage of one seat helps both
            // equally.
            bool isHardFirst = i % 2 == 0;
            auto match = isHardFirst ? duel(mode, AITier::HARD, AITier::EASY, uint64_t(i))
                                     : duel(mode, AITier::EASY, AITier::HARD, uint64_t(i));
            int winningSeat = match.playToEnd();
            ASSERT_THAT(winningSeat, AnyOf(0, 2)) << "the seats of two players";
            EXPECT_EQ(match.game.failures(), 0);
            wonByHard += winningSeat == (isHardFirst ? 0 : 2);
        }
        EXPECT_GT(wonByHard, Matches / 2);
    }
}

TEST(ComputerPlayerTest, TeamsPlayToTheEnd) {
    constexpr int Draw = 4;
    for (auto type : membersOf<TeamUpEnum>())
        for (auto mode : membersOf<GameModeEnum>()) {
            SCOPED_TRACE(std::string(nameOf(type)) + " " + std::string(nameOf(mode)));
            auto match = SelfPlay::teams("assets", mode, type, uint64_t(type));
            int winningTeam = match.playToEnd();
            EXPECT_THAT(winningTeam, AnyOf(0, 1, Draw)) << "the match has a result";
            EXPECT_EQ(match.game.failures(), 0);
        }
}

// Two `App` objects in the same process must not affect each other.
TEST(ComputerPlayerTest, TwoSimultaneousMatchesDoNotAffectEachOther) {
    constexpr int Seconds = 60;
    auto startFirst = [] { return duel(GameModeEnum::BW, AITier::HARD, AITier::EASY, /*seed=*/1); };
    auto startSecond = [] { return duel(GameModeEnum::FREESTYLE, AITier::OLD, AITier::MEDIUM, /*seed=*/2); };
    auto playAlone = [](SelfPlay match) {
        std::vector<Json> states; // after each second
        for (int i = 0; i < Seconds; ++i) states.push_back(match.playSecond());
        return states;
    };
    // Each match is passed by value and is gone before the next one starts, so these states come
    // from a single match at a time.
    auto firstAlone = playAlone(startFirst()), secondAlone = playAlone(startSecond());

    auto first = startFirst(), second = startSecond();
    // The matches take turns second by second. Shared state such as a random generator would make
    // one of them differ from its run alone, which had the same seed.
    for (size_t i = 0; i < Seconds; ++i) {
        ASSERT_EQ(first.playSecond(), firstAlone[i]);
        ASSERT_EQ(second.playSecond(), secondAlone[i]);
    }
}

} // namespace

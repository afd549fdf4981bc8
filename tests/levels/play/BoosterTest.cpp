/*
 * Checks the boosters of a level at three depths. Simulated turns measure how often each booster
 * appears, without a board. Bare rule objects then show which tokens the glove may take. Last,
 * tests play shots on a PlayedLevel, mostly with a booster placed by hand, and compare the board
 * and the shots left with what the shot should cost. The final test plays up to 300 random levels,
 * where counters that listen to both boosters supply the expected number of shots.
 */
#include "levels/catalogue/LevelProgress.h"
#include "levels/play/GloveChoice.h"
#include "levels/play/PlayedLevel.h"

using testing::DoubleNear;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pointwise;

namespace {

constexpr int Black = PlayedLevel::Black, Black2 = PlayedLevel::Black2, White = PlayedLevel::White,
              Queen = PlayedLevel::Queen;

// --- Probability of boosters

constexpr size_t Turns = 7;
using TurnShares = std::array<double, Turns>;

/// Simulates many levels, and measures in which share of them each booster appears in each turn.
struct SimulatedLevels {
    // The standard error of a share is at most sqrt(0.25 / 20000), about 0.0035. The tolerance of
    // 0.01 in GrowWithEachTurn is almost three times that, so fewer levels would need a wider one.
    static constexpr int Levels = 20000;
    TurnShares glove{}, extraStriker{};

    SimulatedLevels(int position, int shots, int tokens) {
        Random random;
        for (int level = 0; level < Levels; ++level) {
            BoosterChances chances;
            chances.CheckExtraLife(position, shots, random);
            int gloves = 0, extraStrikers = 0;
            for (size_t turn = 0; turn < Turns; ++turn) {
                auto booster = chances.onTurnChange(tokens, random);
                // Each appearance adds 1 / 20000, so the sum is a share of all levels, not of
                // those that still lack the booster.
                if (booster == Booster::Glove) ++gloves, glove[turn] += 1. / Levels;
                if (booster == Booster::ExtraStricker) ++extraStrikers, extraStriker[turn] += 1. / Levels;
            }
            EXPECT_LE(std::max(gloves, extraStrikers), 1) << "each booster appears once at most";
        }
    }
    // The exact comparison works because the shares start at 0 and only grow. A single appearance
    // in 20000 levels makes this true.
    static bool appears(const TurnShares& shares) { return shares != TurnShares{}; }
};

TEST(BoosterChances, DependOnPositionShotsAndTokens) {
    constexpr int First = 3, FirstGlove = 9; // the first levels that can have any booster, and the glove
    struct {
        // A case names only what differs: a flag that is left out is false, so the first case
        // expects neither booster.
        int position, shots = 5, tokens = 5;
        bool hasGlove, hasExtraStriker;
        const char* why;
    } cases[] = {
        {.position = First - 1, .why = "the first levels have no boosters"},
        {.position = First, .hasExtraStriker = true, .why = "the glove appears only in later levels"},
        {.position = FirstGlove - 1,
         .hasExtraStriker = true,
         .why = "the glove appears only in later levels"},
        {.position = FirstGlove, .hasGlove = true, .hasExtraStriker = true, .why = "both are allowed"},
        {.position = FirstGlove, .tokens = 1, .hasExtraStriker = true, .why = "the glove needs two tokens"},
        {.position = FirstGlove,
         .shots = 2,
         .hasGlove = true,
         .why = "only the first turn can have a booster, but not the extra striker"},
        {.position = FirstGlove, .shots = 1, .why = "boosters need a second shot"},
    };
    for (auto& c : cases) {
        SimulatedLevels levels(c.position, c.shots, c.tokens);
        EXPECT_EQ(levels.appears(levels.glove), c.hasGlove) << c.position << ": " << c.why;
        EXPECT_EQ(levels.appears(levels.extraStriker), c.hasExtraStriker) << c.position << ": " << c.why;
    }
}

TEST(BoosterChances, GrowWithEachTurn) {
    // Half of the levels can have the glove, and 90 % the extra striker. With five shots, the probability of
    // a booster rises by 25 % each turn, until it appears.
    auto expected = [](double levels, TurnShares probabilities) {
        TurnShares shares;
        for (size_t turn = 0; turn < Turns; ++turn) {
            // Turns the probability for a level that still lacks the booster into a share of all
            // levels. For the glove, the first turn gives 0.5 * 0.24 = 0.12 and leaves 0.38, and
            // the second gives 0.38 * 0.49 = 0.186. Turns without a listed probability have 0, so
            // nothing may appear after the fourth.
            shares[turn] = levels * probabilities[turn];
            levels -= shares[turn];
        }
        return Pointwise(DoubleNear(0.01), shares);
    };
    constexpr int Shots = 5, Tokens = 5;
    EXPECT_THAT(SimulatedLevels(BoosterChances::FirstWithGlove, Shots, Tokens).glove,
                expected(0.5, {0.24, 0.49, 0.74, 0.99}));
    EXPECT_THAT(SimulatedLevels(BoosterChances::FirstWithBoosters, Shots, Tokens).extraStriker,
                expected(0.9, {0, 0.49, 0.74, 0.99}));
}

// The booster appears at the pocket on the first token's side of the board. A token with `z` up to -1.2 is
// near the player.
TEST(BoosterChances, BoosterIsPlacedAtTheFirstTokensPocket) {
    constexpr int FarLeft = 0, FarRight = 1, NearLeft = 2, NearRight = 3;
    // The first token tests two limits: x = 0 still counts as left, and z = -1.1 as far. The third
    // lies exactly on the limit of -1.2.
    for (auto [token, pocket] : {std::pair{Vec2{0, -1.1f}, FarLeft},
                                 {{0.1f, 2}, FarRight},
                                 {{-1, -1.2f}, NearLeft},
                                 {{1, -2}, NearRight}})
        EXPECT_EQ(BoosterChances::SelectPocket(token), pocket);

    // The booster lies a little nearer to the middle of the board than the pocket.
    auto expectPosition = [](Booster booster, int pocket, Vec2 position) {
        EXPECT_LT(distance(BoosterChances::positionOf(booster, pocket), position), 1e-5);
    };
    expectPosition(Booster::Glove, FarRight, {2.3f, 2.1f});
    expectPosition(Booster::ExtraStricker, FarLeft, {-2.3f, 2.3f});
    expectPosition(Booster::Glove, NearLeft, {-2.3f, -2.3f});
}

// --- Tokens that the glove may take

Tokens::Board boardOf(std::vector<int> tokens) {
    Tokens::Board board;
    for (int token : tokens) board.set(size_t(token));
    return board;
}

TEST(GloveChoice, LeavesTheQueenAndHerCover) {
    // A queen who is pocketed needs a cover: another token that is pocketed in the same or the next shot.
    struct {
        int touchingGlove;
        // `onBoard` is what the shot leaves. The level is laid out with these tokens and the
        // pocketed ones, which then fall in the listed order.
        std::vector<int> onBoard, pocketed;
        bool isFoul;
        std::vector<int> canBeTaken;
        const char* why;
    } cases[] = {
        {.touchingGlove = Black,
         .onBoard = {Black, Black2, White, Queen},
         .canBeTaken = {Black2, White},
         .why = "neither the queen nor the token that touched the glove"},
        {.touchingGlove = Black,
         .onBoard = {White},
         .pocketed = {Black},
         .canBeTaken = {White},
         .why = "the last token"},
        {.touchingGlove = Black,
         .onBoard = {Black},
         .canBeTaken = {},
         .why = "only the token that touched the glove is left"},
        {.touchingGlove = Black,
         .onBoard = {White, Queen},
         .pocketed = {Black},
         .canBeTaken = {},
         .why = "the white token must cover the queen"},
        {.touchingGlove = Black,
         .onBoard = {Black, White, Queen},
         .canBeTaken = {White},
         .why = "the black token stays as the queen's cover"},
        {.touchingGlove = Queen,
         .onBoard = {White, Queen},
         .canBeTaken = {White},
         .why = "the queen has touched the glove"},
        {.touchingGlove = Queen,
         .onBoard = {White},
         .pocketed = {Queen},
         .canBeTaken = {White},
         .why = "the queen has touched the glove and was pocketed"},
        {.touchingGlove = Queen,
         .onBoard = {White},
         .pocketed = {Queen},
         .isFoul = true,
         .canBeTaken = {},
         .why = "the foul returns the queen, who then needs the white token"},
        {.touchingGlove = Queen,
         .onBoard = {White},
         .pocketed = {Queen, Black},
         .isFoul = true,
         .canBeTaken = {White},
         .why = "the foul also returns the black token, which can cover the queen"},
    };
    for (auto& c : cases) {
        auto laidOut = boardOf(c.onBoard);
        laidOut |= boardOf(c.pocketed);
        LevelRules level(laidOut, 5);
        level.shotOver(); // starts the level
        for (int token : c.pocketed) level.tokenPocketed(token, 0);
        if (c.isFoul) level.strikerPocketed();
        GloveChoice choice(c.touchingGlove);
        // The second argument holds the resting tokens. Here all of them rest at once, so none is
        // preferred for stopping first, and the result can have several tokens. Their order
        // matters in the comparison, as in Black2 before White.
        choice.updateCandidates(level.board, level.board);
        EXPECT_EQ(choice.candidates(level), c.canBeTaken) << c.why;
    }
}

TEST(GloveChoice, TakesTheFirstTokenThatStopsAndStaysOnTheBoard) {
    LevelRules level(boardOf({Black, Black2, White}), 5);
    GloveChoice choice(Black);
    auto update = [&](Tokens::Board resting) { choice.updateCandidates(level.board, resting); };
    update(boardOf({})); // all tokens move
    update(boardOf({White}));
    // Black2 rests now, too, but White did so in an earlier update and remains the only candidate.
    // Black2 moves up when White has left the board and the choice is updated again.
    update(level.board);
    EXPECT_THAT(choice.candidates(level), ElementsAre(White));

    level.tokenPocketed(White, 0);
    update(level.board);
    EXPECT_THAT(choice.candidates(level), ElementsAre(Black2));

    level.tokenPocketed(Black2, 0);
    update(level.board);
    EXPECT_THAT(choice.candidates(level), IsEmpty()) << "the first black token has touched the glove";
}

// --- Boosters on the board

/// A token that touches the glove makes it take another token off the board. A token that touches the extra
/// striker earns one more shot.
struct BoosterTest : testing::Test, PlayedLevel {
    static constexpr int FarRight = 1; ///< the pocket beside `NearBooster`

    // Placing the glove by hand makes the test independent of the chances. The level must start
    // first, because the booster is put on the display of the running level.
    void startLevelWithGlove(const PlacedTokens& tokens) {
        startLevel({.shots = 3, .tokens = tokens});
        hud().glove.appearAt(BoosterChances::positionOf(Booster::Glove, FarRight));
    }
    void startLevelWithExtraStriker(int shots) {
        startLevel({.shots = shots, .tokens = {{"Black", NearBooster}, {"White", Left}}});
        hud().extraStricker.appearAt(BoosterChances::positionOf(Booster::ExtraStricker, FarRight));
    }
    void rollToGlove(int number) { roll(number, {2.15f, 2.05f}); }
    void rollToExtraStriker(int number) { roll(number, {2.15f, 2.15f}); }

    void TearDown() override {
        // A test can end right after a shot, so the level runs on for a moment before the counts
        // are compared. This check applies to all tests of the fixture.
        wait(1.1);
        expectConsistentCounts();
    }
};

TEST_F(BoosterTest, GloveWinsTheLevelByTakingTheLastToken) {
    startLevelWithGlove({{"Black", NearBooster}, {"White", Left}});
    shootAndPocket({Black}); // touches the glove, which takes the white token
    // The player has pocketed just one of the two tokens. The one that the glove took counts as
    // cleared, too.
    EXPECT_EQ(rules().board, boardOf({}));
    EXPECT_EQ(LevelProgress::nextLevel(), 2) << "the level at position 1 is won";
}

TEST_F(BoosterTest, FoulReturnsPocketedTokensButNotTheGlovesToken) {
    startLevelWithGlove({{"Black", NearBooster}, {"White", Left}});
    startShot();
    pocket(Black);
    pocketStriker();
    finishShot();
    EXPECT_EQ(rules().board, boardOf({Black})) << "the glove has taken the white token";
    EXPECT_EQ(shotsLost(), 2) << "a foul costs two of the three shots";
    EXPECT_EQ(shotsLeft(), 1);
}

TEST_F(BoosterTest, GloveTakesNothingIfItsTokenFallsFirst) {
    startLevelWithGlove({{"Black", NearBooster}, {"White", Left}});
    startShot();
    rollToGlove(Black);
    // The wait must be long enough for the token to reach the glove, but too short for the glove
    // to take its token. The assertion below makes sure that the test hits this moment.
    wait(0.8);
    ASSERT_TRUE(hud().glove.isBusy());

    pocket(White); // the token that the glove would take
    finishShot();
    EXPECT_EQ(rules().board, boardOf({Black})) << "the token that touched the glove stays";
    EXPECT_EQ(shotsLeft(), 3) << "a shot that pockets a token costs nothing";
}

TEST_F(BoosterTest, QueenThatTouchedTheGloveNeedsNoCover) {
    startLevelWithGlove({{"Queen", NearBooster}, {"White", Left}, {"Black", Middle}});
    shootAndPocket({Queen}); // the glove takes another token, which covers her
    missShot();
    EXPECT_FALSE(token(Queen).isCoinActive()) << "without a cover, she would return now";
    // The glove may take White or Black, so only the number of remaining tokens is checked.
    EXPECT_EQ(tokensLeft(), 1) << "of three, the queen and the glove's token are gone";
}

TEST_F(BoosterTest, QueenThatTouchedTheGloveCanBePocketedLater) {
    startLevelWithGlove({{"Queen", NearBooster}, {"White", Left}});
    startShot();
    rollToGlove(Queen);
    finishShot();
    ASSERT_EQ(rules().board, boardOf({Queen})) << "the glove takes the white token";
    shootAndPocket({Queen});
    EXPECT_EQ(LevelProgress::nextLevel(), 2) << "the level at position 1 is won";
}

TEST_F(BoosterTest, ExtraStrikerContinuesTheLevelAfterTheLastShot) {
    startLevelWithExtraStriker(/*shots=*/1);
    startShot();
    rollToExtraStriker(Black);
    // The miss and the bonus fall into the same shot. If the level were judged lost before the
    // bonus counted, it would be over here.
    finishShot();
    EXPECT_TRUE(token(Black).isCoinActive());
    EXPECT_EQ(shotsLeft(), 1) << "the miss cost the last shot, and the booster gave another one";
}

TEST_F(BoosterTest, FastTokenCollectsTheExtraStrikerOnce) {
    startLevelWithExtraStriker(/*shots=*/2);
    // The token is so fast that it passes the booster between two physics steps. Nevertheless, it must
    // collect the booster.
    token(Black).place({1.95f, 1.3f});
    token(White).place({1.95f, -1});
    startShot();
    // At this speed, the token could travel 2 units during the wait of 0.1 seconds, if nothing
    // slowed it down.
    token(Black).body().setVelocity({0, 20});
    wait(0.1);
    EXPECT_TRUE(hud().extraStricker.isBusy());

    pocket(White); // passes the booster, too
    wait(1.2);
    // Checked before the shot ends, so the count contains only the bonus and no cost of the shot.
    EXPECT_EQ(shotsLeft(), 3) << "two at first, and one from the booster";
    finishShot();
}

TEST_F(BoosterTest, StrikerAndRestingTokensDoNotCollectTheExtraStriker) {
    startLevelWithExtraStriker(/*shots=*/3);
    token(Black).place({2.1f, 2.1f});
    // The booster appears again, now on this token. Then the striker is placed on it, too.
    hud().extraStricker.appearAt(BoosterChances::positionOf(Booster::ExtraStricker, FarRight));
    startShot();
    match().dragger(0)->striker.place({2.48f, 2.1f});
    finishShot();
    EXPECT_EQ(shotsLeft(), 2) << "the miss cost one of three shots, and the booster gave none";
    EXPECT_FALSE(hud().extraStricker.shown()) << "the extra striker disappears after one turn";
}

/// Returns a level with random tokens and obstacles that don't overlap.
LevelObjectClass randomLevel(Random& random) {
    std::vector<Vec2> taken;
    auto freeSpot = [&] {
        // Draws spots until one is more than 0.6 away from all others. There is always room: the
        // area measures 4.2 * 3.1 = 13.02, and at most 10 earlier spots (6 tokens, the queen and 3
        // obstacles) block 1.13 each, or 11.3 together.
        for (;;) {
            Vec2 spot{float(random.between(-2.1, 2.1)), float(random.between(-1, 2.1))};
            if (std::ranges::all_of(taken, [&](Vec2 other) { return distance(spot, other) > 0.6f; }))
                return taken.emplace_back(spot);
        }
    };
    std::vector<std::pair<const char*, Vec2>> tokens;
    // The colours alternate, and the last token is black. So there is at least one token besides
    // the queen who may follow.
    for (int left = random.range(1, 6); left > 0; --left)
        tokens.push_back({left % 2 ? "Black" : "White", freeSpot()});
    if (random.uniform() < 0.6) tokens.push_back({"Queen", freeSpot()});
    auto level = PlayedLevel::layout(random.range(2, 8), tokens);
    // Counting down gives each obstacle of a level a different type: 3 yields "obstacle_3",
    // "obstacle_2" and "obstacle_1".
    for (int size = random.range(0, 4); size > 0; --size) {
        Vec2 spot = freeSpot();
        level.obstacleList.push_back({"obstacle_" + std::to_string(size), spot.x, 0, spot.z});
    }
    return level;
}

TEST(Boosters, KeepShotsAndTokensConsistentInRandomLevels) {
    PlayedLevel played;
    Random random(7);
    std::map<std::string, int> seen; // how often each situation occurred
    for (int level = 0; level < 300 && !testing::Test::HasFailure(); ++level) {
        SCOPED_TRACE(level);
        // Starts at the first position that allows the glove, since earlier ones can have the
        // extra striker at most.
        played.start(randomLevel(random), random.range(BoosterChances::FirstWithGlove, 32));
        auto& hud = played.hud();
        auto& rules = played.rules();
        int extraShots = 0, gloveTokens = 0; // what the boosters of this level have given
        hud.extraStricker.onCountsChanged.connect(&hud, [&] { ++extraShots; });
        hud.glove.onCountsChanged.connect(&hud, [&] {
            ++gloveTokens;
            EXPECT_NE(hud.glove.tokenLook.get(), "queen");
        });

        Hand hand(played.match(), [&] { played.frame(); });
        bool canContinue = true; // the player continues each lost level once
        while (!played.match().isGameOver && !testing::Test::HasFailure()) {
            // Takes out the bonus shots so far, because the check after the shot adds the total
            // again. With 3 shots left and no bonus yet, a miss that earns one gives 3 + 1 - 1 =
            // 3. If one of the 3 was an earlier bonus, a plain miss gives 2 + 1 - 1 = 2.
            int shotsBefore = rules.total_Shots_left - extraShots, boostersBefore = extraShots + gloveTokens;
            auto shot = hand.easiestShot();
            // About 30 % of the shots keep the slider position but go in a random direction, so
            // that the test doesn't consist of well-aimed shots only.
            if (random.uniform() < 0.3) shot = {shot.slider, float(random.between(-180, 180)), 1.5f};
            ASSERT_TRUE(hand.shoot(shot));
            ASSERT_FALSE(played.match().dragger(0)->isStrikerRested());
            played.finishShot();

            int lost = played.shotsLost();
            EXPECT_EQ(rules.total_Shots_left, shotsBefore + extraShots - lost);
            EXPECT_EQ(hud.freeShot.shown(), lost == 0 && !rules.isGameOver);
            bool isFoul = lost == 2; // a miss costs only one shot
            // Counts only boosters that were earned during the foul itself. Adding false still
            // creates the entry with 0, so the check at the end fails if this never happened.
            seen["foul with a booster"] += isFoul && extraShots + gloveTokens > boostersBefore;
            played.frame();
            played.expectConsistentCounts();
            if (!rules.isGameOver) continue;

            played.wait(3.6);
            // The match is over either way, so an empty board is what tells a win from a loss.
            bool hasWon = rules.board.none();
            auto* result = findScreen<GameOverChallenge>();
            ASSERT_TRUE(result);
            EXPECT_EQ(result->starsEarned, hasWon ? rules.starsEarned() : 0);
            ++seen[hasWon ? "won" : "lost"];
            // The exchange returns the old value and clears the flag, so the first loss continues
            // the level and a second one doesn't. A win leaves the flag alone. The counters keep
            // running, so the limit of one booster each includes the continuation.
            if (!hasWon && std::exchange(canContinue, false)) played.continueWithExtraShots();
        }
        EXPECT_LE(std::max(extraShots, gloveTokens), 1) << "each booster appears once at most";
        seen["extra strikers"] += extraShots;
        seen["gloves"] += gloveTokens;
        // `played` outlives this round, but the connected functions refer to counters that end
        // with it. Without disconnecting, a booster in the next level would write to variables
        // that no longer exist.
        hud.extraStricker.onCountsChanged.disconnect(&hud);
        hud.glove.onCountsChanged.disconnect(&hud);
    }
    for (auto& [situation, count] : seen) {
        EXPECT_GT(count, 0) << situation;
        // Stores how often each situation occurred in the test report.
        testing::Test::RecordProperty(situation, count);
    }
}

} // namespace

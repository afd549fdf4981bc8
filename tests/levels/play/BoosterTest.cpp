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

/// Simulates many levels, and measures how often each booster appears after each turn.
struct Odds {
    static constexpr int Levels = 20000, Turns = 7;
    std::array<double, Turns> glove{}, extra{};
    double anyGlove = 0, anyExtra = 0;

    Odds(int position, int shots, int tokens) {
        Random random;
        for (int level = 0; level < Levels; ++level) {
            BoosterChances chances;
            chances.CheckExtraLife(position, shots, random);
            int gloves = 0, extras = 0;
            for (size_t turn = 0; turn < Turns; ++turn) {
                auto booster = chances.onTurnChange(tokens, random);
                if (booster == Booster::Glove) ++gloves, glove[turn] += 1. / Levels;
                if (booster == Booster::ExtraStricker) ++extras, extra[turn] += 1. / Levels;
            }
            EXPECT_LE(std::max(gloves, extras), 1);
            anyGlove += double(gloves) / Levels;
            anyExtra += double(extras) / Levels;
        }
    }
};

TEST(BoosterChances, DependOnPositionShotsAndTokens) {
    struct {
        int position, shots, tokens;
        bool glove, extra;
    } rows[] = {{2, 5, 5, false, false}, {3, 5, 5, false, true}, {8, 5, 5, false, true},
                {9, 5, 5, true, true},   {9, 5, 1, false, true}, {9, 2, 5, true, false},
                {9, 1, 5, false, false}};
    for (auto row : rows) {
        Odds odds(row.position, row.shots, row.tokens);
        SCOPED_TRACE(testing::PrintToString(std::tuple(row.position, row.shots, row.tokens)));
        EXPECT_EQ(odds.anyGlove > 0, row.glove);
        EXPECT_EQ(odds.anyExtra > 0, row.extra);
    }
}

TEST(BoosterChances, GrowWithEachTurn) {
    // The glove booster can appear in 50 % of the levels, the extra striker in 90 %. Until the booster
    // appears, its probability rises each turn: 24, 49, 74 and 99 %.
    auto near = [](auto... share) {
        return Pointwise(DoubleNear(0.01), std::vector<double>{double(share)...});
    };
    EXPECT_THAT(Odds(9, 5, 5).glove,
                near(.5 * .24, .5 * .76 * .49, .5 * .76 * .51 * .74, .5 * .76 * .51 * .26 * .99, 0, 0, 0));
    EXPECT_THAT(Odds(3, 5, 5).extra, near(0, .9 * .49, .9 * .51 * .74, .9 * .51 * .26 * .99, 0, 0, 0));
}

TEST(BoosterChances, BoosterIsPlacedAtTheFirstTokensPocket) {
    for (auto [token, pocket] :
         {std::pair{Vec2{0, -1.1f}, 0}, {{0.1f, 2}, 1}, {{-1, -1.2f}, 2}, {{1, -2}, 3}})
        EXPECT_EQ(BoosterChances::SelectPocket(token), pocket);
    EXPECT_LT(distance(BoosterChances::positionOf(Booster::Glove, 1), {2.3f, 2.1f}), 1e-5);
    EXPECT_LT(distance(BoosterChances::positionOf(Booster::ExtraStricker, 0), {-2.3f, 2.3f}), 1e-5);
    EXPECT_LT(distance(BoosterChances::positionOf(Booster::Glove, 2), {-2.3f, -2.3f}), 1e-5);
}

// --- Tokens that the glove may take

Tokens::Board boardOf(std::vector<int> tokens) {
    Tokens::Board board;
    for (int token : tokens) board.set(size_t(token));
    return board;
}

TEST(GloveChoice, LeavesTheQueenAndHerCover) {
    struct {
        const char* what;
        int touching;
        std::vector<int> left, potted;
        bool foul;
        std::vector<int> may;
    } rows[] = {
        {"neither the queen nor the token that touched the glove",
         Black,
         {Black, Black2, White, Queen},
         {},
         false,
         {Black2, White}},
        {"the last token", Black, {White}, {Black}, false, {White}},
        {"only the token that touched the glove is left", Black, {Black}, {}, false, {}},
        {"the queen's cover", Black, {White, Queen}, {Black}, false, {}},
        {"the token that touched the glove stays as the queen's cover",
         Black,
         {Black, White, Queen},
         {},
         false,
         {White}},
        {"the queen has touched the glove", Queen, {White, Queen}, {}, false, {White}},
        {"the queen has touched the glove and fell", Queen, {White}, {Queen}, false, {White}},
        {"a foul returns only the queen", Queen, {White}, {Queen}, true, {}},
        {"a foul returns the queen and a token", Queen, {White}, {Queen, Black}, true, {White}},
    };
    for (auto& row : rows) {
        auto laidOut = boardOf(row.left);
        laidOut |= boardOf(row.potted);
        LevelRules level(laidOut, 5);
        level.shotOver();
        for (int token : row.potted) level.tokenPocketed(token, 0);
        if (row.foul) level.strikerPocketed();
        GloveChoice choice(row.touching);
        choice.updateCandidates(level.board, level.board);
        EXPECT_EQ(choice.candidates(level), row.may) << row.what;
    }
}

TEST(GloveChoice, TakesTheFirstTokenThatStopsAndStaysOnTheBoard) {
    LevelRules level(boardOf({Black, Black2, White}), 5);
    GloveChoice choice(Black);
    choice.updateCandidates(level.board, {});
    choice.updateCandidates(level.board, boardOf({White}));
    choice.updateCandidates(level.board, level.board);
    EXPECT_THAT(choice.candidates(level), ElementsAre(White));
    level.tokenPocketed(White, 0);
    choice.updateCandidates(level.board, level.board);
    EXPECT_THAT(choice.candidates(level), ElementsAre(Black2));
    level.tokenPocketed(Black2, 0);
    choice.updateCandidates(level.board, level.board);
    EXPECT_THAT(choice.candidates(level), IsEmpty());
}

// --- Boosters on the board

struct BoosterTest : testing::Test, PlayedLevel {
    void withGlove(int shots, std::vector<std::pair<const char*, Vec2>> tokens) {
        open(layout(shots, tokens));
        hud().glove.appearAt(BoosterChances::positionOf(Booster::Glove, 1));
    }
    void withExtra(int shots) {
        open(layout(shots, {{"Black", AtBooster}, {"White", Left}}));
        hud().extraStricker.appearAt(BoosterChances::positionOf(Booster::ExtraStricker, 1));
    }
    void TearDown() override {
        step(1.1);
        expectConsistentCounts();
    }
};

TEST_F(BoosterTest, GloveWinsTheLevelByTakingTheLastToken) {
    withGlove(3, {{"Black", AtBooster}, {"White", Left}});
    play({Black});
    EXPECT_EQ(rules().board, boardOf({}));
    EXPECT_EQ(LevelProgress::nextLevel(), 2);
}

TEST_F(BoosterTest, FoulReturnsPocketedTokensButNotTheGlovesToken) {
    withGlove(3, {{"Black", AtBooster}, {"White", Left}});
    shoot();
    pot(Black);
    potStriker();
    settle();
    EXPECT_EQ(rules().board, boardOf({Black}));
    EXPECT_EQ(hud().totalLife, 1);
    EXPECT_EQ(hud().breaking, 2);
}

TEST_F(BoosterTest, GloveTakesNothingIfItsTokenFallsFirst) {
    withGlove(3, {{"Black", AtBooster}, {"White", Left}});
    shoot();
    roll(Black, {2.15f, 2.05f});
    step(0.8);
    ASSERT_TRUE(hud().glove.isBusy());
    pot(White);
    settle();
    EXPECT_EQ(rules().board, boardOf({Black}));
    EXPECT_EQ(hud().totalLife, 3);
}

TEST_F(BoosterTest, QueenThatTouchedTheGloveNeedsNoCover) {
    withGlove(3, {{"Queen", AtBooster}, {"White", Left}, {"Black", Middle}});
    play({Queen});
    play({});
    EXPECT_FALSE(coin(Queen).isCoinActive());
    EXPECT_EQ(hud().totalCoins, 1);
}

TEST_F(BoosterTest, QueenThatTouchedTheGloveCanBePocketedLater) {
    withGlove(3, {{"Queen", AtBooster}, {"White", Left}});
    shoot();
    roll(Queen, {2.15f, 2.05f});
    settle();
    ASSERT_EQ(rules().board, boardOf({Queen}));
    play({Queen});
    EXPECT_EQ(LevelProgress::nextLevel(), 2);
}

TEST_F(BoosterTest, ExtraStrikerContinuesTheLevelAfterTheLastShot) {
    withExtra(1);
    shoot();
    roll(Black, {2.15f, 2.15f});
    settle();
    EXPECT_TRUE(coin(Black).isCoinActive());
    EXPECT_EQ(hud().totalLife, 1);
}

TEST_F(BoosterTest, FastTokenCollectsTheExtraStrikerOnce) {
    withExtra(2);
    // The token is so fast that it passes the booster between two physics steps. Nevertheless, it must
    // collect the booster.
    coin(Black).place({1.95f, 1.3f});
    coin(White).place({1.95f, -1});
    shoot();
    coin(Black).body().setVelocity({0, 20});
    step(0.1);
    EXPECT_TRUE(hud().extraStricker.isBusy());
    pot(White);
    step(1.2);
    EXPECT_EQ(hud().totalLife, 3);
    settle();
}

TEST_F(BoosterTest, StrikerAndRestingTokensDoNotCollectTheExtraStriker) {
    withExtra(3);
    coin(Black).place({2.1f, 2.1f});
    hud().extraStricker.appearAt(BoosterChances::positionOf(Booster::ExtraStricker, 1));
    shoot();
    match().dragger(0)->striker.place({2.48f, 2.1f});
    settle();
    EXPECT_EQ(hud().totalLife, 2);
    EXPECT_FALSE(hud().extraStricker.shown()) << "the extra striker disappears after one turn";
}

/// Returns a level with random tokens and obstacles that don't overlap.
LevelObjectClass randomLevel(Random& chance) {
    std::vector<Vec2> taken;
    auto freeSpot = [&] {
        for (;;) {
            Vec2 spot{float(chance.between(-2.1, 2.1)), float(chance.between(-1, 2.1))};
            if (std::ranges::all_of(taken, [&](Vec2 other) { return distance(spot, other) > 0.6f; }))
                return taken.emplace_back(spot);
        }
    };
    std::vector<std::pair<const char*, Vec2>> tokens;
    for (int left = chance.range(1, 6); left > 0; --left)
        tokens.push_back({left % 2 ? "Black" : "White", freeSpot()});
    if (chance.uniform() < 0.6) tokens.push_back({"Queen", freeSpot()});
    auto level = PlayedLevel::layout(chance.range(2, 8), tokens);
    for (int size = chance.range(0, 4); size > 0; --size) {
        Vec2 spot = freeSpot();
        level.obstacleList.push_back({"obstacle_" + std::to_string(size), spot.x, 0, spot.z});
    }
    return level;
}

TEST(Boosters, KeepShotsAndTokensConsistentInRandomLevels) {
    PlayedLevel table;
    Random chance(7);
    std::map<std::string, int> seen;
    for (int level = 0; level < 300 && !testing::Test::HasFailure(); ++level) {
        SCOPED_TRACE(level);
        table.open(randomLevel(chance), chance.range(9, 32));
        auto& hud = table.hud();
        auto& rules = table.rules();
        int gained = 0, taken = 0;
        hud.extraStricker.onCountsChanged.connect(&hud, [&] { ++gained; });
        hud.glove.onCountsChanged.connect(&hud, [&] {
            ++taken;
            EXPECT_NE(hud.glove.tokenLook.get(), "queen");
        });
        Hand hand(table.match(), [&] { table.step(); });
        for (bool mayGoOn = true; !table.match().isGameOver && !testing::Test::HasFailure();) {
            int shots = rules.total_Shots_left - gained, boosted = gained + taken;
            auto shot = hand.choose();
            if (chance.uniform() < 0.3) shot = {shot.slider, float(chance.between(-180, 180)), 1.5f};
            ASSERT_TRUE(hand.play(shot));
            ASSERT_FALSE(table.match().dragger(0)->isStrikerRested());
            table.settle();
            int cost = hud.breaking;
            EXPECT_EQ(rules.total_Shots_left, shots + gained - cost);
            EXPECT_EQ(hud.freeShot.shown(), cost == 0 && !rules.isGameOver);
            seen["foul with a booster"] += cost == 2 && gained + taken > boosted;
            table.step();
            table.expectConsistentCounts();
            if (!rules.isGameOver) continue;

            table.step(3.6);
            auto* result = table.screen<GameOverChallenge>();
            ASSERT_TRUE(result);
            EXPECT_EQ(result->starsEarned, rules.board.none() ? rules.starsEarned() : 0);
            ++seen[rules.board.none() ? "won" : "lost"];
            if (rules.board.any() && std::exchange(mayGoOn, false)) table.takeExtraShots();
        }
        EXPECT_LE(std::max(gained, taken), 1);
        seen["extra strikers"] += gained;
        seen["gloves"] += taken;
        hud.extraStricker.onCountsChanged.disconnect(&hud);
        hud.glove.onCountsChanged.disconnect(&hud);
    }
    for (auto& [what, count] : seen) {
        EXPECT_GT(count, 0) << what;
        testing::Test::RecordProperty(what, count);
    }
}

} // namespace

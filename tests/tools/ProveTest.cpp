#include "board/TrickBoard.h"
#include "match/PlayedMatch.h"
#include "prove/Solver.h"
#include "prove/Standards.h"
#include "prove/TrickProof.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;

namespace {

// Two files belong to the campaign: its levels, and a table with the results of playing them. The table has a
// row, the `Proof`, for each level. `carrom-levels` creates it.
const std::string LevelFile = "assets/levels/levelFile.json", ProofFile = "assets/levels/proofs.tsv";

/// Returns a level with black tokens and small obstacles at these positions.
LevelObjectClass levelWith(std::vector<Vec2> tokens, std::vector<Vec2> obstacles = {}) {
    LevelObjectClass level{.numberOfShots = 4};
    for (Vec2 at : tokens) level.coinsList.push_back({"Black", at.x, 0, at.z - 0.1f});
    for (Vec2 at : obstacles) level.obstacleList.push_back({"obstacle_1", at.x, 0, at.z});
    return level;
}

std::vector<Vec2> circleOfPositions(Vec2 middle, float radius, int count) {
    std::vector<Vec2> positions;
    for (int i = 0; i < count; ++i)
        positions.push_back(middle + directionOf(360.f * float(i) / float(count)) * radius);
    return positions;
}

// "straight": the striker hits the token directly. "wide": it starts at an end of the base line. "long": the
// token runs more than half the board. "plant": the token drives another one into the pocket. "gate" and
// "slot": the striker, or the token, passes between two obstacles. "back": the striker is shot backwards.
TEST(Prove, ShotsAreClassifiedByTheirMoves) {
    const float leftEndOfBaseLine = -1.35f, yawToFarRightPocket = 42.17f;
    const Shot toPocket{leftEndOfBaseLine, yawToFarRightPocket, 0.6f};
    // Returns a position on the striker's path to the pocket, or beside this path.
    auto onPath = [&](float distance, float sideways = 0) {
        return Vec2{leftEndOfBaseLine, -1.75f} + directionOf(yawToFarRightPocket) * distance +
               directionOf(yawToFarRightPocket + 90) * sideways;
    };
    const auto token = onPath(3.2f);
    const struct {
        LevelObjectClass level;
        Shot shot;
        const char* moves;
    } cases[] = {
        {levelWith({token}), toPocket, "straight wide"},
        {levelWith({onPath(1.5f)}), toPocket, "straight wide long"},
        {levelWith({onPath(2), token}), toPocket, "wide plant"},
        {levelWith({token}, {onPath(2, -0.5f), onPath(2, 0.5f)}), toPocket, "straight wide gate"},
        {levelWith({token}, {onPath(3.8f, -0.35f), onPath(3.8f, 0.35f)}), toPocket, "straight wide slot"},
        {levelWith({{2.1f, -2.3f}}), {0, 103, 0.4f}, "straight back"},
    };
    for (auto& [level, shot, moves] : cases) {
        TrialBoard board(level);
        auto trace = board.play(board.startAttempt().position, shot);
        EXPECT_TRUE(trace.pocketsToken()) << moves;
        EXPECT_EQ(trace.moves(board.layout, 0).text(), moves);
    }
}

TEST(Prove, ObstaclesCanRequireAMoveOrBlockALevel) {
    auto solve = [](const LevelObjectClass& level) {
        TrialBoard board(level);
        auto result = Solver(board, 0).solve();
        return std::pair(result.easiest.ease, result.neededMoves);
    };
    Vec2 token{1.9f, 2.1f};
    auto [easeWithoutWall, movesWithoutWall] = solve(levelWith({token}));
    EXPECT_FALSE(movesWithoutWall.has(Move::Side)) << "the striker needs no side rail";

    std::vector<Vec2> wall;
    for (float x = -0.9f; x < 2.6f; x += 0.3f) wall.push_back({x, -0.9f});
    auto [easeWithWall, movesWithWall] = solve(levelWith({token}, wall));
    EXPECT_TRUE(movesWithWall.has(Move::Side))
        << "the striker must rebound from a side rail: " << movesWithWall.text();
    EXPECT_LT(easeWithWall, easeWithoutWall);

    auto surroundedToken = levelWith({{0, 0.5f}}, circleOfPositions({0, 0.5f}, 0.45f, 9));
    EXPECT_EQ(solve(surroundedToken).first, 0) << "there is no solution";
    TrialBoard board(surroundedToken);
    EXPECT_EQ(ModelPlayers(board, 0).play(ModelPlayers::Good, 5).wins, 0);
}

TEST(Campaign, MeetsItsStandards) {
    auto levels = readDesigns(LevelFile);
    EXPECT_GE(levels.size(), 160u);
    EXPECT_THAT(campaignFaults(levels, readTable(ProofFile)), testing::IsEmpty()) << "run carrom-levels";
}

// Spoils one level or one proof of the real campaign in each case.
TEST(Campaign, FaultyLevelsAreFound) {
    using Levels = std::vector<Design>;
    using Proofs = std::vector<Proof>;
    constexpr int Boss = 47; // the last and hardest level of a block
    const struct {
        const char* fault; ///< part of the expected message
        void (*spoil)(Levels&, Proofs&);
    } cases[] = {
        {"changed since", [](Levels& levels, Proofs&) { levels[40].level.coinsList[0].x += 0.01f; }},
        {"no room",
         [](Levels& levels, Proofs&) {
             auto& tokens = levels[40].level.coinsList;
             tokens.push_back(tokens[0]); // two tokens at the same position
         }},
        {"no solution", [](Levels&, Proofs& proofs) { proofs[40].stars = 0; }},
        {"blind", [](Levels&, Proofs& proofs) { proofs[10].blind.wins = 34; }}, // at most 33 % are allowed
        {"not what it needs", [](Levels&, Proofs& proofs) { proofs[40].neededMoves = {}; }},
        {"repeats", // each level must need another combination of moves
         [](Levels& levels, Proofs& proofs) {
             levels[40].intendedMoves = proofs[40].neededMoves = levels[5].intendedMoves;
         }},
        {"too much that is new", // a level may introduce only one move
         [](Levels& levels, Proofs& proofs) {
             levels[1].intendedMoves = proofs[1].neededMoves = *Moves::read("gate queen");
         }},
        {"easier than the way", [](Levels&, Proofs& proofs) { proofs[Boss].middling.wins = 100; }},
        // The next block must begin with easier levels.
        {"without a rest", [](Levels&, Proofs& proofs) { proofs[Boss + 1].middling.wins = 0; }},
        {"one row for each", [](Levels&, Proofs& proofs) { proofs.pop_back(); }},
    };
    for (auto [fault, spoil] : cases) {
        auto levels = readDesigns(LevelFile);
        auto proofs = readTable(ProofFile);
        spoil(levels, proofs);
        EXPECT_THAT(campaignFaults(levels, proofs), Contains(HasSubstr(fault)));
    }
}

// Plays each solution on the board of a match. So this test fails if a change of the physics or the rules
// spoils a level.
TEST(Campaign, EachSolutionWinsItsLevelInTheGame) {
    auto levels = readDesigns(LevelFile);
    auto proofs = readTable(ProofFile);
    ASSERT_EQ(proofs.size(), levels.size());
    for (size_t number = 0; number < levels.size(); ++number) {
        SCOPED_TRACE(number);
        PlayedMatch played(GameModeEnum::BW, 50, 1, GameTypeEnum::CHALLENGE);
        played.match().startGameWithLevel(levels[number].level);
        Hand hand(played.match(), [&] { played.step(); });
        for (auto& shot : proofs[number].solution)
            ASSERT_TRUE(hand.shoot({shot.slider, shot.yaw, shot.pull}) && played.waitForEndOfShot());
        played.step(0.1);
        EXPECT_TRUE(played.board().tokensInPlay().none());
        EXPECT_EQ(played.match().levelRules->starsEarned(), proofs[number].stars);
    }
}

TEST(Campaign, RepeatedProofsOfASampleMatchTheTable) {
    auto levels = readDesigns(LevelFile);
    auto proofs = readTable(ProofFile);
    ASSERT_EQ(proofs.size(), levels.size());
    // In three blocks of 16 levels, checks the level with the fewest tokens, because it takes the least time.
    for (int block : {1, 4, 8}) {
        auto first = proofs.begin() + block * 16;
        auto inTable = std::ranges::min_element(first, first + 16, {}, &Proof::tokens);
        int number = int(inTable - proofs.begin());
        SCOPED_TRACE(number);
        auto repeated = prove(levels[size_t(number)], number);
        EXPECT_EQ(repeated.neededMoves.text(), inTable->neededMoves.text());
        EXPECT_NEAR(repeated.narrowestWindow, inTable->narrowestWindow, 0.2);
        // Another processor may round numbers differently, so the simulated player may win a few games more
        // or less.
        EXPECT_NEAR(repeated.middling.wins, inTable->middling.wins, 10);
        EXPECT_NEAR(repeated.good.wins, inTable->good.wins, 10);
    }
}

// --- Trick shots

// In a trick shot, the player has one shot. The token must stop in one of three circles. As for the campaign,
// there is a table with the results of playing the trick shots.
const std::string TrickFile = "server/data/trickshots.json", TrickProofFile = "server/data/trickshots.tsv";

TEST(Tricks, MeetTheirStandardsAndHitAsTheTableSays) {
    auto shots = readTricks(TrickFile);
    auto proofs = readTrickTable(TrickProofFile);
    EXPECT_GE(shots.size(), 60u);
    ASSERT_THAT(trickFaults(shots, proofs), testing::IsEmpty()) << "run carrom-levels server/data";
    // Uses the same board as the server. So this test fails if a change of the physics spoils a trick shot.
    for (size_t number = 0; number < shots.size(); ++number) {
        SCOPED_TRACE(number);
        auto layout = *TrickLayout::read(shots[number]);
        TrickBoard board(layout);
        for (int circle = 0; circle < SuperShotCircles::Count; ++circle) {
            auto& best = proofs[number].bestShots[size_t(circle)];
            auto end = board.play({best.slider, best.yaw, BoardSheet::thrust(best.pull)});
            ASSERT_TRUE(end);
            EXPECT_EQ(layout.circleAt(*end), circle);
        }
    }
}

TEST(Tricks, RepeatedProofsOfASampleMatchTheTable) {
    auto shots = readTricks(TrickFile);
    auto proofs = readTrickTable(TrickProofFile);
    for (size_t number : {size_t(3), size_t(40)}) {
        SCOPED_TRACE(number);
        auto repeated = prove(shots.at(number));
        auto& inTable = proofs.at(number);
        // Another processor may round numbers differently, so a few shots more or less may hit.
        EXPECT_NEAR(repeated.largeHits, inTable.largeHits, 12);
        EXPECT_NEAR(repeated.smallHits, inTable.smallHits, 12);
        EXPECT_NEAR(repeated.blindHits, inTable.blindHits, 5);
    }
}

// Spoils one trick shot or one proof in each case.
TEST(Tricks, FaultyTrickShotsAreFound) {
    using Shots = std::vector<SuperShotData>;
    using Proofs = std::vector<TrickProof>;
    const struct {
        const char* fault; ///< part of the expected message
        void (*spoil)(Shots&, Proofs&);
    } cases[] = {
        {"changed since", [](Shots& shots, Proofs&) { shots[4].token.position[0] += 0.01; }},
        {"no room",
         [](Shots& shots, Proofs&) {
             shots[4].obstacles.push_back({{0.5, -1.75}}); // on the base line, in the striker's way
         }},
        // Average players must hit the large circle with at least 50 % of their shots, and good players the
        // small one with 34 %. At most 20 % of blind shots may hit a circle.
        {"large circle is missed", [](Shots&, Proofs& proofs) { proofs[4].largeHits = 49; }},
        {"the small circle is missed", [](Shots&, Proofs& proofs) { proofs[4].smallHits = 33; }},
        {"blind", [](Shots&, Proofs& proofs) { proofs[4].blindHits = 21; }},
        {"in the same way as that of another shot",
         [](Shots&, Proofs& proofs) { proofs[4].moves = proofs[5].moves; }},
        {"one row for each", [](Shots&, Proofs& proofs) { proofs.pop_back(); }},
    };
    for (auto [fault, spoil] : cases) {
        auto shots = readTricks(TrickFile);
        auto proofs = readTrickTable(TrickProofFile);
        spoil(shots, proofs);
        EXPECT_THAT(trickFaults(shots, proofs), Contains(HasSubstr(fault)));
    }
}

} // namespace

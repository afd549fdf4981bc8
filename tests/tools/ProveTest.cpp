#include "board/TrickBoard.h"
#include "match/PlayedMatch.h"
#include "prove/Solver.h"
#include "prove/Standards.h"
#include "prove/TrickProof.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;

namespace {

const std::string LevelFile = "assets/levels/levelFile.json", Table = "assets/levels/proofs.tsv";

/// Returns a level with black tokens and small obstacles at these positions.
LevelObjectClass level(std::vector<Vec2> tokens, std::vector<Vec2> pegs = {}) {
    LevelObjectClass made{.numberOfShots = 4};
    for (Vec2 at : tokens) made.coinsList.push_back({"Black", at.x, 0, at.z - 0.1f});
    for (Vec2 at : pegs) made.obstacleList.push_back({"obstacle_1", at.x, 0, at.z});
    return made;
}

std::vector<Vec2> ring(Vec2 middle, float radius, int count) {
    std::vector<Vec2> spots;
    for (int i = 0; i < count; ++i)
        spots.push_back(middle + directionOf(360.f * float(i) / float(count)) * radius);
    return spots;
}

TEST(Prove, ShotsAreClassifiedByTheirMoves) {
    // Returns a point `moves` units from the left end of the base line, towards the far right pocket. `aside`
    // moves it sideways.
    auto online = [](float way, float aside = 0) {
        return Vec2{-1.35f, -1.75f} + directionOf(42.17f) * way + directionOf(132.17f) * aside;
    };
    const Shot ahead{-1.35f, 42.17f, 0.6f};
    const struct {
        LevelObjectClass level;
        Shot shot;
        const char* moves;
    } cases[] = {
        {level({online(3.2f)}), ahead, "straight wide"},
        {level({online(1.5f)}), ahead, "straight wide long"},
        {level({online(2), online(3.2f)}), ahead, "wide plant"},
        {level({online(3.2f)}, {online(2, -0.5f), online(2, 0.5f)}), ahead, "straight wide gate"},
        {level({online(3.2f)}, {online(3.8f, -0.35f), online(3.8f, 0.35f)}), ahead, "straight wide slot"},
        {level({{2.1f, -2.3f}}), {0, 103, 0.4f}, "straight back"},
    };
    for (auto& it : cases) {
        TrialBoard board(it.level);
        auto trace = board.play(board.startAttempt().position, it.shot);
        EXPECT_TRUE(trace.pocketsToken()) << it.moves;
        EXPECT_EQ(trace.moves(board.layout, 0).text(), it.moves);
    }
}

TEST(Prove, ObstaclesCanRequireAMoveOrBlockALevel) {
    auto solved = [](const LevelObjectClass& it) {
        TrialBoard board(it);
        auto result = Solver(board, 0).solve();
        return std::pair(result.easiest.ease, result.neededMoves);
    };
    Vec2 token{1.9f, 2.1f};
    auto [open, plain] = solved(level({token}));
    EXPECT_FALSE(plain.has(Move::Side));

    std::vector<Vec2> wall;
    for (float x = -0.9f; x < 2.6f; x += 0.3f) wall.push_back({x, -0.9f});
    auto [walled, around] = solved(level({token}, wall));
    EXPECT_TRUE(around.has(Move::Side)) << around.text();
    EXPECT_LT(walled, open);

    auto caged = level({{0, 0.5f}}, ring({0, 0.5f}, 0.45f, 9));
    EXPECT_EQ(solved(caged).first, 0);
    TrialBoard board(caged);
    EXPECT_EQ(ModelPlayers(board, 0).play(ModelPlayers::Good, 5).wins, 0);
}

TEST(Campaign, MeetsItsStandards) {
    auto designs = readDesigns(LevelFile);
    EXPECT_GE(designs.size(), 160u);
    EXPECT_THAT(campaignFaults(designs, readTable(Table)), testing::IsEmpty()) << "run carrom-levels";
}

TEST(Campaign, FaultyLevelsAreFound) {
    using Designs = std::vector<Design>;
    using Proofs = std::vector<Proof>;
    const std::pair<const char*, void (*)(Designs&, Proofs&)> cases[] = {
        {"changed since", [](Designs& d, Proofs&) { d[40].level.coinsList[0].x += 0.01f; }},
        {"no room", [](Designs& d, Proofs&) { d[40].level.coinsList.push_back(d[40].level.coinsList[0]); }},
        {"no solution", [](Designs&, Proofs& p) { p[40].stars = 0; }},
        {"blind", [](Designs&, Proofs& p) { p[10].blind.wins = 34; }},
        {"not what it needs", [](Designs&, Proofs& p) { p[40].neededMoves = {}; }},
        {"repeats",
         [](Designs& d, Proofs& p) { d[40].intendedMoves = p[40].neededMoves = d[5].intendedMoves; }},
        {"too much that is new",
         [](Designs& d, Proofs& p) { d[1].intendedMoves = p[1].neededMoves = *Moves::read("gate queen"); }},
        {"easier than the way", [](Designs&, Proofs& p) { p[47].middling.wins = 100; }},
        {"without a rest", [](Designs&, Proofs& p) { p[48].middling.wins = 0; }},
        {"one row for each", [](Designs&, Proofs& p) { p.pop_back(); }},
    };
    for (auto [fault, spoil] : cases) {
        auto designs = readDesigns(LevelFile);
        auto proofs = readTable(Table);
        spoil(designs, proofs);
        EXPECT_THAT(campaignFaults(designs, proofs), Contains(HasSubstr(fault)));
    }
}

// Plays each solution on the board of a match. So this test fails if a change of the physics or the rules
// spoils a level.
TEST(Campaign, EachSolutionWinsItsLevelInTheGame) {
    auto designs = readDesigns(LevelFile);
    auto proofs = readTable(Table);
    ASSERT_EQ(proofs.size(), designs.size());
    for (size_t at = 0; at < designs.size(); ++at) {
        PlayedMatch table(GameModeEnum::BW, 50, 1, GameTypeEnum::CHALLENGE);
        table.match().startGameWithLevel(designs[at].level);
        Hand hand(table.match(), [&] { table.step(); });
        for (auto& shot : proofs[at].solution)
            ASSERT_TRUE(hand.play({shot.slider, shot.yaw, shot.pull}) && table.settle()) << at;
        table.step(0.1);
        EXPECT_TRUE(table.board().tokensInPlay().none()) << "position " << at;
        EXPECT_EQ(table.match().levelRules->starsEarned(), proofs[at].stars) << "position " << at;
    }
}

TEST(Campaign, RepeatedProofsOfASampleMatchTheTable) {
    auto designs = readDesigns(LevelFile);
    auto proofs = readTable(Table);
    ASSERT_EQ(proofs.size(), designs.size());
    // In three blocks of 16 levels, checks the level with the fewest tokens, because it takes the least time.
    for (int block : {1, 4, 8}) {
        auto first = proofs.begin() + block * 16;
        auto kept = std::ranges::min_element(first, first + 16, {}, &Proof::tokens);
        int at = int(kept - proofs.begin());
        SCOPED_TRACE(at);
        auto anew = prove(designs[size_t(at)], at);
        EXPECT_EQ(anew.neededMoves.text(), kept->neededMoves.text());
        EXPECT_NEAR(anew.narrowestWindow, kept->narrowestWindow, 0.2);
        // Another processor may round numbers differently, so the simulated player may win a few games more
        // or less.
        EXPECT_NEAR(anew.middling.wins, kept->middling.wins, 10);
        EXPECT_NEAR(anew.good.wins, kept->good.wins, 10);
    }
}

// --- Trick shots

const std::string TrickFile = "server/data/trickshots.json", TrickTable = "server/data/trickshots.tsv";

TEST(Tricks, MeetTheirStandardsAndHitAsTheTableSays) {
    auto shots = readTricks(TrickFile);
    auto proofs = readTrickTable(TrickTable);
    EXPECT_GE(shots.size(), 60u);
    ASSERT_THAT(trickFaults(shots, proofs), testing::IsEmpty()) << "run carrom-levels server/data";
    // Uses the same board as the server. So this test fails if a change of the physics spoils a trick shot.
    for (size_t at = 0; at < shots.size(); ++at) {
        auto layout = *TrickLayout::read(shots[at]);
        TrickBoard board(layout);
        for (int circle = 0; circle < SuperShotCircles::Count; ++circle) {
            auto& best = proofs[at].bestShots[size_t(circle)];
            auto end = board.play({best.slider, best.yaw, BoardSheet::thrust(best.pull)});
            ASSERT_TRUE(end) << at;
            EXPECT_EQ(layout.circleAt(*end), circle) << at;
        }
    }
}

TEST(Tricks, RepeatedProofsOfASampleMatchTheTable) {
    auto shots = readTricks(TrickFile);
    auto proofs = readTrickTable(TrickTable);
    for (size_t at : {size_t(3), size_t(40)}) {
        SCOPED_TRACE(at);
        auto anew = prove(shots.at(at));
        // Another processor may round numbers differently, so a few shots more or less may hit.
        EXPECT_NEAR(anew.largeHits, proofs.at(at).largeHits, 12);
        EXPECT_NEAR(anew.smallHits, proofs.at(at).smallHits, 12);
        EXPECT_NEAR(anew.blindHits, proofs.at(at).blindHits, 5);
    }
}

TEST(Tricks, FaultyTrickShotsAreFound) {
    using Shots = std::vector<SuperShotData>;
    using Proofs = std::vector<TrickProof>;
    const std::pair<const char*, void (*)(Shots&, Proofs&)> cases[] = {
        {"changed since", [](Shots& s, Proofs&) { s[4].token.position[0] += 0.01; }},
        {"no room",
         [](Shots& s, Proofs&) {
             s[4].obstacles.push_back({{0.5, -1.75}});
         }},
        {"large circle is missed", [](Shots&, Proofs& p) { p[4].largeHits = 49; }},
        {"the small circle is missed", [](Shots&, Proofs& p) { p[4].smallHits = 33; }},
        {"blind", [](Shots&, Proofs& p) { p[4].blindHits = 21; }},
        {"in the same way as that of another shot", [](Shots&, Proofs& p) { p[4].moves = p[5].moves; }},
        {"one row for each", [](Shots&, Proofs& p) { p.pop_back(); }},
    };
    for (auto [fault, spoil] : cases) {
        auto shots = readTricks(TrickFile);
        auto proofs = readTrickTable(TrickTable);
        spoil(shots, proofs);
        EXPECT_THAT(trickFaults(shots, proofs), Contains(HasSubstr(fault)));
    }
}

} // namespace

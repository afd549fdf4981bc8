/*
 * Checks that the computer's search finds good shots, and that these shots work in the physics. A
 * `Position` builds its own world with a few tokens; `search` rates every pair of pocket and token
 * for one seat, and `play` shoots one of the results in that same world until everything is at
 * rest. The first test compares the chosen shot with a table, the second plays random shots and
 * counts successes, and the third excludes a shot and asks again.
 */
#include "match/computer/AIProcessor.h"

#include "platform/Random.h"
#include "records/StrikerAttributes.h"

#include <gtest/gtest.h>

using namespace BoardSheet;

namespace {

/// A board with some tokens. Their positions are given from the view of seat 0, and rotated for the other
/// seats.
struct Position {
    PhysicsWorld world;
    BoardBodies bodies{world};
    int seat, tokenCount = 0;
    float forceFactor = ForceFactor;

    // Each pass of the inner loop turns the position by 90 degrees, `seat` times: {-1.2, 0.9}
    // becomes {-0.9, -1.2} for seat 1 and {1.2, -0.9} for seat 2. The tokens are filled in from
    // index 0, so an index in `tokens` is also the index in `bodies.tokens` and the `coin` of a
    // hit.
    explicit Position(const std::vector<Vec2>& tokens, int seat = 0) : seat(seat) {
        for (auto* token : bodies.tokens) token->setActive(false);
        for (Vec2 position : tokens) {
            for (int i = 0; i < seat; ++i) position = {-position.z, position.x};
            auto* token = bodies.tokens[size_t(tokenCount++)];
            token->setActive(true);
            token->place(position);
        }
    }
    /// Returns a processor that has searched for shots at all tokens.
    AIProcessor search(AITier tier) const {
        AIProcessor processor(*AIModel::of(tier), world, bodies, seat);
        processor.setStriker(bodies.striker->material(), forceFactor);
        for (int pocket = 0; pocket < PocketCount; ++pocket)
            for (int token = 0; token < tokenCount; ++token) processor.evaluate(pocket, token);
        return processor;
    }
    /// Removes a piece that falls into a pocket.
    struct FallingPiece : BodyOwner {
        PhysicsBody* pocket = nullptr; ///< null until the piece falls
        void triggerEntered(PhysicsBody& own, PhysicsBody& other) override {
            if (other.tag() != Tag::PocketTrigger) return;
            pocket = &other;
            own.setActive(false);
        }
    };
    /// Plays a shot as the computer does.
    void play(const PossibleHit& hit, FallingPiece& token, FallingPiece& striker) {
        auto& body = *bodies.striker;
        // The bodies keep pointers to `token` and `striker`, so both must live until the last step
        // of the world.
        bodies.tokens[size_t(hit.coin)]->owner = &token;
        body.owner = &striker;
        body.place(hit.strikingPosition);
        body.setSolid(true);
        body.applyForce((hit.hitPosition - hit.strikingPosition).unit() *
                        thrust(hit.pull(), body.material().mass, forceFactor));
        // All pieces may still be at rest before the first step, so the world is stepped once
        // before the check.
        do world.step();
        while (!bodies.isAtRest());
    }
};

// The computer prefers a straight shot to a cut, which hits the token off its centre. The easy tier never
// uses a rail, and doesn't notice that a shot also pockets the striker.
TEST(AIProcessorTest, FindsTheExpectedShot) {
    enum Shot { Straight, Cut, OffRail, None };
    enum Pocket { FarLeft, FarRight };
    constexpr auto Easy = AITier::EASY, Hard = AITier::HARD;
    const struct {
        const char* what;
        std::vector<Vec2> tokens;
        AITier tier;
        Shot shot;
        int token = 0; ///< index in `tokens`
        Pocket pocket = FarLeft;
    } cases[] = {
        {"straight into the far left", {{-1.2f, 0.9f}}, Easy, Straight, 0, FarLeft},
        {"straight into the far right", {{1.2f, 0.9f}}, Easy, Straight, 0, FarRight},
        {"no straight shot from the base line", {{-1.5f, 2.3f}}, Easy, Cut, 0, FarLeft},
        {"the token nearer to its pocket", {{-0.5f, 0}, {1.9f, 1.7f}}, Easy, Straight, 1, FarRight},
        {"a straight shot would also pocket the striker", {{-0.5f, 0}, {1.9f, 1.7f}}, Hard, Cut, 1, FarRight},
        {"at the rim of a pocket", {{-0.5f, 0}, {2.3f, 2.28f}}, Easy, Straight, 1, FarRight},
        {"another token blocks the straight shot", {{-1.2f, 0.9f}, {-1.9f, 1.7f}}, Easy, Cut, 1, FarLeft},
        {"at the far rail", {{1, 2.3f}}, Easy, None},
        {"at the far rail, with a tier that uses rebounds", {{1, 2.3f}}, Hard, OffRail, 0, FarRight},
    };
    for (auto& c : cases)
        for (int seat = 0; seat < SeatCount; ++seat) {
            SCOPED_TRACE(std::string(c.what) + ", seat " + std::to_string(seat));
            auto hit = Position(c.tokens, seat).search(c.tier).bestHit();
            // The rebound is checked first, so a shot off a rail counts as `OffRail` even if it
            // also cuts the token.
            Shot shot = !hit ? None : hit->rebound ? OffRail : hit->cutAngle > 0 ? Cut : Straight;
            ASSERT_EQ(shot, c.shot);
            if (!hit) continue;
            EXPECT_EQ(hit->coin, c.token);
            // Pockets are numbered as the seat sees them, so the same expected value holds for all
            // seats.
            EXPECT_EQ(hit->pocketId, c.pocket);
        }
}

// Plays the computer's shots on random boards, with light and heavy strikers.
TEST(AIProcessorTest, HardTierPocketsTokensButNotTheStriker) {
    constexpr int Boards = 300;
    const StrikerAttributes strikers[] = {
        {.mass = 3.5f, .forceFactor = 275, .friction = 0.02f, .bounciness = 0.97f},
        {.mass = 2.2f, .forceFactor = 320, .friction = 0.02f, .bounciness = 0.7f},
        {.mass = 5, .forceFactor = 230, .friction = 0.02f, .bounciness = 1}};
    for (auto& attributes : strikers) {
        SCOPED_TRACE(testing::Message() << "mass " << attributes.mass);
        Random random;
        struct {
            int played = 0, successful = 0;
        } directShots, railShots;
        int pocketedStrikers = 0;
        for (int board = 0; board < Boards; ++board) {
            std::vector<Vec2> tokens;
            // A candidate closer than 0.35 to an earlier token is dropped and drawn again, so no
            // two tokens overlap at the start.
            while (tokens.size() < 6) {
                Vec2 token{float(random.between(-2.3, 2.3)), float(random.between(-2.3, 2.3))};
                if (std::ranges::none_of(tokens, [&](Vec2 other) { return distance(token, other) < 0.35f; }))
                    tokens.push_back(token);
            }
            Position position(tokens, /*seat=*/board % SeatCount);
            // Must come before the search, which reads the striker's material and the force
            // factor. `play` then uses the same values.
            position.bodies.striker->setMaterial(strikerMaterial(attributes));
            position.forceFactor = attributes.forceFactor;

            auto hits = position.search(AITier::HARD).possibleHits;
            if (hits.empty()) continue;
            // Any of the hits, not just the best one, so the weaker suggestions are tested too.
            auto& hit = hits[size_t(random.range(0, int(hits.size())))];
            Position::FallingPiece token, striker;
            position.play(hit, token, striker);

            // `pocketId` is relative to the seat; `SeatPockets` turns it into the index of the
            // pocket on the board.
            auto pocket = SeatPockets[size_t(position.seat)][size_t(hit.pocketId)];
            auto& shots = hit.rebound ? railShots : directShots;
            ++shots.played;
            // A token in another pocket than the planned one counts as a failure, like one that
            // stays on the board.
            shots.successful += token.pocket == position.bodies.pockets[size_t(pocket)];
            pocketedStrikers += striker.pocket != nullptr;
        }
        for (auto& shots : {directShots, railShots}) {
            // Boards without a hit were skipped, so this makes sure that the rate below rests on
            // enough shots.
            EXPECT_GT(shots.played, 50);
            EXPECT_GT(shots.successful, shots.played * 0.9);
        }
        EXPECT_LT(pocketedStrikers, Boards * 0.1);
    }
}

// The computer excludes a shot after playing it. Otherwise, it could repeat the same failed shot forever.
TEST(AIProcessorTest, NeverRepeatsAnExcludedShot) {
    Position position({{-1.2f, 0.9f}, {1.2f, 0.9f}});
    auto processor = position.search(AITier::HARD);
    auto first = processor.bestHit();
    ASSERT_TRUE(first);
    EXPECT_TRUE(first->isSameShot(*processor.bestHit()));

    processor.exclude(*first);
    auto second = processor.bestHit();
    ASSERT_TRUE(second);
    EXPECT_FALSE(first->isSameShot(*second));
}

} // namespace

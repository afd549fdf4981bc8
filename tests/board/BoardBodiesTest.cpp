#include "board/BoardBodies.h"

#include <gmock/gmock.h>

#include <random>

using namespace BoardSheet;
using testing::AllOf;
using testing::Ge;
using testing::Le;

namespace {

/// Removes tokens and the striker from the board when they fall into a pocket.
struct PocketOwner : BodyOwner {
    void triggerEntered(PhysicsBody&, PhysicsBody& piece) override {
        pocketed.push_back(&piece);
        piece.setActive(false);
    }
    long pocketedTokens() const { return std::ranges::count(pocketed, int(Tag::Coin), &PhysicsBody::tag); }
    std::vector<PhysicsBody*> pocketed;
};

struct Board {
    Board() {
        for (auto* pocket : bodies.pockets) pocket->owner = &pocketOwner;
    }
    void removeTokens() {
        for (auto* token : bodies.tokens) token->setActive(false);
    }
    /// Rotates the tokens around the middle of the board.
    void rotateTokens(float yaw) {
        Vec2 ahead = directionOf(yaw);
        for (auto* token : bodies.tokens) {
            Vec2 at = token->position();
            token->place({at.x * ahead.z + at.z * ahead.x, at.z * ahead.z - at.x * ahead.x});
        }
    }
    void shoot(Vec2 from, Vec2 target, float force) {
        bodies.striker->setActive(true);
        bodies.striker->place(from, yawOf(target - from));
        bodies.striker->setSolid(true);
        bodies.striker->applyForce(directionOf(bodies.striker->yaw()) * force);
    }
    /// Runs the physics until all pieces are at rest, for 10 seconds at most. Returns the number of seconds.
    float runUntilRest() {
        constexpr int MaxSteps = int(10 / PhysicsWorld::StepSeconds);
        int steps = 0;
        do world.step();
        while (++steps < MaxSteps && !bodies.isAtRest());
        return float(steps) * PhysicsWorld::StepSeconds;
    }
    /// Returns the tokens and the striker, without those that have fallen into a pocket.
    std::vector<PhysicsBody*> pieces() const {
        std::vector<PhysicsBody*> all(bodies.tokens.begin(), bodies.tokens.end());
        all.push_back(bodies.striker);
        std::erase_if(all, [](auto* piece) { return !piece->isActive(); });
        return all;
    }

    PhysicsWorld world;
    BoardBodies bodies{world};
    PocketOwner pocketOwner;
};

constexpr float FullForce = thrust(MaxPull);
/// 20 % more than `FullForce`. The physics must cope with it, although players can't shoot so hard.
constexpr float ExcessiveForce = StrikerMaterial.mass * ForceFactor * 3.6f;

struct RandomFloats {
    float between(float min, float max) {
        return min + (max - min) * float(generator()) / float(std::mt19937::max());
    }
    std::mt19937 generator{7};
};

/// Returns the deepest overlap of any two pieces, or 0 if no pieces overlap.
float deepestOverlap(const Board& board) {
    float deepest = 0;
    auto pieces = board.pieces();
    for (auto* a : pieces)
        for (auto* b : pieces)
            if (a != b)
                deepest =
                    std::max(deepest, a->radius() + b->radius() - distance(a->position(), b->position()));
    return deepest;
}

// After each shot, all pieces must lie on the board, without overlapping each other or a pocket.
TEST(BoardBodies, RandomShotsNeverMisplaceAPiece) {
    RandomFloats random;
    constexpr int Shots = 2000, ShotsPerBoard = 20;
    std::optional<Board> board;
    size_t tokens = 0;
    for (int shot = 0; shot < Shots; ++shot) {
        SCOPED_TRACE(shot);
        if (shot % ShotsPerBoard == 0) {
            board.emplace();
            tokens = TokenCount;
        }
        Vec2 from = board->world.freeSpot({random.between(-SliderRange, SliderRange), -BaseLineDistance},
                                          StrikerRadius);
        float force = random.between(MinThrust, ExcessiveForce);
        board->shoot(from, {random.between(-2.7f, 2.7f), random.between(-1, 2.7f)}, force);
        board->pocketOwner.pocketed.clear();
        ASSERT_LT(board->runUntilRest(), 8) << "seconds";

        tokens -= size_t(board->pocketOwner.pocketedTokens());
        auto pieces = board->pieces();
        ASSERT_EQ(std::ranges::count(pieces, int(Tag::Coin), &PhysicsBody::tag), tokens);
        ASSERT_LE(deepestOverlap(*board), 0);
        for (auto* piece : pieces) {
            const float tolerance = 0.005f, limit = FieldHalfWidth - piece->radius() + tolerance;
            ASSERT_THAT(piece->position().x, AllOf(Ge(-limit), Le(limit)));
            ASSERT_THAT(piece->position().z, AllOf(Ge(-limit), Le(limit)));
            for (Vec2 pocket : PocketPositions) ASSERT_GE(distance(piece->position(), pocket), PocketRadius);
        }
    }
}

// In each step of some very hard shots, calculates how close any two pieces came to each other.
TEST(BoardBodies, PiecesDoNotPassThroughEachOther) {
    struct HitRecorder : BodyOwner {
        void touched(PhysicsBody& own, PhysicsBody&, float) override { hitPieces.push_back(&own); }
        std::vector<PhysicsBody*> hitPieces;
    };
    RandomFloats random;
    for (int shot = 0; shot < 60; ++shot) {
        Board board;
        HitRecorder recorder;
        for (auto* piece : board.pieces()) piece->owner = &recorder;
        board.shoot({random.between(-1, 1), -BaseLineDistance}, {random.between(-0.5f, 0.5f), 0},
                    ExcessiveForce);
        for (int step = 0; step < 100; ++step) {
            recorder.hitPieces.clear();
            board.world.step();
            // Check only pieces that hit nothing, because their paths are straight lines.
            auto pieces = board.pieces();
            std::erase_if(pieces, [&](auto* piece) { return std::ranges::count(recorder.hitPieces, piece); });
            for (auto* a : pieces)
                for (auto* b : pieces) {
                    if (a >= b) continue; // check each pair once
                    // The position of `a` relative to `b` before the step, and its change in the step.
                    Vec2 start = a->interpolated(0).position - b->interpolated(0).position;
                    Vec2 move = a->position() - b->position() - start;
                    float partUntilNearest =
                        move == Vec2{} ? 0 : std::clamp(-dot(start, move) / move.lengthSquared(), 0.f, 1.f);
                    float leastDistance = (start + move * partUntilNearest).length();
                    const float tolerance = 0.006f;
                    ASSERT_GE(leastDistance, a->radius() + b->radius() - tolerance)
                        << "shot " << shot << ", step " << step;
                }
        }
    }
}

TEST(BoardBodies, ShotsFeelLikeCarrom) {
    // A break, the first shot of a match, takes some seconds, and pockets about one token.
    RandomFloats random;
    constexpr int Breaks = 300;
    int breaksWithUsualDuration = 0;
    float pocketedTokens = 0;
    for (int i = 0; i < Breaks; ++i) {
        Board board;
        board.rotateTokens(random.between(0, 360));
        board.shoot({random.between(-0.4f, 0.4f), -BaseLineDistance},
                    {random.between(-0.08f, 0.08f), random.between(-0.08f, 0.08f)}, FullForce);
        float seconds = board.runUntilRest();
        ASSERT_LT(seconds, 5.5f);
        breaksWithUsualDuration += seconds >= 2.5f && seconds <= 5;
        pocketedTokens += float(board.pocketOwner.pocketedTokens());
    }
    EXPECT_GT(breaksWithUsualDuration, Breaks * 95 / 100) << "now and then a break fails and ends early";
    EXPECT_THAT(pocketedTokens / Breaks, AllOf(Ge(0.75f), Le(1.35f)));

    // The softest shot moves the striker just beyond the middle of the board.
    Board emptyBoard;
    emptyBoard.removeTokens();
    emptyBoard.shoot(BaseLineCentres[0], {0, 0}, MinThrust);
    EXPECT_LT(emptyBoard.runUntilRest(), 2) << "seconds";
    EXPECT_THAT(emptyBoard.bodies.striker->position().z, AllOf(Ge(0), Le(0.5f)));

    // At any speed, a token must leave along the line through the middles of striker and token. `offset` is
    // the distance by which the striker misses the token's centre: 0 is a straight hit, and 1 a miss.
    for (float force : {600.f, 1500.f, FullForce})
        for (float offset : {0.f, 0.25f, 0.5f, 0.75f, 0.9f}) {
            Board board;
            board.removeTokens();
            auto& token = *board.bodies.tokens[0];
            token.setActive(true);
            token.place({0, 0});
            float strikerX = offset * (TokenRadius + StrikerRadius);
            board.shoot({strikerX, -1}, {strikerX, 0}, force);
            while (token.velocity() == Vec2{}) board.world.step();
            constexpr float DegreesPerRadian = 57.29578f;
            EXPECT_NEAR(yawOf(token.velocity()), -std::asin(offset) * DegreesPerRadian, 2.5f)
                << "force " << force << ", offset " << offset;
        }
}

// The game previews a shot on a copy of the board. The shot itself must have exactly the same result.
TEST(BoardBodies, PreviewHasTheResultOfTheShot) {
    Board match, preview;
    // Play a different first shot on each board. It must not affect the shot that the test compares.
    match.shoot({0.2f, -BaseLineDistance}, {0, 0}, 2500);
    match.runUntilRest();
    preview.shoot({-0.3f, -BaseLineDistance}, {0, 0}, 2000);
    for (int i = 0; i < 30; ++i) preview.world.step();

    preview.bodies.copyPieces(match.bodies);
    Vec2 target = match.pieces().front()->position();
    for (Board* board : {&match, &preview}) {
        board->shoot({0.1f, -BaseLineDistance}, target, 2700);
        board->runUntilRest();
    }
    for (int i = 0; i < TokenCount; ++i) {
        ASSERT_EQ(match.bodies.tokens[i]->isActive(), preview.bodies.tokens[i]->isActive());
        ASSERT_EQ(match.bodies.tokens[i]->position(), preview.bodies.tokens[i]->position());
    }
}

} // namespace

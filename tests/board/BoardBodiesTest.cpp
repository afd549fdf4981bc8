#include "board/BoardBodies.h"

#include <gmock/gmock.h>

#include <random>

using namespace BoardSheet;
using testing::AllOf;
using testing::Ge;
using testing::Le;

namespace {

/// Removes tokens and the striker from the board when they fall into a pocket.
struct Pocketing : BodyOwner {
    void triggerEntered(PhysicsBody&, PhysicsBody& piece) override {
        fallen.push_back(&piece);
        piece.setActive(false);
    }
    std::vector<PhysicsBody*> fallen;
};

struct Board {
    Board() {
        for (auto* pocket : bodies.pockets) pocket->owner = &pocketing;
    }
    void clear() {
        for (auto* token : bodies.tokens) token->setActive(false);
    }
    /// Rotates the tokens around the middle of the board.
    void turn(float yaw) {
        Vec2 ahead = directionOf(yaw);
        for (auto* token : bodies.tokens) {
            Vec2 at = token->position();
            token->place({at.x * ahead.z + at.z * ahead.x, at.z * ahead.z - at.x * ahead.x});
        }
    }
    void shoot(Vec2 from, Vec2 at, float force) {
        bodies.striker->setActive(true);
        bodies.striker->place(from, yawOf(at - from));
        bodies.striker->setSolid(true);
        bodies.striker->applyForce(directionOf(bodies.striker->yaw()) * force);
    }
    /// Runs the physics until all pieces are at rest, for 10 seconds at most. Returns the number of seconds.
    float play() {
        int steps = 0;
        do world.step();
        while (++steps < 500 && !bodies.isAtRest());
        return float(steps) * PhysicsWorld::StepSeconds;
    }
    std::vector<PhysicsBody*> pieces() const {
        std::vector<PhysicsBody*> all(bodies.tokens.begin(), bodies.tokens.end());
        all.push_back(bodies.striker);
        std::erase_if(all, [](auto* piece) { return !piece->isActive(); });
        return all;
    }

    PhysicsWorld world;
    BoardBodies bodies{world};
    Pocketing pocketing;
};

struct RandomFloats {
    float between(float min, float max) { return min + (max - min) * float(source()) / 4294967296.f; }
    std::mt19937 source{7};
};

/// Returns the deepest overlap of any two pieces.
float overlap(const Board& board) {
    float deepest = 0;
    auto pieces = board.pieces();
    for (auto* a : pieces)
        for (auto* b : pieces)
            if (a != b)
                deepest =
                    std::max(deepest, a->radius() + b->radius() - distance(a->position(), b->position()));
    return deepest;
}

TEST(BoardBodies, RandomShotsKeepEveryPieceInOrder) {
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
        // The strongest force is 20 % above that of a full pull.
        float force = random.between(MinThrust, StrikerMaterial.mass * ForceFactor * 3.6f);
        board->shoot(from, {random.between(-2.7f, 2.7f), random.between(-1, 2.7f)}, force);
        board->pocketing.fallen.clear();
        ASSERT_LT(board->play(), 8);

        for (auto* piece : board->pocketing.fallen) tokens -= piece->tag() == Tag::Coin;
        auto pieces = board->pieces();
        ASSERT_EQ(std::ranges::count(pieces, int(Tag::Coin), &PhysicsBody::tag), tokens);
        ASSERT_LE(overlap(*board), 0);
        for (auto* piece : pieces) {
            float reach = FieldHalfWidth - piece->radius() + 0.005f;
            ASSERT_THAT(piece->position().x, AllOf(Ge(-reach), Le(reach)));
            ASSERT_THAT(piece->position().z, AllOf(Ge(-reach), Le(reach)));
            for (Vec2 pocket : PocketPositions) ASSERT_GE(distance(piece->position(), pocket), PocketRadius);
        }
    }
}

TEST(BoardBodies, NothingPassesThroughAnother) {
    struct Ear : BodyOwner {
        void touched(PhysicsBody& own, PhysicsBody&, float) override { hit.push_back(&own); }
        std::vector<PhysicsBody*> hit;
    };
    RandomFloats random;
    for (int shot = 0; shot < 60; ++shot) {
        Board board;
        Ear ear;
        for (auto* piece : board.pieces()) piece->owner = &ear;
        board.shoot({random.between(-1, 1), -BaseLineDistance}, {random.between(-0.5f, 0.5f), 0},
                    StrikerMaterial.mass * ForceFactor * 3.6f);
        for (int step = 0; step < 100; ++step) {
            ear.hit.clear();
            board.world.step();
            // Check only pieces that hit nothing, because their paths are straight lines.
            auto straight = board.pieces();
            std::erase_if(straight, [&](auto* piece) { return std::ranges::count(ear.hit, piece); });
            for (auto* a : straight)
                for (auto* b : straight) {
                    if (a >= b) continue;
                    Vec2 before = a->interpolated(0).position - b->interpolated(0).position;
                    Vec2 way = a->position() - b->position() - before;
                    float part =
                        way == Vec2{} ? 0 : std::clamp(-dot(before, way) / way.lengthSquared(), 0.f, 1.f);
                    ASSERT_GE((before + way * part).length(), a->radius() + b->radius() - 0.006f)
                        << "shot " << shot << ", step " << step;
                }
        }
    }
}

TEST(BoardBodies, ShotsFeelLikeCarrom) {
    RandomFloats random;
    constexpr int Breaks = 300;
    int inTime = 0;
    float pocketed = 0;
    for (int i = 0; i < Breaks; ++i) {
        Board board;
        board.turn(random.between(0, 360));
        board.shoot({random.between(-0.4f, 0.4f), -BaseLineDistance},
                    {random.between(-0.08f, 0.08f), random.between(-0.08f, 0.08f)}, thrust(MaxPull));
        float seconds = board.play();
        ASSERT_LT(seconds, 5.5f);
        inTime += seconds >= 2.5f && seconds <= 5;
        pocketed += float(std::ranges::count(board.pocketing.fallen, int(Tag::Coin), &PhysicsBody::tag));
    }
    EXPECT_GT(inTime, Breaks * 95 / 100) << "now and then a break fails and ends early";
    EXPECT_THAT(pocketed / Breaks, AllOf(Ge(0.75f), Le(1.35f)));

    Board soft;
    soft.clear();
    soft.shoot(BaseLineCentres[0], {0, 0}, MinThrust);
    EXPECT_LT(soft.play(), 2);
    EXPECT_THAT(soft.bodies.striker->position().z, AllOf(Ge(0), Le(0.5f)));

    // At any speed, a token must leave along the line through the middles of striker and token.
    for (float force : {600.f, 1500.f, thrust(MaxPull)})
        for (float share : {0.f, 0.25f, 0.5f, 0.75f, 0.9f}) {
            Board board;
            board.clear();
            auto& token = *board.bodies.tokens[0];
            token.setActive(true);
            token.place({0, 0});
            float aside = share * (TokenRadius + StrikerRadius);
            board.shoot({aside, -1}, {aside, 0}, force);
            while (token.velocity() == Vec2{}) board.world.step();
            float expected = -std::asin(share) * 57.29578f;
            EXPECT_NEAR(yawOf(token.velocity()), expected, 2.5f) << force << " " << share;
        }
}

TEST(BoardBodies, PreviewDoesWhatTheShotDoes) {
    Board match, preview;
    // Play a different first shot on each board. It must not affect the shot that the test compares.
    match.shoot({0.2f, -BaseLineDistance}, {0, 0}, 2500);
    match.play();
    preview.shoot({-0.3f, -BaseLineDistance}, {0, 0}, 2000);
    for (int i = 0; i < 30; ++i) preview.world.step();

    preview.bodies.copyPieces(match.bodies);
    Vec2 target = match.pieces().front()->position();
    for (Board* board : {&match, &preview}) {
        board->shoot({0.1f, -BaseLineDistance}, target, 2700);
        board->play();
    }
    for (int i = 0; i < TokenCount; ++i) {
        ASSERT_EQ(match.bodies.tokens[i]->isActive(), preview.bodies.tokens[i]->isActive());
        ASSERT_EQ(match.bodies.tokens[i]->position(), preview.bodies.tokens[i]->position());
    }
}

} // namespace

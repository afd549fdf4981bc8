#include "match/aim/Aimer.h"
#include "match/aim/PredictionManager.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace {

using ContactPath = std::vector<Vec2>;

/// Returns the distance between a position and a path of straight lines.
float away(Vec2 place, const ContactPath& way) {
    float nearest = PhysicsWorld::Unbounded;
    for (size_t i = 1; i < way.size(); ++i) {
        Vec2 line = way[i] - way[i - 1], from = place - way[i - 1];
        float part = line == Vec2{} ? 0 : std::clamp(dot(from, line) / line.lengthSquared(), 0.f, 1.f);
        nearest = std::min(nearest, distance(from, line * part));
    }
    return nearest;
}

/// Expects the piece on its predicted path. Returns true until the piece reaches the end of the path.
bool follows(const ContactPath& way, const PhysicsWorld& world, const PhysicsBody& piece) {
    auto places = world.bouncePositions(piece);
    places.push_back(piece.position());
    for (Vec2 place : places) {
        EXPECT_LT(away(place, way), 1e-5);
        if (distance(place, way.back()) < 1e-5) return false;
    }
    return true;
}

bool isAtCushion(Vec2 token) {
    return std::max(std::abs(token.x), std::abs(token.z)) >
           BoardSheet::FieldHalfWidth - BoardSheet::TokenRadius - 0.01f;
}

/// Moves all tokens on the board to random positions.
void scatter(Aimer& aimer) {
    auto& random = aimer.game.random();
    for (auto& coin : aimer.board().coins) {
        if (!coin.isCoinActive()) continue;
        coin.coinPos = {float(random.between(-2.5, 2.5)), float(random.between(-2.1, 2.1))};
        coin.resetCoinToPos();
    }
}

// Compares predicted shots with real ones: in complete matches and from random layouts, with and without
// obstacles.
TEST(Prediction, MatchesTheRealShot) {
    int tokens = 0, cushions = 0, pockets = 0;
    for (uint64_t seed = 1; seed <= 8; ++seed) {
        Aimer aimer(GameTypeEnum::LOCAL, seed);
        auto& world = aimer.board().world;
        PredictionManager manager;
        if (seed % 2)
            for (Vec2 peg : {Vec2{-1.3f, 0.6f}, Vec2{1.2f, -0.7f}, Vec2{0, 1.3f}})
                world.add({.radius = 0.2f,
                           .position = peg,
                           .fixed = true,
                           .material = BoardSheet::RailMaterial,
                           .tag = Tag::Obstacle,
                           .layers = BodyLayer::Obstacle});
        for (int shot = 0; !aimer.match().isGameOver; ++shot) {
            SCOPED_TRACE(testing::Message() << "match " << seed << ", shot " << shot);
            if (seed > 4) scatter(aimer);
            aimer.aim(aimer.game.random().between(-70, 70), aimer.game.random().between(0.3, 1.5));
            auto& striker = aimer.shooter().striker.body();
            auto seen = manager.SimulateImpulse(aimer.board(), striker, float(aimer.shooter().thrust));
            PhysicsBody* token = nullptr;
            for (auto* body : aimer.board().bodies.tokens)
                if (!seen.token.empty() && body->isActive() && body->position() == seen.token[0])
                    token = body;
            ASSERT_EQ(token != nullptr, !seen.token.empty());

            aimer.shoot();
            bool strikerGoesOn = true, tokenGoesOn = token;
            int steps = 0;
            for (; steps < 50 && (strikerGoesOn || tokenGoesOn); ++steps) {
                aimer.step();
                strikerGoesOn = strikerGoesOn && follows(seen.striker, world, striker);
                if (!strikerGoesOn && tokenGoesOn) tokenGoesOn = follows(seen.token, world, *token);
            }
            ASSERT_FALSE(strikerGoesOn || tokenGoesOn);
            if (token) {
                bool cushion = isAtCushion(seen.token.back()), pocket = !token->isActive();
                bool rests = token->velocity().length() < 0.001f;
                ASSERT_TRUE(cushion || pocket || steps == 50 || rests);
                ++tokens;
                cushions += cushion;
                pockets += pocket;
            }
            ASSERT_TRUE(aimer.settle());
        }
    }
    // The test is valid only if many of the paths ended at a cushion, many in a pocket and many elsewhere.
    EXPECT_GT(tokens - cushions - pockets, 20);
    EXPECT_GT(cushions, 100);
    EXPECT_GT(pockets, 10);
}

} // namespace

#include "match/aim/Aimer.h"
#include "match/aim/PredictionManager.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace {

using Polyline = std::vector<Vec2>;

float distanceToPath(Vec2 position, const Polyline& path) {
    float nearest = PhysicsWorld::Unbounded;
    for (size_t i = 1; i < path.size(); ++i) {
        Vec2 line = path[i] - path[i - 1], fromStart = position - path[i - 1];
        float part = line == Vec2{} ? 0 : std::clamp(dot(fromStart, line) / line.lengthSquared(), 0.f, 1.f);
        nearest = std::min(nearest, distance(fromStart, line * part));
    }
    return nearest;
}

/// Expects that the piece is on its predicted path. Returns whether it has reached the end of the path.
bool isAtEndOfPath(const Polyline& path, const PhysicsWorld& world, const PhysicsBody& piece) {
    auto positions = world.bouncePositions(piece); // in the last step
    positions.push_back(piece.position());
    for (Vec2 position : positions) {
        EXPECT_LT(distanceToPath(position, path), 1e-5);
        if (distance(position, path.back()) < 1e-5) return true;
    }
    return false;
}

bool isAtRail(Vec2 token) {
    return std::max(std::abs(token.x), std::abs(token.z)) >
           BoardSheet::FieldHalfWidth - BoardSheet::TokenRadius - 0.01f;
}

/// Moves all tokens on the board to random positions.
void scatterTokens(Aimer& aimer) {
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
    int hitTokens = 0, endsAtRail = 0, endsInPocket = 0;
    for (uint64_t seed = 1; seed <= 8; ++seed) {
        const bool hasObstacles = seed % 2, hasRandomLayouts = seed > 4;
        Aimer aimer(GameTypeEnum::LOCAL, seed);
        auto& world = aimer.board().world;
        PredictionManager manager;
        if (hasObstacles)
            for (Vec2 position : {Vec2{-1.3f, 0.6f}, Vec2{1.2f, -0.7f}, Vec2{0, 1.3f}})
                world.add({.radius = 0.2f,
                           .position = position,
                           .fixed = true,
                           .material = BoardSheet::RailMaterial,
                           .tag = Tag::Obstacle,
                           .layers = BodyLayer::Obstacle});
        for (int shot = 0; !aimer.match().isGameOver; ++shot) {
            SCOPED_TRACE(testing::Message() << "match " << seed << ", shot " << shot);
            if (hasRandomLayouts) scatterTokens(aimer);
            double pull = aimer.game.random().between(0.3, 1.5), yaw = aimer.game.random().between(-70, 70);
            aimer.aim({.yaw = yaw, .pull = pull});

            // The prediction contains the paths of the striker and of the first token that it hits.
            auto& striker = aimer.shooter().striker.body();
            auto predicted = manager.SimulateImpulse(aimer.board(), striker, float(aimer.shooter().thrust));
            PhysicsBody* token = nullptr;
            for (auto* body : aimer.board().bodies.tokens)
                if (!predicted.token.empty() && body->isActive() && body->position() == predicted.token[0])
                    token = body;
            ASSERT_EQ(token != nullptr, !predicted.token.empty());

            // Follows the striker to the end of its path, and then the token.
            constexpr int MaxSteps = 50;
            aimer.shoot();
            bool isStrikerDone = false, isTokenDone = !token;
            int steps = 0;
            for (; steps < MaxSteps && !(isStrikerDone && isTokenDone); ++steps) {
                aimer.step();
                if (!isStrikerDone) isStrikerDone = isAtEndOfPath(predicted.striker, world, striker);
                if (isStrikerDone && !isTokenDone)
                    isTokenDone = isAtEndOfPath(predicted.token, world, *token);
            }
            ASSERT_TRUE(isStrikerDone && isTokenDone);
            if (token) {
                bool isRail = isAtRail(predicted.token.back()), isPocketed = !token->isActive();
                bool isAtRest = token->velocity().length() < 0.001f;
                ASSERT_TRUE(isRail || isPocketed || steps == MaxSteps || isAtRest) << "the path is too short";
                ++hitTokens;
                endsAtRail += isRail;
                endsInPocket += isPocketed;
            }
            ASSERT_TRUE(aimer.waitForEndOfShot());
        }
    }
    // The test is valid only if many of the paths ended at a rail, many in a pocket and many elsewhere.
    EXPECT_GT(hitTokens - endsAtRail - endsInPocket, 20);
    EXPECT_GT(endsAtRail, 100);
    EXPECT_GT(endsInPocket, 10);
}

} // namespace

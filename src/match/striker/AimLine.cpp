/*
 * Measures the free way ahead of a striker by a ray cast.
 */
#include "match/striker/AimLine.h"

#include "match/board/BoardBodies.h"

#include <algorithm>

double aimLine(const PhysicsWorld& world, const PhysicsBody& striker, double longest) {
    constexpr float Begin = 1.2f, UnitsPerTenth = 10;
    constexpr uint32_t InTheWay = BodyLayer::Token | BodyLayer::Boundary | BodyLayer::Obstacle;
    auto hit = world.rayCast(striker.position(), facing(striker.yaw()), PhysicsWorld::Unbounded,
                             {.layers = InTheWay});
    // A hit at 3.2 units gives 20 tenths, one nearer than 1.2 gives 0.
    return hit ? std::clamp((hit.distance - Begin) * UnitsPerTenth, 0.f, float(longest)) : longest;
}

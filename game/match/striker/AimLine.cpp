/*
 * Casts a thin ray for the line's length, then a striker-wide disc for the first touch.
 */
#include "match/striker/AimLine.h"

#include "board/BoardBodies.h"

#include <cmath>

AimLine aimLine(const PhysicsWorld& world, const PhysicsBody& striker, double extraLength) {
    constexpr QueryFilter Blocking{.layers = BodyLayer::Token | BodyLayer::Boundary | BodyLayer::Obstacle};
    Vec2 start = striker.position(), direction = directionOf(striker.yaw());
    constexpr float StandardLength = 1.2f;
    AimLine line{.reach = StandardLength + float(extraLength) / 10}; // `extraLength` is in tenths of a unit
    if (auto hit = world.rayCast(start, direction, line.reach, Blocking)) line.reach = hit.distance;
    // Uses the `reach` already shortened by the ray. A rail or obstacle touched first leaves
    // `contact` empty.
    if (auto hit = world.circleCast(start, BoardSheet::StrikerRadius, direction, line.reach, Blocking);
        hit && hit.body->tag() == Tag::Coin) {
        line.contact = hit.distance;
        // Takes the shorter way round: directions 10 and 350 differ by -340, which becomes 20.
        line.contactAngle = std::remainder(yawOf(-hit.normal) - striker.yaw(), 360.f);
    }
    return line;
}

#include "match/striker/AimLine.h"

#include "board/BoardBodies.h"

#include <cmath>

AimLine aimLine(const PhysicsWorld& world, const PhysicsBody& striker, double longest) {
    constexpr Seen InTheWay{.layers = BodyLayer::Token | BodyLayer::Boundary | BodyLayer::Obstacle};
    Vec2 from = striker.position(), ahead = facing(striker.yaw());
    AimLine line{.reach = 1.2f + float(longest) / 10};
    if (auto hit = world.rayCast(from, ahead, line.reach, InTheWay)) line.reach = hit.distance;
    if (auto hit = world.circleCast(from, BoardSheet::StrikerRadius, ahead, line.reach, InTheWay);
        hit && hit.body->tag() == Tag::Coin) {
        line.contact = hit.distance;
        line.side = std::remainder(yawOf(-hit.normal) - striker.yaw(), 360.f);
    }
    return line;
}

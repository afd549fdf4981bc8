#include "board/BoardBodies.h"

#include "records/StrikerAttributes.h"

#include <algorithm>

using namespace BoardSheet;

BodyMaterial strikerMaterial(const StrikerAttributes& attributes) {
    BodyMaterial material = StrikerMaterial;
    if (attributes.m > 0) material.mass = attributes.m; // a striker without mass couldn't be shot
    material.bounciness = attributes.b;
    material.friction = attributes.f;
    return material;
}

BoardBodies::BoardBodies(PhysicsWorld& world) {
    for (int side = 0; side < 4; ++side) {
        Vec2 out = BaseSpots[side].unit();
        bool upright = out.x != 0;
        // Each rail extends behind its neighbours, so that the corners are closed.
        float half = RailThickness / 2, length = RailFace + RailThickness;
        rails[side] = &world.add({.halfSize = upright ? Vec2{half, length} : Vec2{length, half},
                                  .position = out * (RailFace + half),
                                  .material = RailMaterial,
                                  .tag = Tag::Boundary,
                                  .layers = BodyLayer::Boundary});
        Vec2 area{StrikingAreaHalfLength, StrikingAreaHalfWidth};
        strikingAreas[side] = &world.add({.halfSize = upright ? Vec2{area.z, area.x} : area,
                                          .position = BaseSpots[side],
                                          .solid = false,
                                          .active = false,
                                          .tag = Tag::StrikerArea,
                                          .layers = BodyLayer::StrikerArea});
    }
    for (int i = 0; i < Pockets; ++i)
        pockets[i] = &world.add({.radius = PocketRadius,
                                 .position = PocketSpots[i],
                                 .fixed = true,
                                 .hole = true,
                                 .tag = Tag::PocketTrigger,
                                 .layers = BodyLayer::Pocket});
    for (int i = 0; i < Tokens; ++i)
        tokens[i] = &world.add({.radius = TokenRadius,
                                .position = HomeSpots[i],
                                .material = TokenMaterial,
                                .tag = Tag::Coin,
                                .layers = BodyLayer::Token});
    striker = &addStriker(world, 0);
}

PhysicsBody& BoardBodies::addStriker(PhysicsWorld& world, int seat) {
    return world.add({.radius = StrikerRadius,
                      .position = BaseSpots[seat],
                      .yaw = seatYaw(seat),
                      .solid = false,
                      .material = StrikerMaterial,
                      .tag = Tag::Striker,
                      .layers = BodyLayer::Striker});
}

void BoardBodies::copyPieces(const BoardBodies& from) {
    auto copy = [](PhysicsBody& to, const PhysicsBody& piece) {
        to.setMaterial(piece.material());
        to.copyState(piece);
    };
    for (int i = 0; i < Tokens; ++i) copy(*tokens[i], *from.tokens[i]);
    copy(*striker, *from.striker);
}

bool BoardBodies::isAtRest() const {
    return striker->isAtRest() && std::ranges::all_of(tokens, [](auto* token) { return token->isAtRest(); });
}

#include "board/BoardBodies.h"

#include "records/StrikerAttributes.h"

#include <algorithm>

using namespace BoardSheet;

BodyMaterial strikerMaterial(const StrikerAttributes& attributes) {
    BodyMaterial material = StrikerMaterial;
    if (attributes.mass > 0) material.mass = attributes.mass; // a striker without mass couldn't be shot
    material.bounciness = attributes.bounciness;
    material.friction = attributes.friction;
    return material;
}

BoardBodies::BoardBodies(PhysicsWorld& world) {
    for (int side = 0; side < 4; ++side) {
        Vec2 outward = BaseLineCentres[side].unit();
        bool isVertical = outward.x != 0;
        // Each rail extends behind its neighbours, so that the corners are closed.
        float half = RailThickness / 2, length = FieldHalfWidth + RailThickness;
        rails[side] = &world.add({.halfSize = isVertical ? Vec2{half, length} : Vec2{length, half},
                                  .position = outward * (FieldHalfWidth + half),
                                  .material = RailMaterial,
                                  .tag = Tag::Boundary,
                                  .layers = BodyLayer::Boundary});
        // The strip along a base line. Only the computer player activates it, while it searches for a shot.
        Vec2 area{StrikingAreaHalfLength, StrikingAreaHalfWidth};
        strikingAreas[side] = &world.add({.halfSize = isVertical ? Vec2{area.z, area.x} : area,
                                          .position = BaseLineCentres[side],
                                          .solid = false,
                                          .active = false,
                                          .tag = Tag::StrikerArea,
                                          .layers = BodyLayer::StrikerArea});
    }
    for (int i = 0; i < PocketCount; ++i)
        pockets[i] = &world.add({.radius = PocketRadius,
                                 .position = PocketPositions[i],
                                 .fixed = true, // only needed for discs: boxes never move
                                 .hole = true,
                                 .tag = Tag::PocketTrigger,
                                 .layers = BodyLayer::Pocket});
    for (int i = 0; i < TokenCount; ++i)
        tokens[i] = &world.add({.radius = TokenRadius,
                                .position = StartPositions[i],
                                .material = TokenMaterial,
                                .tag = Tag::Coin,
                                .layers = BodyLayer::Token});
    striker = &addStriker(world, 0);
}

PhysicsBody& BoardBodies::addStriker(PhysicsWorld& world, int seat) {
    return world.add({.radius = StrikerRadius,
                      .position = BaseLineCentres[seat],
                      .yaw = seatYaw(seat),
                      .solid = false, // until the shot, tokens pass through the striker
                      .material = StrikerMaterial,
                      .tag = Tag::Striker,
                      .layers = BodyLayer::Striker});
}

void BoardBodies::copyPieces(const BoardBodies& from) {
    auto copy = [](PhysicsBody& to, const PhysicsBody& piece) {
        to.setMaterial(piece.material());
        to.copyState(piece);
    };
    for (int i = 0; i < TokenCount; ++i) copy(*tokens[i], *from.tokens[i]);
    copy(*striker, *from.striker);
}

bool BoardBodies::isAtRest() const {
    return striker->isAtRest() && std::ranges::all_of(tokens, [](auto* token) { return token->isAtRest(); });
}

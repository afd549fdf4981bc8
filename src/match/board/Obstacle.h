/*
 * Owns one fixed body in the physics world for as long as the row exists, and publishes its spot
 * and radius as properties.
 */
#pragma once

#include "match/board/BoardBodies.h"
#include "platform/List.h"

/// A peg that a level nails onto the board.
class Obstacle : public Row {
public:
    /// `size` is 1 to 3.
    Obstacle(PhysicsWorld& world, int size, Vec2 spot)
        : world(world), body(world.add({.radius = Radii[size - 1],
                                        .position = spot,
                                        .fixed = true,
                                        .matter = BoardSheet::RailMatter,
                                        .tag = Tag::Obstacle,
                                        .layers = BodyLayer::Obstacle})) {
        // Copied once, which is enough because the body is fixed.
        x = spot.x;
        z = spot.z;
        radius = body.radius();
    }
    ~Obstacle() override { world.remove(body); }

    Prop<double> x{*this, "x"}, z{*this, "z"}, radius{*this, "radius"};

    // Indexed by size - 1, so size 2 is 0.2.
    static constexpr float Radii[] = {0.12f, 0.2f, 0.3f};

private:
    // Must outlive the obstacle, whose destructor removes the body from it.
    PhysicsWorld& world;
    PhysicsBody& body;
};

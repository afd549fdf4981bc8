/*
 * Adds a peg's body to the physics world for as long as its row exists, so clearing the list also
 * removes the pegs.
 */
#pragma once

#include "board/LevelLayout.h"
#include "platform/List.h"

/// A fixed peg that a level adds to the board.
class Obstacle : public Row {
public:
    Obstacle(PhysicsWorld& world, const BodyDef& peg) : world(world), body(world.add(peg)) {
        x = peg.position.x;
        z = peg.position.z;
        radius = body.radius();
        size = LevelLayout::obstacleSize(peg);
    }
    ~Obstacle() override { world.remove(body); }

    Prop<double> x{*this, "x"}, z{*this, "z"}, radius{*this, "radius"};
    Prop<int> size{*this, "size"};

private:
    // Must outlive this row, because the destructor uses it.
    PhysicsWorld& world;
    PhysicsBody& body;
};

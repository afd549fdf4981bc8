#pragma once

#include "board/BoardBodies.h"

/// A piece in the physics world of a prediction. It can record its path.
class SimulatedPiece : public BodyOwner {
public:
    explicit SimulatedPiece(PhysicsBody& hiddenBody) : hiddenBody(hiddenBody) { hiddenBody.owner = this; }

    PhysicsBody& hiddenBody;

    /// The recorded path: the start, each touch, and the position after each step.
    std::vector<Vec2> way;
    /// Must be called before each physics step.
    void startStep() { touches.clear(); }
    /// Adds the last step to the path, up to the first touch with a body for which `isEnd` is true. Returns
    /// false if the path has ended there or in a pocket.
    template <class IsEnd> bool follow(const PhysicsWorld& world, IsEnd isEnd) {
        auto turns = world.turns(hiddenBody);
        for (size_t i = 0; i < touches.size(); ++i) {
            way.push_back(turns[i]);
            if (isEnd(*touches[i])) return false;
        }
        way.push_back(hiddenBody.position());
        return hiddenBody.isActive();
    }

    /// Bodies that this piece touched in the last step, in order.
    std::vector<PhysicsBody*> touches;

private:
    void touched(PhysicsBody&, PhysicsBody& other, float) override { touches.push_back(&other); }
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override {
        if (other.isHole()) own.setActive(false);
    }
};

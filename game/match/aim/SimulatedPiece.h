#pragma once

#include "board/BoardBodies.h"

/// A piece in the physics world of a prediction. It can record its path.
class SimulatedPiece : public BodyOwner {
public:
    explicit SimulatedPiece(PhysicsBody& hiddenBody) : hiddenBody(hiddenBody) { hiddenBody.owner = this; }

    PhysicsBody& hiddenBody;

    /// Positions of the piece at the start, at each touch and after each physics step.
    std::vector<Vec2> path;
    /// Clears `touches`. Call this before each physics step.
    void startStep() { touches.clear(); }
    /// Adds the piece's movement in the last physics step to the path. The path ends in a pocket, or at a
    /// touch with a body for which `isEnd` is true. Returns false if it has ended.
    template <class IsEnd> bool recordStep(const PhysicsWorld& world, IsEnd isEnd) {
        auto contactPoints = world.bouncePositions(hiddenBody);
        for (size_t i = 0; i < touches.size(); ++i) {
            path.push_back(contactPoints[i]);
            if (isEnd(*touches[i])) return false;
        }
        path.push_back(hiddenBody.position());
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

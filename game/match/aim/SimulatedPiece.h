#pragma once

#include "board/BoardBodies.h"

/// A piece in the world of a preview, which can note its way.
class SimulatedPiece : public BodyOwner {
public:
    explicit SimulatedPiece(PhysicsBody& hiddenBody) : hiddenBody(hiddenBody) { hiddenBody.owner = this; }

    PhysicsBody& hiddenBody;

    /// Where it was at first, after each step, and at each touch.
    std::vector<Vec2> way;
    /// Before each step.
    void startStep() { touches.clear(); }
    /// Adds the last step to the way, up to the first touch with a body for which `isEnd` holds. False when
    /// that or a pocket has ended it.
    template <class IsEnd> bool follow(const PhysicsWorld& world, IsEnd isEnd) {
        auto turns = world.turns(hiddenBody);
        for (size_t i = 0; i < touches.size(); ++i) {
            way.push_back(turns[i]);
            if (isEnd(*touches[i])) return false;
        }
        way.push_back(hiddenBody.position());
        return hiddenBody.isActive();
    }

    /// What it touched in the last step, in order.
    std::vector<PhysicsBody*> touches;

private:
    void touched(PhysicsBody&, PhysicsBody& other, float) override { touches.push_back(&other); }
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override {
        if (other.isHole()) own.setActive(false);
    }
};

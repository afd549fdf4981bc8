#pragma once

#include "board/BoardBodies.h"

class StrikerDragger;

/// What a striker's body meets: a pocket takes it in flight, tokens and rails sound.
class StrikerTriggerController : public BodyOwner {
public:
    explicit StrikerTriggerController(StrikerDragger& dragger);

private:
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override;
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override;

    StrikerDragger& dragger;
};

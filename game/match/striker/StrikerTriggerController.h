#pragma once

#include "board/BoardBodies.h"

class StrikerDragger;

/// Handles the contacts of a striker. Hits make sounds. During a shot, a pocket catches the striker.
class StrikerTriggerController : public BodyOwner {
public:
    explicit StrikerTriggerController(StrikerDragger& dragger);

private:
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override;
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override;

    StrikerDragger& dragger;
};

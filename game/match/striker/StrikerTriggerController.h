#pragma once

#include "board/BoardBodies.h"

class StrikerDragger;

/// Handles the contacts of a striker. Tokens and rails cause sounds. A pocket catches the striker if it is in
/// flight.
class StrikerTriggerController : public BodyOwner {
public:
    explicit StrikerTriggerController(StrikerDragger& dragger);

private:
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override;
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override;

    StrikerDragger& dragger;
};

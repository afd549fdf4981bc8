#pragma once

#include "platform/Object.h"
#include "records/MoveResponse.h"

class StrikerDragger;

/// Shows how a player on another device aims. The aims arrive a few times a second, and are joined to one
/// smooth movement of the striker.
class AimFollower : public Object {
public:
    explicit AimFollower(Object& turns) : Object(turns) {}

    /// Sets the striker that `receiveAim` and `receiveShot` move.
    void follow(StrikerDragger* striker);
    void receiveAim(const MoveResponse& aim);
    /// Moves the striker to the position and direction of a received shot, and then releases it.
    void receiveShot(const MoveResponse& shot);
    /// Returns whether the striker is moving to the position of a shot, and will then be released.
    bool isShooting() const { return isMoving && targetAim.iF; }

private:
    void frame() override;
    void show(const MoveResponse& aim);

    StrikerDragger* dragger = nullptr;
    MoveResponse startAim, targetAim, shownAim;
    double startedAt = 0, duration = 0;
    bool isMoving = false;
};

#pragma once

#include "platform/Object.h"
#include "records/MoveResponse.h"

class StrikerDragger;

/// Shows how a player at another device aims. His aims come a few times a second, and are seen as one
/// movement.
class AimFollower : public Object {
public:
    explicit AimFollower(Object& turns) : Object(turns) {}

    /// Another striker, which stands in the middle and aims at nothing.
    void follow(StrikerDragger* striker);
    void aimCame(const MoveResponse& aim);
    /// Goes to the aim of his shot, and then lets it fly.
    void shotCame(const MoveResponse& shot);
    /// On its way to let one fly.
    bool isShooting() const { return isMoving && to.iF; }

private:
    void frame() override;
    void show(const MoveResponse& aim);

    StrikerDragger* dragger = nullptr;
    MoveResponse from, to, shown;
    double began = 0, lasts = 0;
    bool isMoving = false;
};

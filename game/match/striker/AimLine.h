#pragma once

#include "platform/Physics.h"

#include <optional>

/// The short aim line in front of a striker. Lengths are in board units from the striker's middle.
struct AimLine {
    /// Length of the line. It ends at the first token, obstacle or rail, but not at a pocket.
    float reach;
    /// Distance that the striker travels until it touches a token. Empty if it touches none within the line's
    /// length. The striker is wide, so it may touch a token that the line itself misses.
    std::optional<float> contact;
    /// Point of the striker's rim that touches the token, in degrees from straight ahead.
    float contactAngle = 0;
};

/// Returns the aim line of a striker. `extraLength` is the value of `StrikerDragger::aimLineLength`.
AimLine aimLine(const PhysicsWorld& world, const PhysicsBody& striker, double extraLength);

#pragma once

#include "platform/Physics.h"

#include <optional>

/// The aim line ahead of a striker, in board units from the striker's middle. It has the same length at any
/// power. The line is short on purpose: only a power aim shows distant targets and the path of the token.
struct AimLine {
    /// Length of the line. It ends at the first token, obstacle or rail, but not at a pocket.
    float reach;
    /// Distance that the striker travels until it touches a token. Empty if it touches none within the line's
    /// length. The striker is wide, so it may touch a token that the line itself misses.
    std::optional<float> contact;
    /// Point of the striker's rim that touches the token, in degrees from straight ahead.
    float side = 0;
};

/// Computes the aim line of a striker. Its length is 1.2 board units plus `longest`, which is in tenths of a
/// unit.
AimLine aimLine(const PhysicsWorld& world, const PhysicsBody& striker, double longest);

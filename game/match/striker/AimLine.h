#pragma once

#include "platform/Physics.h"

#include <optional>

/// The line ahead of an aimed striker, in board units from its middle. It is the same at any power, and
/// short: what lies farther off, and where a token will go, only a power aim shows.
struct AimLine {
    /// Where it ends: at the first thing in its way, pockets aside.
    float reach;
    /// How far the striker goes until it touches a token, if that is on the line. Being wide, it may touch
    /// one that the line passes by.
    std::optional<float> contact;
    /// Where on its rim it does, in degrees from straight ahead.
    float side = 0;
};

/// `longest` is what the striker's make adds to the 1.2 units that all have, in tenths of a unit.
AimLine aimLine(const PhysicsWorld& world, const PhysicsBody& striker, double longest);

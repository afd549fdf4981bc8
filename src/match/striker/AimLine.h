#pragma once

#include "platform/Physics.h"

/// Length of the dotted line ahead of an aimed striker, in tenths of a board unit. It begins 1.2 units ahead
/// of the striker's middle and ends at the first thing in its way, pockets aside.
double aimLine(const PhysicsWorld& world, const PhysicsBody& striker, double longest);

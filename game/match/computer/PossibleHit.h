#pragma once

#include "platform/Vec2.h"

/// A shot that would pocket a token, with the values that determine how good it is.
struct PossibleHit {
    /// The token's index in `Board::coins`, and the pocket as seen from the seat: 0 far left, 1 far right, 2
    /// near right, 3 near left.
    int coin, pocketId;
    Vec2 coinPosition;
    /// The striker's start position, and the point at which it is aimed.
    Vec2 strikingPosition, hitPosition;
    /// Angle between the striker's direction and the token's, in degrees.
    float cutAngle;
    /// Length of the token's path to the pocket, and of the striker's path to the token.
    float distanceToPocket, distanceToHit;
    /// True if the striker bounces off a rail before it hits the token.
    bool rebound;
    /// Pull that this striker needs, relative to the default striker. A weak striker has a value above 1.
    float pullFactor = 1;

    /// Returns how good the shot is for this seat. Higher values are better.
    float selectionCoefficient(int seat) const;
    /// Distance by which the striker is pulled back for this shot. Longer paths need a stronger pull.
    float pull() const;
    bool isSameShot(const PossibleHit& other) const {
        return strikingPosition == other.strikingPosition && hitPosition == other.hitPosition;
    }

private:
    float pocketAffinity(int seat) const;
};

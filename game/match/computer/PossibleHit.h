#pragma once

#include "platform/Vec2.h"

/// A shot that would pocket a token: from where, to where, and how good it looks.
struct PossibleHit {
    /// The token's place in the board's list, and the pocket's in the seat's: far left, far right, near
    /// right, near left.
    int coin, pocketId;
    Vec2 coinPosition;
    /// Where the striker stands, and what it is aimed at.
    Vec2 strikingPosition, hitPosition;
    /// Degrees off a straight push.
    float cut;
    /// The token's way, and the striker's.
    float distanceToPocket, distanceToHit;
    /// Off a rail.
    bool rebound;
    /// How much farther its striker is pulled than the usual one, for the same push.
    float effort = 1;

    /// The higher, the better; for the seat that shoots.
    float selectionCoefficient(int seat) const;
    /// Pull of the shot, as a finger would pull: the farther, the stronger.
    float pull() const;
    bool isSameShot(const PossibleHit& other) const {
        return strikingPosition == other.strikingPosition && hitPosition == other.hitPosition;
    }

private:
    float pocketAffinity(int seat) const;
};

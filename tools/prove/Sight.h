#pragma once

#include "prove/Trace.h"

/// A shot that seems to pocket a token.
struct SeenShot {
    Shot shot;
    /// The range of angles, in degrees, in which the shot seems to pocket the token.
    float window = 0;
    int token = Tokens::None;
    /// The number of rebounds, and of hits after the first one, as in `Trace::deflections`.
    int deflections = 0;

    float rating() const { return window * precisionFactor(deflections); }
};

/// Returns the shots that a player sees, the most promising shots first. They start from `startCount`
/// positions on the base line. This is only an estimate: play the shots to see what they really do.
std::vector<SeenShot> findShots(const Position& position, const std::vector<BodyDef>& obstacles,
                                int startCount);

#pragma once

#include "match/board/BoardSheet.h"

#include <vector>

/// A finger that pulls a striker back like a catapult: how hard, and whereto it will fly.
class StrikerAim {
public:
    void press(Vec2 point, double time);
    void move(Vec2 point, double time);
    /// The finger leaves. It rolls a little as it does, and that is no aim: it is taken back.
    void release(double time);

    /// How far back, in board units; never more than gives full power.
    float pull() const;
    /// Zero until the finger has moved enough to mean it.
    Vec2 direction() const;

    /// Size of the power circle, 1.5 for the striker's own; and the tint that goes with it, 1 to 4.
    double scaleValue() const;
    int tint() const;

private:
    struct Sample {
        Vec2 point;
        double time;
    };
    Vec2 start, point;
    std::vector<Sample> latest;
};

#pragma once

#include "board/BoardSheet.h"

#include <vector>

/// A finger that pulls a striker back like a catapult: how hard, and whereto it will fly.
class StrikerAim {
public:
    void press(Vec2 point, double time);
    void move(Vec2 point, double time);
    /// The finger leaves. It rolls a little as it does, and that is no aim: it is taken back.
    void release(double time);

    /// How far back; never more than gives full power.
    float pull() const;
    /// Zero until the finger has moved enough to mean it.
    Vec2 direction() const;

    /// Size of the power circle, 1.5 for the striker's own.
    double scaleValue() const { return scaleOf(pull()); }
    static double scaleOf(double pull);
    /// Of the arrow, 1 to 4.
    static int tintOf(double scaleValue);

private:
    struct Sample {
        Vec2 point;
        double time;
    };
    Vec2 start, point;
    std::vector<Sample> latest;
};

#pragma once

#include "board/BoardSheet.h"

#include <vector>

/// Converts a finger's movement into an aim. The finger pulls the striker back like a catapult, and the shot
/// goes in the opposite direction.
class StrikerAim {
public:
    void press(Vec2 point, double time);
    void move(Vec2 point, double time);
    /// Ends the aim when the finger is lifted. The finger often rolls a little at that moment. This last
    /// small movement is ignored.
    void release(double time);

    /// Distance of the pull, limited to the value for full power.
    float pull() const;
    /// Direction of the shot. Zero until the finger has moved far enough to aim.
    Vec2 direction() const;

    /// Size of the circle that shows the power of the shot. The striker's size is 1.5 on this scale.
    double scaleValue() const { return scaleOf(pull()); }
    static double scaleOf(double pull);
    /// Colour of the aim arrow, from 1 (soft shot) to 4 (hard shot).
    static int tintOf(double scaleValue);

private:
    struct Sample {
        Vec2 point;
        double time;
    };
    Vec2 start, point;
    std::vector<Sample> samples;
};

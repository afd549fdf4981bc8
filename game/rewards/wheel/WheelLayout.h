#pragma once

#include "records/DailySpinWheelConfig.h"

#include <array>

/// What stands on a wheel, and where the next spin stops.
///
/// Segment k lies k steps counter-clockwise of segment 0.
struct WheelLayout {
    static constexpr int Segments = 16;

    std::array<int, Segments> amounts{};
    /// The segment that the spin stops on. It always shows what the spin pays.
    int target = 0;
    /// The three highest, which have segments of their own.
    std::array<int, 3> prizes{};

    int result() const { return amounts[target]; }

    /// For the spin of a player who has taken `index` before. On a flipped face the second and the third
    /// prize have changed places.
    static WheelLayout of(const DailySpinWheelConfig& config, int wheel, int64_t index, bool isFlipped);
    /// The segments of the three prizes, the highest one's first.
    static std::array<int, 3> places(int wheel, bool isFlipped);

    /// Another amount was paid than expected: it comes to the target.
    void show(int paid);
};

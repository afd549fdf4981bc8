#pragma once

#include "records/DailySpinWheelConfig.h"

#include <array>

/// The amounts on a wheel, and the segment on which the next spin stops.
///
/// Segment k is k steps counter-clockwise from segment 0.
struct WheelLayout {
    static constexpr int Segments = 16;

    std::array<int, Segments> amounts{};
    /// Segment on which the spin stops. It always has the amount that the spin pays.
    int target = 0;
    /// The three highest amounts. `prizeSegments` returns their segments.
    std::array<int, 3> prizes{};

    int reward() const { return amounts[target]; }

    /// Returns the layout for a player who has taken `index` spins before. If the wheel is flipped, the
    /// second and the third prize swap places.
    static WheelLayout forSpin(const DailySpinWheelConfig& config, int wheel, int64_t index, bool isFlipped);
    /// Returns the segments of the three prizes, starting with the highest prize.
    static std::array<int, 3> prizeSegments(int wheel, bool isFlipped);

    /// Puts the amount `paid` on the target segment. Used if the server paid another amount than expected.
    void setReward(int paid);
};

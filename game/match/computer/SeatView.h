#pragma once

#include "board/BoardSheet.h"

#include <algorithm>
#include <optional>

/// Converts positions on the board into the view of one seat.
struct SeatView {
    explicit SeatView(int seat) : base(BoardSheet::BaseSpots[size_t(seat)]), own(base.unit()) {}

    /// Returns how far `p` is to the right of the board's middle, as seen from the seat.
    float side(Vec2 p) const { return own.x * p.z - own.z * p.x; }
    /// Returns how far `p` is from the board's middle towards the seat. The seat's base line is at 1.75.
    float depth(Vec2 p) const { return dot(own, p); }

    /// Returns the position of `p` along the seat's base line, as a value of the seat's slider.
    float along(Vec2 p) const { return own.x == 0 ? p.x : p.z; }
    Vec2 onBaseLine(float along) const { return own.x == 0 ? Vec2{along, base.z} : Vec2{base.x, along}; }
    /// Returns the position nearest to `p` where the striker can be placed.
    Vec2 strikingSpot(Vec2 p) const {
        return onBaseLine(std::clamp(along(p), -BoardSheet::SliderRange, BoardSheet::SliderRange));
    }
    /// Returns the point where a path crosses the base line. Empty if the striker can't be placed there.
    std::optional<Vec2> crossing(Vec2 from, Vec2 direction) const {
        float away = BoardSheet::BaseLineAway - depth(from), pace = depth(direction);
        if (away * pace <= 0) return {};
        Vec2 spot = from + direction * (away / pace);
        if (std::abs(along(spot)) > BoardSheet::SliderRange) return {};
        return onBaseLine(along(spot));
    }

    Vec2 base, own;
};

#pragma once

#include "board/BoardSheet.h"

#include <algorithm>
#include <optional>

/// The board as a seat sees it.
struct SeatView {
    explicit SeatView(int seat) : base(BoardSheet::BaseSpots[size_t(seat)]), own(base.unit()) {}

    /// How far to the right of the middle.
    float side(Vec2 p) const { return own.x * p.z - own.z * p.x; }
    /// How far from the middle towards the seat; its base line lies at 1.75.
    float depth(Vec2 p) const { return dot(own, p); }

    /// A place along the seat's base line, as its slider counts.
    float along(Vec2 p) const { return own.x == 0 ? p.x : p.z; }
    Vec2 onBaseLine(float along) const { return own.x == 0 ? Vec2{along, base.z} : Vec2{base.x, along}; }
    /// Where the striker can stand that comes nearest.
    Vec2 strikingSpot(Vec2 p) const {
        return onBaseLine(std::clamp(along(p), -BoardSheet::SliderRange, BoardSheet::SliderRange));
    }
    /// Where a way crosses the base line, if the striker can stand there.
    std::optional<Vec2> crossing(Vec2 from, Vec2 direction) const {
        float away = BoardSheet::BaseLineAway - depth(from), pace = depth(direction);
        if (away * pace <= 0) return {};
        Vec2 spot = from + direction * (away / pace);
        if (std::abs(along(spot)) > BoardSheet::SliderRange) return {};
        return onBaseLine(along(spot));
    }

    Vec2 base, own;
};

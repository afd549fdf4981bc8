#pragma once

#include "board/BoardSheet.h"

#include <algorithm>
#include <optional>

/// Converts positions on the board into the view of one seat.
struct SeatView {
    explicit SeatView(int seat) : base(BoardSheet::BaseLineCentres[size_t(seat)]), towardsSeat(base.unit()) {}

    /// Returns how far `p` is to the right of the board's middle, as seen from the seat.
    float offsetRight(Vec2 p) const { return towardsSeat.x * p.z - towardsSeat.z * p.x; }
    /// Returns how far `p` is from the board's middle towards the seat. The seat's base line is at 1.75.
    float depth(Vec2 p) const { return dot(towardsSeat, p); }

    /// Returns the position of `p` along the seat's base line, as a value of the seat's slider.
    float sliderValue(Vec2 p) const { return towardsSeat.x == 0 ? p.x : p.z; }
    Vec2 onBaseLine(float slider) const {
        return towardsSeat.x == 0 ? Vec2{slider, base.z} : Vec2{base.x, slider};
    }
    /// Returns the position nearest to `p` where the striker can be placed.
    Vec2 nearestStart(Vec2 p) const {
        return onBaseLine(std::clamp(sliderValue(p), -BoardSheet::SliderRange, BoardSheet::SliderRange));
    }
    /// Returns the point where a path crosses the base line. Empty if the striker can't be placed there.
    std::optional<Vec2> baseLineCrossing(Vec2 from, Vec2 direction) const {
        float depthToGo = BoardSheet::BaseLineDistance - depth(from), depthPerUnit = depth(direction);
        if (depthToGo * depthPerUnit <= 0) return {}; // the path leads away from the base line
        Vec2 point = from + direction * (depthToGo / depthPerUnit);
        if (std::abs(sliderValue(point)) > BoardSheet::SliderRange) return {};
        return onBaseLine(sliderValue(point));
    }

    Vec2 base, towardsSeat;
};

#pragma once

#include "board/Tokens.h"

#include <algorithm>
#include <array>
#include <vector>

/// How a match stands between its two sides; once it is over, how it ended.
struct Outcome {
    struct Side {
        std::vector<int> seats;       ///< one, or the two of a team
        int colour = Tokens::AnyKind; ///< the one to pocket; any where points count
        int tokens = 9;               ///< of its colour that are in the match
        int black = 0, white = 0;     ///< those that it was credited with
        bool queen = false;
        int points = 0;

        /// What it plays for: tokens of its colour, or points.
        int count() const {
            return colour == Tokens::Black ? black : colour == Tokens::White ? white : points;
        }
    };
    static constexpr int Draw = -1;

    /// The first one is that of seat 0.
    std::array<Side, 2> sides;
    /// One of `sides`, or `Draw`.
    int winner = Draw;

    const Side& sideOf(int seat) const { return sides[std::ranges::count(sides[1].seats, seat) ? 1 : 0]; }
};

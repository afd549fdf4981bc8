#pragma once

#include "board/Tokens.h"

#include <array>
#include <vector>

/// How a match stands between its two sides; once it is over, how it ended.
struct Outcome {
    struct Side {
        std::vector<int> seats;       ///< one, or the two of a team
        int colour = Tokens::AnyKind; ///< the one to pocket; any where points count
        int black = 0, white = 0;     ///< tokens that it was credited with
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
};

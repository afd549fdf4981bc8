#pragma once

#include "board/Tokens.h"

#include <algorithm>
#include <array>
#include <vector>

/// The scores of a match's two sides. Once the match is over, they are its result.
struct Outcome {
    struct Side {
        std::vector<int> seats;       ///< one seat, or the two seats of a team
        int colour = Tokens::AnyKind; ///< colour that the side has to pocket; `AnyKind` if points decide
        int tokensAtStart = 9;        ///< tokens of the side's colour at the start of the match
        int black = 0, white = 0;     ///< credited tokens by colour
        bool queen = false;
        int points = 0;

        /// Returns the number that decides the match: tokens of the side's colour, or points.
        int decidingScore() const {
            return colour == Tokens::Black ? black : colour == Tokens::White ? white : points;
        }
    };
    static constexpr int Draw = -1;

    /// The side of seat 0 comes first.
    std::array<Side, 2> sides;
    /// Index of the winner in `sides`, or `Draw`.
    int winner = Draw;

    const Side& sideOf(int seat) const { return sides[std::ranges::count(sides[1].seats, seat) ? 1 : 0]; }
};

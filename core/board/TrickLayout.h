#pragma once

#include "board/Tokens.h"
#include "platform/Vec2.h"

#include <array>
#include <optional>
#include <vector>

struct SuperShotData;

/// The positions in a trick shot: a golden token, black tokens in its way, and three circles. The player has
/// to bring the golden token to rest in a circle.
struct TrickLayout {
    /// Returns nothing if the layout is invalid. For example, a position is missing or off the board, or
    /// there are too many obstacles.
    static std::optional<TrickLayout> read(const SuperShotData& shot);

    /// Number of the golden token on the board. The black tokens are numbered from 0.
    static constexpr int Golden = Tokens::Queen;

    struct Circle {
        Vec2 centre;
        float radius = 0;
    };
    float striker = 0; ///< position on the base line at the start
    Vec2 token;
    std::vector<Vec2> obstacles;
    std::array<Circle, 3> circles; ///< the large, the middle and the small circle

    /// Returns the index of the smallest circle that contains `position`, or -1 if there is none.
    int circleAt(Vec2 position) const;
};

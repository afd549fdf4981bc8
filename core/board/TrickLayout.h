#pragma once

#include "board/Tokens.h"
#include "platform/Vec2.h"

#include <array>
#include <optional>
#include <vector>

struct SuperShotData;

/// Where a trick shot puts things on the board: a golden token, black ones in its way, and three circles, one
/// of which it is to come to rest in.
struct TrickLayout {
    /// Nothing for one that can't be laid out: a place is missing or off the board, or there are too many.
    static std::optional<TrickLayout> read(const SuperShotData& shot);

    /// The token of the board that is the golden one. The others are numbered from 0.
    static constexpr int Golden = Tokens::Queen;

    struct Circle {
        Vec2 at;
        float radius = 0;
    };
    float striker = 0; ///< where it stands at first
    Vec2 token;
    std::vector<Vec2> obstacles;
    std::array<Circle, 3> circles; ///< the large, the middle and the small one

    /// The smallest circle that holds that place; -1 for none.
    int circleAt(Vec2 place) const;
};

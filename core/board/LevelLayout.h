#pragma once

#include "board/BoardBodies.h"
#include "board/Tokens.h"

struct LevelObjectClass;

/// The positions of tokens and obstacles in a level. Tokens beyond the 19 of a board are ignored.
struct LevelLayout {
    explicit LevelLayout(const LevelObjectClass& level);

    /// Returns the size of an obstacle, from 1 to 3.
    static int sizeOf(const BodyDef& obstacle);

    Tokens::Board tokens;
    std::array<Vec2, Tokens::Count> spots{};
    std::vector<BodyDef> obstacles;
};

#pragma once

#include "board/BoardBodies.h"
#include "board/Tokens.h"

struct LevelObjectClass;

/// The tokens and obstacles at the start of a level. Ignores tokens that a board doesn't have, such as a
/// second queen.
struct LevelLayout {
    explicit LevelLayout(const LevelObjectClass& level);

    /// Returns the size of an obstacle, from 1 to 3.
    static int sizeOf(const BodyDef& obstacle);

    Tokens::Board tokens;
    std::array<Vec2, Tokens::Count> spots{};
    std::vector<BodyDef> obstacles;
};

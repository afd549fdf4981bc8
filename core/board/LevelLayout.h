#pragma once

#include "board/BoardBodies.h"
#include "board/Tokens.h"

struct LevelObjectClass;

/// The tokens and obstacles at the start of a level. Surplus tokens in the level file, such as a second
/// queen, are left out.
struct LevelLayout {
    explicit LevelLayout(const LevelObjectClass& level);

    /// Returns the size of an obstacle, from 1 to 3.
    static int obstacleSize(const BodyDef& obstacle);

    Tokens::Board tokens;
    std::array<Vec2, Tokens::Count> tokenPositions{};
    std::vector<BodyDef> obstacles;
};

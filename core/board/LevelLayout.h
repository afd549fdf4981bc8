#pragma once

#include "board/BoardBodies.h"
#include "board/Tokens.h"

struct LevelObjectClass;

/// Where a level puts things on the board. What it names beyond the board's 19 tokens is passed over.
struct LevelLayout {
    explicit LevelLayout(const LevelObjectClass& level);

    /// Of one of its obstacles: 1 to 3.
    static int sizeOf(const BodyDef& obstacle);

    Tokens::Board tokens;
    std::array<Vec2, Tokens::Count> spots{};
    std::vector<BodyDef> obstacles;
};

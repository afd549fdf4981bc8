#pragma once

#include "prove/Trace.h"

/// A shot that looks as if it pockets a token.
struct Line {
    Shot shot;
    /// The degrees within which it seems to.
    float window = 0;
    int token = Tokens::None;
    /// As `Trace::turns` counts them.
    int turns = 0;

    float promise() const { return window * usable(turns); }
};

/// What a player sees before he shoots, the most promising first: straight ways from `places` spots of the
/// base line, with up to two turns. It only tells which shots are worth playing; what they do, the physics
/// says.
std::vector<Line> seeLines(const Position& position, const std::vector<BodyDef>& obstacles, int places);

// What the tokens and strikers of all looks share. Faces are drawn in a circle of radius 1.
#pragma once

#include "Relief.h"
#include "Shapes.h"

constexpr int tokenSize = 160, strikerSize = 256;

// 1 at a place, falling off all round it.
inline float bump(float r, float at, float width) {
    float t = (r - at) / width;
    return std::exp(-t * t);
}

// These fill about a circle of radius 0.6.
QPainterPath crown();
QPainterPath digits(int number);

struct TokenFace {
    std::function<Vec3(float x, float y)> body;              // what it is turned from
    std::function<Material(float x, float y, float r)> face; // what is seen from above
    std::vector<Carving> carvings;
    float exposure = 1;
};

// A token, seen a little from the front, so that it has a side.
QImage turnToken(const TokenFace& token);

// What lies within `radius` of its face: a token with a number gives what is laid on the one without.
QImage middleOf(QImage token, float radius);

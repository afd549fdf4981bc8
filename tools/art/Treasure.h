// Small things in their own colours: a coin, a face, a gift. They are built of pieces in a square of 100 x
// 100.
#pragma once

#include "Relief.h"
#include "Shapes.h"

constexpr int treasure = 192; // pixels of one as wide as an icon

struct Piece {
    QPainterPath path;
    Rise rise;
    Material material;
};

// The pieces laid on each other, over their common shadow. They may reach 4 beyond the square.
QImage makeTreasure(const std::vector<Piece>& pieces, float exposure = 1, int size = treasure);

inline Material metal(uint32_t rgb, float gloss = 0.75f) { return {colour(rgb), gloss, 0.6f, 0.22f}; }
inline Material enamel(uint32_t rgb, float gloss = 0.85f) { return {colour(rgb), gloss, 0, 0.08f}; }

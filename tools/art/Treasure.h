// Draws small coloured objects, such as a coin, a face or a gift. Each object consists of shapes (`Piece`) in
// a square of 100 x 100.
#pragma once

#include "Relief.h"
#include "Shapes.h"

constexpr int treasure = 192; // width of an icon-sized image, in pixels

struct Piece {
    QPainterPath path;
    Rise rise;
    Material material;
};

// Draws the pieces on top of each other, with a common shadow. The pieces can extend 4 units beyond the
// square.
QImage makeTreasure(const std::vector<Piece>& pieces, float exposure = 1, int size = treasure);

inline Material metal(uint32_t rgb, float gloss = 0.75f) { return {colour(rgb), gloss, 0.6f, 0.22f}; }
inline Material enamel(uint32_t rgb, float gloss = 0.85f) { return {colour(rgb), gloss, 0, 0.08f}; }

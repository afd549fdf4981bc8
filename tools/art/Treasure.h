// Draws small coloured objects, such as a coin, a face or a gift. Each object consists of shapes (`Layer`) in
// a square of 100 x 100.
#pragma once

#include "Relief.h"
#include "Shapes.h"

constexpr int iconSize = 192; // width of an icon-sized image, in pixels

// Draws the pieces on top of each other, with a common shadow. The pieces can extend 4 units beyond the
// square.
QImage renderIcon(const std::vector<Layer>& pieces, float exposure = 1, int size = iconSize);

inline Material metal(uint32_t rgb, float gloss = 0.75f) {
    return {.colour = colour(rgb), .gloss = gloss, .metal = 0.6f, .glow = 0.22f};
}
inline Material enamel(uint32_t rgb, float gloss = 0.85f) {
    return {.colour = colour(rgb), .gloss = gloss, .glow = 0.08f};
}

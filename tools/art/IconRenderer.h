// Draws small coloured objects, such as a coin, a face or a gift. Each object consists of layers in a square
// of 100 x 100.
#pragma once

#include "Relief.h"
#include "Shapes.h"

constexpr int iconSize = 192; // width and height of most icons, in pixels

struct IconOptions {
    float exposure = 1;
    int size = iconSize;
};

// Draws the layers on top of each other, with a common shadow. The layers can extend 4 units beyond the
// square.
QImage renderIcon(const std::vector<Layer>& layers, const IconOptions& options = {});

inline Material metal(uint32_t rgb, float gloss = 0.75f) {
    return {.colour = colour(rgb), .gloss = gloss, .metal = 0.6f, .glow = 0.22f};
}
inline Material enamel(uint32_t rgb, float gloss = 0.85f) {
    return {.colour = colour(rgb), .gloss = gloss, .glow = 0.08f};
}

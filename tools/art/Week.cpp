// Draws the gifts of a new player's first days: a box, and a separate lid that flies off. Both are drawn in a
// square of 100 x 100. Its top left corner is the origin, and y points down.
#include "Art.h"
#include "IconRenderer.h"

namespace {

constexpr float lowGloss = 0.4f, highGloss = 0.8f, lidGloss = 0.85f;
const Material ribbonGold = metal(0xffb83a, highGloss);

std::vector<Layer> box() {
    const Path walls = polygon({{13, 44}, {87, 44}, {83, 94}, {17, 94}});
    const Path ribbon = roundedRect(42, 44, 16, 50, 0.5f);
    return {{walls, {.dome = 5, .bevel = 4, .bevelHeight = 4}, enamel(0x7a2fd0, highGloss)},
            {ribbon, {.thickness = 1, .bevel = 2, .bevelHeight = 1.5f}, ribbonGold}};
}

// Returns the lid with a bow on it. The bow stays flat instead of bending over the edges of the lid.
std::vector<Layer> lid() {
    const Path cover = roundedRect(8, 32, 84, 19, 4), ribbon = roundedRect(41, 32, 18, 19, 0.5f);
    const Path leftLoop = ellipse(32, 20, 19, 11.5f, {.degrees = 27});
    const Path insideOfLeftLoop = ellipse(32, 20, 11, 5, {.degrees = 27});
    const Path knot = roundedRect(41, 21, 18, 18, 6);
    return {{cover, {.thickness = 3, .bevel = 5, .bevelHeight = 4}, enamel(0x9440ee, lidGloss)},
            {ribbon, {.thickness = 1, .bevel = 2, .bevelHeight = 1.5f}, ribbonGold},
            {leftLoop.united(mirrored(leftLoop)),
             {.thickness = 9, .bevel = 4, .bevelHeight = 4, .followsSurface = false},
             ribbonGold},
            {insideOfLeftLoop.united(mirrored(insideOfLeftLoop)),
             {.thickness = 8, .followsSurface = false},
             metal(0x8a4a0c, lowGloss)},
            {knot,
             {.thickness = 14, .dome = 4, .bevel = 4, .bevelHeight = 3, .followsSurface = false},
             ribbonGold}};
}

std::vector<Layer> closedGift() {
    std::vector<Layer> layers = box();
    for (const Layer& layer : lid()) layers.push_back(layer);
    return layers;
}

} // namespace

Pictures firstWeekPictures() {
    constexpr int animationSize = 480; // the box and the lid are shown larger than the closed gift
    return {{"week/gift.png", [] { return renderIcon(closedGift()); }},
            {"week/box.png", [] { return renderIcon(box(), {.size = animationSize}); }},
            {"week/lid.png", [] { return renderIcon(lid(), {.size = animationSize}); }}};
}

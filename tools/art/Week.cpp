// Draws the gifts of a new player's first days: a box, and a separate lid that flies off. Both are drawn in a
// square of 100 x 100.
#include "Art.h"
#include "IconRenderer.h"

namespace {

const Material Paper = enamel(0x7a2fd0, 0.8f), PaperLid = enamel(0x9440ee, 0.85f),
               Band = metal(0xffb83a, 0.8f);

// Returns two mirrored ovals, for the loops of the gift's bow.
Path loops(float wide, float high) {
    Path one = ellipse(32, 20, wide, high, {.degrees = 27});
    return one.united(QTransform(-1, 0, 0, 1, 100, 0).map(one));
}

std::vector<Layer> body() {
    return {
        {polygon({{13, 44}, {87, 44}, {83, 94}, {17, 94}}), {.dome = 5, .bevel = 4, .bevelHeight = 4}, Paper},
        {roundedRect(42, 44, 16, 50, 0.5f), {.thickness = 1, .bevel = 2, .bevelHeight = 1.5f}, Band}};
}

std::vector<Layer> lid() {
    return {{roundedRect(8, 32, 84, 19, 4), {.thickness = 3, .bevel = 5, .bevelHeight = 4}, PaperLid},
            {roundedRect(41, 32, 18, 19, 0.5f), {.thickness = 1, .bevel = 2, .bevelHeight = 1.5f}, Band},
            // The bow stays flat instead of bending over the edges of the lid.
            {loops(19, 11.5f), {.thickness = 9, .bevel = 4, .bevelHeight = 4, .followsSurface = false}, Band},
            {loops(11, 5), {.thickness = 8, .followsSurface = false}, metal(0x8a4a0c, 0.4f)},
            {roundedRect(41, 21, 18, 18, 6),
             {.thickness = 14, .dome = 4, .bevel = 4, .bevelHeight = 3, .followsSurface = false},
             Band}};
}

std::vector<Layer> whole() {
    auto all = body();
    for (auto& piece : lid()) all.push_back(piece);
    return all;
}

} // namespace

Pictures firstWeekPictures() {
    return {{"week/gift.png", [] { return renderIcon(whole()); }},
            {"week/box.png", [] { return renderIcon(body(), {.size = 480}); }},
            {"week/lid.png", [] { return renderIcon(lid(), {.size = 480}); }}};
}

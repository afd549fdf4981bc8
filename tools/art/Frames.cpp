// Draws the frames of portraits: two rings of metal, and ornaments round them. The groove between the rings
// shows the remaining time of a turn.
//
// The origin is the middle of the image, which is 2 units wide. The portrait has the radius 0.70.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

// Turns each entry of `designs` into a picture. A design names its file, its two colours and a
// function that returns its ornaments. `makeFrame` adds the groove first, then both rings, then
// the ornaments in their given order, so that later layers lie on top. All shapes are defined in
// units of the image and become pixels only when they are added.
constexpr int size = 320;
constexpr uint32_t gold = 0xeebb58, silver = 0xd5deea, bronze = 0xd08a58;
constexpr uint32_t paleGold = 0xffd989;

struct Ornament {
    Path path;
    Material material;
};
using Ornaments = std::vector<Ornament>;

// `makeOrnaments` is called without a check, so a plain frame needs `noOrnaments` instead of a
// null pointer.
struct FrameDesign {
    const char* file;
    uint32_t ringColour, grooveColour;
    Ornaments (*makeOrnaments)();
};

Material metal(uint32_t rgb) { return {.colour = colour(rgb), .gloss = 0.75f, .metal = 0.6f, .glow = 0.2f}; }
Material gemstone(uint32_t rgb) { return {.colour = colour(rgb), .gloss = 0.95f, .glow = 0.12f}; }

Ornaments noOrnaments() { return {}; }

Ornaments beads() { return {{rotatedCopies(circle(0.905f, 0, 0.022f), 24), metal(0xffffff)}}; }

Ornaments rubies() {
    // The settings are wider than the stones and come first, so a rim of 0.023 stays visible round
    // each stone.
    const Path settings = rotatedCopies(circle(0.90f, 0, 0.075f), 8);
    const Path stones = rotatedCopies(circle(0.90f, 0, 0.052f), 8);
    return {{settings, metal(paleGold)}, {stones, gemstone(0xe0203a)}};
}

// Returns two laurel branches. They begin at a golden clasp at the bottom, and nearly meet at the top.
Ornaments laurelWreath() {
    Path leaves;
    // With Qt's default rule, areas where two leaves overlap would become holes.
    leaves.setFillRule(Qt::WindingFill);
    for (int side : {-1, 1})
        for (int i = 0; i < 9; ++i) {
            const Path leaf =
                QTransform().translate(0.90, 0).rotate(side * 62).map(petal(-0.02f, 0.18f, 0.045f));
            // The leaves are 12 to 144 degrees away from the bottom. As y points down, 90 degrees
            // is the bottom, and `side` chooses the direction from there.
            const float degreesFromBottom = 12 + i * 16.5f;
            leaves.addPath(QTransform().rotate(90 - side * degreesFromBottom).map(leaf));
        }
    const Path clasp = QTransform().translate(0, 0.90).map(circle(0, 0, 0.075f));
    return {{leaves, gemstone(0x2fb36c)}, {clasp, metal(paleGold)}};
}

Ornaments lotusPetals() {
    const Path longPetals = rotatedCopies(petal(0.84f, 1.0f, 0.075f, 0.4f), 16);
    // Half a step puts the short petals between the long ones.
    const Path shortPetals = rotatedCopies(petal(0.84f, 0.95f, 0.04f, 0.4f), 16, HalfStep);
    return {{longPetals, gemstone(0xf08aa8)}, {shortPetals, gemstone(0xffd7e0)}};
}

Ornaments crownAndStars() {
    // Half a step is 15 degrees here, which keeps the top free for the crown.
    const Path stars = rotatedCopies(star(4, 0.06f, 0.022f).translated(0.90f, 0), 12, HalfStep);
    const Path crown = polygon({{-0.20, -0.865},
                                {-0.25, -0.975},
                                {-0.12, -0.915},
                                {0, -0.98},
                                {0.12, -0.915},
                                {0.25, -0.975},
                                {0.20, -0.865}});
    const Path crownWithRoundCorners = widened(crown, 0.03f);
    return {{stars, metal(0xfff0c4)}, {crownWithRoundCorners, metal(0xffd36a)}};
}

const FrameDesign designs[] = {
    {"brass", gold, 0x0b1430, noOrnaments},     {"silver", silver, 0x0b1430, beads},
    {"ruby", gold, 0x2a0810, rubies},           {"laurel", bronze, 0x08231a, laurelWreath},
    {"lotus", 0xf0b49a, 0x2c0f2c, lotusPetals}, {"royal", gold, 0x120a3c, crownAndStars},
};

QImage makeFrame(const FrameDesign& design) {
    Relief relief(size, size, 4);
    // The scaling is applied first: -1 becomes pixel 0, 0 becomes 160, and 1 becomes 320.
    const QTransform toPixels = QTransform().translate(size / 2.0, size / 2.0).scale(size / 2.0, size / 2.0);
    auto add = [&](const Path& path, const Material& material, float thickness) {
        relief.addLayer(toPixels.map(path), {.thickness = thickness, .bevel = 3.5f, .bevelHeight = 3},
                        material);
    };
    // The groove reaches from 0.69 to 0.91, and the rings cover both of its edges. It stays
    // visible from 0.74 to 0.8575. The inner ring also begins at 0.69, so it overlaps the edge of
    // the portrait slightly.
    const Path groove = ring(0, 0, 0.80f, 0.22f);
    const Path outerRing = ring(0, 0, 0.885f, 0.055f), innerRing = ring(0, 0, 0.715f, 0.050f);
    add(groove, {.colour = colour(design.grooveColour), .gloss = 0.6f}, 0);
    add(outerRing, metal(design.ringColour), 2);
    add(innerRing, metal(design.ringColour), 2);
    for (const Ornament& ornament : design.makeOrnaments()) add(ornament.path, ornament.material, 1.5f);
    return relief.render({.shadow = 0.6f,
                          .shadowLength = 12,
                          .ambientOcclusion = 0.6f,
                          .occlusionWidth = 4,
                          .reflections = 1.2f,
                          .dithering = false});
}

} // namespace

Pictures framePictures() {
    Pictures all;
    for (const FrameDesign& design : designs)
        all.push_back({QString("frames/%1.png").arg(design.file), [&design] { return makeFrame(design); }});
    return all;
}

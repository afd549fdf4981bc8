// Draws the backgrounds of the board and of the screens. They have little contrast, dark edges, and light
// from the top left.
#include "Art.h"
#include "BoardParts.h"
#include "Shapes.h"
#include "Wood.h"

namespace {

constexpr int screenWidth = 1080, screenHeight = 1920;
constexpr int samplesPerPixel = 2; // in each direction

// --- The dark wall behind the screens

// Returns a lattice as in carved stone windows: eight-pointed stars, with crosses between them.
Path lattice() {
    constexpr float cellSize = 180, radius = cellSize / 2;
    constexpr float sixteenthTurn = 0.3927f; // in radians
    const Path outerStar = star(8, radius * 0.98f, radius * 0.72f),
               innerStar = star(8, radius * 0.50f, radius * 0.37f, {.degrees = 22.5f});
    Path cell;
    cell.addPath(stroked(outerStar, 3));
    cell.addPath(stroked(innerStar, 2.2f));
    for (int i = 0; i < 8; ++i) { // lines that connect the stars
        const float angle = i * float(M_PI) / 4 + sixteenthTurn, x = std::cos(angle), y = std::sin(angle);
        cell.addPath(
            line({radius * 0.50f * x, radius * 0.50f * y}, {radius * 0.72f * x, radius * 0.72f * y}, 2.2f));
    }
    Path lattice;
    lattice.setFillRule(Qt::WindingFill);
    for (float y = 0; y < screenHeight + cellSize; y += cellSize)
        for (float x = 0; x < screenWidth + cellSize; x += cellSize) lattice.addPath(cell.translated(x, y));
    return lattice;
}

// Returns the brightness of the weak light from the top left, from 0 to 1.
float ambientLight(float x, float y) {
    const float u = x / screenWidth - 0.36f, v = (y - 0.30f * screenHeight) / screenWidth;
    return std::exp(-(u * u * 1.3f + v * v * 0.75f));
}

// Returns the light of a lamp that hangs low over the middle of the screen: bright in the middle, and dark
// around it.
Vec3 hangingLampLight(float x, float y) {
    const float u = x / screenWidth - 0.49f, v = (y - 0.44f * screenHeight) / screenWidth;
    const float squaredDistance = u * u + v * v * 0.85f;
    return colour(0x1b4a9a) * (0.66f * std::exp(-squaredDistance * 5.5f)) +
           colour(0x7fa8c8) * (0.20f * std::exp(-squaredDistance * 11));
}

enum class Lamp { None, Hanging };

// Draws a dark blue wall with a stone lattice.
QImage makeWall(Lamp lamp) {
    struct Stone {
        uint32_t shaded, lit;
        float gloss;
        float lampBrightness; // how much light of the hanging lamp it reflects
    };
    auto stoneTexture = [lamp](const Stone& stone) {
        return [=](float x, float y) {
            Vec3 c = mix(colour(stone.shaded), colour(stone.lit), std::pow(ambientLight(x, y), 1.6f));
            if (lamp == Lamp::Hanging) c = c * 0.55f + hangingLampLight(x, y) * stone.lampBrightness;
            return Material{.colour = c, .gloss = stone.gloss};
        };
    };
    Relief relief(screenWidth, screenHeight, samplesPerPixel);
    relief.addLayer(relief.mask(rect(0, 0, screenWidth, screenHeight)), {},
                    stoneTexture({.shaded = 0x02050e, .lit = 0x15264f, .gloss = 0.5f, .lampBrightness = 1}));
    relief.addLayer(
        relief.mask(lattice()), {.bevel = 1.4f, .bevelHeight = 0.8f},
        stoneTexture({.shaded = 0x040814, .lit = 0x1c3160, .gloss = 0.6f, .lampBrightness = 1.45f}));
    return relief.render({.shadow = 0, .ambientOcclusion = 0.3f, .reflections = 0.30f});
}

// --- The table

// Returns the ornament on the table cloth: rings of lotus leaves and beads round the board.
Path clothOrnament() {
    constexpr int leaves = 48;
    constexpr float lineWidth = 2.4f;
    Path ornament;
    ornament.setFillRule(Qt::WindingFill);
    for (float radius : {560.f, 574.f, 700.f, 728.f, 884.f, 896.f})
        ornament.addPath(ring(0, 0, radius, lineWidth));
    // Inner ring of leaves, with beads between them.
    ornament.addPath(rotatedCopies(stroked(petal(578, 696, 44), lineWidth), leaves));
    ornament.addPath(rotatedCopies(petal(596, 668, 13), leaves));
    ornament.addPath(rotatedCopies(circle(676, 0, 5), leaves, HalfStep));
    // String of beads.
    ornament.addPath(rotatedCopies(circle(714, 0, 4.5f), 4 * leaves));
    // Outer ring of leaves, and the fringe.
    ornament.addPath(rotatedCopies(stroked(petal(732, 880, 56), lineWidth), leaves, HalfStep));
    ornament.addPath(rotatedCopies(stroked(petal(750, 852, 28), 2), leaves, HalfStep));
    ornament.addPath(rotatedCopies(petal(822, 878, 11), leaves));
    ornament.addPath(rotatedCopies(stroked(petal(900, 1010, 34), lineWidth), 2 * leaves));
    return ornament.translated(screenWidth / 2, screenHeight / 2);
}

// Table cloths: green by default, and red for matches against a boss.
const TableCloth greenCloth{.shaded = 0x03201d, .lit = 0x12806a, .embroidery = 0x3f9c76};
const TableCloth redCloth{.shaded = 0x22030b, .lit = 0x96122c, .embroidery = 0xc4583c};

enum class TableEdge { Near, Far }; // at the bottom of the screen, and at the top

// Draws a wooden edge of the table, with two brass lines along the cloth.
QImage makeTableEdge(TableEdge edge) {
    constexpr int length = 1440, width = 400;
    const bool isFar = edge == TableEdge::Far;
    Relief relief(length, width, samplesPerPixel);
    // Returns a band along the edge. `distance` is the distance between the band and the cloth.
    auto band = [&](float distance, float bandWidth) {
        const float y = isFar ? width - distance - bandWidth : distance;
        return relief.mask(rect(-40, y, length + 80, bandWidth));
    };
    auto litWood = [&](const Wood& wood, int seed) {
        return [=](float x, float y) {
            const float fromMiddle = x / length - 0.47f, fromCloth = (isFar ? width - y : y) / 300;
            const float light = mix(0.16f, 0.80f, std::exp(-fromMiddle * fromMiddle * 5 - fromCloth * 1.3f));
            return Material{.colour = woodColour(wood, x / 620, y / 210, seed) * light, .gloss = 0.55f};
        };
    };
    auto litBrass = [](float x, float) {
        const float fromMiddle = x / length - 0.47f;
        const float light = mix(0.2f, 0.9f, std::exp(-fromMiddle * fromMiddle * 6));
        return Material{.colour = colour(0xe0ac58) * light, .gloss = 0.6f, .metal = 0.5f, .glow = 0.15f};
    };
    const FloatImage tableTop = band(0, width + 40), moulding = band(4, 22);
    relief.addLayer(tableTop, {}, litWood(walnut, 70));
    relief.addLayer(moulding, {.bevel = 10, .bevelHeight = 6}, litWood(rosewood, 71));
    for (auto [distance, lineWidth] : {std::pair{0.f, 5.f}, {36.f, 2.5f}})
        relief.addLayer(band(distance, lineWidth), {.bevel = lineWidth / 2, .bevelHeight = lineWidth / 3},
                        litBrass);
    return relief.render({.shadow = 0.4f, .ambientOcclusion = 0.5f, .reflections = 0.4f});
}

} // namespace

// Draws the cloth of the games table, lit by a lamp that hangs over the board.
QImage renderTableCloth(const TableCloth& cloth) {
    auto litCloth = [shaded = cloth.shaded](uint32_t lit) {
        return [=](float x, float y) {
            const float u = (x - screenWidth * 0.48f) / 640, v = (y - screenHeight * 0.49f) / 700;
            const float light = std::exp(-1.45f * std::pow(u * u + v * v, 1.25f));
            const float threads = layeredNoise(x * 0.7f, y * 0.7f, 2, 3) * 0.34f,
                        stains = layeredNoise(x * 0.012f, y * 0.02f, 3, 8) * 0.12f;
            return Material{.colour = mix(colour(shaded), colour(lit), light) * (0.77f + (threads + stains)),
                            .gloss = 0};
        };
    };
    Relief relief(screenWidth, screenHeight, samplesPerPixel);
    relief.addLayer(relief.mask(rect(0, 0, screenWidth, screenHeight)), {}, litCloth(cloth.lit));
    relief.addLayer(relief.mask(clothOrnament()), {.bevel = 1.2f, .bevelHeight = 0.5f},
                    litCloth(cloth.embroidery));
    return relief.render({.shadow = 0, .ambientOcclusion = 0.2f, .reflections = 0});
}

Pictures backgroundPictures() {
    return {{"back/night.jpg", [] { return makeWall(Lamp::None); }},
            {"back/lamp.jpg", [] { return makeWall(Lamp::Hanging); }},
            {"back/ledge-near.jpg", [] { return makeTableEdge(TableEdge::Near); }},
            {"back/ledge-far.jpg", [] { return makeTableEdge(TableEdge::Far); }},
            {"back/felt.jpg", [] { return renderTableCloth(greenCloth); }},
            {"back/felt-ruby.jpg", [] { return renderTableCloth(redCloth); }}};
}

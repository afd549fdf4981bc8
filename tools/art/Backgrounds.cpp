// Draws the backgrounds of the board and of the screens. They have little contrast, dark edges, and light
// from the top left.
#include "Art.h"
#include "BoardParts.h"
#include "Shapes.h"
#include "Wood.h"

namespace {

constexpr int wide = 1080, tall = 1920;

float lamp(float x, float y) {
    float u = x / wide - 0.36f, v = (y - 0.30f * tall) / wide;
    return std::exp(-(u * u * 1.3f + v * v * 0.75f));
}

// Returns a lattice as in carved stone windows: eight-pointed stars, with crosses between them.
Path lattice(float cell) {
    Path one;
    float r = cell * 0.5f;
    one.addPath(stroked(star(8, r * 0.98f, r * 0.72f), 3));
    one.addPath(stroked(star(8, r * 0.50f, r * 0.37f, {.degrees = 22.5f}), 2.2f));
    for (int i = 0; i < 8; ++i) {
        float a = i * float(M_PI) / 4;
        one.addPath(line({r * 0.50f * std::cos(a + 0.3927f), r * 0.50f * std::sin(a + 0.3927f)},
                         {r * 0.72f * std::cos(a + 0.3927f), r * 0.72f * std::sin(a + 0.3927f)}, 2.2f));
    }
    Path all;
    all.setFillRule(Qt::WindingFill);
    for (float y = 0; y < tall + cell; y += cell)
        for (float x = 0; x < wide + cell; x += cell) all.addPath(one.translated(x, y));
    return all;
}

/// Returns the light of a lamp that hangs low over the middle of the screen: bright in the middle, and dark
/// around it.
Vec3 pool(float x, float y) {
    float u = x / wide - 0.49f, v = (y - 0.44f * tall) / wide, away = u * u + v * v * 0.85f;
    return colour(0x1b4a9a) * (0.66f * std::exp(-away * 5.5f)) +
           colour(0x7fa8c8) * (0.20f * std::exp(-away * 11));
}

QImage makeNight(bool withPool) {
    Relief relief(wide, tall, 2);
    Path all;
    all.addRect(0, 0, wide, tall);
    auto stone = [withPool](uint32_t dark, uint32_t light, float gloss, float catches) {
        return [=](float x, float y) {
            Vec3 c = mix(colour(dark), colour(light), std::pow(lamp(x, y), 1.6f));
            return Material{.colour = withPool ? c * 0.55f + pool(x, y) * catches : c, .gloss = gloss};
        };
    };
    relief.addLayer(relief.mask(all), {}, stone(0x02050e, 0x15264f, 0.5f, 1));
    relief.addLayer(relief.mask(lattice(180)), {.bevel = 1.4f, .bevelHeight = 0.8f},
                    stone(0x040814, 0x1c3160, 0.6f, 1.45f));
    return relief.render({.shadow = 0, .ambientOcclusion = 0.3f, .reflections = 0.30f});
}

// Returns the ornament on the table cloth: rings of lotus leaves and beads round the board.
Path garland() {
    Path all;
    all.setFillRule(Qt::WindingFill);
    for (float r : {560.f, 574.f, 700.f, 728.f, 884.f, 896.f}) all.addPath(ring(0, 0, r, 2.4f));
    all.addPath(rotatedCopies(stroked(petal(578, 696, 44), 2.4f), 48));
    all.addPath(rotatedCopies(petal(596, 668, 13), 48));
    all.addPath(rotatedCopies(circle(676, 0, 5), 48, HalfStep));
    all.addPath(rotatedCopies(circle(714, 0, 4.5f), 192));
    all.addPath(rotatedCopies(stroked(petal(732, 880, 56), 2.4f), 48, HalfStep));
    all.addPath(rotatedCopies(stroked(petal(750, 852, 28), 2), 48, HalfStep));
    all.addPath(rotatedCopies(petal(822, 878, 11), 48));
    all.addPath(rotatedCopies(stroked(petal(900, 1010, 34), 2.4f), 96));
    return all.translated(wide / 2, tall / 2);
}

// Table cloths: green by default, and red for matches against a boss.
const TableCloth green{.shaded = 0x03201d, .lit = 0x12806a, .embroidery = 0x3f9c76};
const TableCloth red{.shaded = 0x22030b, .lit = 0x96122c, .embroidery = 0xc4583c};

// Draws a wooden edge of the table, with a brass line along the cloth. `far` is true for the edge at the top
// of the screen.
QImage makeLedge(bool far) {
    const int length = 1440, deep = 400;
    Relief relief(length, deep, 2);
    // Returns a band along the table's edge. `from` is the distance between the band and the cloth.
    auto band = [&](float from, float width) {
        return relief.mask(roundedRect(-40, far ? deep - from - width : from, length + 80, width, 0));
    };
    auto wood = [&](const Wood& kind, int seed) {
        return [=](float x, float y) {
            float u = x / length - 0.47f, off = (far ? deep - y : y) / 300;
            float light = mix(0.16f, 0.80f, std::exp(-u * u * 5 - off * 1.3f));
            return Material{.colour = woodColour(kind, x / 620, y / 210, seed) * light, .gloss = 0.55f};
        };
    };
    relief.addLayer(band(0, deep + 40), {}, wood(walnut, 70));
    relief.addLayer(band(4, 22), {.bevel = 10, .bevelHeight = 6}, wood(rosewood, 71));
    for (auto [from, width] : {std::pair{0.f, 5.f}, {36.f, 2.5f}})
        relief.addLayer(
            band(from, width), {.bevel = width / 2, .bevelHeight = width / 3}, [&](float x, float) {
                float u = x / length - 0.47f;
                return Material{.colour = colour(0xe0ac58) * mix(0.2f, 0.9f, std::exp(-u * u * 6)),
                                .gloss = 0.6f,
                                .metal = 0.5f,
                                .glow = 0.15f};
            });
    return relief.render({.shadow = 0.4f, .ambientOcclusion = 0.5f, .reflections = 0.4f});
}

} // namespace

// Draws the cloth of the games table, lit by a lamp that hangs over the board.
QImage renderTableCloth(const TableCloth& cloth) {
    Relief relief(wide, tall, 2);
    Path all;
    all.addRect(0, 0, wide, tall);
    auto clothMaterial = [shaded = cloth.shaded](uint32_t lit) {
        return [shaded, lit](float x, float y) {
            float u = (x - wide * 0.48f) / 640, v = (y - tall * 0.49f) / 700;
            float light = std::exp(-1.45f * std::pow(u * u + v * v, 1.25f));
            float nap = layeredNoise(x * 0.7f, y * 0.7f, 2, 3) * 0.34f +
                        layeredNoise(x * 0.012f, y * 0.02f, 3, 8) * 0.12f;
            return Material{.colour = mix(colour(shaded), colour(lit), light) * (0.77f + nap), .gloss = 0};
        };
    };
    relief.addLayer(relief.mask(all), {}, clothMaterial(cloth.lit));
    relief.addLayer(relief.mask(garland()), {.bevel = 1.2f, .bevelHeight = 0.5f},
                    clothMaterial(cloth.embroidery));
    return relief.render({.shadow = 0, .ambientOcclusion = 0.2f, .reflections = 0});
}

Pictures backgroundPictures() {
    return {{"back/night.jpg", [] { return makeNight(false); }},
            {"back/lamp.jpg", [] { return makeNight(true); }},
            {"back/ledge-near.jpg", [] { return makeLedge(false); }},
            {"back/ledge-far.jpg", [] { return makeLedge(true); }},
            {"back/felt.jpg", [] { return renderTableCloth(green); }},
            {"back/felt-ruby.jpg", [] { return renderTableCloth(red); }}};
}

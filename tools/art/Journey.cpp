// Draws the map of the levels: a road with the levels, and ten regions along the road.
#include "Art.h"
#include "Shapes.h"
#include "Wood.h"

namespace {

Material metal(uint32_t rgb) { return {.colour = colour(rgb), .gloss = 0.75f, .metal = 0.6f, .glow = 0.2f}; }
Material enamel(uint32_t rgb) { return {.colour = colour(rgb), .gloss = 0.75f, .glow = 0.04f}; }
const Material gold = metal(0xeebb58), ivory = enamel(0xf6e8cc);

Path together(std::initializer_list<Path> paths) {
    Path all;
    all.setFillRule(Qt::WindingFill);
    for (auto& path : paths) all.addPath(path);
    return all;
}

Path wave(float from, float to, float y, float height, float length) {
    Path path;
    for (int i = 0; i <= 120; ++i) {
        float x = mix(from, to, i / 120.f);
        QPointF at(x, y + height * std::sin(x / length * 2 * float(M_PI)));
        i ? path.lineTo(at) : path.moveTo(at);
    }
    return path;
}

QImage withShadow(const QImage& picture, float blur, float drop, float strength = 0.6f) {
    FloatImage shadow(picture.width(), picture.height());
    shadow.fill([&](int x, int y) {
        return strength * float(qAlpha(picture.pixel(x, std::max(0, y - int(drop))))) / 255;
    });
    QImage result = singleColourImage(shadow.blurred(blur), 0x02040a);
    QPainter(&result).drawImage(0, 0, picture);
    return result;
}

/// Draws a square image of enamel and metal. The image is about 200 units wide, with the origin in its
/// middle.
class Brooch {
public:
    explicit Brooch(int size) : size(float(size)), relief(size, size, 3) {}

    void lay(const Path& path, const Material& material, float round = 2.5f) {
        float bevel = round * size / 220;
        relief.addLayer(cover(path), {.thickness = 1.5f, .bevel = bevel, .bevelHeight = bevel * 0.55f},
                        material);
    }
    /// Adds a separate piece with a wire round it. The piece hides the relief of the shapes below.
    void set(const Path& path, const Material& material, float round = 4) {
        float bevel = round * size / 220;
        relief.addLayer(
            cover(path),
            {.thickness = top, .bevel = bevel, .bevelHeight = bevel * 0.55f, .followsSurface = false},
            material);
        top += 1 + bevel * 0.3f;
        lay(stroked(path, 1.5f), gold, 0.7f);
    }
    /// Draws enamel that is lighter towards the lamp.
    void glaze(const Path& path, uint32_t rgb) {
        relief.addLayer(cover(path), {.dome = size / 16}, [&](float x, float y) {
            float away = std::hypot(x / size - 0.40f, y / size - 0.26f);
            return Material{.colour = colour(rgb) * mix(1.35f, 0.35f, smoothstep(0, 0.62f, away)),
                            .gloss = 0.9f,
                            .glow = 0.04f};
        });
    }
    QImage finish(float exposure = 1) const {
        return withShadow(relief.render({.exposure = exposure,
                                         .shadow = 0.5f,
                                         .shadowLength = 12,
                                         .occlusionWidth = 4,
                                         .dithering = false}),
                          size / 75, size / 55);
    }

private:
    FloatImage cover(const Path& path) const {
        return relief.mask(moved(path, size / 2, size / 2, {.scale = size / 220}));
    }

    float size, top = 0;
    Relief relief;
};

// --- Landmarks

void water(Brooch& b, uint32_t rgb) { b.set(ellipse(0, 58, 98, 34), enamel(rgb), 6); }

void lotus(Brooch& b) {
    water(b, 0x1479a8);
    for (auto [x, y] : {std::pair{-56.f, 62.f}, {54.f, 66.f}, {0.f, 56.f}})
        b.set(ellipse(x, y, x == 0 ? 42 : 27, 13), enamel(0x2f9e4c));
    for (auto [turn, rgb] :
         {std::pair{76.f, 0xd8407cu}, {50.f, 0xe8679au}, {25.f, 0xf493b8u}, {0.f, 0xffc9dcu}})
        for (float side : {-1.f, 1.f})
            b.set(moved(petal(0, 122 - turn * 0.42f, 30), 0, 50, {.degrees = side * turn - 90}), enamel(rgb),
                  9);
}

void boat(Brooch& b) {
    water(b, 0x1a9ec4);
    Path sail({5, -88}), jib({-5, -70}), hull({-76, 26});
    sail.quadTo(78, -40, 66, 18), sail.lineTo(5, 18), sail.closeSubpath();
    jib.quadTo(-30, -14, -64, 18), jib.lineTo(-5, 18), jib.closeSubpath();
    hull.lineTo(78, 26), hull.quadTo(66, 62, 40, 64), hull.lineTo(-38, 64), hull.quadTo(-62, 60, -76, 26);
    b.lay(line({0, -96}, {0, 30}, 5), gold);
    b.set(sail, ivory, 12);
    b.set(jib, enamel(0xf0683c), 10);
    b.set(polygon({{-2, -97}, {-32, -89}, {-2, -80}}), enamel(0xe0203a));
    b.set(hull, enamel(0x7a3414), 8);
    b.lay(stroked(wave(-66, 66, 66, 4, 33), 6), enamel(0xd8f6ff));
}

void oasis(Brooch& b) {
    b.lay(moved(star(16, 54, 38), 42, -22), gold);
    b.set(circle(42, -22, 33), enamel(0xffcf3c), 12);
    Path far({-30, 60}), near({-98, 66}), trunk({-30, 56});
    far.quadTo(48, -14, 98, 62), far.quadTo(40, 90, -30, 60);
    near.quadTo(-36, 0, 66, 76), near.quadTo(-30, 104, -98, 66);
    trunk.quadTo(-48, 10, -34, -44);
    b.set(far, enamel(0xd9903c), 10);
    b.set(near, enamel(0xf2c274), 10);
    b.set(stroked(trunk, 11), enamel(0x6a3414));
    for (float turn : {140.f, 40.f, 180.f, 0.f, 222.f, -42.f, -90.f})
        b.set(moved(petal(0, turn == -90 ? 44 : 60, 13), -34, -46, {.degrees = turn}), enamel(0x2a9a48), 6);
}

void crystals(Brooch& b) {
    b.set(ellipse(0, 68, 84, 22), enamel(0x35205c), 8);
    struct Crystal {
        float x, turn, size;
    };
    for (auto [x, turn, size] :
         {Crystal{-24, -27, 0.8f}, {24, 25, 0.86f}, {0, 0, 1.08f}, {-32, -56, 0.48f}, {32, 54, 0.52f}}) {
        auto face = [=](std::initializer_list<QPointF> at) {
            return moved(polygon(at), x, 70, {.scale = size, .degrees = turn});
        };
        b.set(face({{-15, 0}, {-26, -116}, {0, -150}, {26, -116}, {15, 0}}), enamel(0x7a36d0), 2);
        b.lay(face({{-14, -1}, {-25, -116}, {0, -148}, {-9, -110}, {-5, -1}}), enamel(0xe2c4ff), 1);
        b.lay(face({{-5, -1}, {-9, -110}, {0, -148}, {11, -110}, {6, -1}}), enamel(0xb078f4), 1);
    }
    for (auto [x, y] : {std::pair{-52.f, -72.f}, {78.f, -8.f}, {40.f, -84.f}})
        b.lay(moved(star(4, 12, 3), x, y), ivory);
}

/// Draws a pavilion about 100 wide. The middle of its base is at (x, 80).
void pavilion(Brooch& b, float x, float size, const Material& wall, const Material& roof) {
    auto at = [=](const Path& path) { return moved(path, x, 80, {.scale = size}); };
    Path dome({-36, -92}), arch({-24, -12});
    dome.cubicTo(-62, -128, -14, -138, 0, -158), dome.cubicTo(14, -138, 62, -128, 36, -92),
        dome.closeSubpath();
    arch.lineTo(-24, -46), arch.cubicTo(-24, -64, -8, -62, 0, -75), arch.cubicTo(8, -62, 24, -64, 24, -46);
    arch.lineTo(24, -12), arch.closeSubpath();
    b.lay(at(together({line({0, -156}, {0, -174}, 3), circle(0, -164, 4.5f)})), gold);
    b.set(at(roundedRect(-40, -84, 80, 74, 0)), wall);
    b.set(at(arch), enamel(0x2a0c24));
    b.lay(at(moved(petal(0, 30, 10, 0.3f), 0, -18, {.degrees = -90})),
          {.colour = colour(0xffc040), .gloss = 0.3f, .glow = 0.7f});
    b.set(at(dome), roof, 18 * size);
    b.set(at(polygon({{-40, -94}, {40, -94}, {52, -82}, {-52, -82}})), wall);
    b.set(at(roundedRect(-50, -12, 100, 12, 2)), wall);
}

void town(Brooch& b) {
    for (float x : {-66.f, 66.f}) pavilion(b, x, 0.6f, enamel(0xe88a78), ivory);
    pavilion(b, 0, 1, enamel(0xf6a48c), ivory);
}

void palace(Brooch& b) {
    for (float x : {-78.f, 78.f}) pavilion(b, x, 0.42f, ivory, gold);
    for (float x : {-48.f, 48.f}) pavilion(b, x, 0.7f, ivory, gold);
    pavilion(b, 0, 1, ivory, gold);
}

void peacock(Brooch& b) {
    for (float turn : {96.f, 72.f, 48.f, 24.f, 0.f})
        for (float side : {-1.f, 1.f}) {
            auto at = [=](const Path& path) {
                return moved(path, 0, 30, {.scale = 1.12f - turn / 640, .degrees = side * turn - 90});
            };
            b.set(at(petal(0, 104, 22, 0.8f)), enamel(0x16a070), 6);
            b.lay(at(ellipse(76, 0, 13, 9.5f)), gold);
            b.lay(at(ellipse(75, 0, 8, 6)), enamel(0x1838c0));
        }
    b.set(ellipse(0, 52, 22, 34).united(line({0, 40}, {0, -4}, 17)).united(circle(0, -8, 12)),
          enamel(0x1c50e0), 12);
    b.lay(polygon({{-4, -6}, {4, -6}, {0, 6}}), gold, 1);
    b.lay(together({circle(-6, -11, 2.2f), circle(6, -11, 2.2f)}), ivory, 1);
}

void mangoTree(Brooch& b) {
    b.set(ellipse(0, 78, 70, 15), enamel(0x4c8a24), 8);
    b.set(polygon({{-22, 80}, {-9, 58}, {-9, 0}, {9, 0}, {9, 58}, {22, 80}}), enamel(0x6a3414), 6);
    struct Crown {
        float reach;
        int leaves;
        uint32_t rgb;
    };
    b.lay(ellipse(0, -24, 62, 46), enamel(0x14521e));
    for (auto [reach, leaves, rgb] : {Crown{50, 18, 0x238a38}, {26, 12, 0x4cb040}, {0, 7, 0x8fd050}})
        b.set(QTransform().translate(0, -24).scale(1, 0.78).map(
                  rotatedCopies(petal(reach, reach + 42, 14), leaves)),
              enamel(rgb), 6);
    for (auto [x, y] : {std::pair{-56.f, -6.f}, {52.f, 2.f}, {-30.f, -58.f}, {40.f, -54.f}, {-8.f, 18.f}})
        b.set(ellipse(x, y, 8, 11, {.degrees = 20}), enamel(0xffa020), 7);
}

void peaks(Brooch& b) {
    struct Peak {
        float x, size;
    };
    for (auto [x, size] : {Peak{-48, 0.68f}, {46, 0.76f}, {0, 1.1f}}) {
        auto face = [=](std::initializer_list<QPointF> at) {
            return moved(polygon(at), x, 70, {.scale = size});
        };
        b.set(face({{-68, 0}, {0, -144}, {68, 0}}), enamel(0x3c64a8), 2);
        b.lay(face({{-66, -1}, {0, -142}, {6, -70}, {-8, -40}, {8, -1}}), enamel(0x7ca4dc), 1);
        b.lay(face({{0, -144}, {29, -84}, {15, -94}, {4, -76}, {-10, -94}, {-30, -82}}), enamel(0xffffff));
    }
    b.set(ellipse(0, 74, 98, 14), enamel(0xe4f0ff), 8);
    for (auto [x, size] : {Peak{-66, 0.9f}, {-42, 0.65f}, {60, 0.8f}})
        for (float tier : {0.f, 1.f, 2.f})
            b.set(moved(polygon({{-19, 0}, {0, -30}, {19, 0}}), x, 78 - tier * 16 * size,
                        {.scale = size * (1 - tier * 0.2f)}),
                  enamel(0x14684c));
}

void moon(Brooch& b) {
    b.set(circle(-8, -10, 80).subtracted(circle(24, -30, 66)), enamel(0xffe9a8), 14);
    b.lay(moved(star(5, 27, 12), 38, -34, {.degrees = 12}), gold, 6);
    for (auto [x, y] : {std::pair{78.f, -70.f}, {18.f, -82.f}, {86.f, -14.f}})
        b.lay(moved(star(4, 12, 3), x, y), ivory);
    Path cloud = roundedRect(-56, 0, 112, 26, 13).united(circle(-20, 2, 21)).united(circle(14, -4, 26));
    b.set(moved(cloud, -48, 56, {.scale = 0.75f}), enamel(0x8c94e0), 9);
    b.set(moved(cloud, 34, 62), enamel(0xc4c8fa), 12);
}

// --- Places

struct Place {
    uint32_t dark, light = 0; // colours of the ground, at the sides and in the middle
    uint32_t first, other;    // colours of the rosette's enamel
    int leaves;               // number of leaves in the rosette
    float belly;              // position of a leaf's widest part, 0 to 1
    void (*landmark)(Brooch&) = nullptr;
    Path (*pattern)() = nullptr; // pattern of the ground, in a cell of 120 x 120
};

Path scales() {
    Path arcs;
    for (auto [x, y] : {std::pair{0.f, 0.f}, {60.f, 60.f}})
        for (float r : {60.f, 44.f}) {
            QRectF round(x - r, y - r, 2 * r, 2 * r);
            arcs.arcMoveTo(round, 180), arcs.arcTo(round, 180, 180);
        }
    return stroked(arcs, 3);
}

const Place places[] = {
    {0x03241c, 0x0f7a58, 0x18a070, 0xf08ab0, 12, 0.45f, lotus,
     [] {
         return together(
             {stroked(rotatedCopies(petal(4, 82, 26), 4, HalfStep), 3), circle(60, 0, 5), circle(0, 60, 5)});
     }},
    {0x03202e, 0x0c7492, 0x20b0d0, 0xf0784c, 16, 0.8f, boat,
     [] {
         return together({stroked(wave(0, 120, 0, 12, 120), 3.5f), stroked(wave(0, 120, 60, 12, 120), 3.5f),
                          stroked(wave(0, 120, 16, 12, 120), 2)});
     }},
    {0x381404, 0xa85a18, 0xf0a020, 0xc03020, 20, 0.2f, oasis,
     [] {
         return together(
             {stroked(star(2, 60, 60), 3), stroked(star(2, 36, 36), 2), moved(star(2, 12, 12), 60, 60)});
     }},
    {0x160830, 0x552c9c, 0x9458e8, 0x40c8d8, 8, 0.6f, crystals,
     [] {
         return together({stroked(star(4, 60, 24), 3), stroked(moved(star(2, 26, 26), 60, 60), 2.5f)});
     }},
    {0x340a20, 0xa03c62, 0xf0809c, 0xf8c060, 10, 0.7f, town,
     [] {
         return together({ring(0, 0, 60, 3), ring(60, 60, 60, 3), circle(0, 0, 6), circle(60, 60, 6)});
     }},
    {0x04143a, 0x144ca4, 0x2468e8, 0x20b888, 18, 0.85f, peacock, scales},
    {0x141f04, 0x52761a, 0x7cb830, 0xf8a028, 14, 0.4f, mangoTree,
     [] {
         return together({moved(rotatedCopies(petal(4, 38, 11), 3), 0, 0, {.degrees = 30}),
                          moved(rotatedCopies(petal(4, 38, 11), 3), 60, 60, {.degrees = -30})});
     }},
    {0x102238, 0x4a7ca4, 0x78b8e8, 0xf0f8ff, 6, 0.3f, peaks,
     [] {
         return together({rotatedCopies(together({line({0, 0}, {36, 0}, 3), line({20, 0}, {29, 10}, 2.5f),
                                                  line({20, 0}, {29, -10}, 2.5f)}),
                                        6),
                          circle(60, 60, 5)});
     }},
    {0x050620, 0x262a78, 0x4c50c8, 0xf8e098, 24, 0.25f, moon,
     [] {
         return together(
             {star(4, 20, 5), moved(star(5, 11, 5), 62, 52), circle(24, 78, 3), circle(84, 8, 2.5f)});
     }},
    {0x24040a, 0x861626, 0xd0283c, 0xf6e8cc, 16, 0.5f, palace,
     [] {
         return together({stroked(star(8, 59, 44), 3), stroked(star(8, 28, 19, {.degrees = 22.5f}), 2.2f)});
     }},
};

/// Draws a strip of the ground. The app repeats the strip downwards.
QImage makeGround(const Place& place) {
    constexpr int wide = 1440, cell = 120, spare = 20;
    Relief relief(wide, 2 * cell + 2 * spare, 2);
    auto cloth = [&](float lift) {
        return [&place, lift](float x, float y) {
            float u = (x - wide / 2.f) / 560, nap = noise(x * 0.7f, y * 0.7f, 3) * 0.16f;
            return Material{.colour = mix(colour(place.dark), colour(place.light), std::exp(-u * u * 1.7f)) *
                                      (lift + nap),
                            .gloss = 0.1f};
        };
    };
    relief.addLayer(relief.mask(roundedRect(0, 0, wide, 2 * cell + 2 * spare, 0)), {}, cloth(0.62f));
    relief.addLayer(relief.mask([one = place.pattern()](QPainter& painter) {
        for (int y = -cell; y <= 3 * cell; y += cell)
            for (int x = -cell; x <= wide + cell; x += cell) painter.drawPath(one.translated(x, y));
    }),
                    {.bevel = 1.4f, .bevelHeight = 0.7f}, cloth(0.92f));
    return relief.render({.shadow = 0, .ambientOcclusion = 0.3f, .reflections = 0.1f})
        .copy(0, spare, wide, 2 * cell);
}

void layRosette(Brooch& b, const Place& place) {
    int n = place.leaves;
    float wide = 250.f / float(n);
    b.set(rotatedCopies(petal(52, 92, wide * 0.7f, place.belly), n, HalfStep), enamel(place.other));
    b.set(rotatedCopies(petal(44, 101, wide, place.belly), n), enamel(place.first), 6);
    b.lay(rotatedCopies(petal(68, 88, wide * 0.25f, place.belly), n), gold, 1.5f);
    b.set(circle(0, 0, 63), enamel(place.dark));
    b.lay(rotatedCopies(circle(57, 0, 2.4f), 48), gold, 2);
}

QImage makeRosette(const Place& place) {
    Brooch b(420);
    layRosette(b, place);
    int n = place.leaves > 12 ? place.leaves / 2 : place.leaves;
    b.set(rotatedCopies(petal(10, 50, 110.f / float(n), place.belly), n, HalfStep), enamel(place.first), 5);
    b.set(rotatedCopies(petal(6, 40, 90.f / float(n), place.belly), n), enamel(place.other), 5);
    b.lay(circle(0, 0, 11), gold, 10);
    return b.finish(0.8f);
}

QImage makeLandmark(const Place& place) {
    Brooch b(460);
    place.landmark(b);
    return b.finish(0.92f);
}

/// Draws the platform that a boss stands on.
QImage makeDais() {
    Brooch b(700);
    b.set(star(32, 102, 84), gold, 2.5f);
    layRosette(b, {.dark = 0x30040e, .first = 0x8e0f24, .other = 0x3a0610, .leaves = 16, .belly = 0.35f});
    return b.finish(0.9f);
}

// --- The road

/// Draws one period of the winding road. The app repeats this image downwards. `walked` is true for the part
/// that the player has completed.
QImage makeRoad(bool walked) {
    constexpr int wide = 840, length = 1200, spare = 100;
    constexpr float swing = 320;
    Relief relief(wide, length + 2 * spare, 2);
    Path middle;
    for (int y = -length / 4; y <= length * 5 / 4; y += 5) {
        QPointF at(wide / 2 + swing * std::sin(y * 2 * M_PI / length), y + spare);
        middle.elementCount() ? middle.lineTo(at) : middle.moveTo(at);
    }
    auto band = [&](float width) {
        return relief.mask([&](QPainter& painter) { painter.strokePath(middle, QPen(Qt::white, width)); });
    };
    // Fades the end of the wood grain into its beginning, so that the repeated image has no visible seam.
    auto wood = [](const Wood& kind, float light) {
        return [&kind, light](float x, float y) {
            auto at = [&](float down) { return woodColour(kind, down / 700, x / 260, 5); };
            return Material{
                .colour = mix(at(y), at(y - length), smoothstep(length - spare, length + spare, y)) * light,
                .gloss = 0.5f};
        };
    };
    relief.addLayer(band(124), {.bevel = 8, .bevelHeight = 6}, wood(rosewood, walked ? 1 : 0.45f));
    relief.addLayer(band(98), {.bevel = 2, .bevelHeight = 1.5f}, walked ? gold : metal(0x5c5248));
    relief.addLayer(band(88), {.thickness = -2}, walked ? wood(birch, 0.95f) : wood(walnut, 0.30f));
    // Draws studs at equal distances. The upper and lower edges of the image each cut a stud in half, so that
    // the repeated images fit together.
    constexpr int studs = 40;
    const double half = middle.length() / 3, step = 2 * half / studs;
    relief.addLayer(relief.mask([&](QPainter& painter) {
        for (int i = -3; i <= studs + 3; ++i)
            painter.drawEllipse(middle.pointAtPercent(middle.percentAtLength(half / 2 + i * step)), 7.5, 7.5);
    }),
                    {.bevel = 7, .bevelHeight = 4}, walked ? enamel(0xc8341c) : metal(0x6c645c));
    QImage road =
        relief.render({.shadow = 0.4f, .shadowLength = 10, .reflections = 0.6f, .dithering = false});
    if (!walked) return withShadow(road, 9, 10).copy(0, spare, wide, length);
    FloatImage shine = band(150).resized(wide, road.height()).blurred(12);
    QImage glow = singleColourImage(shine * 0.5f, 0xffc050);
    QPainter(&glow).drawImage(0, 0, road);
    return glow.copy(0, spare, wide, length);
}

// --- Levels

struct LevelLook {
    const char* file;
    int size;
    uint32_t face, side, rim;
    bool boss = false;
};

const LevelLook levels[] = {{"blue", 240, 0x2462d8, 0x0c2260, 0xeebb58},
                            {"green", 300, 0x16a858, 0x074424, 0xffd36a},
                            {"grey", 240, 0x353a48, 0x14161e, 0x7c8290},
                            {"boss", 420, 0xb8122c, 0x480410, 0xffd36a, true},
                            {"boss-locked", 420, 0x3a2830, 0x160c10, 0x8c8078, true}};

/// Draws a level as a token that is seen slightly from the front, as on the board. The middle of its face is
/// (0, -10).
QImage makeLevel(const LevelLook& look) {
    Brooch b(look.size);
    auto face = [](const Path& path) { return QTransform().translate(0, -10).scale(1, 0.9).map(path); };
    b.lay(face(circle(0, 20, 94)).united(roundedRect(-94, -10, 188, 18, 0)), enamel(look.side), 8);
    b.lay(face(circle(0, 0, 94)), metal(look.rim), 7);
    b.glaze(face(circle(0, 0, look.boss ? 76 : 83)), look.face);
    if (look.boss)
        b.lay(face(rotatedCopies(circle(85, 0, 4.6f), 20)), enamel(look.face), 4);
    else
        b.lay(face(ring(0, 0, 69, 2)), metal(look.rim), 1);
    return b.finish();
}

/// Draws the arrow that shows new players their first level.
QImage makeArrow() {
    Brooch b(220);
    Path arrow = polygon({{-28, -84}, {28, -84}, {28, -4}, {68, -4}, {0, 80}, {-68, -4}, {-28, -4}});
    b.lay(arrow.united(stroked(arrow, 24)), ivory, 5);
    b.lay(arrow.united(stroked(arrow, 8)), enamel(0xffb020), 16);
    return b.finish(1.1f);
}

} // namespace

Pictures journeyPictures() {
    Pictures all{{"map/road.png", [] { return makeRoad(false); }},
                 {"map/road-walked.png", [] { return makeRoad(true); }},
                 {"map/dais.png", makeDais},
                 {"map/arrow.png", makeArrow}};
    for (const LevelLook& look : levels)
        all.push_back({QString("map/level-%1.png").arg(look.file), [&look] { return makeLevel(look); }});
    for (const Place& place : places) {
        auto number = &place - places;
        all.push_back({QString("map/ground-%1.jpg").arg(number), [&place] { return makeGround(place); }});
        all.push_back({QString("map/rosette-%1.png").arg(number), [&place] { return makeRosette(place); }});
        all.push_back({QString("map/landmark-%1.png").arg(number), [&place] { return makeLandmark(place); }});
    }
    return all;
}

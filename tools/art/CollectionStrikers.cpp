// Draws the strikers that players can win or buy.
//
// The app rotates a striker, but not the light on it. So the highlights are in a separate image,
// `strikers/gloss.png`.
#include "Collection.h"
#include "Disc.h"
#include "Gem.h"
#include "Wood.h"

namespace {

constexpr uint32_t gold = 0xf4c25c, paleGold = 0xffe3a0, silver = 0xdfe6ee, copper = 0xeb9a68;

// Draws the face of a striker. The face has the radius 1, and its rim begins at 0.80.
class Medal {
public:
    using Paint = std::function<Material(float x, float y, float r, float angle)>;

    explicit Medal(const Paint& ground, float rimHeight = 0.030f) : relief(strikerSize, strikerSize, 4) {
        relief.addLayer(relief.mask(circle(R, R, R - 0.5f)), {}, painted(ground));
        relief.setHeights([=](float px, float py) {
            float r = std::min(1.0f, std::hypot(px - R, py - R) / R);
            return (rimHeight * smoothstep(0.79f, 0.83f, r) - 0.012f * bellCurve(r, 0.88f, 0.035f)) * R;
        });
    }

    void lay(const Path& path, const Profile& rise, const Paint& paint) {
        relief.addLayer(relief.mask(place.map(path)), rise, painted(paint));
    }
    void metal(const Path& path, uint32_t rgb, float height = 0.8f) {
        lay(path, {.bevel = 2.4f, .bevelHeight = height}, [=](float, float, float, float) {
            return Material{.colour = colour(rgb), .gloss = 0.6f, .metal = 0.35f, .glow = 0.14f};
        });
    }
    // Draws enamel whose colour changes from the middle of the face to the rim.
    void enamel(const Path& path, uint32_t inner, uint32_t outer, float from = 0.1f, float to = 0.75f) {
        lay(path, {.bevel = 2.2f, .bevelHeight = -0.5f}, [=](float, float, float r, float) {
            return Material{.colour = mix(colour(inner), colour(outer), smoothstep(from, to, r)),
                            .gloss = 0.65f,
                            .glow = 0.05f};
        });
    }
    void enamel(const Path& path, uint32_t rgb) { enamel(path, rgb, rgb); }
    // Draws enamel with a metal wire round it.
    void cell(const Path& path, uint32_t inner, uint32_t outer, uint32_t wire, float width = 0.03f) {
        metal(stroked(path, width), wire);
        enamel(path, inner, outer);
        metal(stroked(path, width * 0.5f), wire);
    }
    void dome(const Path& path, uint32_t rgb, float height = 4, float gloss = 0.75f) {
        lay(path, {.thickness = 0.4f, .dome = height}, [=](float, float, float, float) {
            return Material{.colour = colour(rgb), .gloss = gloss, .glow = 0.10f};
        });
    }
    // Draws a round cut gemstone in its metal setting.
    void gem(float x, float y, float r, uint32_t rgb, uint32_t setting = gold) {
        metal(circle(x, y, r * 1.24f), setting, 1.2f);
        lay(circle(x, y, r), {}, [=](float px, float py, float, float) {
            return Material{
                .colour = gemColour((px - x) / r, (py - y) / r, colour(rgb)), .gloss = 0.2f, .glow = 0.22f};
        });
    }
    void pearl(float x, float y, float r, uint32_t rgb = 0xfdf3ea) {
        lay(circle(x, y, r), {}, [=](float px, float py, float, float) {
            float u = (px - x) / r, v = (py - y) / r, d = u * u + v * v;
            Vec3 c = mix(colour(rgb), colour(0x9a8fa8), 0.75f * d * d);
            return Material{
                .colour = mix(c, {1.1f, 1.1f, 1.1f}, bellCurve(std::hypot(u + 0.25f, v + 0.3f), 0, 0.28f)),
                .gloss = 0.4f,
                .glow = 0.12f};
        });
    }

    QImage picture() const {
        return relief.render({.exposure = 0.82f,
                              .shadow = 0,
                              .ambientOcclusion = 0.75f,
                              .occlusionWidth = 3.5f,
                              .reflections = 0.8f,
                              .lightFromAllSides = true,
                              .dithering = false});
    }

private:
    static constexpr float R = strikerSize / 2.0f;
    static Relief::MaterialTexture painted(const Paint& paint) {
        return [=](float px, float py) {
            float x = (px - R) / R, y = (py - R) / R;
            return paint(x, y, std::hypot(x, y), std::atan2(y, x));
        };
    }

    const QTransform place = QTransform().translate(R, R).scale(R, R);
    Relief relief;
};

struct Ground {
    uint32_t inner, outer, rim;
    float rays = 48, twist = 0; // number of engraved rays under the enamel; how much they are curved
};

// Returns the paint of a striker's face: enamel over engraved metal, and a metal rim with a rope pattern.
Medal::Paint guilloche(const Ground& g) {
    return [=](float, float, float r, float a) {
        float wave = std::sin(a * g.rays + g.twist * 6 * r + 2.5f * std::sin(r * 42));
        float shimmer = 0.84f + 0.24f * wave * smoothstep(0.05f, 0.3f, r);
        Vec3 enamel = mix(colour(g.inner), colour(g.outer), smoothstep(0.10f, 0.82f, r)) * shimmer;
        float rim = smoothstep(0.805f, 0.815f, r);
        float rope = smoothstep(0.925f, 0.935f, r) * (0.5f + 0.5f * std::sin(a * 72 + r * 60));
        return Material{.colour = mix(enamel, colour(g.rim) * (1 - 0.42f * rope), rim),
                        .gloss = 0.6f,
                        .metal = 0.35f * rim,
                        .glow = 0.13f * rim};
    };
}

// Returns a closed curve. `radius` returns the distance from the middle for each angle.
Path polar(const std::function<float(float)>& radius) {
    QPolygonF p;
    for (int i = 0; i < 360; ++i) {
        float a = i * float(M_PI) / 180, r = radius(a);
        p << QPointF(r * std::cos(a), r * std::sin(a));
    }
    Path path;
    path.addPolygon(p);
    path.closeSubpath();
    return path;
}

// Returns the sign of a card suit, about 1 high, with its middle at the origin.
Path suit(int which) {
    Path shape;
    shape.setFillRule(Qt::WindingFill);
    Path leaf = QTransform::fromScale(0.0105, 0.0105).translate(-50, -50).map(heart());
    Path stem = polygon({{-0.04, 0}, {0.04, 0}, {0.17, 0.48}, {-0.17, 0.48}});
    if (which == 0) return leaf;
    if (which == 1) {
        shape.moveTo(0, -0.52);
        shape.quadTo(0.12, -0.18, 0.40, 0);
        shape.quadTo(0.12, 0.18, 0, 0.52);
        shape.quadTo(-0.12, 0.18, -0.40, 0);
        shape.quadTo(-0.12, -0.18, 0, -0.52);
        return shape;
    }
    // The spade's leaf is mirrored, which reverses the direction of its outline. The stem must have the same
    // direction, or a hole would appear where the two overlap.
    shape.addPath(which == 2 ? stem.toReversed() : stem);
    if (which == 2)
        shape.addPath(QTransform().translate(0, -0.08).scale(1, -0.9).map(leaf));
    else
        for (auto [x, y] : {std::pair{-0.22f, 0.08f}, {0.22f, 0.08f}, {0.0f, -0.26f}})
            shape.addPath(circle(x, y, 0.215f));
    return shape;
}

QImage makeCasino() {
    Medal m([](float x, float y, float r, float a) {
        // The edge of a poker chip consists of inlaid segments in two colours.
        float turn = a / (2 * float(M_PI)) * 8 + 8.25f, part = std::abs(turn - std::round(turn));
        bool light = part < 0.25f;
        Vec3 rim = colour(light ? 0xfbf3e2 : 0xb0122a);
        if (!light) rim = mix(rim, colour(0xfbf3e2), smoothstep(0.018f, 0.012f, std::abs(r - 0.9f)) * 0.9f);
        float cloth = 0.9f + 0.2f * noise(x * 40, y * 40, 4);
        Vec3 felt = mix(colour(0x159060), colour(0x04301f), smoothstep(0.05f, 0.8f, r)) * cloth;
        return Material{.colour = r > 0.81f ? rim : felt, .gloss = 0.5f};
    });
    m.metal(rotatedCopies(line({0.83, 0}, {0.985, 0}, 0.016f), 16), gold, 0.5f);
    m.metal(ring(0, 0, 0.805f, 0.035f), gold);
    m.metal(ring(0, 0, 0.725f, 0.012f), gold);
    m.metal(rotatedCopies(petal(0.16f, 0.70f, 0.05f, 0.3f), 4, HalfStep), gold);
    for (int i = 0; i < 4; ++i) {
        QTransform at = QTransform().rotate(90 * i).translate(0, -0.46);
        m.cell(at.map(circle(0, 0, 0.215f)), 0xfffaf0, 0xf0e4cc, gold, 0.05f);
        m.enamel(at.map(QTransform::fromScale(0.29, 0.29).map(suit(i))), i < 2 ? 0xc4122a : 0x14161c);
    }
    m.gem(0, 0, 0.13f, 0xe02038);
    return m.picture();
}

QImage makeMaze() {
    Medal m(guilloche({0x1c8f98, 0x052a3c, copper, 24, 0}));
    m.enamel(ring(0, 0, 0.905f, 0.115f), 0x06303f, 0x06303f);
    m.metal(rotatedCopies(
                polyline({{0.862, -0.085}, {0.948, -0.085}, {0.948, 0.045}, {0.893, 0.045}, {0.893, -0.030}},
                         0.020f)
                    .united(polyline({{0.862, -0.085}, {0.862, 0.092}}, 0.020f)),
                32),
            copper, 0.8f);
    struct Wall {
        float r, from, sweep;
    };
    Path walls;
    walls.setFillRule(Qt::WindingFill);
    for (auto [r, from, sweep] : {Wall{0.70f, 100, 340},
                                  {0.57f, 20, 150},
                                  {0.57f, 190, 165},
                                  {0.44f, 250, 130},
                                  {0.44f, 40, 190},
                                  {0.31f, 130, 320}})
        walls.addPath(arc(0, 0, r, {.startAngle = from, .sweepAngle = sweep}, 0.05f));
    auto spoke = [&](float degrees, float from, float to) {
        float a = -degrees * float(M_PI) / 180;
        walls.addPath(
            line({from * std::cos(a), from * std::sin(a)}, {to * std::cos(a), to * std::sin(a)}, 0.05f));
    };
    spoke(100, 0.57f, 0.70f);
    spoke(20, 0.44f, 0.57f);
    spoke(190, 0.57f, 0.70f);
    spoke(355, 0.44f, 0.57f);
    spoke(250, 0.31f, 0.44f);
    spoke(130, 0.31f, 0.44f);
    spoke(300, 0.57f, 0.70f);
    m.metal(walls, 0xffcfa0, 1.6f);
    m.gem(0, 0, 0.15f, 0xff5a2a);
    m.dome(circle(0.05f, -0.635f, 0.045f), 0xfff4e0, 3);
    return m.picture();
}

QImage makeDoughnut() {
    auto dough = [](float x, float y, float r, float) {
        float crumb = layeredNoise(x * 9, y * 9, 3, 2);
        Vec3 c = mix(colour(0xd98a3c), colour(0xf3c27c), 0.55f * crumb + 0.55f * bellCurve(r, 0.955f, 0.03f));
        return Material{
            .colour = c * mix(0.55f, 1.0f, smoothstep(0.14f, 0.30f, r)), .gloss = 0.35f, .glow = 0.05f};
    };
    Medal m(dough, 0.0f);
    auto edge = [](float a) { return 0.800f + 0.016f * std::sin(a * 7 + 1) + 0.010f * std::sin(a * 11); };
    auto hole = [](float a) { return 0.285f + 0.012f * std::sin(a * 5) + 0.010f * std::sin(a * 8 + 1); };
    Path glaze = polar(edge);
    glaze.addPath(polar(hole)); // the even-odd fill rule turns this into a ring
    m.lay(glaze, {.thickness = 1.2f, .bevel = 15, .bevelHeight = 6}, [](float x, float y, float r, float) {
        Vec3 c = mix(colour(0xff8fb4), colour(0xf0568c),
                     0.6f * layeredNoise(x * 3, y * 3, 2, 7) + 0.5f * std::abs(r - 0.56f));
        return Material{.colour = c, .gloss = 0.75f, .glow = 0.05f};
    });
    m.lay(circle(0, 0, 0.215f), {}, [](float, float, float r, float) {
        return Material{.colour = mix(colour(0x1c0d08), colour(0x6a3414), smoothstep(0.12f, 0.215f, r)),
                        .gloss = 0.2f};
    });
    const uint32_t sugars[] = {0xffffff, 0xffd23c, 0x38c4e8, 0x7a4ae0, 0x58cf5a, 0xff7a2a};
    for (int i = 0; i < 44; ++i) {
        float a = i * 2.39996f, r = 0.37f + 0.36f * std::sqrt(i / 44.0f), turn = 360 * randomAt(i, 1, 3);

        Path one = QTransform()
                       .translate(r * std::cos(a), r * std::sin(a))
                       .rotate(turn)
                       .map(line({-0.036, 0}, {0.036, 0}, 0.036f));
        m.dome(one, sugars[i % 6], 3.2f, 0.6f);
    }
    return m.picture();
}

QImage makeRangoli() {
    // Draws patterns of coloured powder on a dark floor.
    Medal m([](float x, float y, float r, float a) {
        float grit = 0.82f + 0.36f * noise(x * 70, y * 70, 8);
        if (r < 0.81f)
            return Material{.colour = mix(colour(0x4a1a5e), colour(0x1d0a30), r) * grit, .gloss = 0.2f};
        float rope = 0.5f + 0.5f * std::sin(a * 64 + r * 50);
        return Material{.colour = colour(gold) * (1 - 0.35f * rope * smoothstep(0.92f, 0.94f, r)),
                        .gloss = 0.6f,
                        .metal = 0.35f,
                        .glow = 0.13f};
    });
    auto strew = [&](const Path& path, uint32_t rgb) {
        m.lay(path, {.thickness = 0.3f, .bevel = 3, .bevelHeight = 1.0f},
              [=](float x, float y, float, float) {
                  return Material{.colour = colour(rgb) * (0.84f + 0.32f * noise(x * 75, y * 75, 5)),
                                  .gloss = 0.1f,
                                  .glow = 0.12f};
              });
    };
    strew(rotatedCopies(circle(0.56f, 0, 0.215f), 8, HalfStep), 0xffffff);
    strew(rotatedCopies(circle(0.56f, 0, 0.185f), 8, HalfStep), 0x12a7b8);
    strew(rotatedCopies(circle(0.60f, 0, 0.085f), 8, HalfStep), 0xffe24a);
    strew(rotatedCopies(petal(0.16f, 0.775f, 0.20f, 0.55f), 8), 0xffffff);
    strew(rotatedCopies(petal(0.19f, 0.745f, 0.165f, 0.55f), 8), 0xe8186e);
    strew(rotatedCopies(petal(0.30f, 0.66f, 0.095f, 0.5f), 8), 0xff9a1c);
    strew(rotatedCopies(petal(0.36f, 0.58f, 0.045f, 0.5f), 8), 0xfff3c0);
    strew(circle(0, 0, 0.255f), 0xffffff);
    strew(circle(0, 0, 0.225f), 0x1f9e4f);
    strew(star(8, 0.21f, 0.10f), 0xffd02c);
    for (int i = 0; i < 16; ++i) {
        float a = (i + 0.5f) * float(M_PI) / 8;
        m.dome(circle(0.755f * std::cos(a), 0.755f * std::sin(a), 0.020f), 0xffffff, 2, 0.3f);
    }
    m.gem(0, 0, 0.062f, 0xff3a2a, paleGold);
    m.enamel(ring(0, 0, 0.905f, 0.120f), 0xb01258);
    m.metal(rotatedCopies(petal(0.850f, 0.965f, 0.030f, 0.4f), 32), 0xffc23c, 0.8f);
    for (int i = 0; i < 32; ++i) {
        float a = (i + 0.5f) * float(M_PI) / 16;
        m.dome(circle(0.905f * std::cos(a), 0.905f * std::sin(a), 0.020f), 0xffffff, 2, 0.3f);
    }
    return m.picture();
}

QImage makePlume() {
    Medal m(guilloche({0x0e7a6c, 0x05243f, gold, 60, -1.5f}));
    // Draws the bird's tail in rows of feathers. The longest feathers are drawn first.
    struct Row {
        float at, size, turn;
        int count;
    };
    for (auto [at, size, turn, count] :
         {Row{0.655f, 0.125f, 0, 17}, {0.485f, 0.112f, 0.5f, 17}, {0.335f, 0.088f, 0, 17}}) {
        for (int i = 0; i < count; ++i) {
            float degrees = 360 * (i + turn) / count - 90;
            auto eye = [&](float r, float shift) {
                return rotated(ellipse(at + shift, 0, r * 1.2f, r), degrees);
            };
            m.metal(rotated(line({0.1, 0}, {at - size, 0}, 0.014f), degrees), 0x9bd24a, 0.4f);
            m.cell(eye(size * 0.92f, 0), 0x35c46a, 0x0f9a72, gold, 0.020f);
            m.enamel(eye(size * 0.62f, 0.012f), 0xf0a42a, 0xd98414);
            m.enamel(eye(size * 0.44f, 0.020f), 0x22c8dc, 0x1aa8d0);
            m.enamel(eye(size * 0.25f, 0.026f), 0x1a1f86);
        }
    }
    m.enamel(ring(0, 0, 0.905f, 0.120f), 0x0b5e6e);
    for (float lean : {-0.045f, 0.045f})
        m.metal(rotatedCopies(line({0.853, lean}, {0.957, 0}, 0.014f), 48), paleGold, 0.5f);
    m.dome(rotatedCopies(circle(0.875f, 0, 0.015f), 48), 0x35d8d0, 1.5f);
    // Draws the bird's body.
    Path bird = smoothShape({{-0.03, -0.30},
                             {0.06, -0.27},
                             {0.075, -0.16},
                             {0.06, -0.02},
                             {0.15, 0.14},
                             {0.13, 0.32},
                             {0.0, 0.41},
                             {-0.13, 0.32},
                             {-0.15, 0.14},
                             {-0.07, -0.02},
                             {-0.09, -0.20}});
    m.metal(stroked(bird, 0.045f), paleGold, 1.2f);
    m.lay(bird, {.thickness = 0.5f, .dome = 6}, [](float x, float y, float, float) {
        float scale = 0.5f + 0.5f * std::sin(x * 90) * std::sin(y * 90);
        return Material{.colour = mix(colour(0x1f62ee), colour(0x0fb4c8), smoothstep(0.0f, 0.35f, y)) *
                                  mix(0.8f, 1.15f, scale * smoothstep(0, 0.1f, y)),
                        .gloss = 0.7f,
                        .glow = 0.12f};
    });
    m.metal(polygon({{-0.07, -0.235}, {-0.17, -0.195}, {-0.07, -0.185}}), paleGold, 0.6f);
    m.enamel(circle(-0.015f, -0.225f, 0.032f), 0xffffff);
    m.enamel(circle(-0.018f, -0.225f, 0.018f), 0x0a0c1c);
    for (float lean : {-24.0f, -8.0f, 8.0f, 24.0f}) {
        QTransform at = QTransform().translate(0.0, -0.29).rotate(lean);
        m.metal(at.map(line({0, 0}, {0, -0.10}, 0.010f)), paleGold, 0.4f);
        m.dome(at.map(circle(0, -0.115f, 0.022f)), 0x2ad4ee, 2);
    }
    return m.picture();
}

// Returns two laurel branches that form a ring with an opening at the top.
Path laurel(float r, float size, int leaves) {
    Path all;
    all.setFillRule(Qt::WindingFill);
    for (int side : {-1, 1})
        for (int i = 0; i < leaves; ++i)
            for (int lean : {-1, 1}) {
                Path leaf = QTransform()
                                .translate(r, 0)
                                .rotate(-side * 90 + lean * 38)
                                .map(petal(0, size, size * 0.34f));
                all.addPath(rotated(leaf, 90 - side * (14 + i * 136.0f / leaves)));
            }
    return all;
}

QImage makeChampion() {
    Medal m(guilloche({0x2f62d8, 0x0a1a5c, gold, 72, 0}));
    m.enamel(ring(0, 0, 0.755f, 0.07f), 0xc8182c);
    m.metal(ring(0, 0, 0.715f, 0.014f), paleGold);
    m.enamel(ring(0, 0, 0.905f, 0.110f), 0x10266e);
    m.metal(rotatedCopies(moved(star(5, 0.046f, 0.019f), 0.905f, 0, {.degrees = 90}), 24), paleGold, 0.8f);
    m.metal(laurel(0.555f, 0.19f, 8), gold, 1.3f);
    m.metal(arc(0, 0, 0.555f, {.startAngle = 120, .sweepAngle = 300}, 0.014f), paleGold, 0.6f);
    // Draws the trophy cup.
    Path cup;
    cup.moveTo(-0.235, -0.30);
    cup.lineTo(0.235, -0.30);
    cup.cubicTo(0.235, 0.02, 0.12, 0.12, 0.045, 0.14);
    cup.lineTo(0.045, 0.23);
    cup.cubicTo(0.13, 0.25, 0.15, 0.28, 0.15, 0.33);
    cup.lineTo(-0.15, 0.33);
    cup.cubicTo(-0.15, 0.28, -0.13, 0.25, -0.045, 0.23);
    cup.lineTo(-0.045, 0.14);
    cup.cubicTo(-0.12, 0.12, -0.235, 0.02, -0.235, -0.30);
    Path ears = ring(-0.245f, -0.14f, 0.095f, 0.045f).united(ring(0.245f, -0.14f, 0.095f, 0.045f));
    m.metal(ears, gold, 1.2f);
    m.lay(cup, {.thickness = 0.8f, .bevel = 9, .bevelHeight = 5}, [](float x, float, float, float) {
        return Material{
            .colour = mix(colour(0xffe6a4), colour(0xc47a1c), smoothstep(-0.12f, 0.22f, std::abs(x + 0.05f))),
            .gloss = 0.75f,
            .metal = 0.35f,
            .glow = 0.2f};
    });
    m.enamel(moved(star(5, 0.105f, 0.044f), 0, -0.125f), 0xd01830);
    for (float x : {-0.17f, 0.0f, 0.17f})
        m.metal(
            moved(star(5, x == 0 ? 0.085f : 0.06f, x == 0 ? 0.036f : 0.025f), x, x == 0 ? -0.455f : -0.415f),
            0xffffff);
    return m.picture();
}

QImage makeCrown() {
    Medal m([](float x, float y, float r, float a) {
        // Draws velvet with buttons in a diamond pattern.
        float u = (x + y) * 5.5f, v = (x - y) * 5.5f;
        float fold = std::min(std::abs(u - std::round(u)), std::abs(v - std::round(v)));
        Vec3 velvet = mix(colour(0x7a1fc0), colour(0x2a0650), smoothstep(0.0f, 0.85f, r)) *
                      mix(0.45f, 1.2f, smoothstep(0.0f, 0.35f, fold));
        float rope = 0.5f + 0.5f * std::sin(a * 80 + r * 70);
        return r < 0.81f ? Material{.colour = velvet, .gloss = 0.15f}
                         : Material{.colour = colour(gold) * (1 - 0.4f * rope *
                                                                      (smoothstep(0.955f, 0.96f, r) +
                                                                       smoothstep(0.85f, 0.845f, r))),
                                    .gloss = 0.6f,
                                    .metal = 0.35f,
                                    .glow = 0.13f};
    });
    for (int i = 0; i < 16; ++i) {
        float a = i * float(M_PI) / 8, x = 0.903f * std::cos(a), y = 0.903f * std::sin(a);
        if (i % 2)
            m.pearl(x, y, 0.040f);
        else
            m.gem(x, y, 0.046f, i % 4 ? 0x18b070 : 0xe81c3c, paleGold);
    }
    m.metal(ring(0, 0, 0.76f, 0.022f), paleGold);
    // Draws the red velvet between the points of the crown.
    m.lay(ellipse(0, -0.06f, 0.42f, 0.30f), {.thickness = 0.5f, .dome = 8},
          [](float x, float y, float, float) {
              return Material{.colour = colour(0xc8102e) * (0.75f + 0.3f * std::cos(x * 38 + y * 6)),
                              .gloss = 0.3f,
                              .glow = 0.08f};
          });
    Path points(QPointF(-0.43, 0.30));
    const float tips[][2] = {
        {-0.60f, -0.22f}, {-0.33f, -0.42f}, {0, -0.53f}, {0.33f, -0.42f}, {0.60f, -0.22f}};
    const float dips[][2] = {{-0.36f, 0.03f}, {-0.125f, -0.03f}, {0.125f, -0.03f}, {0.36f, 0.03f}};
    for (int i = 0; i < 5; ++i) {
        points.lineTo(tips[i][0], tips[i][1]);
        if (i < 4) points.lineTo(dips[i][0], dips[i][1]);
    }
    points.lineTo(0.43, 0.30);
    points.quadTo(0, 0.42, -0.43, 0.30);
    m.lay(points, {.thickness = 0.8f, .bevel = 5, .bevelHeight = 3}, [](float x, float y, float, float) {
        return Material{.colour = mix(colour(0xffe9a6), colour(0xd98e20),
                                      smoothstep(-0.4f, 0.35f, y + 0.25f * std::abs(x))),
                        .gloss = 0.7f,
                        .metal = 0.35f,
                        .glow = 0.2f};
    });
    for (auto [x, y] : tips) m.pearl(x, y - 0.02f, 0.058f);
    for (float x : {-0.335f, 0.335f}) m.gem(x * 0.97f, -0.10f, 0.036f, 0x18b070, paleGold);
    m.gem(0, -0.15f, 0.058f, 0xe01634, paleGold);
    Path band =
        smoothShape({{-0.45, 0.20}, {0, 0.30}, {0.45, 0.20}, {0.435, 0.33}, {0, 0.45}, {-0.435, 0.33}});
    m.metal(band, gold, 2.2f);
    m.gem(0, 0.372f, 0.064f, 0x1c5cf0, paleGold);
    for (float x : {-0.19f, 0.19f}) m.gem(x, 0.350f, 0.044f, 0xe01634, paleGold);
    for (float x : {-0.335f, 0.335f}) m.gem(x, 0.308f, 0.036f, 0x18b070, paleGold);
    return m.picture();
}

QImage makeVega() {
    Medal m([](float x, float y, float r, float a) {
        // Draws the night sky as dark blue glass with copper sparkles.
        float cloud = layeredNoise(x * 2.2f + 5, y * 2.2f, 4, 12);
        Vec3 sky = mix(colour(0x0b1f6e), colour(0x030616), smoothstep(0.1f, 0.85f, r)) +
                   colour(0x7a2fd0) * (0.55f * smoothstep(0.52f, 0.8f, cloud));
        float speck = randomAt(int((x + 2) * 90), int((y + 2) * 90), 4);
        sky = sky + Vec3{0.8f, 0.85f, 1} * (speck > 0.985f ? 0.8f : speck > 0.96f ? 0.2f : 0);
        float cut = 0.5f + 0.5f * std::sin(a * 96);
        return r < 0.81f
                   ? Material{.colour = sky, .gloss = 0.5f, .glow = 0.25f}
                   : Material{.colour = colour(0xe6edf6) * (1 - 0.3f * cut * smoothstep(0.95f, 0.96f, r)),
                              .gloss = 0.65f,
                              .metal = 0.35f,
                              .glow = 0.14f};
    });
    for (int i = 0; i < 24; ++i) {
        float a = i * float(M_PI) / 12;
        m.gem(0.885f * std::cos(a), 0.885f * std::sin(a), i % 6 ? 0.030f : 0.050f,
              i % 6 ? 0xd4ecff : 0x3a7cf4, silver);
    }
    m.metal(ring(0, 0, 0.765f, 0.014f), silver);
    // Draws a ray of the star. Each ray has a light side and a dark side, as if the star were cut from a
    // gemstone.
    auto ray = [&](float length, float width, float degrees, uint32_t light, uint32_t dark) {
        Path left = polygon({{0, 0}, {width, -width}, {length, 0}}),
             right = polygon({{0, 0}, {width, width}, {length, 0}});
        for (auto [half, rgb] : {std::pair{&left, light}, {&right, dark}})
            m.lay(rotated(*half, degrees), {}, [=](float, float, float r, float) {
                return Material{.colour = mix(colour(0xffffff), colour(rgb), smoothstep(0.05f, 0.5f, r)),
                                .gloss = 0.6f,
                                .glow = 0.35f};
            });
    };
    m.lay(circle(0, 0, 0.5f), {}, [](float x, float y, float r, float) { // the halo of the star
        float cloud = layeredNoise(x * 2.2f + 5, y * 2.2f, 4, 12);
        return Material{.colour = mix(colour(0x5aa8ff), colour(0x0b1f6e), smoothstep(0.0f, 0.5f, r)) +
                                  colour(0x7a2fd0) * (0.55f * smoothstep(0.52f, 0.8f, cloud)) *
                                      smoothstep(0.2f, 0.5f, r),
                        .gloss = 0.5f,
                        .glow = 0.25f};
    });
    for (int i = 0; i < 8; ++i) ray(0.40f, 0.085f, 45 * i + 22.5f, 0xbfe0ff, 0x2a62d0);
    for (int i = 0; i < 4; ++i) ray(0.56f, 0.095f, 90 * i + 45, 0xd8efff, 0x3f7fe6);
    for (int i = 0; i < 4; ++i) ray(0.745f, 0.105f, 90 * i, 0xffffff, 0x6aaaf4);
    m.metal(circle(0, 0, 0.155f), silver, 1.2f);
    m.pearl(0, 0, 0.125f, 0xffffff);
    return m.picture();
}

QImage makeBlaze() {
    Medal m([](float x, float y, float r, float a) {
        float cracks = std::abs(layeredNoise(x * 5, y * 5, 3, 6) - 0.5f);
        // Draws the rim as lava: a dark crust with glowing cracks.
        Vec3 crust = mix(colour(0xff7a14), colour(0x1c1412), smoothstep(0.0f, 0.06f, cracks));
        float edge = 0.5f + 0.5f * std::sin(a * 60);
        if (r > 0.81f)
            return Material{.colour = crust * (1 - 0.2f * edge * smoothstep(0.96f, 0.97f, r)),
                            .gloss = 0.5f,
                            .glow = 0.35f};
        return Material{.colour = mix(colour(0x8a1206), colour(0x160404), smoothstep(0.1f, 0.8f, r)),
                        .gloss = 0.6f,
                        .glow = 0.1f};
    });
    // Returns a flame that is curved, as if the spinning disc had bent it.
    auto tongue = [](float length, float width) {
        Path p(QPointF(0.10, -width * 0.6));
        p.cubicTo(length * 0.45, -width * 1.7, length * 0.62, -width * 0.3, length * 0.80, -width * 1.25);
        p.cubicTo(length * 0.95, -width * 1.9, length * 0.98, -width * 2.1, length * 0.86, -width * 2.9);
        p.cubicTo(length * 1.06, -width * 2.0, length * 1.04, -width * 0.6, length * 0.86, width * 0.25);
        p.cubicTo(length * 0.66, width * 1.15, length * 0.34, width * 1.0, 0.10, width * 0.8);
        p.closeSubpath();
        return p;
    };
    auto fire = [&](float length, float width, float turn, uint32_t inner, uint32_t outer) {
        for (int i = 0; i < 9; ++i)
            m.lay(rotated(tongue(length, width), 40 * (i + turn)),
                  {.thickness = 0.5f, .bevel = 4, .bevelHeight = 1.6f}, [=](float, float, float r, float) {
                      return Material{
                          .colour = mix(colour(inner), colour(outer), smoothstep(0.15f, length * 0.95f, r)),
                          .gloss = 0.55f,
                          .glow = 0.35f};
                  });
    };
    fire(0.70f, 0.150f, 0, 0xff5a10, 0xc41408);
    fire(0.56f, 0.115f, 0.35f, 0xffb01c, 0xff5c0c);
    fire(0.40f, 0.080f, 0.6f, 0xfff2a0, 0xffb820);
    m.metal(ring(0, 0, 0.785f, 0.030f), 0xffb45a);
    m.metal(circle(0, 0, 0.15f), 0xffc04a, 1.2f);
    m.pearl(0, 0, 0.12f, 0xffe890);
    return m.picture();
}

QImage makeChand() {
    Medal m(guilloche({0x1c4fb8, 0x050f3e, gold, 16, 0}));
    for (int i = 0; i < 20; ++i) {
        float a = i * float(M_PI) / 10;
        m.pearl(0.895f * std::cos(a), 0.895f * std::sin(a), 0.052f);
    }
    // Draws a round golden lattice behind the moon.
    m.metal(rotatedCopies(stroked(petal(0.20f, 0.74f, 0.15f, 0.6f), 0.011f), 16), 0xc0924a, 0.3f);
    m.metal(ring(0, 0, 0.750f, 0.026f), gold);
    Path moon =
        QTransform::fromScale(0.001, 0.001).map(circle(-20, 10, 560).subtracted(circle(170, -90, 450)));
    m.metal(stroked(moon, 0.055f), gold, 1.5f);
    m.lay(moon, {.thickness = 0.8f, .bevel = 12, .bevelHeight = 5}, [](float x, float y, float, float) {
        // Draws mother-of-pearl, whose colours form bands.
        float band = layeredNoise(x * 2.5f, y * 2.5f, 2, 9) * 9;
        Vec3 c = Vec3{0.93f + 0.07f * std::sin(band), 0.90f + 0.07f * std::sin(band + 2),
                      0.90f + 0.10f * std::sin(band + 4)};
        return Material{.colour = c * 0.95f, .gloss = 0.75f, .glow = 0.08f};
    });
    m.metal(line({0.20, -0.50}, {0.20, -0.20}, 0.012f), paleGold, 0.4f);
    m.metal(moved(star(8, 0.215f, 0.105f), 0.20f, -0.06f), gold, 1.5f);
    m.gem(0.20f, -0.06f, 0.082f, 0xe81c3c, paleGold);
    m.pearl(0.20f, 0.215f, 0.036f);
    for (auto [x, y] : {std::pair{0.50f, 0.18f}, {0.44f, -0.42f}, {-0.05f, -0.62f}})
        m.metal(moved(star(4, 0.075f, 0.024f), x, y), paleGold, 0.8f);
    return m.picture();
}

} // namespace

Pictures collectionStrikers() {
    return {{"strikers/casino.png", makeCasino},     {"strikers/maze.png", makeMaze},
            {"strikers/doughnut.png", makeDoughnut}, {"strikers/rangoli.png", makeRangoli},
            {"strikers/plume.png", makePlume},       {"strikers/champion.png", makeChampion},
            {"strikers/crown.png", makeCrown},       {"strikers/vega.png", makeVega},
            {"strikers/blaze.png", makeBlaze},       {"strikers/chand.png", makeChand}};
}

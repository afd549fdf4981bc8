// Draws France: the iron tower at dusk, with its lights on, above the river.
#include "Cities.h"

using namespace city;

namespace {

constexpr float X = 360, Y = 646, metre = 1.79f;

/// Return the distance from the tower's axis to the outer and the inner edge of its legs. `h` is the height
/// in metres.
float outer(float h) { return 60 * std::exp(-h / 84) + 2.8f; }
float inner(float h) { return std::max(0.0f, outer(h) - 25 * std::exp(-h / 160)); }
QPointF at(float x, float h) { return {X + x * metre * 1.08, Y - h * metre}; }

constexpr float First = 57, Second = 115, Third = 276;

/// Returns the bars of a tower leg between two heights. The bars form a column of crosses.
Path bars(float side, float from, float to, int panels, float width) {
    Path all;
    all.setFillRule(Qt::WindingFill);
    auto bar = [&](QPointF a, QPointF b, float w) { all.addPath(line(a, b, w)); };
    for (int i = 0; i < panels; ++i) {
        float a = mix(from, to, float(i) / panels), b = mix(from, to, float(i + 1) / panels);
        float ai = side * inner(a), ao = side * outer(a), bi = side * inner(b), bo = side * outer(b);
        bar(at(ai, a), at(bi, b), width * 1.5f), bar(at(ao, a), at(bo, b), width * 1.5f);
        bar(at(ai, a), at(bo, b), width), bar(at(ao, a), at(bi, b), width);
        bar(at(bi, b), at(bo, b), width);
    }
    return all;
}

Vec3 lamplight(float x, float y) {
    float h = (Y - y) / metre;
    // The tower's lamps are on the ground and on the platforms, and shine upwards.
    float near = smoothstep(215, Third, h) * 0.8f;
    for (float from : {-4.f, First, Second})
        if (h >= from) near = std::max(near, std::exp(-(h - from) / 60));
    float side = 0.75f + 0.35f * noise(x * 0.09f, y * 0.06f, 4);
    return mix(colour(0xb85c14), colour(0xffd070), near) * ((0.50f + 1.0f * near) * side);
}

void tower(Scenery& s) {
    Path light = polygon({at(-60, 0), at(-34, First), at(-19, Second), at(-5, Third), at(5, Third),
                          at(19, Second), at(34, First), at(60, 0)});
    s.paintGlow(light, colour(0xff9a30) * 0.20f, {.blur = 34});

    // Draws the legs of the tower, each in four sections.
    struct Stretch {
        float from, to;
        int panels;
    };
    const Stretch stretches[] = {
        {0, First - 4, 5}, {First + 4, Second - 2, 5}, {Second + 3, 190, 9}, {190, Third, 14}};
    for (float side : {-1.f, 1.f})
        for (auto [from, to, panels] : stretches) {
            Path leg;
            leg.moveTo(at(side * inner(from), from));
            for (int i = 0; i <= 8; ++i)
                leg.lineTo(at(side * outer(mix(from, to, i / 8.f)), mix(from, to, i / 8.f)));
            for (int i = 8; i >= 0; --i)
                leg.lineTo(at(side * inner(mix(from, to, i / 8.f)), mix(from, to, i / 8.f)));
            s.paint(
                leg, [](float x, float y) { return lamplight(x, y) * 0.30f; }, 0.9f);
            // Draws the far leg, which is visible between the bars of the near leg.
            s.paint(bars(side, from, to, panels * 2, 0.7f).translated(side * -2.5, 0),
                    [](float x, float y) { return lamplight(x, y) * 0.55f; });
            s.paint(bars(side, from, to, panels, from < First ? 2.4f : from < 150 ? 1.8f : 1.1f), lamplight);
        }

    // Draws the arch between the legs of the tower.
    for (auto [r, width] : {std::pair{1.f, 3.f}, {0.90f, 1.8f}}) {
        Path arch;
        QPointF middle = at(0, 10);
        double rx = 39 * metre * r * 1.08, ry = 40 * metre * r;
        QRectF round(middle.x() - rx, middle.y() - ry, 2 * rx, 2 * ry);
        arch.arcMoveTo(round, 4), arch.arcTo(round, 4, 172);
        s.paint(stroked(arch, width), lamplight);
    }
    for (int i = 1; i < 30; ++i) {
        float a = float(M_PI) * i / 30, c = std::cos(a), d = std::sin(a);
        s.paint(line(at(39 * c, 10 + 40 * d), at(35 * c, 10 + 36 * d), 1), lamplight);
    }

    auto platform = [&](float h, float reach, float high) {
        s.paint(polygon({at(-reach, h), at(-reach, h + high), at(reach, h + high), at(reach, h)}), 0x4a2408);
        s.paint(line(at(-reach - 1, h + high), at(reach + 1, h + high), 2.2f), colour(0xffd27a) * 1.2f);
        s.paint(line(at(-reach, h), at(reach, h), 2), colour(0xe08a30));
        for (float x = -reach + 1.5f; x < reach; x += 2.6f)
            s.paint(line(at(x, h + 1), at(x, h + high - 1.2f), 1.6f), colour(0xffbe58) * 1.1f);
    };
    platform(First - 4, 36.5f, 8);
    platform(Second - 2, 20.5f, 6);
    platform(Third, 7.5f, 5);
    s.paint(polygon({at(-4.5f, Third + 5), at(-3.6f, Third + 14), at(3.6f, Third + 14), at(4.5f, Third + 5)}),
            colour(0xffc060));
    s.paint(polygon({at(-1.4f, Third + 14), at(-0.4f, 322), at(0.4f, 322), at(1.4f, Third + 14)}),
            colour(0xf0a850));
}

/// Draws the beacon on top of the tower, which sends two beams of light into the sky.
void beacon(Scenery& s) {
    QPointF lamp = at(0, Third + 15);
    for (auto [dx, dy, part] : {std::tuple{-520.f, -96.f, 0.30f}, {520.f, 66.f, 0.20f}}) {
        Path beam = polygon({lamp, lamp + QPointF(dx, dy - 26), lamp + QPointF(dx, dy + 26)});
        s.paint(beam, 0xbfd0ff,
                {.opacity =
                     [&, part](float x, float y) {
                         return part * std::exp(-float(std::hypot(x - lamp.x(), y - lamp.y())) / 230);
                     },
                 .blur = 2});
    }
    s.paintGlow(circle(lamp.x(), lamp.y(), 5), Vec3{2.6f, 2.3f, 1.8f}, {.blur = 3});
}

/// Draws a street of tall houses whose roofs have the same height. Some windows are lit.
void houses(Scenery& s, float foot, float size, uint32_t wall, uint32_t roof, int seed) {
    for (float x = -20 - size; x < imageWidth;) {
        float w = size * mix(1.4f, 2.6f, randomAt(int(x), 1, seed)),
              h = size * mix(1.25f, 1.55f, randomAt(int(x), 2, seed));
        Vec3 stone = colour(wall) * mix(0.9f, 1.12f, randomAt(int(x), 5, seed));
        s.paint(rect(x, foot - h, w + 0.5f, h), stone);
        s.paint(polygon({{x, foot - h},
                         {x + size * 0.12f, foot - h - size * 0.42f},
                         {x + w - size * 0.12f, foot - h - size * 0.42f},
                         {x + w, foot - h}}),
                roof);
        s.paint(rect(x, foot - h - 0.6f, w, 1.4f), stone * 1.5f);
        for (float at : {0.12f, 0.62f})
            s.paint(rect(x + w * at, foot - h - size * 0.62f, size * 0.2f, size * 0.3f), stone * 0.9f);
        float step = size * 0.22f;
        for (float wy = foot - h - size * 0.30f; wy < foot - step; wy += step * 1.35f)
            for (float wx = x + step * 0.7f; wx < x + w - step * 0.8f; wx += step)
                if (float lamp = randomAt(int(wx * 3), int(wy * 3), seed); lamp > 0.62f)
                    s.paint(rect(wx, wy, step * 0.36f, step * 0.7f), colour(0xffb85a) * lamp, 0.85f);
        x += w;
    }
}

void behind(Scenery& s) {
    s.fill([](float x, float y) {
        Vec3 sky = gradientColour(
            {{0, 0x070c30}, {230, 0x182a78}, {430, 0x4456b8}, {560, 0xa488bc}, {630, 0xf8b088}}, y);
        sky = mix(sky, mix(colour(0x2a3474), colour(0xf0a098), smoothstep(200, 600, y)),
                  0.65f * cloudDensity(x, y, 170, 0.48f, 12));
        int cx = int(x / 9), cy = int(y / 9);
        float far = std::hypot(x / 9 - cx - mix(0.3f, 0.7f, randomAt(cx, cy, 1)),
                               y / 9 - cy - mix(0.3f, 0.7f, randomAt(cx, cy, 2)));
        if (float star = randomAt(cx, cy, 5); star > 0.95f && y < 380)
            sky = sky + Vec3{1, 1, 1} * ((star - 0.94f) * 14 * smoothstep(0.15f, 0, far) * (1 - y / 380));
        return sky;
    });
    // Draws the white church on its hill, and a golden dome.
    s.paint(polygon({{-20, 640}, {20, 590}, {90, 566}, {170, 584}, {260, 640}}), 0x6a5c98);
    for (auto [x, r] : {std::pair{90.f, 11.f}, {73.f, 5.f}, {107.f, 5.f}}) {
        Path dome({x - r, 566});
        dome.cubicTo(x - r, 566 - r * 2, x - r * 0.3f, 566 - r * 2.6f, x, 566 - r * 3.4f);
        dome.cubicTo(x + r * 0.3f, 566 - r * 2.6f, x + r, 566 - r * 2, x + r, 566), dome.closeSubpath();
        s.paint(dome, [x, r](float px, float) {
            return mix(colour(0xe8d0dc), colour(0x9a86b4), smoothstep(-r, r, px - x));
        });
    }
    s.paint(rect(66, 564, 48, 14), 0xb8a4c8);
    s.paint(polygon({{582, 620}, {582, 590}, {618, 590}, {618, 620}}), 0x8c78a8);
    Path gilt({584, 590});
    gilt.cubicTo(582, 566, 594, 560, 600, 552), gilt.cubicTo(606, 560, 618, 566, 616, 590),
        gilt.closeSubpath();
    s.paint(gilt,
            [](float x, float) { return mix(colour(0xffd890), colour(0x9a6840), smoothstep(586, 614, x)); });
    s.paint(line({600, 536}, {600, 556}, 1.6f), 0xf0c878);
    houses(s, 642, 23, 0x6a5a92, 0x4a427e, 3);
    s.paint(rect(0, 566, imageWidth, 84), 0xc08ca4, {.opacity = 0.34f, .blur = 14});
}

void landmark(Scenery& s) { tower(s); }

/// Draws the foreground: trees, the quay and the river.
void before(Scenery& s) {
    beacon(s);
    Path trees;
    trees.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 150; ++i) {
        float x = i * 5 - 10, open = smoothstep(170, 80, std::abs(x - X));
        trees.addPath(circle(x, 644 - 9 * randomAt(i, 3) + 18 * open, 9 + 9 * randomAt(i, 4)));
    }
    s.paint(trees, [](float x, float y) {
        float leaf = smoothstep(0.42f, 0.75f, layeredNoise(x * 0.22f, y * 0.22f, 4, 3));
        return mix(colour(0x0c1030),
                   mix(colour(0x2c3058), colour(0x9a5c30), std::exp(-std::abs(x - X) / 130)), leaf);
    });
    s.paint(rect(0, 650, imageWidth, 24), [](float x, float y) {
        float stone = mix(0.8f, 1.1f, randomAt(int(x / 17 + (int(y / 6) % 2) * 0.5f), int(y / 6), 2));
        return mix(colour(0x8a6468), colour(0x2c2244), smoothstep(650, 674, y)) * stone;
    });
    s.paint(rect(0, 649, imageWidth, 2.5f), 0xe0a884, 0.7f);
    for (int i = 0; i < 13; ++i) {
        float x = 30 + i * 55;
        s.paint(rect(x - 0.8f, 630, 1.6f, 20), 0x120e20);
        s.paintGlow(circle(x, 629, 2.6f), Vec3{2.2f, 1.5f, 0.7f}, {.blur = 1.2f});
        s.paintGlow(circle(x, 629, 6), Vec3{0.9f, 0.5f, 0.2f}, {.blur = 6});
    }
    s.paintWater(
        rect(0, 674, imageWidth, 300), 674,
        [](float, float y) { return mix(colour(0x2c3474), colour(0x050822), smoothstep(674, 900, y)); },
        [](float, float y) { return mix(0.90f, 0.34f, smoothstep(680, 950, y)); }, 1.3f);
    s.paint(rect(0, 674, imageWidth, 400), 0x04061c,
            [](float, float y) { return 0.35f * smoothstep(690, 930, y); });
}

} // namespace

const city::CityDesign city::france{.light = {.sunDirection = {-0.3f, 0.6f, 0.7f},
                                              .sunlight = colour(0x6a78c8),
                                              .skylight = colour(0x3848a0),
                                              .groundLight = colour(0x805030)},
                                    .drawBackground = behind,
                                    .drawLandmark = landmark,
                                    .drawForeground = before,
                                    .landmarkX = 360,
                                    .landmarkTop = 90,
                                    .landmarkBottom = 646,
                                    .cloth = {.shaded = 0x050a2a, .lit = 0x223ea2, .embroidery = 0x6c80dc}};

// The iron tower at the blue hour, alight above the river.
#include "Cities.h"

using namespace city;

namespace {

constexpr float X = 360, Y = 640, metre = 1.80f;

/// How far its outer and inner edges are from the middle, at a height in metres.
float outer(float h) { return 60 * std::exp(-h / 84) + 2.8f; }
float inner(float h) { return std::max(0.0f, outer(h) - 25 * std::exp(-h / 160)); }
QPointF at(float x, float h) { return {X + x * metre * 1.08, Y - h * metre}; }

constexpr float First = 57, Second = 115, Third = 276;

/// The bars of one leg between two heights: crosses in panels that grow lower towards the top.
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
    // Lamps stand on the ground and on each platform, and shine upwards.
    float near = 0;
    for (float from : {0.f, First + 5, Second + 4, 190.f, Third - 20})
        if (h >= from) near = std::max(near, std::exp(-(h - from) / 46));
    float side = 0.75f + 0.35f * noise(x * 0.09f, y * 0.06f, 4);
    return mix(colour(0xb85c14), colour(0xffd070), near) * ((0.50f + 1.0f * near) * side);
}

void tower(Scenery& s) {
    Path light = polygon({at(-60, 0), at(-34, First), at(-19, Second), at(-5, Third), at(5, Third),
                          at(19, Second), at(34, First), at(60, 0)});
    s.shine(light, colour(0xff9a30) * 0.20f, 34);

    // The far legs show through the near ones.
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
            s.lay(
                leg, [](float x, float y) { return lamplight(x, y) * 0.30f; }, 0.9f);
            s.lay(bars(side, from, to, panels * 2, 0.7f).translated(side * -2.5, 0),
                  [](float x, float y) { return lamplight(x, y) * 0.55f; });
            s.lay(bars(side, from, to, panels, from < First ? 2.4f : from < 150 ? 1.8f : 1.1f), lamplight);
        }

    // The arch between the legs.
    for (auto [r, width] : {std::pair{1.f, 3.f}, {0.90f, 1.8f}}) {
        Path arch;
        QPointF middle = at(0, 10);
        double rx = 39 * metre * r * 1.08, ry = 40 * metre * r;
        QRectF round(middle.x() - rx, middle.y() - ry, 2 * rx, 2 * ry);
        arch.arcMoveTo(round, 4), arch.arcTo(round, 4, 172);
        s.lay(stroked(arch, width), lamplight);
    }
    for (int i = 1; i < 30; ++i) {
        float a = float(M_PI) * i / 30, c = std::cos(a), d = std::sin(a);
        s.lay(line(at(39 * c, 10 + 40 * d), at(35 * c, 10 + 36 * d), 1), lamplight);
    }

    auto platform = [&](float h, float reach, float high) {
        s.lay(polygon({at(-reach, h), at(-reach, h + high), at(reach, h + high), at(reach, h)}), 0x4a2408);
        s.lay(line(at(-reach - 1, h + high), at(reach + 1, h + high), 2.2f), colour(0xffd27a) * 1.2f);
        s.lay(line(at(-reach, h), at(reach, h), 2), colour(0xe08a30));
        for (float x = -reach + 1.5f; x < reach; x += 2.6f)
            s.lay(line(at(x, h + 1), at(x, h + high - 1.2f), 1.6f), colour(0xffbe58) * 1.1f);
    };
    platform(First - 4, 36.5f, 8);
    platform(Second - 2, 20.5f, 6);
    platform(Third, 7.5f, 5);
    s.lay(polygon({at(-4.5f, Third + 5), at(-3.6f, Third + 14), at(3.6f, Third + 14), at(4.5f, Third + 5)}),
          colour(0xffc060));
    s.lay(polygon({at(-1.4f, Third + 14), at(-0.4f, 322), at(0.4f, 322), at(1.4f, Third + 14)}),
          colour(0xf0a850));

    // The beacon sweeps the sky.
    QPointF lamp = at(0, Third + 15);
    for (auto [dx, dy, part] : {std::tuple{-520.f, -96.f, 0.30f}, {520.f, 66.f, 0.20f}}) {
        Path beam = polygon({lamp, lamp + QPointF(dx, dy - 26), lamp + QPointF(dx, dy + 26)});
        s.lay(
            beam, 0xbfd0ff,
            [&, part](float x, float y) {
                return part * std::exp(-float(std::hypot(x - lamp.x(), y - lamp.y())) / 230);
            },
            2);
    }
    s.shine(circle(lamp.x(), lamp.y(), 5), Vec3{2.6f, 2.3f, 1.8f}, 3);
}

/// Houses with steep roofs, some of their windows lit.
void houses(Scenery& s, float x, float foot, float size, uint32_t wall, uint32_t roof, int seed) {
    for (int i = 0; x < wide; ++i) {
        float w = size * mix(1.1f, 1.9f, hash(i, 1, seed)), h = size * mix(1.0f, 1.35f, hash(i, 2, seed));
        s.lay(rect(x, foot - h, w + 1, h), wall);
        s.lay(polygon({{x, foot - h},
                       {x + w * 0.10f, foot - h - size * 0.42f},
                       {x + w * 0.9f, foot - h - size * 0.42f},
                       {x + w, foot - h}}),
              roof);
        s.lay(rect(x + w * 0.2f, foot - h - size * 0.6f, size * 0.14f, size * 0.3f), roof);
        float step = size * 0.24f;
        for (float wy = foot - h + step * 0.5f; wy < foot - step; wy += step * 1.25f)
            for (float wx = x + step * 0.6f; wx < x + w - step * 0.6f; wx += step)
                if (hash(int(wx), int(wy), seed) > 0.66f)
                    s.lay(rect(wx, wy, step * 0.36f, step * 0.62f), colour(0xffb85a) * 0.9f, 0.85f);
        x += w;
    }
}

} // namespace

QImage city::makeFrance() {
    Scenery s(wide, tall,
              {.from = {-0.3f, 0.6f, 0.7f},
               .sun = colour(0x6a78c8),
               .sky = colour(0x3848a0),
               .ground = colour(0x805030)});
    s.fill([](float x, float y) {
        Vec3 sky =
            blend({{0, 0x0a1038}, {230, 0x1c2c78}, {430, 0x4858b4}, {560, 0xa088b8}, {625, 0xf0a884}}, y);
        sky = mix(sky, mix(colour(0x2a3474), colour(0xe09a98), smoothstep(200, 600, y)),
                  0.6f * clouds(x, y, 170, 0.46f, 12));
        int cx = int(x / 9), cy = int(y / 9);
        float far = std::hypot(x / 9 - cx - 0.5f, y / 9 - cy - 0.5f);
        if (hash(cx, cy, 5) > 0.965f && y < 330)
            sky = sky + Vec3{1, 1, 1} * (0.5f * smoothstep(0.16f, 0, far) * (1 - y / 330));
        return sky;
    });
    houses(s, -20, 640, 30, 0x59508c, 0x463f7c, 3);
    s.lay(rect(0, 560, wide, 84), 0xb088a8, 0.35f, 12);
    tower(s);
    // Trees stand before it, and the quay.
    Path trees;
    trees.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 90; ++i) {
        float x = i * 8.2f - 4, open = smoothstep(150, 60, std::abs(x - X));
        trees.addPath(circle(x, 640 - 8 * hash(i, 3) + 16 * open, 13 + 9 * hash(i, 4)));
    }
    s.lay(trees, [](float x, float y) {
        return mix(colour(0x0d1230), colour(0x4a3038),
                   smoothstep(0.45f, 0.8f, layeredNoise(x * 0.2f, y * 0.2f, 3, 3)) *
                       std::exp(-std::abs(x - X) / 160));
    });
    s.lay(rect(0, 648, wide, 24),
          [](float, float y) { return mix(colour(0x6a4a58), colour(0x251c3c), smoothstep(648, 672, y)); });
    for (int i = 0; i < 13; ++i) {
        float x = 30 + i * 55;
        s.lay(rect(x - 0.8f, 630, 1.6f, 20), 0x120e20);
        s.shine(circle(x, 629, 2.6f), Vec3{2.2f, 1.5f, 0.7f}, 1.2f);
        s.shine(circle(x, 629, 6), Vec3{0.9f, 0.5f, 0.2f}, 6);
    }
    s.mirror(
        rect(0, 672, wide, 300), 672,
        [](float, float y) { return mix(colour(0x283068), colour(0x050820), smoothstep(672, 900, y)); },
        [](float, float y) { return mix(0.85f, 0.30f, smoothstep(680, 950, y)); }, 1.5f);
    return s.finish();
}

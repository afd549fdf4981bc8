// White marble at dawn, above its pool.
#include "Cities.h"

using namespace city;

namespace {

/// From (-w, 0) up to its point at (0, -h).
Path pointedArch(float w, float h) {
    Path p(QPointF(-w, 0));
    p.lineTo(-w, -h + w * 1.05f);
    p.cubicTo(-w, -h + w * 0.45f, -w * 0.45f, -h + w * 0.28f, 0, -h);
    p.cubicTo(w * 0.45f, -h + w * 0.28f, w, -h + w * 0.45f, w, -h + w * 1.05f);
    p.lineTo(w, 0);
    p.closeSubpath();
    return p;
}

/// A dome like an onion: at its foot `r` wide to each side.
Path onion(float r, float h) {
    Path p(QPointF(-r, 0));
    p.cubicTo(-r * 1.42f, -h * 0.30f, -r * 1.12f, -h * 0.60f, -r * 0.50f, -h * 0.80f);
    p.cubicTo(-r * 0.20f, -h * 0.89f, -r * 0.06f, -h * 0.93f, 0, -h);
    p.cubicTo(r * 0.06f, -h * 0.93f, r * 0.20f, -h * 0.89f, r * 0.50f, -h * 0.80f);
    p.cubicTo(r * 1.12f, -h * 0.60f, r * 1.42f, -h * 0.30f, r, 0);
    p.closeSubpath();
    return p;
}

class Mausoleum {
public:
    explicit Mausoleum(Scenery& scenery) : s(scenery) {}

    void build() {
        for (float side : {-1.f, 1.f}) minaret(side * 292);
        body();
        for (float side : {-1.f, 1.f}) kiosk(side * 112, -205, 1);
        dome();
        plinth();
    }

private:
    static constexpr float X = 360, Y = 598; ///< the middle of the foot
    Scenery& s;

    static Path at(const Path& path, float x, float y) { return path.translated(X + x, Y + y); }
    static Vec3 marble(float x, float y) {
        float vein = layeredNoise(x * 0.05f, y * 0.16f, 4, 21);
        return mix(colour(0xe9d9cf), colour(0xfffaf2), vein);
    }

    void minaret(float x) {
        s.turned(at(polygon({{-13, -34}, {-9.5f, -318}, {9.5f, -318}, {13, -34}}), x, 0), marble);
        for (float y : {-120.f, -214.f, -312.f}) {
            s.shadow(at(rect(-12, y + 4, 24, 9), x, 0), 0.35f, 2.5f, at(rect(-13, y, 26, 30), x, 0));
            s.turned(
                at(polygon({{-16, y}, {-12, y + 6}, {12, y + 6}, {16, y}, {16, y - 4}, {-16, y - 4}}), x, 0),
                marble);
        }
        for (float p : {-8.f, -2.7f, 2.7f, 8.f}) s.turned(at(rect(p - 1.2f, -336, 2.4f, 20), x, 0), marble);
        s.turned(at(rect(-12, -339, 24, 4), x, 0), marble);
        s.turned(at(onion(9.5f, 27), x, -338), marble);
        s.turned(at(rect(-0.8f, -378, 1.6f, 16), x, 0), 0xd8a850);
    }

    /// A niche in a wall: an arch in its frame, darker the deeper.
    void niche(float x, float y, float w, float h, Vec3 normal) {
        s.lay(at(rect(x - w - 6, y - h - 11, 2 * w + 12, h + 11), 0, 0), 0x6e4a52, 0.16f);
        s.wall(at(rect(x - w - 4, y - h - 9, 2 * w + 8, h + 9), 0, 0), marble, normal);
        Path arch = at(pointedArch(w, h), x, y);
        s.lay(arch, [&](float, float py) {
            return mix(colour(0x6c4560), colour(0xd59a88), smoothstep(-h, 0, py - Y - y));
        });
        s.shadow(at(pointedArch(w, h), x - w * 0.35f, y - h * 0.10f), 0.0f, 1);
        s.lay(at(pointedArch(w * 0.46f, h * 0.62f), x + w * 0.1f, y), 0x3a2138, 0.8f);
    }

    void body() {
        const float top = -198, foot = -32;
        // Its cut corners look aside.
        for (float side : {-1.f, 1.f}) {
            Vec3 aside{side * 0.8f, 0, 0.6f};
            s.wall(at(polygon(
                          {{side * 150, foot}, {side * 150, top}, {side * 184, top + 3}, {side * 184, foot}}),
                      0, 0),
                   marble, aside);
            for (float y : {-34.f, -116.f}) niche(side * 167, y, 9, 62, aside);
        }
        s.wall(at(rect(-152, top, 304, foot - top), 0, 0), marble);
        for (float side : {-1.f, 1.f})
            for (float y : {-34.f, -116.f}) niche(side * 111, y, 19, 64, {0, 0, 1});
        // A parapet along the roof.
        s.wall(at(rect(-186, top - 6, 372, 7), 0, 0), marble, {0, 0.4f, 0.9f});
        s.lay(at(rect(-184, top + 1, 368, 3), 0, 0), 0x7a5560, 0.5f);

        // The great gate rises above it.
        s.shadow(at(rect(-70, -226, 150, 195), 0, 0), 0.35f, 5, at(rect(-152, top, 304, foot - top), 0, 0));
        s.wall(at(rect(-72, -232, 144, 200), 0, 0), marble);
        s.lay(at(rect(-62, -222, 124, 190), 0, 0), 0x5b4450, 0.35f);
        s.wall(at(rect(-59, -219, 118, 187), 0, 0), marble);
        Path arch = at(pointedArch(44, 160), 0, -32);
        s.lay(arch, [](float x, float y) {
            float in = smoothstep(-44, 40, x - X);
            return mix(colour(0x5a3553), colour(0xe8a58c), 0.15f + 0.6f * in * smoothstep(-200, -30, y - Y));
        });
        s.lay(at(pointedArch(29, 118), 3, -32), 0xc98f86, 0.55f);
        s.lay(at(pointedArch(25, 112), 3, -32), 0x4b2b48);
        s.lay(at(pointedArch(13, 62), 3, -32), 0x241226);
        s.wall(at(rect(-75, -238, 150, 7), 0, 0), marble, {0, 0.4f, 0.9f});
        for (float side : {-1.f, 1.f})
            for (float x : {74.f, 150.f, 184.f}) {
                float up = x < 80 ? -232 : top;
                s.turned(at(rect(side * x - 2.6f, up - 26, 5.2f, x < 80 ? 226 : 192), 0, 0), marble);
                s.turned(at(onion(3.6f, 14), side * x, up - 24), marble);
            }
    }

    void kiosk(float x, float y, float size) {
        auto here = [&](const Path& path) { return at(put(path, x, y, size), 0, 0); };
        s.lay(here(rect(-23, -30, 46, 30)), 0x7d4d63);
        for (float p : {-22.f, -8.f, 8.f, 22.f}) s.turned(here(rect(p - 2.5f, -32, 5, 32)), marble);
        s.turned(here(polygon({{-31, -30}, {-26, -37}, {26, -37}, {31, -30}})), marble);
        s.turned(here(onion(22, 50).translated(0, -36)), marble);
        s.turned(here(rect(-1.2f, -102, 2.4f, 20)), 0xe0ac50);
    }

    void dome() {
        s.turned(at(rect(-67, -268, 134, 64), 0, 0), marble);
        s.turned(at(rect(-71, -272, 142, 7), 0, 0), marble);
        s.shadow(at(rect(-70, -265, 140, 6), 0, 0), 0.35f, 3, at(rect(-67, -268, 134, 64), 0, 0));
        s.turned(at(onion(68, 160), 0, -270), marble);
        // Petals close over its top.
        for (float p : {-2.f, -1.f, 0.f, 1.f, 2.f})
            s.lay(at(put(petal(0, 26, 5), p * 5.5f, -414 + std::abs(p) * 3.2f), 0, 0), 0, 0.0f);
        s.turned(at(polygon({{-2, -424}, {-2, -470}, {2, -470}, {2, -424}}), 0, 0), 0xf0bc58);
        for (auto [y, r] : {std::pair{-434.f, 5.f}, {-447.f, 4.f}, {-457.f, 3.f}})
            s.turned(at(circle(0, y, r), 0, 0), 0xf0bc58);
    }

    void plinth() {
        s.wall(at(rect(-330, -34, 660, 34), 0, 0), marble, {0, 0.1f, 1});
        s.lay(at(rect(-330, -28, 660, 2), 0, 0), 0x6e4a52, 0.4f);
        for (int i = -16; i <= 16; ++i) s.lay(at(pointedArch(6.2f, 19), i * 19.6f, -3), 0x8d5f66, 0.55f);
        s.wall(at(rect(-334, -37, 668, 5), 0, 0), marble, {0, 0.6f, 0.8f});
    }
};

void cypress(Scenery& s, float x, float y, float h) {
    Path p(QPointF(-h * 0.03f, 0));
    p.cubicTo(-h * 0.17f, -h * 0.18f, -h * 0.12f, -h * 0.66f, 0, -h);
    p.cubicTo(h * 0.12f, -h * 0.66f, h * 0.17f, -h * 0.18f, h * 0.03f, 0);
    p.closeSubpath();
    s.turned(put(p, x, y), [&](float px, float py) {
        return mix(colour(0x0e2a1c), colour(0x3d6a3a), layeredNoise(px * 18 / h, py * 30 / h, 3, int(x)));
    });
}

} // namespace

QImage city::makeIndia() {
    Scenery s(wide, tall,
              {.from = {-0.75f, 0.32f, 0.52f},
               .sun = Vec3{1.35f, 0.86f, 0.56f} * 0.80f,
               .sky = colour(0xa596c8) * 0.85f,
               .ground = colour(0xd88f86) * 0.55f});
    s.fill([](float x, float y) {
        Vec3 sky =
            blend({{0, 0x4b4a8c}, {190, 0x9a6fa4}, {370, 0xf09a8e}, {520, 0xffc98a}, {600, 0xffe3b0}}, y);
        float away = std::hypot((x - 120) / 330, (y - 520) / 300);
        sky = sky + colour(0xffb060) * (0.8f * std::exp(-away * away * 2));
        return mix(sky, mix(colour(0xffc9b0), colour(0xfff0cf), smoothstep(100, 500, y)),
                   0.65f * clouds(x, y, 150, 0.50f, 4));
    });
    s.lay(rect(0, 560, wide, 40), 0xb98a90, 0.7f, 8);
    Mausoleum(s).build();

    // Garden and pool run towards it.
    s.lay(rect(0, 597, wide, tall), [](float x, float y) {
        float near = smoothstep(597, 900, y);
        float leaf = layeredNoise(x * 0.12f / (0.3f + near), std::sqrt(y - 590) * 1.6f, 3, 5);
        return mix(colour(0x8c8a58), colour(0x16301f), near) * (0.6f + 0.7f * leaf);
    });
    auto strip = [](float from, float to) {
        return polygon(
            {{360 + from * 0.16f, 602}, {360 + to * 0.16f, 602}, {360 + to, 960}, {360 + from, 960}});
    };
    s.lay(strip(-330, 330),
          [](float, float y) { return mix(colour(0xf4c9a8), colour(0x6b4a56), smoothstep(600, 940, y)); });
    Path pool = strip(-236, 236);
    s.mirror(
        pool, 600,
        [](float, float y) { return mix(colour(0x9a6a80), colour(0x1a1a3c), smoothstep(600, 900, y)); },
        [](float, float y) { return mix(0.92f, 0.35f, smoothstep(600, 930, y)); }, 0.5f);
    for (float side : {-1.f, 1.f})
        for (float at : {0.14f, 0.22f, 0.36f, 0.60f, 1.0f})
            cypress(s, 360 + side * 372 * (at + 0.02f), 598 + at * 262, 40 + 250 * at);
    s.lay(rect(0, 640, wide, 400), 0x0c0a20, [](float, float y) { return 0.55f * smoothstep(640, 960, y); });
    return s.finish();
}

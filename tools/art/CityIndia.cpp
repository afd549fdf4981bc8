// Draws India: a building of white marble at dawn, behind its pool.
#include "Cities.h"

using namespace city;

namespace {

/// Returns a pointed arch. Its left foot is at (-w, 0), and its tip at (0, -h).
Path pointedArch(float w, float h) {
    Path p(QPointF(-w, 0));
    p.lineTo(-w, -h + w * 1.05f);
    p.cubicTo(-w, -h + w * 0.45f, -w * 0.45f, -h + w * 0.28f, 0, -h);
    p.cubicTo(w * 0.45f, -h + w * 0.28f, w, -h + w * 0.45f, w, -h + w * 1.05f);
    p.lineTo(w, 0);
    p.closeSubpath();
    return p;
}

/// Returns an onion-shaped dome. `r` is half the width of its base.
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
    static constexpr float X = 360, Y = 598; ///< position of the building's base, in the middle
    Scenery& s;

    static Path at(const Path& path, float x, float y) { return path.translated(X + x, Y + y); }
    static Vec3 marble(float x, float y) {
        float vein = layeredNoise(x * 0.05f, y * 0.10f, 3, 21);
        return mix(colour(0xe9d9cf), colour(0xfffaf2), vein);
    }

    void minaret(float x) {
        s.paintRound(at(polygon({{-13, -34}, {-9.5f, -318}, {9.5f, -318}, {13, -34}}), x, 0), marble);
        for (float y : {-120.f, -214.f, -312.f}) {
            s.paintShadow(at(rect(-12, y + 4, 24, 9), x, 0), {.opacity = 0.35f, .blur = 2.5f},
                          at(rect(-13, y, 26, 30), x, 0));
            s.paintRound(
                at(polygon({{-16, y}, {-12, y + 6}, {12, y + 6}, {16, y}, {16, y - 4}, {-16, y - 4}}), x, 0),
                marble);
        }
        for (float p : {-8.f, -2.7f, 2.7f, 8.f})
            s.paintRound(at(rect(p - 1.2f, -336, 2.4f, 20), x, 0), marble);
        s.paintRound(at(rect(-12, -339, 24, 4), x, 0), marble);
        s.paintRound(at(onion(9.5f, 27), x, -338), marble);
        s.paintRound(at(rect(-0.8f, -378, 1.6f, 16), x, 0), 0xd8a850);
    }

    /// Draws coloured stones that are set into the marble.
    void inlay(const Path& path) { s.paint(at(path, 0, 0), 0x8a4038, 0.55f); }

    /// Draws a niche in a wall: a framed arch that is darker towards its back.
    void niche(float x, float y, float w, float h, Vec3 normal) {
        s.paint(at(rect(x - w - 6, y - h - 11, 2 * w + 12, h + 11), 0, 0), 0x6e4a52, 0.16f);
        s.paintWall(at(rect(x - w - 4, y - h - 9, 2 * w + 8, h + 9), 0, 0), marble, normal);
        Path arch = at(pointedArch(w, h), x, y);
        s.paint(arch, [&](float px, float py) { // the sun shines in from the left
            float lit = smoothstep(-0.4f, 1, (px - X - x) / w) * smoothstep(-h * 1.1f, -h * 0.2f, py - Y - y);
            return mix(colour(0x5e3c5c), colour(0xf2b494), lit);
        });
        s.paint(at(pointedArch(w * 0.46f, h * 0.62f), x + w * 0.1f, y), 0x34203a, 0.88f);
        inlay(ring(x - w * 0.72f, y - h - 2, w * 0.17f, 1)),
            inlay(ring(x + w * 0.72f, y - h - 2, w * 0.17f, 1));
    }

    void body() {
        const float top = -198, foot = -32;
        // Draws the diagonal walls at the building's corners.
        for (float side : {-1.f, 1.f}) {
            Vec3 aside{side * 0.8f, 0, 0.6f};
            s.paintWall(
                at(polygon(
                       {{side * 150, foot}, {side * 150, top}, {side * 184, top + 3}, {side * 184, foot}}),
                   0, 0),
                marble, aside);
            for (float y : {-34.f, -116.f}) niche(side * 167, y, 9, 62, aside);
        }
        s.paintWall(at(rect(-152, top, 304, foot - top), 0, 0), marble);
        for (float side : {-1.f, 1.f})
            for (float y : {-34.f, -116.f}) niche(side * 111, y, 19, 64, {0, 0, 1});
        // Draws the parapet along the roof.
        s.paintWall(at(rect(-186, top - 6, 372, 7), 0, 0), marble, {0, 0.4f, 0.9f});
        s.paint(at(rect(-184, top + 1, 368, 3), 0, 0), 0x7a5560, 0.5f);

        // Draws the great gate, which is higher than the roof.
        s.paintShadow(at(rect(-70, -226, 150, 195), 0, 0), {.opacity = 0.35f, .blur = 5},
                      at(rect(-152, top, 304, foot - top), 0, 0));
        s.paintWall(at(rect(-72, -232, 144, 200), 0, 0), marble);
        s.paint(at(rect(-62, -222, 124, 190), 0, 0), 0x5b4450, 0.35f);
        s.paintWall(at(rect(-59, -219, 118, 187), 0, 0), marble);
        Path arch = at(pointedArch(44, 160), 0, -32);
        s.paint(arch, [](float x, float y) {
            float in = smoothstep(-20, 40, x - X) * smoothstep(-200, -90, y - Y);
            return mix(colour(0x553254), colour(0xffc09a), 0.08f + 0.9f * in);
        });
        for (int i = 0; i < 5; ++i) // ribs of the gate's vault
            s.paint(at(line({-30 + i * 15.0f, -142 - 16.0f * (2 - std::abs(i - 2))}, {-20 + i * 11.0f, -126},
                            1.2f),
                       0, 0),
                    0xe8b0a0, 0.35f);
        s.paint(at(pointedArch(29, 118), 3, -32), 0xe0a690, 0.8f);
        s.paint(at(pointedArch(25, 112), 3, -32), 0x4b2b48);
        s.paint(at(pointedArch(13, 62), 3, -32), 0x200f24);
        s.paint(at(stroked(pointedArch(13, 62), 1.5f), 3, -32), 0xd09a88, 0.6f);
        // Draws the inscription round the gate, and flowers in the corners above the gate's arch.
        for (float x : {-54.f, 50.f})
            for (int i = 0; i < 26; ++i)
                inlay(rect(x + 3 * randomAt(i, 1), -211 + i * 6.8f, 2.2f, 4.6f * randomAt(i, int(x)) + 1));
        for (int i = 0; i < 14; ++i) inlay(rect(-46 + i * 6.8f, -213, 4.6f * randomAt(i, 9) + 1, 2.4f));
        for (float side : {-1.f, 1.f}) {
            inlay(ring(side * 34, -186, 5, 1.2f)),
                inlay(rotatedCopies(petal(1, 5, 1.5f), 6).translated(side * 34, -186));
            inlay(arc(side * 22, -190, 7, {.startAngle = side > 0 ? 200.f : 240.f, .sweepAngle = 100}, 1.1f));
        }
        s.paintWall(at(rect(-75, -238, 150, 7), 0, 0), marble, {0, 0.4f, 0.9f});
        for (float side : {-1.f, 1.f})
            for (float x : {74.f, 150.f, 184.f}) {
                float up = x < 80 ? -232 : top;
                s.paintRound(at(rect(side * x - 2.6f, up - 26, 5.2f, x < 80 ? 226 : 192), 0, 0), marble);
                s.paintRound(at(onion(3.6f, 14), side * x, up - 24), marble);
            }
    }

    void kiosk(float x, float y, float size) {
        auto here = [&](const Path& path) { return at(moved(path, x, y, {.scale = size}), 0, 0); };
        s.paint(here(rect(-23, -30, 46, 30)), 0x7d4d63);
        for (float p : {-22.f, -8.f, 8.f, 22.f}) s.paintRound(here(rect(p - 2.5f, -32, 5, 32)), marble);
        s.paintRound(here(polygon({{-31, -30}, {-26, -37}, {26, -37}, {31, -30}})), marble);
        s.paintRound(here(onion(22, 50).translated(0, -36)), marble);
        s.paintRound(here(rect(-1.2f, -102, 2.4f, 20)), 0xe0ac50);
    }

    void dome() {
        s.paintRound(at(rect(-67, -268, 134, 64), 0, 0), marble);
        s.paintRound(at(rect(-71, -272, 142, 7), 0, 0), marble);
        s.paintShadow(at(rect(-70, -265, 140, 6), 0, 0), {.opacity = 0.35f, .blur = 3},
                      at(rect(-67, -268, 134, 64), 0, 0));
        s.paintRound(at(onion(68, 160), 0, -270), marble);
        // Draws a band of inlaid stones round the base of the dome, and petals at the top of the dome.
        for (int i = -9; i <= 9; ++i) {
            float a = i * 0.16f, x = 68 * std::sin(a);
            inlay(polygon({{x - 3 * std::cos(a), -255}, {x, -260}, {x + 3 * std::cos(a), -255}, {x, -250}}));
        }
        for (float y : {-263.f, -247.f}) inlay(rect(-67, y, 134, 1));
        for (float p : {-2.f, 2.f, -1.f, 1.f, 0.f}) {
            Path leaf = QTransform().translate(0, -430).rotate(90 - p * 17).map(petal(0, 26, 5));
            s.paintShadow(at(leaf, 1.5f, 2), {.opacity = 0.3f, .blur = 2});
            s.paintRound(at(leaf, 0, 0), marble);
        }
        s.paintRound(at(polygon({{-2, -424}, {-2, -470}, {2, -470}, {2, -424}}), 0, 0), 0xf0bc58);
        for (auto [y, r] : {std::pair{-434.f, 5.f}, {-447.f, 4.f}, {-457.f, 3.f}})
            s.paintRound(at(circle(0, y, r), 0, 0), 0xf0bc58);
    }

    void plinth() {
        s.paintWall(at(rect(-330, -34, 660, 34), 0, 0), marble, {0, 0.1f, 1});
        s.paint(at(rect(-330, -28, 660, 2), 0, 0), 0x6e4a52, 0.4f);
        for (int i = -16; i <= 16; ++i) s.paint(at(pointedArch(6.2f, 19), i * 19.6f, -3), 0x8d5f66, 0.55f);
        s.paintWall(at(rect(-334, -37, 668, 5), 0, 0), marble, {0, 0.6f, 0.8f});
    }
};

/// Draws a cypress: dense, with a ragged outline, and dark against the morning sky.
void cypress(Scenery& s, float x, float y, float h) {
    Path p(QPointF(x, y));
    constexpr int steps = 60;
    for (int i = 0; i <= 2 * steps; ++i) {
        float up = 1 - std::abs(float(i) / steps - 1), side = i <= steps ? -1 : 1;
        float w = h * 0.115f * std::pow(std::sin(float(M_PI) * std::pow(0.04f + up * 0.96f, 0.72f)), 0.8f);
        p.lineTo(x + side * w * mix(0.80f, 1.12f, randomAt(i, int(x))),
                 y - h * (up * 0.97f + 0.03f * randomAt(i, 7)));
    }
    p.closeSubpath();
    s.paintShadow(ellipse(x + h * 0.16f, y - 1, h * 0.26f, h * 0.028f),
                  {.opacity = 0.7f, .blur = 1 + h * 0.014f});
    s.paintRound(p, [x, h](float px, float py) { // draws twigs that point up like flames
        float u = (px - x) / h, v = py / h,
              leaf = layeredNoise(u * 34 + 40, v * 13 + std::abs(u) * 30, 4, int(x));
        return mix(colour(0x0a2018), colour(0x5c8a44), smoothstep(0.32f, 0.78f, leaf));
    });
}

void behind(Scenery& s) {
    s.fill([](float x, float y) {
        Vec3 sky = gradientColour(
            {{0, 0x3c4488}, {170, 0x8a68a8}, {340, 0xee9490}, {500, 0xffc586}, {600, 0xffe6b8}}, y);
        float away = std::hypot((x - 96) / 300, (y - 500) / 270);
        sky = sky + colour(0xffb060) * (0.9f * std::exp(-away * away * 2));
        Vec3 cloud = mix(mix(colour(0xd890a8), colour(0xffd0a8), smoothstep(40, 330, y)), colour(0xfff0d0),
                         std::exp(-away * away));
        return mix(sky, cloud, 0.7f * cloudDensity(x, y, 150, 0.50f, 4));
    });
    s.paint(circle(96, 492, 27), Vec3{2.2f, 1.6f, 1.0f}, {.opacity = 0.95f, .blur = 1.5f});
    s.paintGlow(circle(96, 492, 40), Vec3{0.8f, 0.42f, 0.18f}, {.blur = 40});
    // Draws trees far behind the terrace.
    Path far;
    far.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 70; ++i)
        far.addPath(circle(i * 10.6f, 574 - 9 * randomAt(i, 1), 9 + 12 * randomAt(i, 2)));
    s.paint(far, 0xb07a88, {.opacity = 0.75f, .blur = 1.5f});
    for (auto [x, y, size] : {std::tuple{206.f, 196.f, 1.f},
                              {232.f, 180.f, 0.8f},
                              {188.f, 172.f, 0.7f},
                              {560.f, 240.f, 0.75f},
                              {584.f, 228.f, 0.6f}})
        s.paint(stroked(moved(arc(-5, 3, 6, {.startAngle = 20, .sweepAngle = 130}, 0.1f)
                                  .united(arc(6, 3, 6, {.startAngle = 30, .sweepAngle = 130}, 0.1f)),
                              x, y, {.scale = size}),
                        1.1f),
                0x4a3058, 0.8f);
}

void landmark(Scenery& s) { Mausoleum(s).build(); }

/// Draws the foreground: a garden and a pool in front of the building.
void before(Scenery& s) {
    constexpr float far = 598;
    auto strip = [](float from, float to) {
        return polygon(
            {{360 + from * 0.16f, far}, {360 + to * 0.16f, far}, {360 + to, 960}, {360 + from, 960}});
    };
    // Returns the distance from the viewer to the ground in the image row `y`. The distance is 1 in the
    // lowest row.
    auto depth = [](float y) { return 1 / (0.16f + 0.84f * std::max(0.0f, (y - far) / (960 - far))); };
    s.paint(rect(0, far, imageWidth, imageHeight), [&](float x, float y) {
        float d = depth(y), u = (x - 360) * d, v = d * 420;
        float blade = layeredNoise(u * 0.10f, v * 0.16f, 4, 5),
              mown = std::fmod(v / 46 + 40, 2) < 1 ? 1 : 0.86f;
        return mix(colour(0xb8a060), colour(0x1d4a2a), smoothstep(590, 800, y)) *
               ((0.55f + 0.75f * blade) * mown);
    });
    s.paint(strip(-336, 336), [&](float x, float y) {
        float d = depth(y), u = (x - 360) * d, v = d * 420;
        float slab = mix(0.86f, 1.06f, randomAt(int(u / 44 + 50), int(v / 40), 3));
        if (std::fmod(u + 4400, 44) < 2 || std::fmod(v, 40) < 2) slab *= 0.78f;
        return mix(colour(0xffd9b4), colour(0x7a5664), smoothstep(600, 900, y)) * slab;
    });
    Path pool = strip(-236, 236);
    s.paint(strip(-246, 246),
            [](float, float y) { return mix(colour(0xffe8cc), colour(0xa07884), smoothstep(600, 900, y)); });
    s.paintWater(
        pool, far + 2,
        [](float, float y) { return mix(colour(0xb07888), colour(0x1c1a40), smoothstep(600, 900, y)); },
        [](float, float y) { return mix(0.95f, 0.42f, smoothstep(600, 930, y)); }, 0.4f);
    s.paint(rect(0, far - 22, imageWidth, 34), 0xffd8b0, {.opacity = 0.32f, .blur = 9});
    for (float at : {0.10f, 0.17f, 0.29f, 0.50f, 0.92f})
        for (float side : {-1.f, 1.f})
            cypress(s, 360 + side * 376 * (0.16f + 0.84f * at), far + at * 300, 36 + 262 * at);
    s.paint(rect(0, 640, imageWidth, 400), 0x100a24,
            [](float, float y) { return 0.60f * smoothstep(650, 930, y); });
}

} // namespace

const city::CityDesign city::india{.light = {.sunDirection = {-0.90f, 0.30f, 0.30f},
                                             .sunlight = Vec3{1.5f, 0.98f, 0.60f} * 1.0f,
                                             .skylight = colour(0x8a86d4) * 0.55f,
                                             .groundLight = colour(0xc07898) * 0.36f},
                                   .drawBackground = behind,
                                   .drawLandmark = landmark,
                                   .drawForeground = before,
                                   .landmarkX = 360,
                                   .landmarkTop = 120,
                                   .landmarkBottom = 600,
                                   .cloth = {.shaded = 0x260b04, .lit = 0xb4501c, .embroidery = 0xe49c48}};

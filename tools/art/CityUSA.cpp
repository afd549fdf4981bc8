// Draws the USA: the statue of a woman with a torch, in front of a skyline at dusk.
#include "Cities.h"

using namespace city;

namespace {

constexpr float shore = 664;

/// Draws the statue, which is made of green copper. The middle of her head is at (0, 0), and her feet are at
/// y = 345.
class Lady {
public:
    explicit Lady(Scenery& scenery) : s(scenery) {}

    void build() {
        pedestal();
        robe();
        tablet();
        torch();
        head();
    }

private:
    Scenery& s;
    static constexpr float X = 392, Y = 226, size = 0.91f;

    static Path at(const Path& path) { return moved(path, X, Y, {.scale = size}); }
    static Vec3 copper(float x, float y) {
        return mix(colour(0x4f9a86), colour(0x9cdcc0), layeredNoise(x * 0.06f, y * 0.022f, 4, 12));
    }
    void carve(const Path& path, float soft, float shade = 0.4f) {
        s.paintShadow(at(path).translated(2.2, 2.5), {.opacity = shade, .blur = 3});
        s.paintBeveled(at(path), copper, soft * size);
    }
    /// Draws a fold of cloth between two points. `bend` moves the middle of the fold sideways.
    void fold(QPointF a, QPointF b, float bend, float width) {
        QPointF way = b - a, across(-way.y(), way.x());
        across /= std::hypot(across.x(), across.y());
        QPointF m = (a + b) / 2 + across * bend;
        Path p(a);
        p.quadTo(m + across * width, b), p.quadTo(m - across * width, a), p.closeSubpath();
        carve(p, width * 0.7f, 0.45f);
    }

    void pedestal() {
        auto stone = [](float x, float y) {
            float block = mix(0.88f, 1.06f, randomAt(int(x / 15 + (int(y / 8) % 2) * 0.5f), int(y / 8), 3));
            return mix(colour(0xb4988a), colour(0xf0dcc4), layeredNoise(x * 0.06f, y * 0.1f, 3, 2)) * block;
        };
        auto block = [&](float top, float foot, float rTop, float rFoot) {
            s.paintWall(at(polygon({{-rTop, top}, {rTop - 12, top}, {rFoot - 12, foot}, {-rFoot, foot}})),
                        stone, {-0.1f, 0, 1});
            s.paintWall(
                at(polygon({{rTop - 12, top}, {rTop + 14, top}, {rFoot + 15, foot}, {rFoot - 12, foot}})),
                stone, {1, 0, 0.1f});
        };
        block(452, 486, 128, 140);
        s.paintShadow(at(rect(-86, 452, 186, 14)), {.opacity = 0.5f, .blur = 6});
        block(362, 456, 66, 78);
        // Draws a porch with columns in the middle of the pedestal.
        s.paint(at(rect(-45, 380, 80, 48)), 0x3a2438, 0.85f);
        for (int i = 0; i < 5; ++i) s.paintRound(at(rect(-45 + i * 18.6f, 380, 5.5f, 48)), stone);
        s.paintWall(at(rect(-50, 426, 90, 6)), stone, {0, 0.5f, 0.8f});
        for (float y : {372.f, 440.f}) s.paint(at(rect(-70, y, 128, 2)), 0x4a3040, 0.45f);
        block(344, 364, 76, 70);
        s.paint(at(rect(-72, 361, 134, 4)), 0x4a3040, 0.5f);
    }

    void robe() {
        Path body({-40, 44});
        body.cubicTo(-58, 70, -50, 120, -54, 170), body.cubicTo(-60, 240, -80, 300, -80, 346);
        body.lineTo(78, 346), body.cubicTo(80, 280, 68, 220, 66, 170);
        body.cubicTo(66, 120, 62, 70, 40, 44), body.cubicTo(20, 32, -20, 32, -40, 44);
        carve(body, 40);
        // Draws the lower part of the robe. Its pleats get wider towards the hem. The outer pleats are drawn
        // first, because they are behind the others.
        for (int i : {-5, 5, -4, 4, -3, 3, -2, 2, -1, 1, 0}) {
            float hem = i * 14.2f - 1, hip = i * 9.5f + 2, high = 178 + 34 * randomAt(i, 3) + std::abs(i) * 4,
                  w = 9.5f;
            Path pleat({hip, high});
            pleat.cubicTo(hip + w * 0.8f, high + 50, hem + w, 290, hem + w, 345);
            pleat.quadTo(hem, 352, hem - w, 345),
                pleat.cubicTo(hem - w, 290, hip - w * 0.8f, high + 50, hip, high);
            pleat.closeSubpath();
            carve(pleat, 10, 0.5f);
        }
        // Draws the upper part of the robe, which runs from the hip to the opposite shoulder.
        for (int i = 0; i < 7; ++i)
            fold({-54, 206 - i * 21.0f}, {46 - i * 4.0f, 118 - i * 10.0f}, -16 + i * 2.0f, 9);
        for (int i = 0; i < 4; ++i) fold({44 + i * 6.0f, 130}, {38 + i * 10.0f, 290 - i * 22.0f}, 4, 8);
    }

    void tablet() {
        Path upper({38, 52});
        upper.cubicTo(66, 62, 78, 100, 74, 136), upper.cubicTo(66, 152, 44, 150, 36, 138),
            upper.cubicTo(44, 110, 38, 80, 38, 52);
        carve(upper, 14);
        Path slab = QTransform().translate(60, 98).rotate(14).map(roundedRect(-21, -38, 42, 74, 2));
        s.paintShadow(at(slab).translated(-4, 5), {.opacity = 0.5f, .blur = 4});
        s.paintWall(at(slab.translated(4, -1)), copper, {1, 0.3f, 0.1f});
        s.paintWall(at(slab), copper, {-0.25f, 0.1f, 0.95f});
        s.paint(at(stroked(QTransform().translate(60, 98).rotate(14).map(roundedRect(-16, -33, 32, 64, 1)),
                           1.2f)),
                0x2c5a50, 0.5f);
        carve(ellipse(52, 134, 14, 8, {.degrees = -12}), 6);
        for (int i = 0; i < 4; ++i)
            carve(ellipse(42 + i * 6.0f, 128 + i * 0.5f, 3, 8, {.degrees = 14}), 3, 0.25f);
    }

    void torch() {
        // Draws the sleeve that hangs from the raised arm.
        Path sleeve({-22, 40});
        sleeve.cubicTo(-40, 30, -54, 4, -60, -22), sleeve.cubicTo(-76, -18, -80, -6, -76, 10);
        sleeve.cubicTo(-74, 50, -62, 84, -50, 104), sleeve.cubicTo(-34, 90, -22, 64, -22, 40);
        carve(sleeve, 16);
        fold({-62, -16}, {-50, 96}, 8, 7), fold({-68, -12}, {-58, 70}, 4, 5),
            fold({-54, -8}, {-34, 70}, 8, 6);
        Path arm({-58, -10});
        arm.cubicTo(-58, -40, -54, -66, -50, -92), arm.lineTo(-66, -94),
            arm.cubicTo(-72, -66, -78, -36, -76, -10), arm.closeSubpath();
        carve(arm, 10);
        s.paintRound(at(polygon({{-62, -80}, {-68, -116}, {-50, -116}, {-55, -80}})), copper);
        carve(ellipse(-58, -94, 11, 9), 6);
        s.paintRound(at(polygon({{-76, -122}, {-70, -112}, {-48, -112}, {-42, -122}})), copper);
        s.paintRound(at(rect(-78, -126, 38, 5)), copper);
        Path flame({-70, -126});
        flame.cubicTo(-80, -146, -64, -152, -62, -176), flame.cubicTo(-50, -164, -56, -152, -48, -148),
            flame.cubicTo(-42, -140, -44, -132, -48, -126), flame.closeSubpath();
        s.paintGlow(at(flame), Vec3{1.1f, 0.55f, 0.16f}, {.blur = 26});
        s.paint(at(flame), [](float, float y) {
            return mix(Vec3{2.4f, 1.9f, 1.0f}, Vec3{2.2f, 1.0f, 0.25f}, smoothstep(95, 55, y));
        });
    }

    void head() {
        Path neck({-12, 14});
        neck.cubicTo(-11, 34, -20, 42, -34, 48), neck.lineTo(34, 48), neck.cubicTo(20, 42, 11, 34, 12, 14),
            neck.closeSubpath();
        carve(neck, 11);
        s.paintShadow(at(ellipse(2, 27, 14, 8)), {.opacity = 0.5f, .blur = 4}, at(neck));
        fold({-37, 47}, {38, 48}, 9, 7), fold({-33, 54}, {40, 50}, 12, 6);
        for (int i = -3; i <= 3; ++i) {
            auto ray = [&](float from, float to) {
                return at(QTransform()
                              .translate(0, -14)
                              .rotate(i * 25 - 90)
                              .map(polygon({{20, from}, {66, 0}, {20, to}})));
            };
            s.paintWall(ray(-4.2f, 0), copper, {-0.8f, 0.3f, 0.4f}),
                s.paintWall(ray(0, 4.2f), copper, {0.7f, 0.1f, 0.4f});
        }
        for (float side : {-1.f, 1.f}) // waves in the statue's hair
            for (int i = 0; i < 3; ++i)
                carve(ellipse(side * (18.5f - i * 1.5f), -4 + i * 9.5f, 6.5f, 7.5f, {.degrees = side * -14}),
                      5, 0.25f);
        Path face({-17.5f, -14});
        face.cubicTo(-18.5f, 4, -15, 19, -5, 26), face.quadTo(0, 28.5f, 5, 26),
            face.cubicTo(15, 19, 18.5f, 4, 17.5f, -14), face.closeSubpath();
        carve(face, 15);
        const uint32_t dark = 0x1a4640;
        for (float side : {-1.f, 1.f}) {
            s.paint(at(ellipse(side * 7.6f, -3.4f, 5.4f, 3.2f)), dark, {.opacity = 0.55f, .blur = 1.1f});
            s.paint(at(ellipse(side * 7.6f, -2.2f, 3.6f, 1.2f)), dark, {.opacity = 0.8f, .blur = 0.3f});
            s.paint(at(arc(side * 7.6f, 1.5f, 8.4f, {.startAngle = 52, .sweepAngle = 76}, 1.3f)), dark,
                    {.opacity = 0.5f, .blur = 0.3f});
        }
        s.paint(at(polygon({{0.6f, -6}, {5, 8.5f}, {0, 9.6f}})), dark, {.opacity = 0.6f, .blur = 0.6f});
        s.paint(at(line({-0.8f, -5}, {-0.8f, 7.5f}, 1.5f)), 0xe8f8dc, {.opacity = 0.45f, .blur = 0.6f});
        s.paint(at(ellipse(0.5f, 10.2f, 3.4f, 1)), dark, {.opacity = 0.7f, .blur = 0.3f});
        s.paint(at(ellipse(0, 15.6f, 5, 1)), dark, {.opacity = 0.85f, .blur = 0.25f}),
            s.paint(at(ellipse(0, 19.4f, 3.4f, 1.1f)), dark, {.opacity = 0.4f, .blur = 0.5f});
        Path crown({-22, -9});
        crown.quadTo(0, -17, 22, -9), crown.lineTo(20.5f, -25), crown.quadTo(0, -34, -20.5f, -25),
            crown.closeSubpath();
        carve(crown, 7);
        for (int i = -4; i <= 4; ++i)
            s.paint(at(roundedRect(i * 4.2f - 1.3f, -25 + std::abs(i) * 0.8f, 2.6f, 7, 1.2f)),
                    colour(0xffd080) * 1.1f, 0.95f);
    }
};

/// Draws towers in the evening. The last sunlight falls on their west sides, and some of their windows are
/// lit.
class Town {
public:
    Town(Scenery& scenery, float foot, float size, float haze, int seed)
        : s(scenery), foot(foot), size(size), haze(haze), seed(seed) {}

    void row() {
        for (float x = -10; x < imageWidth; x += (16 + 22 * randomAt(int(x), 6, seed)) * size) {
            float w = (20 + 20 * randomAt(int(x), 1, seed)) * size,
                  h = (46 + 120 * std::pow(randomAt(int(x), 2, seed), 1.7f)) * size;
            if (randomAt(int(x), 3, seed) > 0.6f) block(x + w * 0.22f, w * 0.56f, h * 1.16f);
            block(x, w, h);
        }
    }
    /// Draws a tower that gets narrower in steps, with a mast on top.
    void stepped(float x, float h) {
        const float w = 34 * size;
        s.paint(polygon({{x - 1, foot - h}, {x, foot - h * 1.24f}, {x + 1, foot - h}}), wall(foot - h));
        for (auto [part, up] : {std::pair{0.26f, 1.f}, {0.5f, 0.93f}, {0.72f, 0.80f}, {1.f, 0.40f}})
            block(x - w * part / 2, w * part, h * up);
    }
    /// Draws a tower whose top consists of shining arches.
    void crowned(float x, float h) {
        const float w = 26 * size;
        Path crown({x - w * 0.36f, foot - h * 0.84f});
        crown.cubicTo(x - w * 0.34f, foot - h * 0.95f, x - w * 0.06f, foot - h, x, foot - h * 1.22f);
        crown.cubicTo(x + w * 0.06f, foot - h, x + w * 0.34f, foot - h * 0.95f, x + w * 0.36f,
                      foot - h * 0.84f),
            crown.closeSubpath();
        s.paint(crown, mix(colour(0xffc890), wall(foot - h), 0.35f + haze * 0.5f));
        for (float r : {0.30f, 0.19f, 0.09f})
            s.paint(arc(x, foot - h * 0.85f, w * r, {.startAngle = 10, .sweepAngle = 160}, 1.1f),
                    wall(foot - h * 0.5f));
        block(x - w * 0.36f, w * 0.72f, h * 0.85f), block(x - w / 2, w, h * 0.6f);
    }
    /// Draws a glass tower that gets narrower towards the top, with a mast.
    void tapered(float x, float h) {
        const float w = 40 * size;
        s.paint(polygon({{x - 1.2f, foot - h}, {x, foot - h * 1.25f}, {x + 1.2f, foot - h}}), wall(foot - h));
        s.paint(
            polygon(
                {{x - w / 2, foot}, {x - w * 0.30f, foot - h}, {x + w * 0.30f, foot - h}, {x + w / 2, foot}}),
            [&](float, float y) { return wall(y) * 1.25f; });
        s.paint(polygon({{x - w / 2, foot}, {x, foot - h}, {x + w / 2, foot}}),
                [&](float, float y) { return mix(wall(y), colour(0xff9a78), 0.30f); });
        s.paint(polygon({{x - w / 2, foot}, {x - w * 0.30f, foot - h}, {x, foot - h}}),
                [&](float, float y) { return mix(wall(y), colour(0xffb488), 0.55f); });
    }

private:
    Scenery& s;
    float foot, size, haze;
    int seed;

    Vec3 wall(float y) const {
        return mix(colour(0x2a1c50), colour(0xf08878),
                   clamp01(haze + 0.42f * smoothstep(foot - 150, foot, y)));
    }
    void block(float x, float w, float h) {
        s.paint(rect(x, foot - h, w, h), [&](float, float y) { return wall(y); });
        s.paint(rect(x, foot - h, w * 0.22f, h),
                [&](float, float y) { return mix(wall(y), colour(0xffa080), 0.45f); });
        const float step = 5.4f * size;
        for (float wy = foot - h + step; wy < foot - 4; wy += step * 1.2f)
            for (float wx = x + w * 0.28f; wx < x + w - step * 0.7f; wx += step)
                if (float lamp = randomAt(int(wx * 7), int(wy * 7), seed); lamp > 0.66f)
                    s.paint(rect(wx, wy, step * 0.46f, step * 0.6f),
                            mix(colour(0xffb868), colour(0xfff0c8), lamp * 2 - 1), 0.9f - haze * 0.8f);
    }
};

void behind(Scenery& s) {
    s.fill([](float x, float y) {
        Vec3 sky = gradientColour(
            {{0, 0x10174a}, {170, 0x43307c}, {340, 0xb8486e}, {500, 0xff845c}, {650, 0xffcc84}}, y);
        float away = std::hypot((x - 150) / 300, (y - 560) / 190);
        sky = sky + colour(0xffa050) * (0.7f * std::exp(-away * away * 2));
        float heap = cloudDensity(x, y, 200, 0.54f, 23), lit = cloudDensity(x + 8, y + 14, 200, 0.54f, 23);
        Vec3 cloud = mix(colour(0x5a3480), colour(0xffa070), smoothstep(60, 480, y)) +
                     Vec3{0.9f, 0.4f, 0.3f} * std::max(0.0f, heap - lit);
        int cx = int(x / 11), cy = int(y / 11);
        float far = std::hypot(x / 11 - cx - 0.5f, y / 11 - cy - 0.5f);
        if (randomAt(cx, cy, 5) > 0.965f && y < 230)
            sky = sky + Vec3{1, 1, 1} * (0.6f * smoothstep(0.13f, 0, far) * (1 - y / 230));
        return mix(sky, cloud, 0.75f * heap);
    });
    const float quay = shore + 9;
    Town(s, quay, 0.75f, 0.52f, 2).row();
    Town middle(s, quay, 1.05f, 0.30f, 4);
    middle.crowned(652, 196), middle.stepped(562, 250), middle.tapered(96, 268);
    middle.row();
    Town(s, quay, 1.0f, 0.08f, 8).row();
    s.paint(rect(0, 590, imageWidth, 76), 0xffa078, {.opacity = 0.42f, .blur = 18});
}

void landmark(Scenery& s) { Lady(s).build(); }

void before(Scenery& s) {
    // Draws the wall round the statue's island, and the trees on the island.
    Path trees;
    trees.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 70; ++i) {
        float x = 130 + i * 7, open = smoothstep(150, 90, std::abs(x - 384));
        trees.addPath(circle(x, shore - 5 - 7 * randomAt(i, 1) + 14 * open, 7 + 7 * randomAt(i, 2)));
    }
    s.paint(trees, [](float x, float y) {
        return mix(colour(0x181a38), colour(0x8a5a50),
                   smoothstep(0.45f, 0.75f, layeredNoise(x * 0.2f, y * 0.2f, 3, 3)));
    });
    s.paintWall(roundedRect(118, shore - 4, 510, 13, 3), [](float x, float y) {
        return mix(colour(0x8c7068), colour(0xc8a898),
                   randomAt(int(x / 14 + (int(y / 5) % 2) * 0.5f), int(y / 5), 3));
    });
    s.paintWater(
        rect(0, shore + 9, imageWidth, 320), shore + 9,
        [](float, float y) { return mix(colour(0x94405e), colour(0x0a0c2e), smoothstep(660, 900, y)); },
        [](float, float y) { return mix(0.92f, 0.36f, smoothstep(670, 940, y)); }, 1.3f);
    s.paint(rect(0, 640, imageWidth, 400), 0x0a0820,
            [](float, float y) { return 0.62f * smoothstep(680, 900, y); });
}

} // namespace

const city::CityDesign city::usa{.light = {.sunDirection = {-0.78f, 0.30f, 0.42f},
                                           .sunlight = Vec3{1.45f, 0.92f, 0.66f} * 1.0f,
                                           .skylight = colour(0x7478c8) * 0.55f,
                                           .groundLight = colour(0xc06070) * 0.36f},
                                 .drawBackground = behind,
                                 .drawLandmark = landmark,
                                 .drawForeground = before,
                                 .landmarkX = 386,
                                 .landmarkTop = 56,
                                 .landmarkBottom = 390,
                                 .cloth = {.shaded = 0x0e0624, .lit = 0x542e8c, .embroidery = 0xb46c94}};

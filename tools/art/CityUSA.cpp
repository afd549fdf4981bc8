// The lady with the torch, before a skyline at dusk.
#include "Cities.h"

using namespace city;

namespace {

constexpr float shore = 668;

/// Copper, green from the sea. The middle of her head is (0, 0), her feet are at 345.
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
    static constexpr float X = 378, Y = 206, size = 0.89f;

    static Path at(const Path& path) { return put(path, X, Y, size); }
    static Vec3 copper(float x, float y) {
        return mix(colour(0x4f9a86), colour(0x9cdcc0), layeredNoise(x * 0.06f, y * 0.022f, 4, 12));
    }
    void carve(const Path& path, float soft, float shade = 0.4f) {
        s.shadow(at(path).translated(2.2, 2.5), shade, 3);
        s.swollen(at(path), copper, soft * size);
    }
    /// A fold of cloth between two points, bent aside.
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
            return mix(colour(0xb09a8c), colour(0xe8d4bc), layeredNoise(x * 0.06f, y * 0.1f, 3, 2));
        };
        auto block = [&](float top, float foot, float rTop, float rFoot) {
            s.wall(at(polygon({{-rTop, top}, {rTop, top}, {rFoot, foot}, {-rFoot, foot}})), stone);
            s.wall(at(polygon({{rTop, top}, {rTop + 26, top + 1}, {rFoot + 28, foot}, {rFoot, foot}})), stone,
                   {1, 0, 0.1f});
        };
        block(470, 520, 150, 170);
        block(356, 474, 62, 76);
        for (int i = 0; i < 4; ++i) s.lay(at(rect(-44 + i * 23.5f, 384, 16, 52)), 0x4a3440, 0.75f);
        s.lay(at(rect(-66, 448, 132, 3)), 0x5a4450, 0.6f);
        block(344, 358, 72, 68);
        for (int i = 0; i < 14; ++i) s.lay(at(rect(-140 + i * 21.0f, 486, 9, 16)), 0x4a3440, 0.5f);
    }

    void robe() {
        Path body({-40, 44});
        body.cubicTo(-58, 70, -52, 120, -54, 170), body.cubicTo(-58, 240, -74, 300, -72, 346),
            body.lineTo(70, 346);
        body.cubicTo(74, 280, 66, 220, 66, 170), body.cubicTo(66, 120, 62, 70, 40, 44);
        body.cubicTo(20, 32, -20, 32, -40, 44);
        carve(body, 40);
        // Below, the cloth falls straight.
        for (auto [a, b, bend, width] : {std::tuple{-50.f, -66.f, 3.f, 9.f},
                                         {-36.f, -46.f, 2.f, 10.f},
                                         {-22.f, -26.f, -2.f, 9.f},
                                         {-6.f, -4.f, 2.f, 10.f},
                                         {10.f, 16.f, -2.f, 9.f},
                                         {26.f, 36.f, -3.f, 10.f},
                                         {42.f, 54.f, -3.f, 9.f}})
            fold({a, 200 - std::abs(a) * 0.4f}, {b, 347}, bend, width);
        // Above, it is drawn from the hip to the other shoulder.
        for (int i = 0; i < 7; ++i)
            fold({-54, 206 - i * 21.0f}, {46 - i * 4.0f, 118 - i * 10.0f}, -16 + i * 2.0f, 9);
        for (int i = 0; i < 4; ++i) fold({44 + i * 6.0f, 130}, {38 + i * 10.0f, 290 - i * 22.0f}, 4, 8);
    }

    void tablet() {
        Path upper({38, 52});
        upper.cubicTo(66, 62, 78, 100, 74, 136), upper.cubicTo(66, 152, 44, 150, 36, 138),
            upper.cubicTo(44, 110, 38, 80, 38, 52);
        carve(upper, 14);
        Path slab = QTransform().translate(60, 98).rotate(14).map(box(-21, -38, 42, 74, 2));
        s.shadow(at(slab).translated(-4, 5), 0.5f, 4);
        s.wall(at(slab.translated(4, -1)), copper, {1, 0.3f, 0.1f});
        s.wall(at(slab), copper, {-0.25f, 0.1f, 0.95f});
        s.lay(at(stroked(QTransform().translate(60, 98).rotate(14).map(box(-16, -33, 32, 64, 1)), 1.2f)),
              0x2c5a50, 0.5f);
        carve(oval(52, 134, 14, 8, -12), 6);
        for (int i = 0; i < 4; ++i) carve(oval(42 + i * 6.0f, 128 + i * 0.5f, 3, 8, 14), 3, 0.25f);
    }

    void torch() {
        // The sleeve hangs from the raised arm.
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
        s.turned(at(polygon({{-62, -80}, {-68, -116}, {-50, -116}, {-55, -80}})), copper);
        carve(oval(-58, -94, 11, 9), 6);
        s.turned(at(polygon({{-76, -122}, {-70, -112}, {-48, -112}, {-42, -122}})), copper);
        s.turned(at(rect(-78, -126, 38, 5)), copper);
        Path flame({-70, -126});
        flame.cubicTo(-80, -146, -64, -152, -62, -176), flame.cubicTo(-50, -164, -56, -152, -48, -148),
            flame.cubicTo(-42, -140, -44, -132, -48, -126), flame.closeSubpath();
        s.shine(at(flame), Vec3{1.1f, 0.55f, 0.16f}, 26);
        s.lay(at(flame), [](float, float y) {
            return mix(Vec3{2.4f, 1.9f, 1.0f}, Vec3{2.2f, 1.0f, 0.25f}, smoothstep(95, 55, y));
        });
    }

    void head() {
        carve(polygon({{-13, 18}, {13, 18}, {18, 46}, {-18, 46}}), 10);
        for (int i = -3; i <= 3; ++i) {
            Path ray = QTransform()
                           .translate(0, -12)
                           .rotate(i * 25 - 90)
                           .map(polygon({{22, -3.6f}, {62, 0}, {22, 3.6f}}));
            s.wall(at(ray), copper, {i < 0 ? -0.7f : 0.5f, 0.3f, 0.5f});
        }
        for (float side : {-1.f, 1.f}) carve(oval(side * 17, 0, 9, 20, side * -8), 7); // her hair
        Path face({-18, -14});
        face.cubicTo(-19, 8, -13, 26, 0, 29), face.cubicTo(13, 26, 19, 8, 18, -14), face.closeSubpath();
        carve(face, 11);
        for (float side : {-1.f, 1.f}) {
            s.lay(at(oval(side * 7.8f, -1.5f, 5, 2.6f)), 0x1c4440, 0.75f, 0.7f);
            s.lay(at(arc(side * 7.8f, 3, 8, 50, 80, 1.6f)), 0x2c6a5c, 0.8f, 0.4f);
        }
        s.lay(at(polygon({{1, -3}, {4, 10}, {-1, 11}})), 0x2c6a5c, 0.7f, 0.7f);
        s.lay(at(oval(0, 17, 5.4f, 1.7f)), 0x1c4440, 0.75f, 0.5f);
        Path crown({-23, -10});
        crown.quadTo(0, -17, 23, -10), crown.lineTo(21, -24), crown.quadTo(0, -33, -21, -24),
            crown.closeSubpath();
        carve(crown, 6);
        for (int i = -4; i <= 4; ++i)
            s.lay(at(rect(i * 4.3f - 1.3f, -24 + std::abs(i) * 0.7f, 2.6f, 6)), colour(0xffc870), 0.9f);
    }
};

[[maybe_unused]] void skyline(Scenery& s, float foot, float scale, float haze, int seed) {
    for (int i = 0; i < 34; ++i) {
        float w = (20 + 22 * hash(i, 1, seed)) * scale, x = i * 24 * scale - 20;
        float h = (60 + 150 * std::pow(hash(i, 2, seed), 1.6f)) * scale;
        if (x > wide) break;
        Path block = rect(x, foot - h, w, h);
        if (hash(i, 3, seed) > 0.6f)
            block.addPath(rect(x + w * 0.25f, foot - h * 1.12f, w * 0.5f, h * 0.12f));
        if (hash(i, 4, seed) > 0.8f)
            block.addPath(rect(x + w * 0.46f, foot - h * 1.34f, w * 0.08f, h * 0.3f));
        s.lay(block, [&](float, float y) {
            return mix(colour(0x241c4c), colour(0xe8787c), haze + 0.35f * smoothstep(foot - 160, foot, y));
        });
        float step = 5.2f * scale;
        for (float wy = foot - h + step; wy < foot - 4; wy += step * 1.3f)
            for (float wx = x + step * 0.5f; wx < x + w - step * 0.6f; wx += step)
                if (hash(int(wx * 7), int(wy * 7), seed) > 0.62f)
                    s.lay(rect(wx, wy, step * 0.5f, step * 0.62f), colour(0xffd08a), 0.85f - haze * 0.6f);
    }
}

void behind(Scenery& s) { s.fill(0x888888); }
void landmark(Scenery& s) { Lady(s).build(); }
void before(Scenery&) {}
} // namespace
const city::Sight city::usa{.name="usa", .light={}, .behind=behind,.landmark=landmark,.before=before,.place={300,40,300,600}};

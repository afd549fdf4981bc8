// A bright morning on the bay: three towers that carry a ship, and the lion with the fish's tail.
#include "Cities.h"

using namespace city;

namespace {

constexpr float shore = 600;

void towers(Scenery& s) {
    for (int i = 0; i < 3; ++i) {
        float x = 96 + i * 146;
        // A broad front of glass, and the narrow side that leans against it.
        Path front({x - 40, 226}), side({x + 40, 226});
        front.lineTo(x + 40, 226), front.cubicTo(x + 42, 380, x + 46, 480, x + 50, shore),
            front.lineTo(x - 46, shore);
        front.cubicTo(x - 43, 480, x - 41, 380, x - 40, 226);
        side.lineTo(x + 54, 226), side.cubicTo(x + 56, 360, x + 66, 500, x + 80, shore),
            side.lineTo(x + 50, shore);
        side.cubicTo(x + 46, 480, x + 42, 380, x + 40, 226);
        s.wall(side,
               [](float px, float y) {
                   float floor = std::fmod(y, 7.5f) < 1.6f ? 0.75f : 1;
                   return mix(colour(0x5a8aa0), colour(0x9cc4cc), noise(px * 0.1f, y * 0.02f, 3)) * floor;
               },
               {0.9f, 0.1f, 0.4f});
        s.lay(front, [x](float px, float y) {
            float u = (px - x) / 42, pane = hash(int((px - x + 60) / 6.1f), int(y / 7.5f), 8);
            Vec3 glass = blend({{226, 0x4c9cc0}, {380, 0x9ad8e0}, {600, 0xe8fbf4}}, y + 60 * u);
            glass = glass * mix(0.82f, 1.08f, pane);
            float glint = std::exp(-std::pow((u + 0.45f - (y - 300) / 700) * 3.2f, 2.0f));
            glass = glass + Vec3{1, 0.95f, 0.8f} * (0.45f * glint);
            if (std::fmod(y, 7.5f) < 1.5f) glass = glass * 0.72f;
            if (std::fmod(px - x + 60, 12.2f) < 1.2f) glass = glass * 0.86f;
            return glass;
        });
    }
    // The ship.
    Path hull({8, 196});
    hull.cubicTo(120, 202, 380, 202, 522, 196);
    hull.cubicTo(512, 216, 496, 226, 470, 229);
    hull.cubicTo(340, 236, 170, 236, 78, 228);
    hull.cubicTo(46, 224, 20, 212, 8, 196);
    s.shadow(hull.translated(0, 16), 0.45f, 8, rect(50, 226, 460, 60));
    s.wall(hull, [](float x, float y) {
        float rib = std::fmod(x, 11.0f) < 1.2f ? 0.88f : 1;
        return mix(colour(0xf6f4ea), colour(0x7d98a4), smoothstep(200, 232, y)) * rib;
    });
    s.lay(line({10, 197}, {520, 197}, 3), 0xffffff);
    for (int i = 0; i < 46; ++i) {
        float x = 40 + i * 10.2f, h = 8 + 9 * hash(i, 4);
        if (hash(i, 9) < 0.25f) continue;
        s.lay(line({x, 196}, {x, 196 - h}, 1.2f), 0x5c6a3c);
        s.lay(oval(x, 195 - h, 5.5f, 3.8f), mix(colour(0x2f8a50), colour(0x8cc860), hash(i, 5)));
    }
    s.wall(rect(196, 183, 74, 14), 0xf0f4f0);
}

/// White stone; it looks to the left. Its foot is (0, 0), its crown some 330 above.
class Lion {
public:
    Lion(Scenery& scenery, float x, float y, float size) : s(scenery), x(x), y(y), size(size) {}

    void build() {
        tail();
        body();
        mane();
        head();
        waves();
    }
    QPointF mouth() const { return {x - 74 * size, y - 246 * size}; }

private:
    Scenery& s;
    float x, y, size;

    Path at(const Path& path) const { return put(path, x, y, size); }
    static Vec3 stone(float px, float py) {
        return mix(colour(0xd8e0dc), colour(0xffffff), layeredNoise(px * 0.05f, py * 0.05f, 3, 6));
    }
    void carve(const Path& path, float soft) {
        s.shadow(at(path).translated(2.5 * size, 3.5 * size), 0.38f, 2.6f * size);
        s.swollen(at(path), stone, soft * size);
    }

    void tail() {
        Path t({30, -60});
        t.cubicTo(60, -20, 108, -18, 112, -70), t.cubicTo(113, -92, 100, -112, 84, -128);
        t.cubicTo(112, -126, 134, -138, 142, -164), t.cubicTo(156, -130, 152, -104, 138, -84);
        t.cubicTo(146, -20, 104, 14, 30, 6), t.closeSubpath();
        carve(t, 14);
    }

    void body() {
        Path b({-34, -204});
        b.cubicTo(-62, -160, -66, -100, -52, -50), b.cubicTo(-48, -30, -48, -10, -52, 4), b.lineTo(62, 4);
        b.cubicTo(76, -50, 82, -130, 62, -210), b.closeSubpath();
        carve(b, 34);
        // Scales, row by row from below, each over the one beneath it.
        for (int row = 0; row < 11; ++row)
            for (int i = 0; i < 9; ++i) {
                float v = -18.0f - row * 14.5f, u = -52 + i * 15.5f + (row % 2 ? 7.7f : 0);
                Path scale({u - 8, v - 10});
                scale.cubicTo(u - 9, v + 4, u - 4, v + 8, u, v + 9),
                    scale.cubicTo(u + 4, v + 8, u + 9, v + 4, u + 8, v - 10);
                scale.closeSubpath();
                Path within = at(scale).intersected(at(b));
                s.lay(stroked(within, 1.3f * size), 0x5f8088, 0.45f);
            }
    }

    void lock(float fromX, float fromY, float length, float width, float turn) {
        carve(QTransform().translate(fromX, fromY).rotate(turn).map(petal(0, length, width, 0.38f)),
              width * 0.9f);
    }

    void mane() {
        carve(oval(20, -236, 66, 76, -12), 22);
        for (int ring = 0; ring < 3; ++ring)
            for (int i = 0; i < 11; ++i) {
                float a = -112.0f + i * 21.5f + ring * 9, r = 52.0f - ring * 17;
                float rad = a * float(M_PI) / 180;
                lock(16 + r * std::cos(rad), -238 + r * 1.1f * std::sin(rad), 46 - ring * 5, 11, a + 24);
            }
    }

    void head() {
        Path h({10, -306});
        h.cubicTo(-14, -318, -34, -308, -44, -292), h.cubicTo(-58, -288, -74, -280, -84, -268);
        h.cubicTo(-90, -260, -86, -252, -78, -249), h.cubicTo(-66, -248, -54, -246, -44, -236);
        h.cubicTo(-52, -230, -64, -228, -72, -229), h.cubicTo(-76, -216, -64, -204, -48, -202);
        h.cubicTo(-30, -196, -10, -200, 8, -214), h.cubicTo(30, -240, 30, -284, 10, -306);
        carve(h, 20);
        Path mouth({-82, -248});
        mouth.cubicTo(-62, -249, -50, -244, -38, -234), mouth.cubicTo(-52, -226, -64, -227, -73, -229),
            mouth.closeSubpath();
        s.lay(at(mouth), 0x35525a);
        s.lay(at(oval(-50, -276, 6, 4.2f, -14)), 0x39545c);
        s.lay(at(oval(-51.5f, -277.5f, 2, 1.6f)), 0xffffff);
        carve(QTransform().translate(-64, -284).rotate(-14).map(petal(0, 34, 5)), 4);
        s.lay(at(oval(-82, -263, 5, 4, -30)), 0x4a666c);
        carve(oval(6, -296, 12, 15, 24), 7);
        s.lay(at(oval(3, -294, 5, 8, 24)), 0x7c979c, 0.8f);
        for (float turn : {150.f, 128.f, 104.f}) lock(-44, -212, 26, 6, turn);
    }

    void waves() {
        for (int i = 0; i < 7; ++i) {
            float u = -96 + i * 32.0f;
            Path wave({u - 30, 30});
            wave.cubicTo(u - 22, -6, u + 6, -22, u + 22, -12), wave.cubicTo(u + 10, -10, u + 8, 0, u + 16, 8);
            wave.cubicTo(u + 26, 14, u + 30, 22, u + 30, 30), wave.closeSubpath();
            carve(wave, 9);
        }
        s.wall(at(rect(-128, 28, 256, 60)), [](float px, float py) { return stone(px, py) * 0.82f; });
        s.lay(at(rect(-128, 28, 256, 5)), 0xffffff, 0.7f);
    }
};

void fountain(Scenery& s, QPointF from) {
    QPointF to(150, 700);
    Path jet(from + QPointF(6, -5));
    jet.cubicTo(from + QPointF(-120, -34), to + QPointF(34, -210), to + QPointF(-16, 0));
    jet.lineTo(to + QPointF(30, 0));
    jet.cubicTo(to + QPointF(60, -190), from + QPointF(-110, -10), from + QPointF(6, 8));
    jet.closeSubpath();
    s.lay(jet, 0xffffff, 0.35f, 6);
    s.lay(
        jet,
        [](float x, float y) {
            return mix(colour(0xa8e4ec), colour(0xffffff), layeredNoise(x * 0.10f, y * 0.03f, 3, 2));
        },
        [](float x, float y) { return mix(0.70f, 1.0f, layeredNoise(x * 0.16f, y * 0.03f, 3, 9)); }, 0.8f);
    for (int i = 0; i < 60; ++i) {
        float a = float(M_PI) * hash(i, 1), r = 66 * std::sqrt(hash(i, 2));
        s.lay(circle(to.x() + 6 + r * std::cos(a), to.y() - r * 0.5f * std::sin(a), 1 + 3 * hash(i, 3)),
              0xffffff, 0.7f, 0.6f);
    }
    s.lay(oval(to.x() + 6, to.y(), 70, 11), 0xffffff, 0.75f, 6);
}

} // namespace

QImage city::makeSingapore() {
    Scenery s(wide, tall,
              {.from = {-0.6f, 0.6f, 0.55f},
               .sun = Vec3{1.0f, 0.93f, 0.78f} * 0.72f,
               .sky = colour(0x9cd4e8) * 0.62f,
               .ground = colour(0x4cb0b0) * 0.42f});
    s.fill([](float x, float y) {
        Vec3 sky = blend({{0, 0x0a78b0}, {240, 0x2cb0cc}, {460, 0x9ae4dc}, {600, 0xf4fbe0}}, y);
        float heap = layeredNoise(x / 150, y / 105, 6, 31) + 0.10f * smoothstep(200, 560, y);
        float body = smoothstep(0.54f, 0.66f, heap),
              lit = layeredNoise((x + 14) / 150, (y + 20) / 105, 6, 31) - heap;
        return mix(sky, mix(colour(0xb8dce4), colour(0xffffff), smoothstep(-0.06f, 0.06f, lit)),
                   body * 0.85f);
    });
    // The town behind.
    for (int i = 0; i < 26; ++i) {
        float x = i * 29 - 12, h = 30 + 70 * hash(i, 2, 5);
        s.lay(rect(x, shore - h, 24 + 14 * hash(i, 3), h),
              mix(colour(0x9fd6d8), colour(0xd4f0e8), hash(i, 4)));
    }
    towers(s);
    Path trees;
    trees.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 80; ++i)
        trees.addPath(circle(i * 9.4f, shore - 4 - 6 * hash(i, 1), 7 + 6 * hash(i, 2)));
    s.lay(trees, [](float x, float y) {
        return mix(colour(0x1c6a50), colour(0x7cc068), layeredNoise(x * 0.2f, y * 0.2f, 3, 1));
    });
    s.lay(rect(0, shore - 3, wide, 6), 0xe8f4e8);
    s.mirror(
        rect(0, shore + 2, wide, 400), shore,
        [](float, float y) { return mix(colour(0x38b8b8), colour(0x044858), smoothstep(600, 930, y)); },
        [](float, float y) { return mix(0.70f, 0.16f, smoothstep(600, 900, y)); }, 1.2f);
    Lion lion(s, 560, 680, 1.25f);
    fountain(s, lion.mouth());
    lion.build();
    s.lay(rect(0, 640, wide, 400), 0x02303c, [](float, float y) { return 0.55f * smoothstep(680, 930, y); });
    return s.finish(1, 0.08f);
}

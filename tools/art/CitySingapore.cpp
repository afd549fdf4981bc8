// Draws Singapore on a bright morning: the bay, three towers with a ship on top, and the statue of a lion
// with a fish's tail.
#include "Cities.h"

using namespace city;

namespace {

constexpr float shore = 600;

void towers(Scenery& s) {
    for (int i = 0; i < 3; ++i) {
        float x = 96 + i * 146;
        // Draws the glass front of a tower, and its narrow right side.
        Path front({x - 40, 226}), side({x + 40, 226});
        front.lineTo(x + 40, 226), front.cubicTo(x + 42, 380, x + 46, 480, x + 50, shore),
            front.lineTo(x - 46, shore);
        front.cubicTo(x - 43, 480, x - 41, 380, x - 40, 226);
        side.lineTo(x + 54, 226), side.cubicTo(x + 56, 360, x + 66, 500, x + 80, shore),
            side.lineTo(x + 50, shore);
        side.cubicTo(x + 46, 480, x + 42, 380, x + 40, 226);
        s.paintWall(side,
                    [](float px, float y) {
                        float floor = std::fmod(y, 7.5f) < 1.6f ? 0.75f : 1;
                        return mix(colour(0x5a8aa0), colour(0x9cc4cc), noise(px * 0.1f, y * 0.02f, 3)) *
                               floor;
                    },
                    {0.9f, 0.1f, 0.4f});
        s.paint(front, [x](float px, float y) {
            float u = (px - x) / 42, pane = randomAt(int((px - x + 60) / 6.1f), int(y / 7.5f), 8);
            Vec3 glass = gradientColour({{226, 0x4c9cc0}, {380, 0x9ad8e0}, {600, 0xe8fbf4}}, y + 60 * u);
            glass = glass * mix(0.82f, 1.08f, pane);
            float glint = std::exp(-std::pow((u + 0.45f - (y - 300) / 700) * 3.2f, 2.0f));
            glass = glass + Vec3{1, 0.95f, 0.8f} * (0.45f * glint);
            if (std::fmod(y, 7.5f) < 1.5f) glass = glass * 0.72f;
            if (std::fmod(px - x + 60, 12.2f) < 1.2f) glass = glass * 0.86f;
            return glass;
        });
    }
    // Draws the ship on top of the three towers.
    Path hull({8, 196});
    hull.cubicTo(120, 202, 380, 202, 522, 196);
    hull.cubicTo(512, 216, 496, 226, 470, 229);
    hull.cubicTo(340, 236, 170, 236, 78, 228);
    hull.cubicTo(46, 224, 20, 212, 8, 196);
    for (float x : {96.f, 242.f, 388.f})
        s.paintShadow(hull.translated(0, 16), {.opacity = 0.45f, .blur = 8}, rect(x - 40, 226, 94, 60));
    s.paintWall(hull, [](float x, float y) {
        float rib = std::fmod(x, 11.0f) < 1.2f ? 0.88f : 1;
        return mix(colour(0xf6f4ea), colour(0x7d98a4), smoothstep(200, 232, y)) * rib;
    });
    s.paint(line({10, 197}, {520, 197}, 3), 0xffffff);
    for (int i = 0; i < 46; ++i) {
        float x = 40 + i * 10.2f, h = 8 + 9 * randomAt(i, 4);
        if (randomAt(i, 9) < 0.25f) continue;
        s.paint(line({x, 196}, {x, 196 - h}, 1.2f), 0x5c6a3c);
        s.paint(ellipse(x, 195 - h, 5.5f, 3.8f), mix(colour(0x2f8a50), colour(0x8cc860), randomAt(i, 5)));
    }
    s.paintWall(rect(196, 183, 74, 14), 0xf0f4f0);
}

/// Draws the lion, a statue of white stone that faces left. Its base is at (0, 0), and the top of its head
/// about 340 higher.
class Lion {
public:
    Lion(Scenery& scenery, float x, float y, float size) : s(scenery), x(x), y(y), size(size) {}

    void build() {
        tail();
        body();
        carve(ellipse(16, -236, 66, 84, {.degrees = -14}), 30);
        mane(3, 46), mane(2, 31), mane(1, 16);
        head();
        mane(0, 2);
        ear();
        waves();
    }
    QPointF mouth() const { return {x - 62 * size, y - 222 * size}; }

private:
    Scenery& s;
    float x, y, size;

    Path at(const Path& path) const { return moved(path, x, y, {.scale = size}); }
    static Vec3 stone(float px, float py) {
        return mix(colour(0xdde2dc), colour(0xffffff), layeredNoise(px * 0.05f, py * 0.05f, 3, 6));
    }
    void carve(const Path& path, float soft, float shade = 0.36f) {
        s.paintShadow(at(path).translated(2.2 * size, 3.5 * size), {.opacity = shade, .blur = 2.6f * size});
        s.paintBeveled(at(path), stone, soft * size);
    }

    /// Returns the brightness of the scales on the lion's body. They point down, and each row overlaps the
    /// row below it.
    static float scales(float u, float v) {
        constexpr float wide = 17, high = 12.5f, r = 10.2f;
        int row = int(std::floor(v / high));
        float above = 9;
        for (int at = row - 1; at <= row + 1; ++at) {
            float shift = at % 2 ? wide / 2 : 0, column = std::round((u - shift) / wide) * wide + shift;
            float away = std::hypot(u - column, v - at * high) - r;
            if (away <= 0) {
                float rim = smoothstep(-2.4f, -0.4f, away);
                return mix(0.66f, 1.0f, smoothstep(0, 7, above)) + 0.16f * rim;
            }
            above = std::min(above, away);
        }
        return 0.7f;
    }

    void tail() {
        Path t({34, -74});
        t.cubicTo(52, -36, 92, -34, 98, -84), t.cubicTo(100, -104, 92, -118, 78, -134);
        t.cubicTo(96, -134, 108, -140, 116, -152), t.cubicTo(122, -142, 134, -138, 152, -140);
        t.cubicTo(140, -124, 134, -108, 136, -88), t.cubicTo(142, -20, 96, 16, 34, 6), t.closeSubpath();
        s.paintShadow(at(t).translated(2, 4), {.opacity = 0.4f, .blur = 4});
        s.paintBeveled(
            at(t),
            [this](float px, float py) {
                float u = (px - x) / size, v = (py - y) / size;
                return stone(px, py) * mix(scales(u + 200, v + 300), 1.0f, smoothstep(-96, -116, v));
            },
            15 * size);
        for (float a : {-128.f, -104.f, -78.f, -52.f})
            s.paint(at(QTransform().translate(116, -104).rotate(a).map(petal(4, 34, 1.6f))), 0x6f8c92, 0.5f);
    }

    void body() {
        Path b({-34, -210});
        b.cubicTo(-58, -166, -64, -104, -52, -54), b.cubicTo(-48, -32, -48, -10, -54, 6), b.lineTo(64, 6);
        b.cubicTo(76, -50, 80, -130, 58, -214), b.closeSubpath();
        s.paintBeveled(
            at(b),
            [this](float px, float py) {
                float u = (px - x) / size - 6, v = (py - y) / size;
                float round = std::asin(std::clamp(u / 68, -0.98f, 0.98f)) * 66;
                return stone(px, py) * scales(round + 170, v + 300);
            },
            42 * size);
        // Draws the shadow of the mane on the lion's body.
        s.paintShadow(at(ellipse(0, -196, 70, 34)), {.opacity = 0.45f, .blur = 12 * size}, at(b));
    }

    /// Draws a lock of the lion's mane. The lock bends sideways towards its tip.
    void lock(float fromX, float fromY, float length, float width, float turn, float swing) {
        Path p({0, -width});
        p.cubicTo(length * 0.4f, -width * 1.3f, length * 0.7f, -width * 0.6f + swing * 0.4f, length, swing);
        p.cubicTo(length * 0.66f, width * 0.9f + swing * 0.5f, length * 0.36f, width * 1.25f, 0, width);
        p.cubicTo(-width * 0.5f, width * 0.5f, -width * 0.5f, -width * 0.5f, 0, -width);
        carve(QTransform().translate(fromX, fromY).rotate(turn).map(p), width * 0.95f);
    }

    /// Draws a row of locks behind the lion's face, from the forehead to the chin.
    void mane(int row, float out) {
        const int count = 12 + row * 3;
        for (int i = 0; i < count; ++i) {
            float t = float(i) / (count - 1), a = mix(-104, 122, t), rad = a * float(M_PI) / 180;
            float px = 6 + (30 + out) * std::cos(rad), py = -250 + (62 + out * 0.8f) * std::sin(rad);
            float length = mix(30, 48, std::sin(t * float(M_PI)));
            lock(px, py, length, 11, a * 0.8f + 26, (i + row) % 2 ? 13 : 6);
        }
    }

    void head() {
        Path jaw({-30, -232});
        jaw.cubicTo(-46, -212, -60, -208, -76, -213), jaw.cubicTo(-84, -206, -82, -190, -68, -186);
        jaw.cubicTo(-44, -178, -10, -180, 14, -200), jaw.lineTo(10, -236), jaw.closeSubpath();
        carve(jaw, 13);
        Path mouth({-84, -240});
        mouth.lineTo(-76, -211), mouth.cubicTo(-60, -206, -44, -212, -28, -232), mouth.closeSubpath();
        s.paint(at(mouth), [this](float px, float) {
            return mix(colour(0x7f9a9c), colour(0x1c343c), smoothstep(-80, -48, (px - x) / size));
        });

        Path h({16, -318});
        h.cubicTo(-6, -330, -26, -322, -38, -306), h.cubicTo(-46, -300, -64, -290, -82, -282);
        h.cubicTo(-96, -278, -97, -266, -91, -260), h.cubicTo(-98, -250, -94, -236, -82, -235);
        h.cubicTo(-64, -238, -46, -238, -28, -230), h.cubicTo(-10, -214, 18, -212, 34, -236);
        h.cubicTo(46, -270, 40, -306, 16, -318), h.closeSubpath();
        carve(h, 24);
        carve(ellipse(-72, -249, 21, 12.5f, {.degrees = -6}), 9, 0.25f); // part of the face with the whiskers
        for (int i = 0; i < 6; ++i)
            s.paint(at(circle(-80 + i % 3 * 8.0f, -253 + i / 3 * 6.5f + i % 3, 1.1f)), 0x55747a, 0.8f);
        Path nose({-84, -281});
        nose.cubicTo(-97, -279, -99, -268, -92, -262), nose.cubicTo(-84, -262, -78, -268, -76, -276),
            nose.closeSubpath();
        s.paintBeveled(at(nose), 0x8ea4a4, 6 * size);
        s.paint(at(ellipse(-90, -266, 3.4f, 2.2f, {.degrees = 30})), 0x22383e);
        for (auto [tx, ty, down] :
             {std::tuple{-76.f, -237.f, 1.f}, {-44.f, -236.f, 0.6f}, {-69.f, -210.f, -0.9f}})
            s.paintWall(at(polygon({{tx - 3.6f, ty}, {tx + 3.6f, ty}, {tx, ty + 11 * down}})), 0xffffff);
        // Draws the lion's eye, which lies deep under the brow.
        s.paintShadow(at(ellipse(-44, -286, 13, 8, {.degrees = -20})), {.opacity = 0.55f, .blur = 4 * size});
        s.paint(at(ellipse(-46, -285, 7.2f, 5, {.degrees = -16})), 0xf4f8f4);
        s.paint(at(circle(-48.5f, -285, 3.6f)), 0x1c343c);
        s.paint(at(circle(-49.6f, -286.4f, 1.1f)), 0xffffff);
        Path brow({-24, -296});
        brow.cubicTo(-32, -312, -50, -308, -62, -288), brow.cubicTo(-52, -294, -40, -296, -24, -290),
            brow.closeSubpath();
        carve(brow, 6, 0.5f);
    }

    void ear() {
        Path e({-6, -300});
        e.cubicTo(-14, -326, 2, -344, 20, -338), e.cubicTo(30, -322, 26, -304, 14, -294), e.closeSubpath();
        carve(e, 8);
        s.paint(at(moved(e.translated(-8, 318), 9, -317, {.scale = 0.55f})), 0x7f9ba0,
                {.opacity = 0.8f, .blur = 1});
    }

    void waves() {
        for (int row = 0; row < 2; ++row)
            for (int i = 0; i < 7 - row; ++i) {
                float u = -98 + i * 33.0f + row * 17, v = row * 13.0f;
                Path wave({u - 32, 32});
                wave.cubicTo(u - 26, -4 + v, u - 4, -26 + v, u + 16, -18 + v);
                wave.cubicTo(u + 26, -13 + v, u + 26, 0 + v, u + 16, 1 + v);
                wave.cubicTo(u + 19, -8 + v, u + 8, -11 + v, u + 4, -3 + v);
                wave.cubicTo(u + 2, 12 + v, u + 20, 20, u + 32, 32), wave.closeSubpath();
                carve(wave, 9);
            }
        s.paintRound(at(rect(-134, 28, 262, 50)), [](float px, float py) { return stone(px, py) * 0.86f; });
        s.paintRound(at(roundedRect(-140, 25, 274, 10, 3)), stone);
    }
};
const float lionX = 540, lionY = 626, lionSize = 1.1f;

void fountain(Scenery& s, QPointF from) {
    QPointF to(120, 706);
    Path jet(from + QPointF(8, -6));
    jet.cubicTo(from + QPointF(-110, -50), to + QPointF(30, -240), to + QPointF(-14, 0));
    jet.lineTo(to + QPointF(34, 0));
    jet.cubicTo(to + QPointF(64, -214), from + QPointF(-100, -22), from + QPointF(8, 9));
    jet.closeSubpath();
    s.paint(jet, 0xffffff, {.opacity = 0.45f, .blur = 7});
    auto drops = [&](float x, float y, int seed) { // drops, stretched in the direction of the water jet
        float way = std::hypot(x - to.x() - 250, (y - to.y()) * 0.9f),
              along = std::atan2(to.y() - y, x - to.x());
        return layeredNoise(way * 0.16f, along * 5, 4, seed);
    };
    s.paint(jet,
            [&](float x, float y) {
                return mix(colour(0x9adde8), colour(0xffffff), smoothstep(0.3f, 0.6f, drops(x, y, 2)));
            },
            {.opacity = [&](float x,
                            float y) { return mix(0.55f, 1.0f, smoothstep(0.3f, 0.55f, drops(x, y, 9))); },
             .blur = 0.8f});
    for (int i = 0; i < 170; ++i) {
        float t = randomAt(i, 8), a = float(M_PI) * randomAt(i, 1), r = 74 * std::sqrt(randomAt(i, 2));
        QPointF spray = t < 0.7f
                            ? to + QPointF(8 + r * std::cos(a), -r * 0.62f * std::sin(a))
                            : jet.pointAtPercent(randomAt(i, 5) * 0.45) + QPointF(0, 22 * randomAt(i, 6));
        s.paint(circle(spray.x(), spray.y(), 0.8f + 2.4f * randomAt(i, 3)), 0xffffff,
                {.opacity = 0.75f, .blur = 0.5f});
    }
    for (float r : {1.f, 0.66f, 0.36f})
        s.paint(ellipse(to.x() + 8, to.y() + 2, 96 * r, 13 * r), 0xffffff, {.opacity = 0.42f, .blur = 5});
}

/// Draws the museum, which looks like an open flower.
void flower(Scenery& s) {
    for (auto [turn, size] : {std::pair{-72.f, 0.8f},
                              {72.f, 0.8f},
                              {-50.f, 0.95f},
                              {50.f, 0.95f},
                              {-27.f, 1.05f},
                              {27.f, 1.05f},
                              {0.f, 1.1f}}) {
        Path leaf =
            QTransform().translate(264, shore + 2).rotate(turn - 90).map(petal(0, 54 * size, 13, 0.66f));
        s.paintShadow(leaf.translated(2, 2), {.opacity = 0.3f, .blur = 2});
        s.paintBeveled(leaf, 0xf4f6f0, 8);
    }
}

void behind(Scenery& s) {
    s.fill([](float x, float y) {
        Vec3 sky = gradientColour({{0, 0x0670ac}, {230, 0x22a8cc}, {450, 0x92e0dc}, {600, 0xfafce4}}, y);
        auto heap = [](float u, float v) {
            return layeredNoise(u / 190, v / 120, 4, 31) + 0.08f * smoothstep(200, 560, v);
        };
        float here = heap(x, y), body = smoothstep(0.52f, 0.74f, here), lit = heap(x + 16, y + 24) - here;
        return mix(sky, mix(colour(0x8cc4d8), colour(0xffffff), smoothstep(-0.14f, 0.10f, lit)),
                   body * 0.92f);
    });
    // Draws the buildings in the background.
    for (int i = 0; i < 26; ++i) {
        float x = i * 29 - 12, h = 30 + 84 * randomAt(i, 2, 5), w = 22 + 14 * randomAt(i, 3);
        Vec3 wall = mix(colour(0x98d2d8), colour(0xd8f2ea), randomAt(i, 4));
        s.paint(rect(x, shore - h, w, h), wall);
        for (float y = shore - h + 5; y < shore - 8; y += 6)
            s.paint(rect(x + 3, y, w - 6, 2), wall * 0.82f, 0.7f);
    }
    towers(s);
    for (int i = 0; i < 5; ++i) { // low glass roofs in front of the towers
        Path roof({14 + i * 84.0f, shore});
        roof.quadTo(20 + i * 84.0f, shore - 34, 96 + i * 84.0f, shore - 24),
            roof.lineTo(98 + i * 84.0f, shore), roof.closeSubpath();
        s.paintBeveled(roof, 0xc8e8ec, 8);
    }
    Path trees;
    trees.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 120; ++i)
        trees.addPath(circle(i * 6.2f, shore - 2 - 5 * randomAt(i, 1), 5 + 6 * randomAt(i, 2)));
    s.paint(trees, [](float x, float y) {
        return mix(colour(0x14604c), colour(0x94cc6c),
                   smoothstep(0.35f, 0.7f, layeredNoise(x * 0.25f, y * 0.25f, 3, 1)));
    });
    flower(s);
    s.paint(rect(0, shore - 3, imageWidth, 6), 0xf4f4e4);
    s.paintWater(
        rect(0, shore + 2, imageWidth, 400), shore,
        [](float, float y) { return mix(colour(0x40c4c0), colour(0x034454), smoothstep(600, 900, y)); },
        [](float, float y) { return mix(0.75f, 0.16f, smoothstep(600, 900, y)); }, 1.2f);
    for (int i = 0; i < 260; ++i) { // sunlight on the waves
        float far = std::pow(randomAt(i, 1), 2.0f), y = shore + 6 + 240 * far;
        float x = 130 + (randomAt(i, 2) - 0.5f) * (260 + 300 * far), w = 2 + 12 * far;
        s.paint(ellipse(x, y, w, 0.7f + far), 0xffffff, {.opacity = 0.75f * (1 - far), .blur = 0.4f});
    }
}

void landmark(Scenery& s) { Lion(s, lionX, lionY, lionSize).build(); }

void before(Scenery& s) {
    // Draws the reflection of the lion's pedestal in the water, and small waves that break on the pedestal.
    const float left = lionX - 140 * lionSize, foot = lionY + 78 * lionSize;
    s.paint(rect(left + 8, foot, 254 * lionSize, 150),
            [&](float x, float y) {
                return mix(colour(0xa8c8c4), colour(0x1c7078),
                           smoothstep(0.4f, 0.6f, layeredNoise(x * 0.02f, y * 0.32f, 2, 5)));
            },
            {.opacity = [&](float, float y) { return 0.7f * smoothstep(foot + 110, foot, y); }, .blur = 3});
    for (int i = 0; i < 40; ++i)
        s.paint(ellipse(left + 4 + i * 6.9f, foot + 2 * randomAt(i, 1), 5 + 6 * randomAt(i, 2), 1.6f),
                0xffffff, {.opacity = 0.6f, .blur = 0.8f});
    fountain(s, Lion(s, lionX, lionY, lionSize).mouth());
    s.paint(rect(0, 640, imageWidth, 400), 0x022c38,
            [](float, float y) { return 0.62f * smoothstep(690, 900, y); });
}

} // namespace

const city::CityDesign city::singapore{
    .light = {.sunDirection = {-0.65f, 0.62f, 0.45f},
              .sunlight = Vec3{1.0f, 0.92f, 0.76f} * 0.86f,
              .skylight = colour(0xa4dcec) * 0.55f,
              .groundLight = colour(0x3ca4a8) * 0.34f},
    .drawBackground = behind,
    .drawLandmark = landmark,
    .drawForeground = before,
    .landmarkX = 545,
    .landmarkTop = 218,
    .landmarkBottom = 662,
    .cloth = {.shaded = 0x02202e, .lit = 0x0a84a8, .embroidery = 0x48c0bc}};

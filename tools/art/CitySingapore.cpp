// Draws Singapore on a bright morning: the bay, three towers with a ship on top, and the statue of a lion
// with a fish's tail.
#include "Cities.h"

using namespace city;

namespace {

constexpr float shoreY = 600;

// --- Background

/// Draws one of the three towers: its glass front, and its narrow right side. `x` is the middle of the front.
void drawTower(Scenery& scenery, float x) {
    constexpr float roofY = 226, floorHeight = 7.5f;
    Path front({x - 40, roofY});
    front.lineTo(x + 40, roofY);
    front.cubicTo(x + 42, 380, x + 46, 480, x + 50, shoreY);
    front.lineTo(x - 46, shoreY);
    front.cubicTo(x - 43, 480, x - 41, 380, x - 40, roofY);
    Path side({x + 40, roofY});
    side.lineTo(x + 54, roofY);
    side.cubicTo(x + 56, 360, x + 66, 500, x + 80, shoreY);
    side.lineTo(x + 50, shoreY);
    side.cubicTo(x + 46, 480, x + 42, 380, x + 40, roofY);

    auto sideColour = [](float px, float py) {
        const float joint = std::fmod(py, floorHeight) < 1.6f ? 0.75f : 1;
        return mix(colour(0x5a8aa0), colour(0x9cc4cc), noise(px * 0.1f, py * 0.02f, 3)) * joint;
    };
    const Vec3 facingRight{0.9f, 0.1f, 0.4f};
    scenery.paintWall(side, sideColour, facingRight);

    scenery.paint(front, [x](float px, float py) {
        const float across = (px - x) / 42; // -1 at the left edge, and 1 at the right edge
        Vec3 glass = gradientColour({{226, 0x4c9cc0}, {380, 0x9ad8e0}, {600, 0xe8fbf4}}, py + 60 * across);

        // Each pane has a slightly different brightness. The joints between panes are dark.
        constexpr float paneWidth = 6.1f;
        const float fromLeft = px - x + 60;
        const float pane = randomAt(int(fromLeft / paneWidth), int(py / floorHeight), 8);
        const bool isFloorJoint = std::fmod(py, floorHeight) < 1.5f,
                   isVerticalJoint = std::fmod(fromLeft, 2 * paneWidth) < 1.2f;
        glass = glass * mix(0.82f, 1.08f, pane);

        // The sun's reflection is a bright line that runs down from the left.
        const float reflection = bellCurve(across + 0.45f, (py - 300) / 700, 1 / 3.2f);
        glass = glass + Vec3{1, 0.95f, 0.8f} * (0.45f * reflection);
        if (isFloorJoint) glass = glass * 0.72f;
        if (isVerticalJoint) glass = glass * 0.86f;
        return glass;
    });
}

/// Draws the ship on top of the three towers, with a garden on its deck.
void drawShip(Scenery& scenery, std::initializer_list<float> towers) {
    Path hull({8, 196});
    hull.cubicTo(120, 202, 380, 202, 522, 196);
    hull.cubicTo(512, 216, 496, 226, 470, 229);
    hull.cubicTo(340, 236, 170, 236, 78, 228);
    hull.cubicTo(46, 224, 20, 212, 8, 196);
    for (float towerX : towers) {
        const Path topOfTower = rect(towerX - 40, 226, 94, 60);
        scenery.paintShadow(hull.translated(0, 16), {.opacity = 0.45f, .blur = 8}, topOfTower);
    }
    scenery.paintWall(hull, [](float x, float y) {
        const float rib = std::fmod(x, 11.0f) < 1.2f ? 0.88f : 1;
        return mix(colour(0xf6f4ea), colour(0x7d98a4), smoothstep(200, 232, y)) * rib;
    });
    const Path deck = line({10, 197}, {520, 197}, 3);
    scenery.paint(deck, 0xffffff);

    for (int i = 0; i < 46; ++i) { // trees
        const float x = 40 + i * 10.2f, height = 8 + 9 * randomAt(i, 4);
        const bool isGap = randomAt(i, 9) < 0.25f;
        if (isGap) continue;
        const Path trunk = line({x, 196}, {x, 196 - height}, 1.2f),
                   leaves = ellipse(x, 195 - height, 5.5f, 3.8f);
        scenery.paint(trunk, 0x5c6a3c);
        scenery.paint(leaves, mix(colour(0x2f8a50), colour(0x8cc860), randomAt(i, 5)));
    }
    const Path deckHouse = rect(196, 183, 74, 14);
    scenery.paintWall(deckHouse, 0xf0f4f0);
}

/// Draws the museum, which looks like an open flower.
void drawFlowerMuseum(Scenery& scenery) {
    struct Petal {
        float degrees, size;
    };
    constexpr float bevelWidth = 8;
    // The outer petals are drawn first, because they are behind the others.
    for (auto [degrees, size] :
         {Petal{-72, 0.8f}, {72, 0.8f}, {-50, 0.95f}, {50, 0.95f}, {-27, 1.05f}, {27, 1.05f}, {0, 1.1f}}) {
        const Path leaf = moved(petal(0, 54 * size, 13, 0.66f), 264, shoreY + 2, {.degrees = degrees - 90});
        scenery.paintShadow(leaf.translated(2, 2), {.opacity = 0.3f, .blur = 2});
        scenery.paintBeveled(leaf, 0xf4f6f0, bevelWidth);
    }
}

/// Returns the colour of the blue sky. The clouds are bright at the top left, where the sun is.
Vec3 skyColour(float x, float y) {
    const Vec3 sky = gradientColour({{0, 0x0670ac}, {230, 0x22a8cc}, {450, 0x92e0dc}, {600, 0xfafce4}}, y);
    auto densityAt = [](float u, float v) {
        return layeredNoise(u / 190, v / 120, 4, 31) + 0.08f * smoothstep(200, 560, v);
    };
    const float density = densityAt(x, y), densityBelow = densityAt(x + 16, y + 24);
    const float sunlight = smoothstep(-0.14f, 0.10f, densityBelow - density);
    const Vec3 cloud = mix(colour(0x8cc4d8), colour(0xffffff), sunlight);
    return mix(sky, cloud, smoothstep(0.52f, 0.74f, density) * 0.92f);
}

void drawDistantBuildings(Scenery& scenery) {
    for (int i = 0; i < 26; ++i) {
        const float x = i * 29 - 12, height = 30 + 84 * randomAt(i, 2, 5), width = 22 + 14 * randomAt(i, 3);
        const Vec3 wallColour = mix(colour(0x98d2d8), colour(0xd8f2ea), randomAt(i, 4));
        scenery.paint(rect(x, shoreY - height, width, height), wallColour);
        for (float y = shoreY - height + 5; y < shoreY - 8; y += 6) {
            const Path rowOfWindows = rect(x + 3, y, width - 6, 2);
            scenery.paint(rowOfWindows, wallColour * 0.82f, {.opacity = 0.7f});
        }
    }
}

/// Draws the promenade in front of the towers: low glass roofs, trees and the museum.
void drawPromenade(Scenery& scenery) {
    constexpr float bevelWidth = 8;
    for (int i = 0; i < 5; ++i) {
        const float left = 14 + i * 84.0f;
        Path roof({left, shoreY});
        roof.quadTo(left + 6, shoreY - 34, left + 82, shoreY - 24);
        roof.lineTo(left + 84, shoreY);
        roof.closeSubpath();
        scenery.paintBeveled(roof, 0xc8e8ec, bevelWidth);
    }
    Path trees;
    trees.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 120; ++i)
        trees.addPath(circle(i * 6.2f, shoreY - 2 - 5 * randomAt(i, 1), 5 + 6 * randomAt(i, 2)));
    scenery.paint(trees, [](float x, float y) {
        const float leaves = smoothstep(0.35f, 0.7f, layeredNoise(x * 0.25f, y * 0.25f, 3, 1));
        return mix(colour(0x14604c), colour(0x94cc6c), leaves);
    });
    drawFlowerMuseum(scenery);
    const Path quay = rect(0, shoreY - 3, imageWidth, 6);
    scenery.paint(quay, 0xf4f4e4);
}

void drawBay(Scenery& scenery) {
    auto waterColour = [](float, float y) {
        return mix(colour(0x40c4c0), colour(0x034454), smoothstep(600, 900, y));
    };
    auto reflection = [](float, float y) { return mix(0.75f, 0.16f, smoothstep(600, 900, y)); };
    constexpr float waveHeight = 1.2f;
    scenery.paintWater(rect(0, shoreY + 2, imageWidth, 400), shoreY, waterColour, reflection, waveHeight);
    // Draws sunlight on the waves. Near reflections are wider, and further apart.
    for (int i = 0; i < 260; ++i) {
        const float nearness = std::pow(randomAt(i, 1), 2.0f); // 0 at the shore
        const float x = 130 + (randomAt(i, 2) - 0.5f) * (260 + 300 * nearness),
                    y = shoreY + 6 + 240 * nearness;
        scenery.paint(ellipse(x, y, 2 + 12 * nearness, 0.7f + nearness), 0xffffff,
                      {.opacity = 0.75f * (1 - nearness), .blur = 0.4f});
    }
}

void drawBackground(Scenery& scenery) {
    scenery.fill(skyColour);
    drawDistantBuildings(scenery);
    const auto towers = {96.f, 242.f, 388.f};
    for (float x : towers) drawTower(scenery, x);
    drawShip(scenery, towers);
    drawPromenade(scenery);
    drawBay(scenery);
}

// --- The lion

constexpr float lionX = 540, lionY = 626, lionScale = 1.1f;

/// The lion, a statue of white stone that faces left. Its base is at (0, 0), and the top of its head about
/// 340 higher.
class Lion {
public:
    explicit Lion(Scenery& scenery) : scenery(scenery) {}

    void draw() {
        drawTail();
        drawBody();
        const Path backOfHead = ellipse(16, -236, 66, 84, {.degrees = -14});
        drawStone(backOfHead, {.bevelWidth = 30});
        drawManeRow({.number = 3, .distance = 46});
        drawManeRow({.number = 2, .distance = 31});
        drawManeRow({.number = 1, .distance = 16});
        drawMouth();
        drawFace();
        drawTeeth();
        drawEye();
        drawManeRow({.number = 0, .distance = 2});
        drawEar();
        drawPedestal();
    }
    /// Returns the position of the lion's mouth in the image.
    static QPointF mouth() { return {lionX - 62 * lionScale, lionY - 222 * lionScale}; }

private:
    Scenery& scenery;

    static Path toImage(const Path& path) { return moved(path, lionX, lionY, {.scale = lionScale}); }
    static Vec3 stone(float imageX, float imageY) {
        return mix(colour(0xdde2dc), colour(0xffffff), layeredNoise(imageX * 0.05f, imageY * 0.05f, 3, 6));
    }
    struct Carving {
        float bevelWidth;
        float shadow = 0.36f; ///< opacity of the shadow on the shapes below
    };
    void drawStone(const Path& path, const Carving& carving) {
        scenery.paintShadow(toImage(path).translated(2.2 * lionScale, 3.5 * lionScale),
                            {.opacity = carving.shadow, .blur = 2.6f * lionScale});
        scenery.paintBeveled(toImage(path), stone, carving.bevelWidth * lionScale);
    }

    /// Returns the brightness of a pattern of fish scales. They point down, and each row overlaps the row
    /// below it.
    static float fishScales(float x, float y) {
        constexpr float width = 17, rowHeight = 12.5f, radius = 10.2f;
        const int nearestRow = int(std::floor(y / rowHeight));
        float distanceToUpperRow = 9;
        for (int row = nearestRow - 1; row <= nearestRow + 1; ++row) { // the upper rows hide the lower rows
            const float shift = row % 2 ? width / 2 : 0;
            const float middleX = std::round((x - shift) / width) * width + shift, middleY = row * rowHeight;
            const float edgeDistance = std::hypot(x - middleX, y - middleY) - radius; // negative inside
            if (edgeDistance <= 0) {
                const float brightRim = smoothstep(-2.4f, -0.4f, edgeDistance);
                const float shadow = smoothstep(0, 7, distanceToUpperRow);
                return mix(0.66f, 1.0f, shadow) + 0.16f * brightRim;
            }
            distanceToUpperRow = std::min(distanceToUpperRow, edgeDistance);
        }
        return 0.7f;
    }

    void drawTail() {
        Path tail({34, -74});
        tail.cubicTo(52, -36, 92, -34, 98, -84);
        tail.cubicTo(100, -104, 92, -118, 78, -134);
        tail.cubicTo(96, -134, 108, -140, 116, -152);
        tail.cubicTo(122, -142, 134, -138, 152, -140);
        tail.cubicTo(140, -124, 134, -108, 136, -88);
        tail.cubicTo(142, -20, 96, 16, 34, 6);
        tail.closeSubpath();
        auto scalyStone = [](float imageX, float imageY) {
            const float x = (imageX - lionX) / lionScale, y = (imageY - lionY) / lionScale;
            const float finMask = smoothstep(-96, -116, y); // the fin at the end of the tail has no scales
            return stone(imageX, imageY) * mix(fishScales(x + 200, y + 300), 1.0f, finMask);
        };
        scenery.paintShadow(toImage(tail).translated(2, 4), {.opacity = 0.4f, .blur = 4});
        constexpr float bevelWidth = 15 * lionScale;
        scenery.paintBeveled(toImage(tail), scalyStone, bevelWidth);
        for (float degrees : {-128.f, -104.f, -78.f, -52.f}) {
            const Path groove = moved(petal(4, 34, 1.6f), 116, -104, {.degrees = degrees});
            scenery.paint(toImage(groove), 0x6f8c92, {.opacity = 0.5f});
        }
    }

    void drawBody() {
        Path body({-34, -210});
        body.cubicTo(-58, -166, -64, -104, -52, -54);
        body.cubicTo(-48, -32, -48, -10, -54, 6);
        body.lineTo(64, 6);
        body.cubicTo(76, -50, 80, -130, 58, -214);
        body.closeSubpath();
        auto scalyStone = [](float imageX, float imageY) {
            const float x = (imageX - lionX) / lionScale - 6, y = (imageY - lionY) / lionScale;
            // The body is round, so scales at the sides look narrower.
            const float alongSurface = std::asin(std::clamp(x / 68, -0.98f, 0.98f)) * 66;
            return stone(imageX, imageY) * fishScales(alongSurface + 170, y + 300);
        };
        constexpr float bevelWidth = 42 * lionScale;
        scenery.paintBeveled(toImage(body), scalyStone, bevelWidth);
        const Path shadowOfMane = ellipse(0, -196, 70, 34);
        scenery.paintShadow(toImage(shadowOfMane), {.opacity = 0.45f, .blur = 12 * lionScale}, toImage(body));
    }

    /// Returns a lock of hair that begins at (0, 0) and points to the right. `bend` is how far its tip bends
    /// down.
    static Path lockOfHair(float length, float bend) {
        constexpr float width = 11;
        Path lock({0, -width});
        lock.cubicTo(length * 0.4f, -width * 1.3f, length * 0.7f, -width * 0.6f + bend * 0.4f, length, bend);
        lock.cubicTo(length * 0.66f, width * 0.9f + bend * 0.5f, length * 0.36f, width * 1.25f, 0, width);
        lock.cubicTo(-width * 0.5f, width * 0.5f, -width * 0.5f, -width * 0.5f, 0, -width);
        return lock;
    }

    struct ManeRow {
        int number;     ///< 0 for the row next to the face
        float distance; ///< from the face
    };
    /// Draws a row of locks behind the lion's face, from the forehead to the chin.
    void drawManeRow(const ManeRow& row) {
        const int count = 12 + row.number * 3;
        for (int i = 0; i < count; ++i) {
            const float t = float(i) / (count - 1); // 0 at the forehead, and 1 at the chin
            const float degrees = mix(-104, 122, t), radians = toRadians(degrees);
            const float x = 6 + (30 + row.distance) * std::cos(radians),
                        y = -250 + (62 + row.distance * 0.8f) * std::sin(radians);
            const float length = mix(30, 48, std::sin(t * float(M_PI)));
            const float bend = (i + row.number) % 2 ? 13 : 6;
            drawStone(moved(lockOfHair(length, bend), x, y, {.degrees = degrees * 0.8f + 26}),
                      {.bevelWidth = 11 * 0.95f});
        }
    }

    /// Draws the lower jaw, and the dark inside of the open mouth.
    void drawMouth() {
        Path jaw({-30, -232});
        jaw.cubicTo(-46, -212, -60, -208, -76, -213);
        jaw.cubicTo(-84, -206, -82, -190, -68, -186);
        jaw.cubicTo(-44, -178, -10, -180, 14, -200);
        jaw.lineTo(10, -236);
        jaw.closeSubpath();
        drawStone(jaw, {.bevelWidth = 13});
        Path opening({-84, -240});
        opening.lineTo(-76, -211);
        opening.cubicTo(-60, -206, -44, -212, -28, -232);
        opening.closeSubpath();
        scenery.paint(toImage(opening), [](float imageX, float) {
            const float x = (imageX - lionX) / lionScale;
            return mix(colour(0x7f9a9c), colour(0x1c343c), smoothstep(-80, -48, x));
        });
    }

    void drawFace() {
        Path head({16, -318});
        head.cubicTo(-6, -330, -26, -322, -38, -306);
        head.cubicTo(-46, -300, -64, -290, -82, -282);
        head.cubicTo(-96, -278, -97, -266, -91, -260);
        head.cubicTo(-98, -250, -94, -236, -82, -235);
        head.cubicTo(-64, -238, -46, -238, -28, -230);
        head.cubicTo(-10, -214, 18, -212, 34, -236);
        head.cubicTo(46, -270, 40, -306, 16, -318);
        head.closeSubpath();
        drawStone(head, {.bevelWidth = 24});

        const Path upperLip = ellipse(-72, -249, 21, 12.5f, {.degrees = -6});
        drawStone(upperLip, {.bevelWidth = 9, .shadow = 0.25f});
        for (int i = 0; i < 6; ++i) { // the roots of the whiskers, in two rows
            const int column = i % 3, row = i / 3;
            const Path root = circle(-80 + column * 8.0f, -253 + row * 6.5f + column, 1.1f);
            scenery.paint(toImage(root), 0x55747a, {.opacity = 0.8f});
        }

        Path nose({-84, -281});
        nose.cubicTo(-97, -279, -99, -268, -92, -262);
        nose.cubicTo(-84, -262, -78, -268, -76, -276);
        nose.closeSubpath();
        constexpr float bevelWidth = 6 * lionScale;
        scenery.paintBeveled(toImage(nose), 0x8ea4a4, bevelWidth);
        const Path nostril = ellipse(-90, -266, 3.4f, 2.2f, {.degrees = 30});
        scenery.paint(toImage(nostril), 0x22383e);
    }

    void drawTeeth() {
        struct Tooth {
            float x, y;
            float length; // negative for a tooth that points up
        };
        for (auto [x, y, length] : {Tooth{-76, -237, 11}, {-44, -236, 11 * 0.6f}, {-69, -210, 11 * -0.9f}})
            scenery.paintWall(toImage(polygon({{x - 3.6f, y}, {x + 3.6f, y}, {x, y + length}})), 0xffffff);
    }

    /// Draws the lion's eye, which lies deep under the brow.
    void drawEye() {
        const Path socket = ellipse(-44, -286, 13, 8, {.degrees = -20}),
                   eyeball = ellipse(-46, -285, 7.2f, 5, {.degrees = -16}),
                   pupil = circle(-48.5f, -285, 3.6f), highlight = circle(-49.6f, -286.4f, 1.1f);
        scenery.paintShadow(toImage(socket), {.opacity = 0.55f, .blur = 4 * lionScale});
        scenery.paint(toImage(eyeball), 0xf4f8f4);
        scenery.paint(toImage(pupil), 0x1c343c);
        scenery.paint(toImage(highlight), 0xffffff);
        Path brow({-24, -296});
        brow.cubicTo(-32, -312, -50, -308, -62, -288);
        brow.cubicTo(-52, -294, -40, -296, -24, -290);
        brow.closeSubpath();
        drawStone(brow, {.bevelWidth = 6, .shadow = 0.5f});
    }

    void drawEar() {
        Path ear({-6, -300});
        ear.cubicTo(-14, -326, 2, -344, 20, -338);
        ear.cubicTo(30, -322, 26, -304, 14, -294);
        ear.closeSubpath();
        drawStone(ear, {.bevelWidth = 8});
        const Path insideOfEar = moved(ear.translated(-8, 318), 9, -317, {.scale = 0.55f});
        scenery.paint(toImage(insideOfEar), 0x7f9ba0, {.opacity = 0.8f, .blur = 1});
    }

    /// Draws the pedestal, with two rows of waves of stone round the lion's base.
    void drawPedestal() {
        for (int row = 0; row < 2; ++row)
            for (int i = 0; i < 7 - row; ++i) {
                const float x = -98 + i * 33.0f + row * 17, y = row * 13.0f;
                Path wave({x - 32, 32});
                wave.cubicTo(x - 26, -4 + y, x - 4, -26 + y, x + 16, -18 + y);
                wave.cubicTo(x + 26, -13 + y, x + 26, 0 + y, x + 16, 1 + y);
                wave.cubicTo(x + 19, -8 + y, x + 8, -11 + y, x + 4, -3 + y);
                wave.cubicTo(x + 2, 12 + y, x + 20, 20, x + 32, 32);
                wave.closeSubpath();
                drawStone(wave, {.bevelWidth = 9});
            }
        const Path base = rect(-134, 28, 262, 50), ledge = roundedRect(-140, 25, 274, 10, 3);
        scenery.paintRound(toImage(base), [](float x, float y) { return stone(x, y) * 0.86f; });
        scenery.paintRound(toImage(ledge), stone);
    }
};

void drawLandmark(Scenery& scenery) { Lion(scenery).draw(); }

// --- Foreground

/// Draws the water jet from the lion's mouth to the bay.
void drawFountain(Scenery& scenery) {
    const QPointF mouth = Lion::mouth(), splash(120, 706);
    Path jet(mouth + QPointF(8, -6));
    jet.cubicTo(mouth + QPointF(-110, -50), splash + QPointF(30, -240), splash + QPointF(-14, 0));
    jet.lineTo(splash + QPointF(34, 0));
    jet.cubicTo(splash + QPointF(64, -214), mouth + QPointF(-100, -22), mouth + QPointF(8, 9));
    jet.closeSubpath();
    scenery.paint(jet, 0xffffff, {.opacity = 0.45f, .blur = 7}); // mist round the jet

    // Returns noise that is stretched along the jet, so that it looks like flowing water.
    auto streaks = [&](float x, float y, int seed) {
        const float across = std::hypot(x - splash.x() - 250, (y - splash.y()) * 0.9f),
                    along = std::atan2(splash.y() - y, x - splash.x());
        return layeredNoise(across * 0.16f, along * 5, 4, seed);
    };
    auto waterColour = [&](float x, float y) {
        return mix(colour(0x9adde8), colour(0xffffff), smoothstep(0.3f, 0.6f, streaks(x, y, 2)));
    };
    auto waterOpacity = [&](float x, float y) {
        return mix(0.55f, 1.0f, smoothstep(0.3f, 0.55f, streaks(x, y, 9)));
    };
    scenery.paint(jet, waterColour, {.opacity = waterOpacity, .blur = 0.8f});

    // Draws drops. Most of them are round the splash, and the others fall from the jet.
    for (int i = 0; i < 170; ++i) {
        const float angle = float(M_PI) * randomAt(i, 1), distance = 74 * std::sqrt(randomAt(i, 2));
        const bool isAtSplash = randomAt(i, 8) < 0.7f;
        const QPointF drop =
            isAtSplash ? splash + QPointF(8 + distance * std::cos(angle), -distance * 0.62f * std::sin(angle))
                       : jet.pointAtPercent(randomAt(i, 5) * 0.45) + QPointF(0, 22 * randomAt(i, 6));
        scenery.paint(circle(drop.x(), drop.y(), 0.8f + 2.4f * randomAt(i, 3)), 0xffffff,
                      {.opacity = 0.75f, .blur = 0.5f});
    }
    for (float size : {1.f, 0.66f, 0.36f}) { // foam on the water
        const Path foam = ellipse(splash.x() + 8, splash.y() + 2, 96 * size, 13 * size);
        scenery.paint(foam, 0xffffff, {.opacity = 0.42f, .blur = 5});
    }
}

void drawForeground(Scenery& scenery) {
    // Draws the reflection of the lion's pedestal in the water, and small waves that break on the pedestal.
    constexpr float pedestalLeft = lionX - 140 * lionScale, pedestalBottom = lionY + 78 * lionScale;
    auto reflectionColour = [](float x, float y) {
        const float waves = smoothstep(0.4f, 0.6f, layeredNoise(x * 0.02f, y * 0.32f, 2, 5));
        return mix(colour(0xa8c8c4), colour(0x1c7078), waves);
    };
    auto reflectionOpacity = [](float, float y) {
        return 0.7f * smoothstep(pedestalBottom + 110, pedestalBottom, y);
    };
    scenery.paint(rect(pedestalLeft + 8, pedestalBottom, 254 * lionScale, 150), reflectionColour,
                  {.opacity = reflectionOpacity, .blur = 3});
    for (int i = 0; i < 40; ++i) {
        const Path wave = ellipse(pedestalLeft + 4 + i * 6.9f, pedestalBottom + 2 * randomAt(i, 1),
                                  5 + 6 * randomAt(i, 2), 1.6f);
        scenery.paint(wave, 0xffffff, {.opacity = 0.6f, .blur = 0.8f});
    }
    drawFountain(scenery);
    // Darkens the lowest part of the image, where the app shows the prize.
    scenery.paint(rect(0, 640, imageWidth, 400), 0x022c38,
                  {.opacity = [](float, float y) { return 0.62f * smoothstep(690, 900, y); }});
}

} // namespace

const city::CityDesign city::singapore{
    .light = {.sunDirection = {-0.65f, 0.62f, 0.45f},
              .sunlight = Vec3{1.0f, 0.92f, 0.76f} * 0.86f,
              .skylight = colour(0xa4dcec) * 0.55f,
              .groundLight = colour(0x3ca4a8) * 0.34f},
    .drawBackground = drawBackground,
    .drawLandmark = drawLandmark,
    .drawForeground = drawForeground,
    .landmarkX = 545,
    .landmarkTop = 218,
    .landmarkBottom = 662,
    .cloth = {.shaded = 0x02202e, .lit = 0x0a84a8, .embroidery = 0x48c0bc}};

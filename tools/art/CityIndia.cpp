// Draws India: a building of white marble at dawn, behind its pool.
#include "Cities.h"

using namespace city;

namespace {

// The middle of the building's base in the image. The ground begins here, and ends at the image's lower edge.
constexpr float middleX = 360, groundY = 598;

/// Returns a pointed arch. The middle of its base is at (0, 0), and its tip at (0, -height).
Path pointedArch(float halfWidth, float height) {
    const float w = halfWidth, top = -height;
    Path arch(QPointF(-w, 0));
    arch.lineTo(-w, top + w * 1.05f);
    arch.cubicTo(-w, top + w * 0.45f, -w * 0.45f, top + w * 0.28f, 0, top);
    arch.cubicTo(w * 0.45f, top + w * 0.28f, w, top + w * 0.45f, w, top + w * 1.05f);
    arch.lineTo(w, 0);
    arch.closeSubpath();
    return arch;
}

/// Returns an onion-shaped dome. The middle of its base is at (0, 0). The dome is wider than its base.
Path onionDome(float baseHalfWidth, float height) {
    const float w = baseHalfWidth, h = height;
    Path dome(QPointF(-w, 0));
    dome.cubicTo(-w * 1.42f, -h * 0.30f, -w * 1.12f, -h * 0.60f, -w * 0.50f, -h * 0.80f);
    dome.cubicTo(-w * 0.20f, -h * 0.89f, -w * 0.06f, -h * 0.93f, 0, -h);
    dome.cubicTo(w * 0.06f, -h * 0.93f, w * 0.20f, -h * 0.89f, w * 0.50f, -h * 0.80f);
    dome.cubicTo(w * 1.12f, -h * 0.60f, w * 1.42f, -h * 0.30f, w, 0);
    dome.closeSubpath();
    return dome;
}

/// The building. Positions are relative to the middle of its base, and negative `y` values are above the
/// base.
class Mausoleum {
public:
    explicit Mausoleum(Scenery& scenery) : scenery(scenery) {}

    void draw() {
        for (float side : {-1.f, 1.f}) drawMinaret(side * 292);
        drawCornerWalls();
        drawFront();
        drawGate();
        drawGateOrnaments();
        drawColumns();
        for (float side : {-1.f, 1.f}) drawPavilion(side * 112);
        drawDome();
        drawPlinth();
    }

private:
    static constexpr float roofY = -198, wallFootY = -32;
    static constexpr Vec3 tiltedUp{0, 0.4f, 0.9f}; ///< normal of ledges, which catch light from the sky
    static constexpr uint32_t gold = 0xf0bc58;

    Scenery& scenery;

    /// Moves a path from (`x`, `y`) on the building to its position in the image.
    static Path toImage(const Path& path, float x = 0, float y = 0) {
        return path.translated(middleX + x, groundY + y);
    }
    static Vec3 marble(float x, float y) {
        float vein = layeredNoise(x * 0.05f, y * 0.10f, 3, 21);
        return mix(colour(0xe9d9cf), colour(0xfffaf2), vein);
    }
    /// Draws coloured stones that are set into the marble.
    void drawInlay(const Path& path) { scenery.paint(toImage(path), 0x8a4038, {.opacity = 0.55f}); }

    void drawMinaret(float x) {
        const Path shaft = polygon({{-13, -34}, {-9.5f, -318}, {9.5f, -318}, {13, -34}});
        scenery.paintRound(toImage(shaft, x), marble);
        for (float y : {-120.f, -214.f, -312.f}) { // balconies
            scenery.paintShadow(toImage(rect(-12, y + 4, 24, 9), x), {.opacity = 0.35f, .blur = 2.5f},
                                toImage(rect(-13, y, 26, 30), x));
            const Path balcony =
                polygon({{-16, y}, {-12, y + 6}, {12, y + 6}, {16, y}, {16, y - 4}, {-16, y - 4}});
            scenery.paintRound(toImage(balcony, x), marble);
        }
        // Draws the small pavilion at the top: four columns, a ledge and a dome with a golden tip.
        for (float column : {-8.f, -2.7f, 2.7f, 8.f})
            scenery.paintRound(toImage(rect(column - 1.2f, -336, 2.4f, 20), x), marble);
        scenery.paintRound(toImage(rect(-12, -339, 24, 4), x), marble);
        scenery.paintRound(toImage(onionDome(9.5f, 27), x, -338), marble);
        scenery.paintRound(toImage(rect(-0.8f, -378, 1.6f, 16), x), 0xd8a850);
    }

    struct Niche {
        float x, y; // middle of its base
        float halfWidth, height;
        Vec3 wallNormal = {0, 0, 1};
    };
    /// Draws a framed arch in a wall. The sun shines into the arch from the left.
    void drawNiche(const Niche& niche) {
        const auto [x, y, w, h, wallNormal] = niche;
        const Path shadowOfFrame = rect(x - w - 6, y - h - 11, 2 * w + 12, h + 11),
                   frame = rect(x - w - 4, y - h - 9, 2 * w + 8, h + 9);
        scenery.paint(toImage(shadowOfFrame), 0x6e4a52, {.opacity = 0.16f});
        scenery.paintWall(toImage(frame), marble, wallNormal);
        scenery.paint(toImage(pointedArch(w, h), x, y), [=](float imageX, float imageY) {
            float sunlight = smoothstep(-0.4f, 1, (imageX - middleX - x) / w) *
                             smoothstep(-h * 1.1f, -h * 0.2f, imageY - groundY - y);
            return mix(colour(0x5e3c5c), colour(0xf2b494), sunlight);
        });
        const Path window = pointedArch(w * 0.46f, h * 0.62f);
        scenery.paint(toImage(window, x + w * 0.1f, y), 0x34203a, {.opacity = 0.88f});
        drawInlay(ring(x - w * 0.72f, y - h - 2, w * 0.17f, 1));
        drawInlay(ring(x + w * 0.72f, y - h - 2, w * 0.17f, 1));
    }

    /// Draws the diagonal walls at the building's corners.
    void drawCornerWalls() {
        for (float side : {-1.f, 1.f}) {
            const Vec3 normal{side * 0.8f, 0, 0.6f};
            const Path wall = polygon({{side * 150, wallFootY},
                                       {side * 150, roofY},
                                       {side * 184, roofY + 3},
                                       {side * 184, wallFootY}});
            scenery.paintWall(toImage(wall), marble, normal);
            for (float y : {-34.f, -116.f})
                drawNiche({.x = side * 167, .y = y, .halfWidth = 9, .height = 62, .wallNormal = normal});
        }
    }

    static Path frontWall() { return toImage(rect(-152, roofY, 304, wallFootY - roofY)); }

    void drawFront() {
        scenery.paintWall(frontWall(), marble);
        for (float side : {-1.f, 1.f})
            for (float y : {-34.f, -116.f})
                drawNiche({.x = side * 111, .y = y, .halfWidth = 19, .height = 64});
        const Path parapet = rect(-186, roofY - 6, 372, 7), shadowOfParapet = rect(-184, roofY + 1, 368, 3);
        scenery.paintWall(toImage(parapet), marble, tiltedUp);
        scenery.paint(toImage(shadowOfParapet), 0x7a5560, {.opacity = 0.5f});
    }

    /// Draws the great gate, which is higher than the roof.
    void drawGate() {
        const Path shadow = rect(-70, -226, 150, 195), wall = rect(-72, -232, 144, 200),
                   groove = rect(-62, -222, 124, 190), insideOfGroove = rect(-59, -219, 118, 187);
        scenery.paintShadow(toImage(shadow), {.opacity = 0.35f, .blur = 5}, frontWall());
        scenery.paintWall(toImage(wall), marble);
        scenery.paint(toImage(groove), 0x5b4450, {.opacity = 0.35f});
        scenery.paintWall(toImage(insideOfGroove), marble);

        // Draws the vault behind the gate's arch, with its ribs.
        scenery.paint(toImage(pointedArch(44, 160), 0, wallFootY), [](float x, float y) {
            float sunlight = smoothstep(-20, 40, x - middleX) * smoothstep(-200, -90, y - groundY);
            return mix(colour(0x553254), colour(0xffc09a), 0.08f + 0.9f * sunlight);
        });
        for (int i = 0; i < 5; ++i) {
            const QPointF upperEnd(-30 + i * 15.0f, -142 - 16.0f * (2 - std::abs(i - 2))),
                lowerEnd(-20 + i * 11.0f, -126);
            scenery.paint(toImage(line(upperEnd, lowerEnd, 1.2f)), 0xe8b0a0, {.opacity = 0.35f});
        }
        // Draws the door at the back of the vault.
        const Path doorFrame = pointedArch(29, 118), recess = pointedArch(25, 112),
                   door = pointedArch(13, 62);
        scenery.paint(toImage(doorFrame, 3, wallFootY), 0xe0a690, {.opacity = 0.8f});
        scenery.paint(toImage(recess, 3, wallFootY), 0x4b2b48);
        scenery.paint(toImage(door, 3, wallFootY), 0x200f24);
        scenery.paint(toImage(stroked(door, 1.5f), 3, wallFootY), 0xd09a88, {.opacity = 0.6f});
    }

    void drawGateOrnaments() {
        // Draws the inscription round the gate. Its letters are bars of random lengths.
        for (float x : {-54.f, 50.f})
            for (int i = 0; i < 26; ++i) {
                const float length = 4.6f * randomAt(i, int(x)) + 1;
                drawInlay(rect(x + 3 * randomAt(i, 1), -211 + i * 6.8f, 2.2f, length));
            }
        for (int i = 0; i < 14; ++i) drawInlay(rect(-46 + i * 6.8f, -213, 4.6f * randomAt(i, 9) + 1, 2.4f));
        // Draws flowers and tendrils in the corners above the arch.
        for (float side : {-1.f, 1.f}) {
            drawInlay(ring(side * 34, -186, 5, 1.2f));
            drawInlay(rotatedCopies(petal(1, 5, 1.5f), 6).translated(side * 34, -186));
            const float startAngle = side > 0 ? 200 : 240;
            drawInlay(arc(side * 22, -190, 7, {.startAngle = startAngle, .sweepAngle = 100}, 1.1f));
        }
        const Path cornice = rect(-75, -238, 150, 7);
        scenery.paintWall(toImage(cornice), marble, tiltedUp);
    }

    /// Draws thin columns at the edges of the gate and of the walls. They are higher than the roof.
    void drawColumns() {
        for (float side : {-1.f, 1.f})
            for (float x : {74.f, 150.f, 184.f}) {
                const bool isAtGate = x < 80;
                const float topY = isAtGate ? -258 : roofY - 26, height = isAtGate ? 226 : 192;
                scenery.paintRound(toImage(rect(side * x - 2.6f, topY, 5.2f, height)), marble);
                scenery.paintRound(toImage(onionDome(3.6f, 14), side * x, topY + 2), marble);
            }
    }

    /// Draws an open pavilion with a dome on the roof.
    void drawPavilion(float x) {
        constexpr float y = -205;
        const Path inside = rect(-23, -30, 46, 30), goldenTip = rect(-1.2f, -102, 2.4f, 20);
        scenery.paint(toImage(inside, x, y), 0x7d4d63);
        for (float column : {-22.f, -8.f, 8.f, 22.f})
            scenery.paintRound(toImage(rect(column - 2.5f, -32, 5, 32), x, y), marble);
        const Path eaves = polygon({{-31, -30}, {-26, -37}, {26, -37}, {31, -30}});
        scenery.paintRound(toImage(eaves, x, y), marble);
        scenery.paintRound(toImage(onionDome(22, 50), x, y - 36), marble);
        scenery.paintRound(toImage(goldenTip, x, y), 0xe0ac50);
    }

    void drawDome() {
        constexpr float radius = 68;
        const Path drum = rect(-67, -268, 134, 64); // the round wall below the dome
        const Path ledge = rect(-71, -272, 142, 7), shadowOfLedge = rect(-70, -265, 140, 6);
        scenery.paintRound(toImage(drum), marble);
        scenery.paintRound(toImage(ledge), marble);
        scenery.paintShadow(toImage(shadowOfLedge), {.opacity = 0.35f, .blur = 3}, toImage(drum));
        scenery.paintRound(toImage(onionDome(radius, 160), 0, -270), marble);
        // Draws a band of inlaid diamonds round the drum. They look narrower at the sides.
        for (int i = -9; i <= 9; ++i) {
            const float angle = i * 0.16f, x = radius * std::sin(angle), halfWidth = 3 * std::cos(angle);
            drawInlay(polygon({{x - halfWidth, -255}, {x, -260}, {x + halfWidth, -255}, {x, -250}}));
        }
        for (float y : {-263.f, -247.f}) drawInlay(rect(-67, y, 134, 1));
        // Draws marble petals at the top of the dome. The middle petal covers the others.
        for (float i : {-2.f, 2.f, -1.f, 1.f, 0.f}) {
            const Path leaf = moved(petal(0, 26, 5), 0, -430, {.degrees = 90 - i * 17});
            scenery.paintShadow(toImage(leaf, 1.5f, 2), {.opacity = 0.3f, .blur = 2});
            scenery.paintRound(toImage(leaf), marble);
        }
        // Draws the golden tip: a rod with three balls.
        scenery.paintRound(toImage(polygon({{-2, -424}, {-2, -470}, {2, -470}, {2, -424}})), gold);
        for (auto [y, ballRadius] : {std::pair{-434.f, 5.f}, {-447.f, 4.f}, {-457.f, 3.f}})
            scenery.paintRound(toImage(circle(0, y, ballRadius)), gold);
    }

    /// Draws the terrace on which the building stands, with a row of arches.
    void drawPlinth() {
        const Path wall = rect(-330, -34, 660, 34), groove = rect(-330, -28, 660, 2),
                   ledge = rect(-334, -37, 668, 5);
        const Vec3 facingForward{0, 0.1f, 1}, facingUp{0, 0.6f, 0.8f};
        scenery.paintWall(toImage(wall), marble, facingForward);
        scenery.paint(toImage(groove), 0x6e4a52, {.opacity = 0.4f});
        for (int i = -16; i <= 16; ++i)
            scenery.paint(toImage(pointedArch(6.2f, 19), i * 19.6f, -3), 0x8d5f66, {.opacity = 0.55f});
        scenery.paintWall(toImage(ledge), marble, facingUp);
    }
};

void drawLandmark(Scenery& scenery) { Mausoleum(scenery).draw(); }

// --- Background

/// Returns the colour of the sky, which is brighter near the rising sun.
Vec3 skyColour(float x, float y) {
    Vec3 sky = gradientColour(
        {{0, 0x3c4488}, {170, 0x8a68a8}, {340, 0xee9490}, {500, 0xffc586}, {600, 0xffe6b8}}, y);
    const float sunDistance = std::hypot((x - 96) / 300, (y - 500) / 270);
    sky = sky + colour(0xffb060) * (0.9f * std::exp(-sunDistance * sunDistance * 2));

    const Vec3 cloudInShade = mix(colour(0xd890a8), colour(0xffd0a8), smoothstep(40, 330, y));
    const Vec3 cloud = mix(cloudInShade, colour(0xfff0d0), std::exp(-sunDistance * sunDistance));
    constexpr float cloudSize = 150, cloudCover = 0.50f;
    return mix(sky, cloud, 0.7f * cloudDensity(x, y, cloudSize, cloudCover, 4));
}

/// Draws distant birds, each as two arcs.
void drawBirds(Scenery& scenery) {
    const Path wings = arc(-5, 3, 6, {.startAngle = 20, .sweepAngle = 130}, 0.1f)
                           .united(arc(6, 3, 6, {.startAngle = 30, .sweepAngle = 130}, 0.1f));
    struct Bird {
        float x, y, size;
    };
    for (auto [x, y, size] :
         {Bird{206, 196, 1}, {232, 180, 0.8f}, {188, 172, 0.7f}, {560, 240, 0.75f}, {584, 228, 0.6f}})
        scenery.paint(stroked(moved(wings, x, y, {.scale = size}), 1.1f), 0x4a3058, {.opacity = 0.8f});
}

void drawBackground(Scenery& scenery) {
    scenery.fill(skyColour);
    constexpr float sunX = 96, sunY = 492;
    scenery.paint(circle(sunX, sunY, 27), Vec3{2.2f, 1.6f, 1.0f}, {.opacity = 0.95f, .blur = 1.5f});
    scenery.paintGlow(circle(sunX, sunY, 40), Vec3{0.8f, 0.42f, 0.18f}, {.blur = 40});

    Path distantTrees;
    distantTrees.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 70; ++i)
        distantTrees.addPath(circle(i * 10.6f, 574 - 9 * randomAt(i, 1), 9 + 12 * randomAt(i, 2)));
    scenery.paint(distantTrees, 0xb07a88, {.opacity = 0.75f, .blur = 1.5f});
    drawBirds(scenery);
}

// --- Foreground. The ground is seen in perspective.

/// Returns the size of things on the ground: 1 at the image's lower edge, and less towards the building. `t`
/// is 0 at the building, and 1 at the lower edge.
float perspectiveScale(float t) { return 0.16f + 0.84f * t; }

/// Returns a strip of the ground from the building to the image's lower edge. `left` and `right` are
/// positions at the lower edge, relative to the middle.
Path groundStrip(float left, float right) {
    const float farScale = perspectiveScale(0);
    return polygon({{middleX + left * farScale, groundY},
                    {middleX + right * farScale, groundY},
                    {middleX + right, imageHeight},
                    {middleX + left, imageHeight}});
}

/// A position on the ground, as seen from above.
struct GroundPoint {
    float x, distance; // relative to the middle, and from the viewer
};
GroundPoint groundPointAt(float imageX, float imageY) {
    const float t = std::max(0.0f, (imageY - groundY) / (imageHeight - groundY));
    const float distance = 1 / perspectiveScale(t);
    return {(imageX - middleX) * distance, distance * 420};
}

Vec3 lawnColour(float x, float y) {
    const GroundPoint ground = groundPointAt(x, y);
    const float grass = layeredNoise(ground.x * 0.10f, ground.distance * 0.16f, 4, 5);
    const float mownStripe = std::fmod(ground.distance / 46 + 40, 2) < 1 ? 1 : 0.86f;
    return mix(colour(0xb8a060), colour(0x1d4a2a), smoothstep(590, 800, y)) *
           ((0.55f + 0.75f * grass) * mownStripe);
}

/// Returns the colour of the stone slabs round the pool, with dark joints between them.
Vec3 pavementColour(float x, float y) {
    constexpr float slabWidth = 44, slabLength = 40;
    const GroundPoint ground = groundPointAt(x, y);
    float brightness =
        mix(0.86f, 1.06f, randomAt(int(ground.x / slabWidth + 50), int(ground.distance / slabLength), 3));
    const bool isJoint =
        std::fmod(ground.x + 100 * slabWidth, slabWidth) < 2 || std::fmod(ground.distance, slabLength) < 2;
    if (isJoint) brightness *= 0.78f;
    return mix(colour(0xffd9b4), colour(0x7a5664), smoothstep(600, 900, y)) * brightness;
}

/// Draws a cypress: dense, with a ragged outline, and dark against the morning sky. Its foot is at (x, y).
void drawCypress(Scenery& scenery, float x, float y, float height) {
    Path outline(QPointF(x, y));
    constexpr int steps = 60;
    // The outline goes up the left side, and down the right side.
    for (int i = 0; i <= 2 * steps; ++i) {
        const float up = 1 - std::abs(float(i) / steps - 1); // 0 at the foot, and 1 at the tip
        const float side = i <= steps ? -1 : 1;
        const float roundness = std::sin(float(M_PI) * std::pow(0.04f + up * 0.96f, 0.72f));
        const float halfWidth = height * 0.115f * std::pow(roundness, 0.8f);
        outline.lineTo(x + side * halfWidth * mix(0.80f, 1.12f, randomAt(i, int(x))),
                       y - height * (up * 0.97f + 0.03f * randomAt(i, 7)));
    }
    outline.closeSubpath();
    scenery.paintShadow(ellipse(x + height * 0.16f, y - 1, height * 0.26f, height * 0.028f),
                        {.opacity = 0.7f, .blur = 1 + height * 0.014f});
    scenery.paintRound(outline, [x, height](float imageX, float imageY) {
        // The noise is stretched upwards and bent, so that the twigs look like flames.
        const float u = (imageX - x) / height, v = imageY / height;
        const float twigs = layeredNoise(u * 34 + 40, v * 13 + std::abs(u) * 30, 4, int(x));
        return mix(colour(0x0a2018), colour(0x5c8a44), smoothstep(0.32f, 0.78f, twigs));
    });
}

void drawPool(Scenery& scenery) {
    const Path rim = groundStrip(-246, 246), water = groundStrip(-236, 236);
    scenery.paint(
        rim, [](float, float y) { return mix(colour(0xffe8cc), colour(0xa07884), smoothstep(600, 900, y)); });
    auto waterColour = [](float, float y) {
        return mix(colour(0xb07888), colour(0x1c1a40), smoothstep(600, 900, y));
    };
    auto reflection = [](float, float y) { return mix(0.95f, 0.42f, smoothstep(600, 930, y)); };
    constexpr float waveHeight = 0.4f;
    scenery.paintWater(water, groundY + 2, waterColour, reflection, waveHeight);
}

/// Draws the garden with the pool in front of the building.
void drawForeground(Scenery& scenery) {
    scenery.paint(rect(0, groundY, imageWidth, imageHeight), lawnColour);
    scenery.paint(groundStrip(-336, 336), pavementColour);
    drawPool(scenery);
    const Path haze = rect(0, groundY - 22, imageWidth, 34);
    scenery.paint(haze, 0xffd8b0, {.opacity = 0.32f, .blur = 9});
    for (float t : {0.10f, 0.17f, 0.29f, 0.50f, 0.92f}) // from the building towards the viewer
        for (float side : {-1.f, 1.f})
            drawCypress(scenery, middleX + side * 376 * perspectiveScale(t), groundY + t * 300, 36 + 262 * t);
    // Darkens the lowest part of the image, where the app shows the prize.
    scenery.paint(rect(0, 640, imageWidth, 400), 0x100a24,
                  {.opacity = [](float, float y) { return 0.60f * smoothstep(650, 930, y); }});
}

} // namespace

const city::CityDesign city::india{.light = {.sunDirection = {-0.90f, 0.30f, 0.30f},
                                             .sunlight = Vec3{1.5f, 0.98f, 0.60f},
                                             .skylight = colour(0x8a86d4) * 0.55f,
                                             .groundLight = colour(0xc07898) * 0.36f},
                                   .drawBackground = drawBackground,
                                   .drawLandmark = drawLandmark,
                                   .drawForeground = drawForeground,
                                   .landmarkX = middleX,
                                   .landmarkTop = 120,
                                   .landmarkBottom = 600,
                                   .cloth = {.shaded = 0x260b04, .lit = 0xb4501c, .embroidery = 0xe49c48}};

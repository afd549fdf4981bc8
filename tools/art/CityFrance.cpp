// Draws France: the iron tower at dusk, with its lights on, above the river.
#include "Cities.h"

using namespace city;

namespace {

// --- The tower. Its `x` positions and heights are in metres, from the middle of its base.

constexpr float towerX = 360, groundY = 646; // middle of the tower's base in the image
constexpr float pixelsPerMetre = 1.79f;
constexpr double stretchX = 1.08; // the tower is drawn a little wider than it is
constexpr float firstPlatform = 57, secondPlatform = 115, thirdPlatform = 276; // heights

/// Returns the position in the image.
QPointF towerPoint(float x, float height) {
    return {towerX + x * pixelsPerMetre * stretchX, groundY - height * pixelsPerMetre};
}

/// Return the distance from the tower's axis to the outer and the inner edge of its legs.
float legOuterEdge(float height) { return 60 * std::exp(-height / 84) + 2.8f; }
float legInnerEdge(float height) {
    return std::max(0.0f, legOuterEdge(height) - 25 * std::exp(-height / 160));
}

/// Returns the outline of a leg between two heights. `side` is -1 for the left leg, and 1 for the right leg.
Path legOutline(float side, float bottom, float top) {
    constexpr int steps = 8; // the edges are curves
    Path outline(towerPoint(side * legInnerEdge(bottom), bottom));
    for (int i = 0; i <= steps; ++i) {
        float height = mix(bottom, top, float(i) / steps);
        outline.lineTo(towerPoint(side * legOuterEdge(height), height));
    }
    for (int i = steps; i >= 0; --i) {
        float height = mix(bottom, top, float(i) / steps);
        outline.lineTo(towerPoint(side * legInnerEdge(height), height));
    }
    return outline;
}

/// Returns the iron bars of a leg between two heights. They form a column of panels with crossed bars.
Path legBars(float side, float bottom, float top, int panels, float barWidth) {
    Path bars;
    bars.setFillRule(Qt::WindingFill);
    for (int i = 0; i < panels; ++i) {
        const float low = mix(bottom, top, float(i) / panels), high = mix(bottom, top, float(i + 1) / panels);
        const QPointF lowInner = towerPoint(side * legInnerEdge(low), low),
                      lowOuter = towerPoint(side * legOuterEdge(low), low),
                      highInner = towerPoint(side * legInnerEdge(high), high),
                      highOuter = towerPoint(side * legOuterEdge(high), high);
        const float edgeWidth = barWidth * 1.5f;
        bars.addPath(line(lowInner, highInner, edgeWidth));
        bars.addPath(line(lowOuter, highOuter, edgeWidth));
        bars.addPath(line(lowInner, highOuter, barWidth));
        bars.addPath(line(lowOuter, highInner, barWidth));
        bars.addPath(line(highInner, highOuter, barWidth));
    }
    return bars;
}

/// Returns the colour of iron in the light of the tower's lamps. The lamps are on the ground and on the
/// platforms, and shine upwards.
Texture litIron(float brightness = 1) {
    return [brightness](float x, float y) {
        const float height = (groundY - y) / pixelsPerMetre;
        float lamplight = smoothstep(215, thirdPlatform, height) * 0.8f;
        for (float lampHeight : {-4.f, firstPlatform, secondPlatform})
            if (height >= lampHeight) lamplight = std::max(lamplight, std::exp(-(height - lampHeight) / 60));
        const float variation = 0.75f + 0.35f * noise(x * 0.09f, y * 0.06f, 4);
        return mix(colour(0xb85c14), colour(0xffd070), lamplight) * ((0.50f + lamplight) * variation) *
               brightness;
    };
}

void drawLegs(Scenery& scenery) {
    struct Section {
        float bottom, top;
        int panels;
        float barWidth;
    };
    const Section sections[] = {{0, firstPlatform - 4, 5, 2.4f},
                                {firstPlatform + 4, secondPlatform - 2, 5, 1.8f},
                                {secondPlatform + 3, 190, 9, 1.8f},
                                {190, thirdPlatform, 14, 1.1f}};
    for (float side : {-1.f, 1.f})
        for (auto [bottom, top, panels, barWidth] : sections) {
            const Path inside = legOutline(side, bottom, top);
            scenery.paint(inside, litIron(0.30f), {.opacity = 0.9f});
            // The leg at the back of the tower is visible between the bars of the front leg.
            const Path backLeg = legBars(side, bottom, top, panels * 2, 0.7f).translated(side * -2.5, 0);
            scenery.paint(backLeg, litIron(0.55f));
            scenery.paint(legBars(side, bottom, top, panels, barWidth), litIron());
        }
}

/// Draws the arch between the legs: two curved bars with struts between them.
void drawArch(Scenery& scenery) {
    constexpr float halfWidth = 39, height = 40, baseHeight = 10;
    for (auto [size, barWidth] : {std::pair{1.f, 3.f}, {0.90f, 1.8f}}) {
        const QPointF centre = towerPoint(0, baseHeight);
        const double radiusX = halfWidth * pixelsPerMetre * size * stretchX,
                     radiusY = height * pixelsPerMetre * size;
        const QRectF bounds(centre.x() - radiusX, centre.y() - radiusY, 2 * radiusX, 2 * radiusY);
        Path arch;
        arch.arcMoveTo(bounds, 4);
        arch.arcTo(bounds, 4, 172);
        scenery.paint(stroked(arch, barWidth), litIron());
    }
    constexpr int struts = 30;
    for (int i = 1; i < struts; ++i) {
        const float angle = float(M_PI) * i / struts, x = std::cos(angle), y = std::sin(angle);
        const QPointF outerEnd = towerPoint(halfWidth * x, baseHeight + height * y),
                      innerEnd = towerPoint((halfWidth - 4) * x, baseHeight + (height - 4) * y);
        scenery.paint(line(outerEnd, innerEnd, 1), litIron());
    }
}

struct Platform {
    float bottom, halfWidth, height;
};
void drawPlatform(Scenery& scenery, const Platform& platform) {
    const float left = -platform.halfWidth, right = platform.halfWidth, bottom = platform.bottom,
                top = platform.bottom + platform.height;
    const Path wall = polygon({towerPoint(left, bottom), towerPoint(left, top), towerPoint(right, top),
                               towerPoint(right, bottom)}),
               upperEdge = line(towerPoint(left - 1, top), towerPoint(right + 1, top), 2.2f),
               lowerEdge = line(towerPoint(left, bottom), towerPoint(right, bottom), 2);
    scenery.paint(wall, 0x4a2408);
    scenery.paint(upperEdge, colour(0xffd27a) * 1.2f);
    scenery.paint(lowerEdge, colour(0xe08a30));
    for (float x = left + 1.5f; x < right; x += 2.6f) // lit windows
        scenery.paint(line(towerPoint(x, bottom + 1), towerPoint(x, top - 1.2f), 1.6f),
                      colour(0xffbe58) * 1.1f);
}

void drawTower(Scenery& scenery) {
    const Path silhouette =
        polygon({towerPoint(-60, 0), towerPoint(-34, firstPlatform), towerPoint(-19, secondPlatform),
                 towerPoint(-5, thirdPlatform), towerPoint(5, thirdPlatform), towerPoint(19, secondPlatform),
                 towerPoint(34, firstPlatform), towerPoint(60, 0)});
    scenery.paintGlow(silhouette, colour(0xff9a30) * 0.20f, {.blur = 34});
    drawLegs(scenery);
    drawArch(scenery);
    drawPlatform(scenery, {.bottom = firstPlatform - 4, .halfWidth = 36.5f, .height = 8});
    drawPlatform(scenery, {.bottom = secondPlatform - 2, .halfWidth = 20.5f, .height = 6});
    drawPlatform(scenery, {.bottom = thirdPlatform, .halfWidth = 7.5f, .height = 5});

    constexpr float cabinBottom = thirdPlatform + 5, cabinTop = thirdPlatform + 14, mastTop = 322;
    const Path cabin = polygon({towerPoint(-4.5f, cabinBottom), towerPoint(-3.6f, cabinTop),
                                towerPoint(3.6f, cabinTop), towerPoint(4.5f, cabinBottom)}),
               mast = polygon({towerPoint(-1.4f, cabinTop), towerPoint(-0.4f, mastTop),
                               towerPoint(0.4f, mastTop), towerPoint(1.4f, cabinTop)});
    scenery.paint(cabin, colour(0xffc060));
    scenery.paint(mast, colour(0xf0a850));
}

/// Draws the beacon on top of the tower, which sends two beams of light into the sky.
void drawBeacon(Scenery& scenery) {
    const QPointF lamp = towerPoint(0, thirdPlatform + 15);
    struct Beam {
        QPointF end; // relative to the lamp
        float opacity;
    };
    for (const Beam& beam : {Beam{{-520, -96}, 0.30f}, Beam{{520, 66}, 0.20f}}) {
        auto fadingOpacity = [&](float x, float y) {
            return beam.opacity * std::exp(-float(std::hypot(x - lamp.x(), y - lamp.y())) / 230);
        };
        scenery.paint(polygon({lamp, lamp + beam.end - QPointF(0, 26), lamp + beam.end + QPointF(0, 26)}),
                      0xbfd0ff, {.opacity = fadingOpacity, .blur = 2});
    }
    scenery.paintGlow(circle(lamp.x(), lamp.y(), 5), Vec3{2.6f, 2.3f, 1.8f}, {.blur = 3});
}

// --- The city

/// Returns the colour of the evening sky, with clouds and stars.
Vec3 skyColour(float x, float y) {
    Vec3 sky = gradientColour(
        {{0, 0x070c30}, {230, 0x182a78}, {430, 0x4456b8}, {560, 0xa488bc}, {630, 0xf8b088}}, y);
    constexpr float cloudSize = 170, cloudCover = 0.48f;
    const Vec3 cloud = mix(colour(0x2a3474), colour(0xf0a098), smoothstep(200, 600, y));
    sky = mix(sky, cloud, 0.65f * cloudDensity(x, y, cloudSize, cloudCover, 12));

    // Each cell of a grid has one star at a random position. Most stars are too dark to be visible.
    constexpr float cellSize = 9, lowestStarY = 380;
    const int column = int(x / cellSize), row = int(y / cellSize);
    const float brightness = randomAt(column, row, 5);
    const float starDistance = std::hypot(x / cellSize - column - mix(0.3f, 0.7f, randomAt(column, row, 1)),
                                          y / cellSize - row - mix(0.3f, 0.7f, randomAt(column, row, 2)));
    if (brightness > 0.95f && y < lowestStarY)
        sky = sky + Vec3{1, 1, 1} * ((brightness - 0.94f) * 14 * smoothstep(0.15f, 0, starDistance) *
                                     (1 - y / lowestStarY));
    return sky;
}

/// Draws a white church with three domes, on its hill.
void drawChurch(Scenery& scenery) {
    const Path hill = polygon({{-20, 640}, {20, 590}, {90, 566}, {170, 584}, {260, 640}}),
               wall = rect(66, 564, 48, 14);
    scenery.paint(hill, 0x6a5c98);
    constexpr float wallTop = 566;
    for (auto [x, r] : {std::pair{90.f, 11.f}, {73.f, 5.f}, {107.f, 5.f}}) { // middle and radius of a dome
        Path dome({x - r, wallTop});
        dome.cubicTo(x - r, wallTop - r * 2, x - r * 0.3f, wallTop - r * 2.6f, x, wallTop - r * 3.4f);
        dome.cubicTo(x + r * 0.3f, wallTop - r * 2.6f, x + r, wallTop - r * 2, x + r, wallTop);
        dome.closeSubpath();
        scenery.paint(dome, [x, r](float px, float) {
            return mix(colour(0xe8d0dc), colour(0x9a86b4), smoothstep(-r, r, px - x));
        });
    }
    scenery.paint(wall, 0xb8a4c8);
}

/// Draws a building with a golden dome.
void drawGoldenDome(Scenery& scenery) {
    const Path wall = polygon({{582, 620}, {582, 590}, {618, 590}, {618, 620}}),
               spire = line({600, 536}, {600, 556}, 1.6f);
    scenery.paint(wall, 0x8c78a8);
    Path dome({584, 590});
    dome.cubicTo(582, 566, 594, 560, 600, 552);
    dome.cubicTo(606, 560, 618, 566, 616, 590);
    dome.closeSubpath();
    scenery.paint(dome, [](float x, float) {
        return mix(colour(0xffd890), colour(0x9a6840), smoothstep(586, 614, x));
    });
    scenery.paint(spire, 0xf0c878);
}

/// Draws a street of tall houses with lit windows. All roofs have the same height.
void drawHouses(Scenery& scenery) {
    constexpr float streetY = 642, size = 23; // all lengths of a house are proportional to `size`
    constexpr float roofHeight = size * 0.42f, windowStep = size * 0.22f;
    constexpr int seed = 3;
    for (float x = -20 - size; x < imageWidth;) {
        const float width = size * mix(1.4f, 2.6f, randomAt(int(x), 1, seed)),
                    height = size * mix(1.25f, 1.55f, randomAt(int(x), 2, seed));
        const float wallTop = streetY - height;
        const Vec3 wallColour = colour(0x6a5a92) * mix(0.9f, 1.12f, randomAt(int(x), 5, seed));
        const Path wall = rect(x, wallTop, width + 0.5f, height),
                   cornice = rect(x, wallTop - 0.6f, width, 1.4f),
                   roof = polygon({{x, wallTop},
                                   {x + size * 0.12f, wallTop - roofHeight},
                                   {x + width - size * 0.12f, wallTop - roofHeight},
                                   {x + width, wallTop}});
        scenery.paint(wall, wallColour);
        scenery.paint(roof, 0x4a427e);
        scenery.paint(cornice, wallColour * 1.5f);
        for (float t : {0.12f, 0.62f}) { // from the left to the right edge
            const Path chimney = rect(x + width * t, wallTop - size * 0.62f, size * 0.2f, size * 0.3f);
            scenery.paint(chimney, wallColour * 0.9f);
        }
        for (float windowY = wallTop - size * 0.30f; windowY < streetY - windowStep;
             windowY += windowStep * 1.35f)
            for (float windowX = x + windowStep * 0.7f; windowX < x + width - windowStep * 0.8f;
                 windowX += windowStep) {
                const float light = randomAt(int(windowX * 3), int(windowY * 3), seed);
                const bool isLit = light > 0.62f;
                if (isLit)
                    scenery.paint(rect(windowX, windowY, windowStep * 0.36f, windowStep * 0.7f),
                                  colour(0xffb85a) * light, {.opacity = 0.85f});
            }
        x += width;
    }
}

void drawBackground(Scenery& scenery) {
    scenery.fill(skyColour);
    drawChurch(scenery);
    drawGoldenDome(scenery);
    drawHouses(scenery);
    const Path haze = rect(0, 566, imageWidth, 84);
    scenery.paint(haze, 0xc08ca4, {.opacity = 0.34f, .blur = 14});
}

void drawTrees(Scenery& scenery) {
    Path trees;
    trees.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 150; ++i) {
        const float x = i * 5 - 10;
        const float lowering = 18 * smoothstep(170, 80, std::abs(x - towerX)); // keeps the tower visible
        trees.addPath(circle(x, 644 - 9 * randomAt(i, 3) + lowering, 9 + 9 * randomAt(i, 4)));
    }
    scenery.paint(trees, [](float x, float y) {
        const float leaves = smoothstep(0.42f, 0.75f, layeredNoise(x * 0.22f, y * 0.22f, 4, 3));
        const float towerLight = std::exp(-std::abs(x - towerX) / 130);
        return mix(colour(0x0c1030), mix(colour(0x2c3058), colour(0x9a5c30), towerLight), leaves);
    });
}

/// Draws the wall along the river, with street lamps on top.
void drawQuay(Scenery& scenery) {
    constexpr float top = 650, bottom = 674;
    scenery.paint(rect(0, top, imageWidth, bottom - top), [](float x, float y) {
        const int row = int(y / 6);
        const float shift = (row % 2) * 0.5f; // every second row of stones is shifted by half a stone
        const float stone = mix(0.8f, 1.1f, randomAt(int(x / 17 + shift), row, 2));
        return mix(colour(0x8a6468), colour(0x2c2244), smoothstep(top, bottom, y)) * stone;
    });
    const Path edge = rect(0, top - 1, imageWidth, 2.5f);
    scenery.paint(edge, 0xe0a884, {.opacity = 0.7f});
    for (int i = 0; i < 13; ++i) {
        const float lampX = 30 + i * 55;
        const Path lampPost = rect(lampX - 0.8f, top - 20, 1.6f, 20);
        scenery.paint(lampPost, 0x120e20);
        scenery.paintGlow(circle(lampX, top - 21, 2.6f), Vec3{2.2f, 1.5f, 0.7f}, {.blur = 1.2f});
        scenery.paintGlow(circle(lampX, top - 21, 6), Vec3{0.9f, 0.5f, 0.2f}, {.blur = 6});
    }
}

void drawForeground(Scenery& scenery) {
    drawBeacon(scenery);
    drawTrees(scenery);
    drawQuay(scenery);

    constexpr float riverY = 674, waveHeight = 1.3f;
    auto waterColour = [](float, float y) {
        return mix(colour(0x2c3474), colour(0x050822), smoothstep(riverY, 900, y));
    };
    auto reflection = [](float, float y) { return mix(0.90f, 0.34f, smoothstep(680, 950, y)); };
    scenery.paintWater(rect(0, riverY, imageWidth, 300), riverY, waterColour, reflection, waveHeight);
    // Darkens the lowest part of the image, where the app shows the prize.
    scenery.paint(rect(0, riverY, imageWidth, 400), 0x04061c,
                  {.opacity = [](float, float y) { return 0.35f * smoothstep(690, 930, y); }});
}

} // namespace

const city::CityDesign city::france{.light = {.sunDirection = {-0.3f, 0.6f, 0.7f},
                                              .sunlight = colour(0x6a78c8),
                                              .skylight = colour(0x3848a0),
                                              .groundLight = colour(0x805030)},
                                    .drawBackground = drawBackground,
                                    .drawLandmark = drawTower,
                                    .drawForeground = drawForeground,
                                    .landmarkX = towerX,
                                    .landmarkTop = 90,
                                    .landmarkBottom = groundY,
                                    .cloth = {.shaded = 0x050a2a, .lit = 0x223ea2, .embroidery = 0x6c80dc}};

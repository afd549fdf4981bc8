#include "Art.h"
#include "BoardParts.h"
#include "Wood.h"

namespace {

constexpr int samplesPerPixel = 2; // in each direction

struct BoardDesign {
    Wood fieldWood, frameWood;
    uint32_t ink, goldInk;
    Vec3 petalStain, baseCircleStain; // colours that the stain lets through
};

const Wood maple{.lightColour = colour(0xecd9b4),
                 .darkColour = colour(0xb99a6a),
                 .veinColour = colour(0xdcc090),
                 .veinStrength = 0.5f,
                 .fibreStrength = 0.45f,
                 .poreStrength = 0.3f,
                 .gloss = 0.75f};

// Printed shapes must not look like tokens, and least of all like the queen. So the boards have no strong red
// and no dark discs.
const BoardDesign classic{.fieldWood = birch,
                          .frameWood = rosewood,
                          .ink = 0x24110a,
                          .goldInk = 0xc98f3c,
                          .petalStain = {0.56f, 0.27f, 0.16f},
                          .baseCircleStain = {0.80f, 0.54f, 0.38f}};
const BoardDesign inWalnut{.fieldWood = maple,
                           .frameWood = walnut,
                           .ink = 0x1c1a14,
                           .goldInk = 0xb89a55,
                           .petalStain = {0.26f, 0.42f, 0.36f},
                           .baseCircleStain = {0.58f, 0.70f, 0.66f}};

// --- The field

// Converts a pixel of an image to board units. The middle of the image is the middle of the board.
float toBoardUnits(float pixel, int imageSize) { return (pixel - imageSize / 2.0f) / boardPixels; }

// Returns the shape with pixels as its unit.
Path toPixels(const Path& path, int imageSize) {
    return QTransform().translate(imageSize / 2.0, imageSize / 2.0).scale(boardPixels, boardPixels).map(path);
}

struct Ink {
    float opacity = 1;
};

class WoodenField {
public:
    explicit WoodenField(const Wood& wood) : relief(size, size, samplesPerPixel) {
        relief.addLayer(relief.mask(rect(0, 0, size, size)), {}, [&](float pixelX, float pixelY) {
            const float x = toBoardUnits(pixelX, size), y = toBoardUnits(pixelY, size);
            // The wood is a little darker towards the edges, as on a board that has been used for years.
            const float wear = mix(1.0f, 0.80f, smoothstep(1.2f, 3.6f, length(x, y)));
            return Material{.colour = woodColour(wood, y * 0.55f + 3, x * 0.55f, 5) * wear,
                            .gloss = wood.gloss};
        });
    }
    void paint(const Path& path, uint32_t rgb, const Ink& ink = {}) {
        relief.paint(relief.mask(toPixels(path, size)) * ink.opacity, {.colour = colour(rgb), .gloss = 0.8f});
    }
    // Stains the wood, whose grain stays visible.
    void stain(const Path& path, Vec3 colour) { relief.tint(relief.mask(toPixels(path, size)), colour); }

    QImage render() const {
        QImage image = relief.render({.shadow = 0, .ambientOcclusion = 0, .reflections = 0.5f});
        drawLightAndPockets(image);
        return image;
    }

private:
    static constexpr int size = int(2 * boardPlan.fieldImageHalfWidth * boardPixels);
    Relief relief;
};

// Draws the rosette in the middle of the board as inlaid pieces of stained wood. Each piece has a thin dark
// outline.
void drawRosette(WoodenField& field, const BoardDesign& design) {
    constexpr int petals = 8;
    const Path leaf = petal(0.20f, 0.835f, 0.17f, 0.55f), leafMiddle = petal(0.30f, 0.70f, 0.070f, 0.55f);
    const Vec3 lightStain{0.93f, 0.82f, 0.66f}, walnutStain{0.36f, 0.21f, 0.13f},
        honeyStain{1.02f, 0.72f, 0.36f};
    field.stain(circle(0, 0, 0.90f), lightStain);

    // Draws the petals in the background, which are visible between the others.
    field.stain(rotatedCopies(leaf, petals, HalfStep), walnutStain);
    field.paint(rotatedCopies(stroked(leaf, 0.010f), petals, HalfStep), design.ink, {.opacity = 0.8f});
    field.paint(rotatedCopies(leafMiddle, petals, HalfStep), design.goldInk, {.opacity = 0.55f});

    for (int i = 0; i < petals; ++i) { // one by one, because later petals cover earlier petals
        const float degrees = 360.f / petals * i;
        const Path rotatedLeaf = rotated(leaf, degrees), rotatedMiddle = rotated(leafMiddle, degrees);
        field.paint(rotatedLeaf, 0xe2b06c);
        field.stain(rotatedLeaf, design.petalStain);
        field.paint(stroked(rotatedLeaf, 0.011f), design.ink, {.opacity = 0.9f});
        field.paint(rotatedMiddle, 0xe9bd78);
        field.stain(rotatedMiddle, honeyStain);
    }

    // Draws the beads and the rings at the rosette's edge, and the star in its middle.
    field.paint(rotatedCopies(circle(0.785f, 0, 0.018f), 2 * petals, HalfStep), design.ink,
                {.opacity = 0.85f});
    field.paint(ring(0, 0, 0.910f, 0.030f), design.ink, {.opacity = 0.95f});
    field.paint(ring(0, 0, 0.865f, 0.010f), design.ink, {.opacity = 0.8f});
    field.paint(circle(0, 0, 0.21f), 0xe2b777);
    field.paint(ring(0, 0, 0.21f, 0.011f), design.ink, {.opacity = 0.9f});
    field.stain(star(8, 0.15f, 0.06f), design.petalStain);
}

QImage makeField(const BoardDesign& design) {
    constexpr float outerRadius = boardPlan.baseCircleRadius, innerRadius = outerRadius * 0.70f;
    WoodenField field(design.fieldWood);
    drawRosette(field, design);
    field.paint(baseLines(), design.ink);
    field.stain(baseCircles(innerRadius), design.baseCircleStain);
    field.paint(baseRings(outerRadius + 0.005f, 0.024f), design.ink);
    field.paint(baseRings(innerRadius, 0.007f), design.ink, {.opacity = 0.45f});
    field.paint(cornerArrows(), design.ink);
    return field.render();
}

// --- The frame

constexpr float railWidth = boardPlan.frameHalfWidth - boardPlan.fieldHalfWidth;

QImage makeFrame(const BoardDesign& design) {
    return renderRails([&](const RailPoint& point) {
        // The offsets give each rail a different part of the wood.
        const int rail = point.railNumber;
        const Vec3 wood = woodColour(design.frameWood, point.along * 0.30f + rail * 7,
                                     point.across * railWidth * 1.9f + rail * 3, 60 + rail) *
                          point.brightness;
        // Draws a thin line of brass round the frame.
        const float lineDistance = std::abs(point.across - 0.60f) * railWidth;
        const float brass = 1 - smoothstep(0.006f, 0.009f, lineDistance);
        const float gloss = design.frameWood.gloss * 0.55f;
        if (brass <= 0) return Material{.colour = wood, .gloss = gloss};
        return Material{
            .colour = mix(wood, colour(0xe2ad57), brass), .gloss = mix(gloss, 0.75f, brass), .metal = brass};
    });
}

// Draws the shadow of the whole board on the table. The image is 8 board units wide.
QImage makeBoardShadow() {
    constexpr int size = 256;
    constexpr float unit = size / 8.0f, middle = size / 2.0f;
    constexpr float right = 0.07f * unit, down = 0.14f * unit; // the shadow is moved away from the lamp
    FloatImage board(size, size);
    board.fill([](int x, int y) {
        const float fromMiddleX = std::abs(x + 0.5f - middle - right),
                    fromMiddleY = std::abs(y + 0.5f - middle - down);
        return std::max(fromMiddleX, fromMiddleY) < boardPlan.frameHalfWidth * unit ? 1 : 0;
    });
    const FloatImage narrowShadow = board.blurred(0.05f * unit);
    FloatImage shadow = board.blurred(0.16f * unit);
    shadow.replaceEach([&](float wideShadow, int x, int y) {
        return 1 - (1 - 0.6f * wideShadow) * (1 - 0.4f * narrowShadow.at(x, y));
    });
    return singleColourImage(shadow, 0x02050c);
}

} // namespace

// --- Printed lines

Path onFourSides(const Path& side) {
    Path all;
    all.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 4; ++i) all.addPath(rotated(side, 90 * i));
    return all;
}

Path baseLines() {
    const float outerY = boardPlan.baseLineDistance + boardPlan.baseCircleRadius,
                innerY = boardPlan.baseLineDistance - boardPlan.baseCircleRadius;
    const float innerHalfLength = boardPlan.baseLineHalfLength;
    const float outerHalfLength = innerHalfLength - 0.07f; // the thick line ends inside the base circles
    Path side;
    side.addPath(line({-outerHalfLength, outerY}, {outerHalfLength, outerY}, 0.034f));
    side.addPath(line({-innerHalfLength, innerY}, {innerHalfLength, innerY}, 0.014f));
    return onFourSides(side);
}

Path baseCircles(float radius) {
    Path side;
    for (float x : {-boardPlan.baseLineHalfLength, boardPlan.baseLineHalfLength})
        side.addPath(circle(x, boardPlan.baseLineDistance, radius));
    return onFourSides(side);
}

Path baseRings(float radius, float width) {
    Path side;
    for (float x : {-boardPlan.baseLineHalfLength, boardPlan.baseLineHalfLength})
        side.addPath(ring(x, boardPlan.baseLineDistance, radius, width));
    return onFourSides(side);
}

// Returns an arrow head that points to the right. The middle is at (0, 0).
static Path arrowHead(float size) {
    Path head({size, 0});
    head.quadTo(size * 0.1f, size * 0.10f, -size * 0.55f, size * 0.46f);
    head.quadTo(-size * 0.2f, 0, -size * 0.55f, -size * 0.46f);
    head.quadTo(size * 0.1f, -size * 0.10f, size, 0);
    return head;
}

Path cornerArrows() {
    constexpr float lineWidth = 0.016f;
    // The arrow lies on the diagonal of the board, so the x and y positions of its points are the same.
    constexpr float tip = 2.18f, lineEnd = 1.06f;
    Path arrow;
    arrow.addPath(line({tip, tip}, {lineEnd, lineEnd}, lineWidth));
    arrow.addPath(moved(arrowHead(0.085f), tip, tip, {.degrees = 45}));

    // Adds an arc round the arrow's end, with an arrow head at each end. The gap of the arc faces the pocket.
    constexpr float arcRadius = 0.27f, arcCentre = lineEnd + arcRadius * 0.7071f; // at 45 degrees
    constexpr float halfGap = 52;                                                 // in degrees
    arrow.addPath(arc(arcCentre, arcCentre, arcRadius,
                      {.startAngle = -45 + halfGap, .sweepAngle = 360 - 2 * halfGap}, lineWidth));
    for (float side : {-1.0f, 1.0f}) {
        const float degrees = 45 + side * halfGap, radians = toRadians(degrees);
        arrow.addPath(moved(arrowHead(0.075f), arcCentre + arcRadius * std::cos(radians),
                            arcCentre + arcRadius * std::sin(radians), {.degrees = degrees - side * 90}));
    }
    return onFourSides(arrow);
}

// --- Pockets

namespace {

// A point near a pocket. `x` and `y` are relative to the pocket's middle.
struct PocketPoint {
    float x, y, radius;
    float facingLamp;   // 1 if the wall of the hole faces the lamp here, and -1 on the opposite side
    float signX, signY; // signs of the pocket's position on the board
};
PocketPoint nearestPocket(float boardX, float boardY) {
    const float x = boardX - std::copysign(boardPlan.pocketCentre, boardX),
                y = boardY - std::copysign(boardPlan.pocketCentre, boardY), radius = length(x, y);
    return {.x = x,
            .y = y,
            .radius = radius,
            .facingLamp = (x * 0.6f + y * 0.8f) / std::max(radius, 1e-4f),
            .signX = std::copysign(1.0f, boardX),
            .signY = std::copysign(1.0f, boardY)};
}

// Returns the brightness of a pocket's net, seen from above. `radius` is 1 at the edge of the net. The net
// gets narrower towards its bottom.
float netBrightness(float angle, float radius) {
    constexpr int threads = 14;
    const float depth = 2.1f * std::log(std::max(radius, 0.02f));
    // The threads wind down in both directions. The distance is a part of the distance between two threads.
    auto threadDistance = [&](float direction) {
        const float position = angle * threads / (2 * float(M_PI)) + direction * depth;
        return std::abs(position - std::round(position));
    };
    return 1 - smoothstep(0.09f, 0.17f, std::min(threadDistance(1), threadDistance(-1)));
}

// Returns the colour of a pocket's inside: the wooden wall of the hole, and the net below.
Vec3 insideOfPocket(const PocketPoint& point, Vec3 netColour) {
    // The viewer is above the middle of the board, so the bottom of a pocket appears shifted towards the
    // middle.
    const float x = point.x + 0.030f * point.signX, y = point.y + 0.030f * point.signY;
    const float radius = length(x, y), netRadius = boardPlan.pocketRadius * 0.80f;
    const float facingLamp = point.facingLamp;

    const float plywoodLayer = 0.5f + 0.5f * std::sin((radius - netRadius) * 330);
    const Vec3 wall = mix(colour(0x4d2c16), colour(0xb07a42), plywoodLayer) *
                      (0.10f + 0.75f * smoothstep(-0.5f, 1.0f, facingLamp));

    const float inNet = radius / netRadius; // 0 in the middle of the net, and 1 at its edge
    const float light =
        (0.10f + 0.45f * smoothstep(-0.9f, 1.0f, facingLamp)) * smoothstep(0.05f, 1.0f, inNet);
    const Vec3 net = mix(colour(0x0a0605), netColour, netBrightness(std::atan2(y, x), inNet) * light);

    const float wallMask = smoothstep(netRadius - 0.006f, netRadius + 0.004f, radius);
    const float shadow = mix(0.55f, 1.0f, smoothstep(-0.05f, 0.18f, point.radius * facingLamp + 0.12f));
    return mix(net, wall, wallMask) * shadow;
}

// Returns the colour of the board with the pocket's edge, and with a metal ring if the design has one.
Vec3 withPocketEdge(Vec3 board, const PocketPoint& point, const Pockets& pockets) {
    const float holeRadius = boardPlan.pocketRadius, radius = point.radius, facingLamp = point.facingLamp;
    const float wear = mix(0.45f, 1.0f, smoothstep(holeRadius, holeRadius + 0.06f, radius));
    Vec3 c = board * wear;
    if (pockets.ringWidth > 0) {
        // `t` is 0 at the ring's inner edge, and 1 at its outer edge.
        const float t = (radius - holeRadius) / pockets.ringWidth;
        const float ringMask = smoothstep(1.05f, 0.95f, t) * smoothstep(-0.05f, 0.05f, t);
        // The metal ring is rounded, so its inner half is dark where its outer half is bright.
        const float slope = (t < 0.5f ? 1 : -1) * std::abs(2 * t - 1);
        const float light = 0.5f + 0.5f * facingLamp * slope;
        const float highlight =
            std::exp(-(t - 0.5f) * (t - 0.5f) * 40) * smoothstep(0.2f, 1.0f, std::abs(facingLamp));
        c = mix(c, pockets.litEdge * (0.25f + 0.55f * light + 0.5f * highlight), ringMask);
    }
    const float chamferMask = smoothstep(holeRadius - 0.012f, holeRadius - 0.004f, radius) *
                              (1 - smoothstep(holeRadius + 0.006f, holeRadius + 0.014f, radius));
    const Vec3 shadedEdge = colour(0x3a1d0e);
    const Vec3 chamfer = mix(shadedEdge, pockets.litEdge, smoothstep(-0.2f, 1.0f, facingLamp));
    return mix(c, chamfer, chamferMask * 0.85f);
}

} // namespace

void drawLightAndPockets(QImage& field, const Pockets& pockets) {
    const int size = field.width();
    parallelFor(size, [&](int row) {
        auto* pixels = reinterpret_cast<QRgb*>(field.scanLine(row));
        for (int column = 0; column < size; ++column) {
            const float x = toBoardUnits(column + 0.5f, size), y = toBoardUnits(row + 0.5f, size);
            const float lamp = std::exp(-((x + 1.3f) * (x + 1.3f) + (y + 1.6f) * (y + 1.6f)) / 5.5f);
            Vec3 c =
                colour(pixels[column]) * mix(0.80f, 1.11f, lamp) + Vec3{1.0f, 0.93f, 0.80f} * (0.045f * lamp);

            const PocketPoint point = nearestPocket(x, y);
            c = withPocketEdge(c, point, pockets);
            const float holeRadius = boardPlan.pocketRadius;
            if (point.radius < holeRadius) {
                const float holeMask = 1 - smoothstep(holeRadius - 0.008f, holeRadius - 0.002f, point.radius);
                c = mix(c, insideOfPocket(point, pockets.netColour), holeMask);
            }
            const float dither = (randomAt(column, row, 1) - 0.5f) / 255;
            pixels[column] = qRgb(toByte(c.x, dither), toByte(c.y, dither), toByte(c.z, dither));
        }
    });
}

// --- Rails

namespace {

constexpr int frameImageSize = int(2 * boardPlan.frameHalfWidth * boardPixels);

RailPoint railPointAt(float x, float y) {
    const float absX = std::abs(x), absY = std::abs(y);
    const bool isSideRail = absX > absY; // the left or the right rail
    const float across = (isSideRail ? absX : absY) - boardPlan.fieldHalfWidth;
    const float jointDistance = std::abs(absX - absY); // the rails meet on the diagonals
    return {.x = x,
            .y = y,
            .along = isSideRail ? y : x,
            .across = across / railWidth,
            .railNumber = isSideRail ? (x > 0 ? 1 : 2) : (y > 0 ? 3 : 4),
            .brightness = mix(0.35f, 1.0f, smoothstep(0.0f, 0.009f, jointDistance))};
}

// Returns the height of the rails at a position. Both edges are rounded, and the top is slightly curved.
float railHeight(float x, float y, float groove) {
    constexpr float cornerRadius = 0.13f, cornerCentre = boardPlan.frameHalfWidth - cornerRadius;
    const float cornerX = std::abs(x) - cornerCentre, cornerY = std::abs(y) - cornerCentre;
    const float fromOuterEdge = cornerRadius - (length(std::max(cornerX, 0.0f), std::max(cornerY, 0.0f)) +
                                                std::min(std::max(cornerX, cornerY), 0.0f));
    const float fromField = std::max(std::abs(x), std::abs(y)) - boardPlan.fieldHalfWidth;
    auto roundedEdge = [](float edgeDistance, float radius) {
        const float t = 1 - clamp01(edgeDistance / radius);
        return std::sqrt(1 - t * t * 0.985f) * radius;
    };
    const float curvature = 0.018f * std::sin(clamp01(fromField / railWidth) * float(M_PI));
    const float height = roundedEdge(fromOuterEdge, 0.085f) + roundedEdge(fromField, 0.065f) + curvature;

    // The groove has a flat middle, for an inlaid metal line.
    const float grooveDistance = std::abs(fromField - railWidth * groove);
    const float grooveDepth = 0.004f * (1 - smoothstep(0.008f, 0.014f, grooveDistance)) *
                              smoothstep(0.003f, 0.009f, grooveDistance);
    return height - grooveDepth;
}

// Returns the shadow that the rails throw on the field, from 0 to 1. The shadow is computed in a smaller
// image, because it is soft.
FloatImage railShadow(const FloatImage& railMask) {
    constexpr int reduction = 4, smallSize = frameImageSize / reduction;
    constexpr float unit = boardPixels / reduction; // pixels of the small image for each board unit
    const FloatImage rails = railMask.resized(smallSize, smallSize);
    auto movedAwayFromLamp = [&](float distance) {
        const float pixels = distance * boardPixels / reduction;
        return FloatImage(smallSize, smallSize).fill([&](int x, int y) {
            return rails.interpolatedAt(x - pixels * 0.62f, y - pixels * 0.80f);
        });
    };
    const FloatImage nearShadow = movedAwayFromLamp(0.10f).blurred(0.045f * unit),
                     farShadow = movedAwayFromLamp(0.12f).blurred(0.17f * unit),
                     contactShadow = rails.blurred(0.05f * unit);
    return FloatImage(frameImageSize, frameImageSize).fill([&](int x, int y) {
        const float smallX = (x + 0.5f) / reduction - 0.5f, smallY = (y + 0.5f) / reduction - 0.5f;
        const float light = (1 - 0.50f * nearShadow.interpolatedAt(smallX, smallY)) *
                            (1 - 0.42f * farShadow.interpolatedAt(smallX, smallY)) *
                            (1 - 0.45f * contactShadow.interpolatedAt(smallX, smallY));
        return 1 - light;
    });
}

} // namespace

QImage renderRails(const std::function<Material(const RailPoint&)>& material,
                   const std::vector<Layer>& ornaments, float groove) {
    constexpr int size = frameImageSize;
    const float fieldEdge = railWidth * boardPixels, fieldSize = 2 * boardPlan.fieldHalfWidth * boardPixels;
    const Path outerEdge = roundedRect(0, 0, size, size, 0.13 * boardPixels),
               innerEdge = roundedRect(fieldEdge, fieldEdge, fieldSize, fieldSize, 0.05 * boardPixels);

    Relief relief(size, size, samplesPerPixel);
    const FloatImage railMask = relief.mask(outerEdge.subtracted(innerEdge));
    relief.addLayer(railMask, {}, [&](float pixelX, float pixelY) {
        return material(railPointAt(toBoardUnits(pixelX, size), toBoardUnits(pixelY, size)));
    });
    relief.setHeights([&](float pixelX, float pixelY) {
        return railHeight(toBoardUnits(pixelX, size), toBoardUnits(pixelY, size), groove) * boardPixels;
    });
    for (const Layer& ornament : ornaments)
        relief.addLayer(toPixels(ornament.path, size), ornament.profile, ornament.material);
    const QImage rails =
        relief.render({.exposure = 1.05f, .shadow = 0, .ambientOcclusion = 0.2f, .reflections = 1.6f});

    // Adds the rails' shadow to the image of the rails. The app draws that image over the tokens, so the
    // shadow also falls on tokens near the rails.
    QImage image(size, size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    const Path fieldWithMargin = rect(fieldEdge - 8, fieldEdge - 8, fieldSize + 16, fieldSize + 16);
    painter.setClipPath(fieldWithMargin);
    painter.drawImage(0, 0, singleColourImage(railShadow(railMask), 0x140804));
    painter.setClipping(false);
    painter.drawImage(0, 0, rails);
    return image;
}

Pictures boardPictures() {
    return {
        {"board/shadow.png", makeBoardShadow},
        {"board/field.jpg", [] { return makeField(classic); }},
        {"board/frame.png", [] { return makeFrame(classic); }},
        {"board/walnut/field.jpg", [] { return makeField(inWalnut); }},
        {"board/walnut/frame.png", [] { return makeFrame(inWalnut); }},
    };
}

// Draws the sets of tokens that players can win or buy. A match can show black tokens of one set and white
// tokens of another set. So the tokens of all sets have the same features, which are visible even without
// colours:
//   black: dark, with an unbroken bright ring
//   white: light, with a row of dark marks
//   queen: medium brightness, with a golden rim and a crown
//
// The face of a token has the radius 1. The origin is its middle, and y points down.
#include "Collection.h"
#include "Disc.h"
#include "board/Tokens.h"

namespace {

// Picks the stone, the face and the ornaments in `makeToken`. The figure functions take a bool
// instead, because they are called for black and white tokens but not for queens.
enum Kind { Black, White, Queen };

constexpr uint32_t white = 0xffffff, gold = 0xf2c060, paleGold = 0xffdc7c;

// Offsets for `rotatedCopies`. One of five copies points up or down, and the others are arranged
// symmetrically.
constexpr float oneOfFiveUp = 0.75f, oneOfFiveDown = 0.25f;

// With the default `veinStrength` of 0, the vein colour gets no weight in `stoneColour`, so a
// stone without veins can leave out both fields.
struct Stone {
    uint32_t light, dark, vein = 0;
    float cloudsAcross = 2; // number of clouds across the face
    float veinStrength = 0;
    float gloss = 0.8f;
};

// Computes the colour at a point of the face from two noise values: one mixes light and dark into
// clouds, the other places the veins.
Vec3 stoneColour(const Stone& stone, float x, float y) {
    const float scale = stone.cloudsAcross;
    // This value is used twice: it chooses between light and dark, and it shifts the place where
    // the noise of the veins is sampled, so that the veins bend with the clouds.
    const float cloud = layeredNoise(x * scale + 7, y * scale + 3, 3, 21);
    // A vein runs where the noise crosses 0.5. The result is 0 in the middle of a vein and grows
    // to both sides of it.
    const float distanceToVein =
        std::abs(layeredNoise(x * scale * 1.3f + cloud * 2, y * scale * 1.3f + 9, 3, 5) - 0.5f);
    // Clouds up to 0.25 are purely light and from 0.75 purely dark. A value of 0.5 gives half of
    // each.
    const Vec3 withoutVeins = mix(colour(stone.light), colour(stone.dark), smoothstep(0.25f, 0.75f, cloud));
    // The edges are in falling order: a distance of 0 gives the full `veinStrength`, and from
    // 0.045 on nothing of the vein is left.
    return mix(withoutVeins, colour(stone.vein),
               stone.veinStrength * smoothstep(0.045f, 0.0f, distanceToVein));
}

// --- Ornaments

enum Finish { Enamel, Metal, Glow, Gem };

// One shape in one colour. The order in a list of parts matters, because later parts cover earlier
// ones. So outlines and backgrounds come first, and details come last.
struct Part {
    Path path;
    uint32_t rgb;
    Finish finish = Enamel;
};
using Parts = std::vector<Part>;

// Translates the finish into the shape and material settings of the renderer. Settings that a case
// doesn't name keep the defaults of `Layer`.
Layer layerFor(const Part& part) {
    const Vec3 c = colour(part.rgb);
    switch (part.finish) {
    case Enamel:
        return {part.path, {.bevel = 1.5f, .bevelHeight = 0.5f}, {.colour = c, .gloss = 0.6f, .glow = 0.16f}};
    case Metal:
        return {part.path,
                {.bevel = 2, .bevelHeight = 1.3f},
                {.colour = c, .gloss = 0.65f, .metal = 0.4f, .glow = 0.3f}};
    case Glow:
        return {part.path, {}, {.colour = c, .gloss = 0.3f, .glow = 0.9f}};
    case Gem:
        return {part.path, {.thickness = 0.4f, .dome = 3}, {.colour = c, .gloss = 0.95f, .glow = 0.30f}};
    }
    // The four cases above all return, so this line just gives the function a result on the path
    // after the switch.
    return {};
}

// The mirrored outline runs in the opposite direction. This matters when it is combined with other
// outlines under the winding fill, as in `stag`.
Path mirroredAtYAxis(const Path& path) { return QTransform::fromScale(-1, 1).map(path); }

// With these inner radii, a star is a polygon.
Path hexagon(float x, float y, float radius) {
    // The inner radius is the outer one times cos(30°) = 0.866. This puts the inner points of the
    // star exactly on the middles of the hexagon's edges, so they don't show as corners.
    return QTransform().translate(x, y).map(star(6, radius, radius * 0.866f));
}
// The same trick with five corners: cos(36°) = 0.809.
Path pentagon(float radius) { return star(5, radius, radius * 0.809f); }

// Must stay above `sets`. Constants of this kind are initialised in the order of their
// definitions, and the crown of a neon set is made from this path when `sets` is initialised.
const Path lightning =
    polygon({{0.10, -0.50}, {-0.30, 0.08}, {-0.03, 0.08}, {-0.10, 0.50}, {0.30, -0.12}, {0.03, -0.12}});

struct CloverSize {
    double scale;
    double heartTip; // the y coordinate of `heart()` that is placed at the origin
};
// Returns the four hearts of a clover leaf. Their tips meet near the origin.
std::vector<Path> cloverHearts(const CloverSize& size) {
    // The translation is applied first, then the scaling. With the scale 0.0046 and the tip 94,
    // the point (50, 94) moves to the origin, and (50, 50) moves to (0, -0.2024), which is above
    // it. So the heart stands on its tip.
    const Path upright =
        QTransform::fromScale(size.scale, size.scale).translate(-50, -size.heartTip).map(heart());
    // The turns are about the origin, where the tip is, so the tips stay together while the hearts
    // point in four directions.
    return {upright, rotated(upright, 90), rotated(upright, 180), rotated(upright, 270)};
}

// --- Figures on the black and white tokens of each set

// Returns a breaking wave for the black token, and a starfish for the white token.
Parts sea(bool isBlack) {
    if (isBlack) {
        // The outline starts and ends at (-0.50, 0.22). The first two curves go over the crest to
        // its curling tip at (0.20, 0.02), the next two go back inside the curl and down to the
        // right end, and the last one is the underside.
        Path wave(QPointF(-0.50, 0.22));
        wave.cubicTo(-0.40, -0.22, -0.10, -0.52, 0.22, -0.40);
        wave.cubicTo(0.46, -0.30, 0.44, 0.02, 0.20, 0.02);
        wave.cubicTo(0.30, -0.10, 0.22, -0.24, 0.08, -0.20);
        wave.cubicTo(-0.16, -0.12, -0.02, 0.20, 0.50, 0.20);
        wave.cubicTo(0.30, 0.52, -0.30, 0.52, -0.50, 0.22);
        const Path rightDrop = circle(0.42f, -0.32f, 0.05f), leftDrop = circle(-0.36f, -0.28f, 0.04f);
        return {{wave, 0x7fe0ff, Metal}, {rightDrop, white, Metal}, {leftDrop, white, Metal}};
    }
    Path starfish;
    // The arms start at -0.16, beyond the middle, so they overlap there. With the default odd-even
    // fill, areas covered by an even number of arms would become holes.
    starfish.setFillRule(Qt::WindingFill);
    // A petal lies along the x axis. As y points down, -90 degrees turns the first arm upwards,
    // and the others follow in steps of 72 degrees.
    for (int i = 0; i < 5; ++i) starfish.addPath(rotated(petal(-0.16f, 0.60f, 0.225f, 0.32f), 72 * i - 90));
    Parts parts{{starfish, 0x1467c4}};
    for (float distance : {0.14f, 0.26f, 0.37f}) { // a row of dots on each arm
        // The dots shrink towards the tip of the arm: the radius is 0.0508 at the distance 0.14
        // and 0.0324 at 0.37.
        const Path dot = circle(distance, 0, 0.062f - distance * 0.08f);
        // The offset has to match the arms above, one of which points up. Otherwise the dots would
        // lie beside the arms.
        parts.push_back({rotatedCopies(dot, 5, oneOfFiveUp), 0xd4efff});
    }
    return parts;
}

Parts violet(bool isBlack) {
    const uint32_t outline = isBlack ? 0x1c0a34 : 0xf4ecfa, petalColour = isBlack ? 0xb98af4 : 0x6a22b8,
                   innerColour = isBlack ? 0xf0dcff : 0xb07ae6;
    Parts parts;
    // The leaves come first, so that the petals cover their inner ends.
    if (!isBlack) parts.push_back({rotatedCopies(petal(0.25f, 0.60f, 0.10f), 5), 0x2f8a50}); // green leaves
    // The order decides what overlaps what: the two upper petals are at the back, then come the
    // two at the sides, and the lowest is in front.
    for (float degrees : {-60.0f, -120.0f, 25.0f, 155.0f, 90.0f}) {
        const float size = degrees == 90 ? 1.1f : 1; // the lowest petal is the largest
        // The outline is a larger ellipse behind the petal, 0.03 wider on all sides at the size 1.
        // Because it is added just before its own petal, it also separates this petal from those
        // already drawn.
        const Path petalOutline = ellipse(0.30f * size, 0, 0.27f * size, 0.215f * size);
        const Path onePetal = ellipse(0.30f * size, 0, 0.24f * size, 0.185f * size);
        parts.push_back({rotated(petalOutline, degrees), outline});
        parts.push_back({rotated(onePetal, degrees), petalColour, isBlack ? Metal : Enamel});
        parts.push_back({rotated(petal(0.06f, 0.36f, 0.06f), degrees), innerColour});
    }
    // Added last, because it hides the place where the petals meet.
    parts.push_back({circle(0, 0, 0.09f), 0xffc832, Gem});
    return parts;
}

// Returns a honeycomb for the black token, and a bee for the white token.
Parts honey(bool isBlack) {
    if (isBlack) {
        Parts cells;
        for (int i = 0; i < 6; ++i) {
            // In steps of 60 degrees, neighbouring cells are as far from each other as from the
            // middle cell, namely 0.365. So the gaps in the honeycomb are equally wide. A smaller
            // distance would narrow all of them.
            const float angle = i * float(M_PI) / 3, distance = 0.365f;
            cells.push_back({hexagon(distance * std::cos(angle), distance * std::sin(angle), 0.180f),
                             0xf0a010, i % 2 ? Metal : Gem});
        }
        cells.push_back({hexagon(0, 0, 0.180f), 0xf0a010, Metal});
        return cells;
    }
    const uint32_t brown = 0x2a1606, wingColour = 0x5c83a8;
    // The wings are the first parts of the bee, so the body covers their inner ends. The opposite
    // angles of the two wings make them symmetrical.
    const Path rightWing = moved(ellipse(0.27f, 0, 0.28f, 0.15f), 0, -0.04f, {.degrees = -28});
    const Path leftWing = moved(ellipse(-0.27f, 0, 0.28f, 0.15f), 0, -0.04f, {.degrees = 28});
    const Path bodyOutline = ellipse(0, 0.12f, 0.23f, 0.34f), body = ellipse(0, 0.12f, 0.20f, 0.31f);
    Parts bee{{rightWing, wingColour}, {leftWing, wingColour}, {bodyOutline, brown}, {body, 0xf7a80c}};
    for (float y : {0.02f, 0.17f, 0.31f}) { // stripes; the lowest is shorter, because the body is round
        // The first stripe isn't shortened, the second is by just 0.003 on each side, and the
        // third by 0.045, which makes it 0.33 wide instead of 0.42.
        const float inset = 0.3f * std::max(0.0f, y - 0.16f);
        bee.push_back({roundedRect(-0.21f + inset, y, 0.42f - 2 * inset, 0.075f, 0.03f), brown});
    }
    const Path head = circle(0, -0.25f, 0.145f);
    bee.push_back({head, brown});
    for (float side : {-1.0f, 1.0f}) {
        // The feelers start at y = -0.35, inside the head, whose upper edge is at -0.395. So there
        // is no gap between them.
        const Path feeler = polyline({{0.05 * side, -0.35}, {0.15 * side, -0.50}}, 0.035f);
        bee.push_back({feeler, brown});
    }
    return bee;
}

constexpr uint32_t saffron = 0xff8a1c, leafGreen = 0x12924a;

// Returns a pinwheel with blades in three colours.
Parts pinwheel(bool isBlack) {
    // The blade starts and ends at the origin, so that the rotated copies meet in the middle of
    // the token.
    Path blade(QPointF(0, 0));
    blade.cubicTo(0.05, -0.30, 0.35, -0.45, 0.56, -0.20);
    blade.cubicTo(0.36, -0.22, 0.22, -0.08, 0, 0);
    // The third colour depends on the token, because white blades would hardly stand out on a
    // white face.
    const uint32_t contrast = isBlack ? white : 0x1c3c8c;
    const uint32_t bladeColours[] = {saffron, contrast, leafGreen};
    Parts parts;
    // With six blades and three colours, opposite blades have the same colour: blades 1 and 4 both
    // get `contrast`, at 60 and 240 degrees.
    for (int i = 0; i < 6; ++i)
        parts.push_back({rotated(blade, 60 * i), bladeColours[i % 3], isBlack ? Metal : Enamel});
    parts.push_back({circle(0, 0, 0.10f), contrast, Gem});
    return parts;
}

Parts football(bool isBlack) {
    const uint32_t lines = isBlack ? 0xe8edf4 : 0x17191f;
    const Finish finish = isBlack ? Metal : Enamel;
    // The seams start at 0.28, which is less than the pentagon's radius of 0.33, so that they
    // overlap with its corners. They also stay outside the radius 0.25 of the inner pentagon,
    // which would otherwise cover their ends.
    const Path seams = rotatedCopies(line({0.28, 0}, {0.60, 0}, 0.045f), 5, oneOfFiveUp);
    Parts parts{{seams, lines, finish}, {pentagon(0.33f), lines, finish}};
    if (isBlack) parts.push_back({pentagon(0.25f), 0x20242c}); // leaves only the outline of the pentagon
    return parts;
}

// Returns bent neon tubes. Their glow is hardly visible on white tokens, so the tubes are thicker there.
struct TubeColours {
    uint32_t bright, dark;
};
Parts neonTubes(bool isBlack, const Path& path, const TubeColours& colours) {
    // The same path is drawn with falling widths, so that the wider strokes remain visible as
    // borders of the narrower ones. On black tokens, the dark border is (0.14 - 0.070) / 2 = 0.035
    // wide on each side, and a thin white line forms the core.
    if (isBlack)
        return {{stroked(path, 0.14f), colours.dark, Glow},
                {stroked(path, 0.070f), colours.bright, Glow},
                {stroked(path, 0.024f), white, Glow}};
    // Here the dark stroke has the default finish `Enamel` and hardly glows. Its border is 0.045
    // wide on each side, and there is no white core.
    return {{stroked(path, 0.150f), colours.dark}, {stroked(path, 0.060f), colours.bright, Glow}};
}
Parts neonLightning(bool isBlack) {
    const TubeColours blue{.bright = 0x3ce8ff, .dark = 0x0a70a8}, pink{.bright = 0xff7ad8, .dark = 0xa8148a};
    return neonTubes(isBlack, lightning, isBlack ? blue : pink);
}
Parts neonClover(bool isBlack) {
    Path clover;
    // The hearts are added without uniting them, since their outlines are stroked and each heart
    // should stay a closed tube. `smallClover` does unite them, because it is filled.
    for (const Path& oneHeart : cloverHearts({.scale = 0.0046, .heartTip = 94})) clover.addPath(oneHeart);
    // The suffix `u` is needed inside braces: a choice between two signed numbers at run time
    // would be a narrowing conversion to `uint32_t`, which doesn't compile.
    return neonTubes(isBlack, clover, {.bright = isBlack ? 0x30e040u : 0x5cff5au, .dark = 0x0a6a24});
}
Parts neonHeart(bool isBlack) {
    // Moves the point (50, 47) of the heart to the origin before scaling, so that the heart is
    // placed round the middle of the token, unlike the hearts of the clover, which are placed by
    // their tips.
    const Path largeHeart = QTransform::fromScale(0.0092, 0.0092).translate(-50, -47).map(heart());
    return neonTubes(isBlack, largeHeart, {.bright = 0xff5a4a, .dark = 0xa80c18});
}

// Returns the head of a stag with its antlers.
Parts stag(bool isBlack) {
    // This is an open line along the middle of the antler. It gets its width from `stroked` below.
    Path beam(QPointF(0.07, -0.06));
    beam.cubicTo(0.12, -0.20, 0.46, -0.16, 0.46, -0.52);
    Path antler;
    // The beam and its points overlap. The winding fill keeps the overlaps filled. The copy
    // `antlers` takes over this rule.
    antler.setFillRule(Qt::WindingFill);
    antler.addPath(stroked(beam, 0.075f));
    antler.addPath(line({0.16f, -0.16f}, {0.13f, -0.42f}, 0.062f));
    antler.addPath(line({0.30f, -0.21f}, {0.29f, -0.52f}, 0.062f));
    antler.addPath(line({0.42f, -0.32f}, {0.56f, -0.36f}, 0.062f));
    Path antlers = antler;
    // Mirroring turns the direction of the outline round, and `toReversed` restores it. So both
    // antlers wind the same way, and overlaps would add up instead of cancelling each other out.
    antlers.addPath(mirroredAtYAxis(antler).toReversed());

    const Path rightEar = moved(petal(0, 0.28f, 0.085f), 0.12f, 0.0f, {.degrees = 8});
    Path ears = rightEar;
    // No reversal is needed here, as the ears start 0.12 to the left and right of the middle and
    // point outwards, so they don't overlap.
    ears.addPath(mirroredAtYAxis(rightEar));
    const Path head = smoothShape({{0, -0.10},
                                   {0.15, -0.04},
                                   {0.13, 0.16},
                                   {0.08, 0.40},
                                   {0, 0.47},
                                   {-0.08, 0.40},
                                   {-0.13, 0.16},
                                   {-0.15, -0.04}});
    const Path eyes = circle(-0.075f, 0.08f, 0.032f).united(circle(0.075f, 0.08f, 0.032f));
    const Path nose = ellipse(0, 0.39f, 0.05f, 0.035f);

    const Finish finish = isBlack ? Metal : Enamel;
    const uint32_t horn = isBlack ? 0xffd88a : 0x5c3410, fur = isBlack ? gold : 0x7a4818;
    // From back to front: the head has to come after the antlers and ears to cover their inner
    // ends, and before the eyes and nose, which it would hide.
    return {{antlers, horn, finish},
            {ears, fur, finish},
            {head, fur, finish},
            {eyes, isBlack ? 0x0c2418u : 0xfff2d8u},
            {nose, isBlack ? 0x0c2418u : 0x1c0c04u}};
}

// Returns a flower whose petals are gemstones.
Parts aster(bool isBlack) {
    const uint32_t setting = isBlack ? 0x8490b8 : 0xc0923c;
    const uint32_t lightBlue = isBlack ? 0x6c9ce4 : 0x86b8f6, darkBlue = isBlack ? 0x2c52b0 : 0x4a7ce4;
    const Path petalSetting = petal(0.13f, 0.625f, 0.175f, 0.6f),
               gemPetal = petal(0.18f, 0.575f, 0.120f, 0.6f);
    Parts parts;
    // All settings are added before the first gemstone, so that no setting can cover the gemstone
    // of its neighbour. The 22.5 degrees are half a step, which leaves a gap rather than a petal
    // at the top.
    for (int i = 0; i < 8; ++i) parts.push_back({rotated(petalSetting, 45 * i + 22.5f), setting, Metal});
    for (int i = 0; i < 8; ++i)
        parts.push_back({rotated(gemPetal, 45 * i + 22.5f), i % 2 ? darkBlue : lightBlue, Gem});
    // This disc covers the inner ends of the petals, which start at 0.13 and 0.18. The gemstone on
    // it leaves a ring with the width 0.055.
    parts.push_back({circle(0, 0, 0.185f), setting, Metal});
    parts.push_back({circle(0, 0, 0.130f), isBlack ? 0xff5aa0u : 0xe01a5au, Gem});
    return parts;
}

Parts fourPointedStar(bool isBlack) {
    return {{star(4, 0.56f, 0.17f), isBlack ? 0xe8e4dcu : 0x3a3f48u, isBlack ? Metal : Enamel},
            {circle(0, 0, 0.07f), isBlack ? 0x20242cu : 0xf4f0e8u}};
}

Parts lotus(bool isBlack) {
    const uint32_t petalColour = isBlack ? 0xf6b8a0 : 0xb0303c, outline = isBlack ? 0x3a0c10 : 0xfbeee0;
    Parts parts;
    for (float degrees : {-64.0f, 64.0f, -34.0f, 34.0f, 0.0f}) { // the upright petal is in front
        // The petals get shorter towards the sides: 0.74 for the upright one, 0.672 at 34 degrees
        // and 0.612 at 64 degrees.
        const float length = 0.74f - std::abs(degrees) * 0.002f;
        // All petals share the foot (0, 0.34), and -90 degrees means upright. The tip of the
        // middle petal is therefore at y = 0.34 - 0.74 = -0.40.
        const Path onePetal = moved(petal(0, length, 0.20f, 0.55f), 0, 0.34f, {.degrees = -90 + degrees});
        // Half of the stroke lies outside the petal, so 0.03 of it remains visible when the petal
        // is drawn on top.
        parts.push_back({stroked(onePetal, 0.06f), outline});
        parts.push_back({onePetal, petalColour, isBlack ? Metal : Enamel});
    }
    return parts;
}

// Returns two square rings that form a star, round a gemstone.
Parts knot(bool isBlack) {
    const uint32_t rgb = isBlack ? 0xa8f0c4 : 0x0c6a44;
    const Finish finish = isBlack ? Metal : Enamel;
    // Stroking the square gives a ring from 0.315 to 0.405, measured from the middle to a side.
    // The copy that is turned by 45 degrees adds the other four points of the star.
    const Path squareRing = stroked(roundedRect(-0.36f, -0.36f, 0.72f, 0.72f, 0.12f), 0.09f);
    return {
        {squareRing, rgb, finish}, {rotated(squareRing, 45), rgb, finish}, {circle(0, 0, 0.13f), rgb, Gem}};
}

// --- Crowns of the queens

// A crown has either three standard spikes with an ornament on their tips, or spikes of its own shape.
struct Crown {
    // Used when `spikeCount` is 0. It is drawn round its own origin, which is moved to each tip.
    Path tipOrnament = {};
    Path spike = {};                            // upright, with its foot at the origin
    // Set this together with `spike`, because `crownParts` decides by the count alone. It should
    // be odd: an even count such as 4 gives two spikes on each side and one in the middle, so
    // five.
    int spikeCount = 0;                         // 0 for the standard spikes
    float spacing = 0;                          // distance between neighbouring spikes
    float fanAngle = 18;                        // angle between neighbouring spikes, in degrees
    // Must not be empty, because the index is taken modulo its size. A shorter list is repeated,
    // so one colour is enough for all.
    std::vector<uint32_t> colours = {paleGold}; // of the ornaments or spikes, from left to right

    // True for a set that doesn't describe a crown. `makeToken` then draws the plain `crown()`,
    // and `queenFace` doesn't darken the enamel.
    bool isStandard() const { return tipOrnament.isEmpty() && spike.isEmpty(); }
};

// Builds the crown from back to front: spikes, ornaments, band, jewels. `tipFinish` applies just
// to the ornaments on the standard spikes; spikes with their own shape are always metal.
Parts crownParts(const Crown& crown, uint32_t jewelColour, Finish tipFinish) {
    Parts parts;
    // Adds a dark stroke and then the shape itself, which covers the inner half of the stroke. A
    // border of 0.025 remains and separates the shape from what is behind it.
    auto addOutlined = [&](const Path& path, uint32_t rgb, Finish finish = Metal) {
        parts.push_back({stroked(path, 0.05f), 0x4a0810});
        parts.push_back({path, rgb, finish});
    };
    auto colourAt = [&](int index) { return crown.colours[size_t(index) % crown.colours.size()]; };

    if (crown.spikeCount > 0) {
        const int half = crown.spikeCount / 2;
        auto addSpike = [&](int position) { // 0 is the middle
            const int distance = std::abs(position);
            // Towards the sides, the spikes get smaller, start higher and lean outwards. With five
            // spikes and a spacing of 0.15, the middle one has its foot at (0, 0.22) and the scale
            // 1.2, and the rightmost one has its foot at (0.30, 0.10), the scale 0.96 and, at 18
            // degrees per step, a slope of 36 degrees.
            addOutlined(moved(crown.spike, position * crown.spacing, 0.22f - 0.03f * distance * distance,
                              {.scale = 1.2f - 0.12f * distance, .degrees = position * crown.fanAngle}),
                        colourAt(half + position));
        };
        // Goes from the outermost pair to the middle, so that inner spikes overlap outer ones.
        // With a single spike, `half` is 0 and the loop does nothing.
        for (int distance = half; distance > 0; --distance) {
            addSpike(-distance);
            addSpike(distance);
        }
        addSpike(0); // the tallest spike, in front of the others
    } else {
        // The flat foot at y = 0.30 ends behind the band, which is added later and hides it.
        const Path standardSpikes = polygon({{-0.38, 0.30},
                                             {-0.50, -0.16},
                                             {-0.20, 0.04},
                                             {0, -0.28},
                                             {0.20, 0.04},
                                             {0.50, -0.16},
                                             {0.38, 0.30}});
        addOutlined(standardSpikes, paleGold);
        addOutlined(moved(crown.tipOrnament, -0.49f, -0.20f, {.degrees = -16}), colourAt(0), tipFinish);
        // The middle ornament is enlarged, as it sits on the highest spike. The indices 0 to 2
        // keep the colours in order from left to right.
        addOutlined(moved(crown.tipOrnament, 0, -0.36f, {.scale = 1.2f}), colourAt(1), tipFinish);
        addOutlined(moved(crown.tipOrnament, 0.49f, -0.20f, {.degrees = 16}), colourAt(2), tipFinish);
    }

    // Both edges sag in the middle: the upper one reaches y = 0.245 there and the lower one 0.455.
    // The large jewel at 0.35 is exactly between them, and the smaller ones at the sides are
    // higher, because they follow the curve.
    Path band(QPointF(-0.44, 0.16));
    band.quadTo(0, 0.33, 0.44, 0.16);
    band.lineTo(0.39, 0.36);
    band.quadTo(0, 0.55, -0.39, 0.36);
    band.closeSubpath();
    addOutlined(band, paleGold);
    parts.push_back({circle(0, 0.35f, 0.08f), white, Gem});
    for (float x : {-0.25f, 0.25f}) parts.push_back({circle(x, 0.31f, 0.062f), jewelColour, Gem});
    return parts;
}

// Turned so that the foot is at the origin and the tip at y = -0.62, as `Crown::spike` requires.
Path uprightPetal(float width, float widestAt) { return rotated(petal(0, 0.62f, width, widestAt), -90); }

// The shaft and the curved prongs end inside their triangular tips, so no gaps appear. All pieces
// are returned as one path, because `crownParts` moves, scales and outlines a spike as a whole.
Path trident() {
    Path outerProngs(QPointF(-0.13, -0.40));
    outerProngs.cubicTo(-0.15, -0.10, 0.15, -0.10, 0.13, -0.40);
    const Path shaft = line({0, 0}, {0, -0.46}, 0.07f);
    const Path middleTip = polygon({{0, -0.56}, {0.065, -0.42}, {-0.065, -0.42}});
    const Path leftTip = polygon({{-0.13, -0.50}, {-0.065, -0.37}, {-0.195, -0.37}});
    const Path rightTip = polygon({{0.13, -0.50}, {0.195, -0.37}, {0.065, -0.37}});
    return joined({stroked(outerProngs, 0.07f), shaft, middleTip, leftTip, rightTip});
}
Path antlers() {
    Path beam(QPointF(0.04, 0));
    // The beam starts at x = 0.04 and is 0.09 wide, so its edge reaches slightly beyond the y
    // axis. That makes the two antlers touch at the foot.
    beam.cubicTo(0.10, -0.22, 0.44, -0.16, 0.42, -0.58);
    const Path right = joined({stroked(beam, 0.09f), line({0.17, -0.15}, {0.13, -0.42}, 0.08f),
                               line({0.32, -0.24}, {0.27, -0.54}, 0.08f)});
    return joined({right, mirroredAtYAxis(right)});
}
// Unites the hearts into one shape, so that the overlaps near the middle are filled and the
// outline in `crownParts` goes round the whole leaf.
Path smallClover() {
    Path clover;
    for (const Path& oneHeart : cloverHearts({.scale = 0.0022, .heartTip = 92}))
        clover = clover.united(oneHeart);
    return clover;
}

// --- Sets

// Marks of the white tokens. They are drawn to the right of the middle, at the distance 0.72.
const Path dotMark = circle(0.72f, 0, 0.058f);
const Path dashMark = roundedRect(0.665f, -0.085f, 0.11f, 0.17f, 0.03f);
const Path leafMark = ellipse(0.72f, 0, 0.055f, 0.115f);
// The flat side is at 0.78 and the point at 0.65, so the teeth point towards the middle of the
// token.
const Path toothMark = polygon({{0.78, -0.095}, {0.78, 0.095}, {0.65, 0}});

struct TokenSet {
    const char* name;
    Stone black, white, queen;
    // Also used for the small jewels of the queen's crown, the jewels in her rim and the number on
    // the black token, so a change affects all of these.
    uint32_t ring;  // colour of the ring on the black token
    // Also the colour of the number on the white token.
    uint32_t marks; // colour of the marks on the white token
    Path mark;
    int markCount;
    Parts (*figure)(bool isBlack); // on the black and white tokens
    Crown crown = {};
    int rays = 0;        // number of engraved rays under the queen's enamel
    int jewels = 0;      // number of jewels in the queen's rim
    bool isNeon = false; // true: the ring and the marks light up their surroundings
};

// To add a set, keep the fields in the order of `TokenSet`, as designated initialisers require.
// The name becomes part of the file paths. The array must live as long as the program, because the
// functions returned by `collectionTokens` refer to its elements.
const TokenSet sets[] = {
    {.name = "azure",
     .black = {.light = 0x10335e, .dark = 0x061a38},
     .white =
         {.light = 0xf2f9ff, .dark = 0xcfe4f6, .vein = 0xa8cdea, .cloudsAcross = 1.5f, .veinStrength = 0.5f},
     .queen = {.light = 0xe8283c, .dark = 0x9c0c20},
     .ring = 0x58c8f4,
     .marks = 0x1467c4,
     .mark = leafMark,
     .markCount = 12,
     .figure = sea,
     .crown = {.spike = trident(), .spikeCount = 3, .spacing = 0.29f},
     .rays = 24,
     .jewels = 8},
    {.name = "viola",
     .black = {.light = 0x341250, .dark = 0x180628},
     .white =
         {.light = 0xfbf6ff, .dark = 0xe6d8f4, .vein = 0xc8aee4, .cloudsAcross = 1.5f, .veinStrength = 0.5f},
     .queen = {.light = 0xe01c78, .dark = 0x8c0a4a},
     .ring = 0xc48cf8,
     .marks = 0x6a22b8,
     .mark = dotMark,
     .markCount = 14,
     .figure = violet,
     .crown = {.tipOrnament = rotatedCopies(circle(0.095f, 0, 0.080f), 5, oneOfFiveDown),
               .colours = {0xf4dcff, white, 0xf4dcff}},
     .rays = 30,
     .jewels = 8},
    {.name = "blaine",
     .black = {.light = 0x2e2012, .dark = 0x140c06},
     .white = {.light = 0xfff8dc, .dark = 0xfae6a8},
     .queen = {.light = 0xe8401c, .dark = 0xa01c08},
     .ring = 0xffb81c,
     .marks = 0xc87a08,
     .mark = hexagon(0.72f, 0, 0.078f),
     .markCount = 12,
     .figure = honey,
     .crown = {.tipOrnament = hexagon(0, 0, 0.165f), .colours = {0xffb020, 0xffe08a, 0xffb020}},
     .rays = 36,
     .jewels = 8},
    {.name = "tricolor",
     .black = {.light = 0x20242e, .dark = 0x0c0e14},
     .white = {.light = 0xffffff, .dark = 0xeae8e2},
     .queen = {.light = 0xd81c34, .dark = 0x8a0818},
     .ring = white,
     .marks = 0x1c3c8c,
     .mark = dashMark,
     .markCount = 12,
     .figure = pinwheel,
     .crown = {.spike = uprightPetal(0.15f, 0.42f),
               .spikeCount = 5,
               .spacing = 0.15f,
               .colours = {saffron, white, paleGold, white, 0x1cb45c}},
     .rays = 18,
     .jewels = 8},
    {.name = "soccer",
     .black = {.light = 0x23272f, .dark = 0x101318},
     .white = {.light = 0xffffff, .dark = 0xe8eaee},
     .queen = {.light = 0xd8182c, .dark = 0x8a0818},
     .ring = 0xe8edf4,
     .marks = 0x17191f,
     .mark = polygon({{0.80, -0.19}, {0.80, 0.19}, {0.68, 0.12}, {0.60, 0}, {0.68, -0.12}}),
     .markCount = 5,
     .figure = football,
     .crown = {.tipOrnament = star(5, 0.21f, 0.095f), .colours = {white}},
     .rays = 20,
     .jewels = 8},
    {.name = "neon",
     .black = {.light = 0x141824, .dark = 0x07090f, .gloss = 0.95f},
     .white = {.light = 0xfdf6ff, .dark = 0xe4dcf2},
     .queen = {.light = 0xff2a7a, .dark = 0xa00a50},
     .ring = 0x3ce8ff,
     .marks = 0xc81ca0,
     .mark = dashMark,
     .markCount = 10,
     .figure = neonLightning,
     .crown = {.tipOrnament = moved(lightning, 0, 0, {.scale = 0.44f}),
               .colours = {0x6cf0ff, white, 0x6cf0ff}},
     .jewels = 10,
     .isNeon = true},
    {.name = "hart",
     .black = {.light = 0x14382a, .dark = 0x061a12, .vein = 0x2a6a4c, .veinStrength = 0.6f},
     .white = {.light = 0xfff6e2, .dark = 0xf0dcb4, .vein = 0xd8b884, .veinStrength = 0.4f},
     .queen = {.light = 0xc81c2c, .dark = 0x78080f, .vein = 0xff7a5a, .veinStrength = 0.5f},
     .ring = 0xf6c860,
     .marks = 0x7a4818,
     .mark = moved(petal(-0.13f, 0.13f, 0.07f), 0.72f, 0, {.degrees = 62}),
     .markCount = 12,
     .figure = stag,
     .crown = {.spike = antlers(), .spikeCount = 1},
     .rays = 24,
     .jewels = 12},
    {.name = "aster",
     .black = {.light = 0x1c1e38, .dark = 0x080914, .vein = 0x3a4280, .veinStrength = 0.6f},
     .white = {.light = 0xffffff, .dark = 0xe6ecf8, .vein = 0xb4c4e4, .veinStrength = 0.5f},
     .queen = {.light = 0xe0186a, .dark = 0x8a0a3a, .vein = 0xff9ac8, .veinStrength = 0.5f},
     .ring = 0xa8b8dc,
     .marks = 0x4a7ce0,
     .mark = toothMark,
     .markCount = 16,
     .figure = aster,
     .crown = {.tipOrnament = star(8, 0.21f, 0.085f), .colours = {0xc4dcff, white, 0xc4dcff}},
     .rays = 40,
     .jewels = 16},
    {.name = "neon-green",
     .black = {.light = 0x101a14, .dark = 0x060a07, .gloss = 0.95f},
     .white = {.light = 0xf4fff2, .dark = 0xd4eed0},
     .queen = {.light = 0xff3a4a, .dark = 0xa00a20},
     .ring = 0x5cff5a,
     .marks = 0x0c8a2e,
     .mark = toothMark,
     .markCount = 12,
     .figure = neonClover,
     .crown = {.tipOrnament = smallClover(), .colours = {0x7cff6a, white, 0x7cff6a}},
     .jewels = 10,
     .isNeon = true},
    {.name = "neon-red",
     .black = {.light = 0x1c1012, .dark = 0x0c0607, .gloss = 0.95f},
     .white = {.light = 0xfff6f4, .dark = 0xf2dcd8},
     .queen = {.light = 0xff2a4a, .dark = 0xa00a24},
     .ring = 0xff5040,
     .marks = 0xb81420,
     .mark = toothMark,
     .markCount = 12,
     .figure = neonHeart,
     .crown = {.tipOrnament = QTransform::fromScale(0.0036, 0.0036).translate(-50, -50).map(heart()),
               .colours = {white}},
     .jewels = 10,
     .isNeon = true},
    {.name = "marble",
     .black = {.light = 0x2c3038,
               .dark = 0x14161b,
               .vein = 0xb8bcc4,
               .cloudsAcross = 1.6f,
               .veinStrength = 0.7f,
               .gloss = 0.9f},
     .white = {.light = 0xffffff,
               .dark = 0xe4e4e6,
               .vein = 0x8c9098,
               .cloudsAcross = 1.6f,
               .veinStrength = 0.6f,
               .gloss = 0.9f},
     .queen = {.light = 0xb82430,
               .dark = 0x70101a,
               .vein = 0xffc0b0,
               .cloudsAcross = 1.6f,
               .veinStrength = 0.6f,
               .gloss = 0.9f},
     .ring = 0xd8dce4,
     .marks = 0x3a3f48,
     .mark = dotMark,
     .markCount = 16,
     .figure = fourPointedStar},
    {.name = "lotus",
     .black = {.light = 0x4a1018, .dark = 0x24060a},
     .white = {.light = 0xfff4ea, .dark = 0xf6dccb},
     .queen = {.light = 0xe8306a, .dark = 0x980c3c},
     .ring = 0xf0a890,
     .marks = 0xb0303c,
     .mark = leafMark,
     .markCount = 14,
     .figure = lotus,
     .crown = {.spike = uprightPetal(0.17f, 0.45f),
               .spikeCount = 5,
               .spacing = 0.13f,
               .fanAngle = 24,
               .colours = {paleGold, 0xffe6c8}}},
    {.name = "jade",
     .black =
         {.light = 0x0c3a2c, .dark = 0x041c14, .vein = 0x2a7a58, .cloudsAcross = 1.8f, .veinStrength = 0.6f},
     .white =
         {.light = 0xe8faec, .dark = 0xbfe6cc, .vein = 0x8ccca4, .cloudsAcross = 1.8f, .veinStrength = 0.5f},
     .queen = {.light = 0xd8242c, .dark = 0x8a0c14},
     .ring = 0x7ce0a8,
     .marks = 0x0c6a44,
     .mark = dashMark,
     .markCount = 12,
     .figure = knot,
     .crown = {.tipOrnament = rotated(roundedRect(-0.125f, -0.125f, 0.25f, 0.25f, 0.02f), 45),
               .colours = {0x9cf0c0, white, 0x9cf0c0}}},
};

// Returns the material of a queen's face, which has a golden rim.
Material queenFace(const TokenSet& set, float x, float y, float radius) {
    Vec3 enamel = stoneColour(set.queen, x, y);
    // The face is darker under a crown with ornaments.
    if (!set.crown.isStandard()) enamel = enamel * mix(0.70f, 1.0f, smoothstep(0.2f, 0.75f, radius));
    if (set.rays) {
        // The angle jumps by a full turn at the left side of the face, but no seam is visible,
        // because a whole number of rays makes the sine the same on both sides. Adding the radius
        // bends the rays: at the radius 0.5 they are shifted by 0.45 radians, or about 26 degrees.
        const float engraving = std::sin(set.rays * (std::atan2(y, x) + 0.9f * radius));
        // The rays fade in between the radii 0.1 and 0.5, since they would be crowded together in
        // the middle. At full strength, the factor varies between 0.78 and 1.22.
        enamel = enamel * (1 + 0.22f * smoothstep(0.1f, 0.5f, radius) * engraving);
    }
    // The change from enamel to gold takes place between 0.80 and 0.82. The same value controls
    // metal and glow, so all three change together.
    const float isRim = smoothstep(0.80f, 0.82f, radius);
    return {.colour = mix(enamel, colour(gold), isRim),
            .gloss = set.queen.gloss,
            .metal = 0.5f * isRim,
            .glow = 0.2f * isRim};
}

// Draws a token. If `score` isn't 0, the token shows this number instead of its figure.
QImage makeToken(const TokenSet& set, Kind kind, int score = 0) {
    const Stone& stone = kind == Black ? set.black : kind == White ? set.white : set.queen;
    // This function and `faceMaterial` refer to variables of this call, so `token` must not be
    // kept after `makeToken` returns.
    TokenDesign token{.bodyColour = [&](float x, float y) { return stoneColour(stone, x, y); },
                      .exposure = kind == White ? 1.0f : 0.98f};
    token.faceMaterial = [&](float x, float y, float radius) {
        if (kind == Queen) return queenFace(set, x, y, radius);
        // Stays 0 for sets without neon, which leaves the plain colour of the stone and no glow.
        // The curves below have their peak at 0.72, the radius of the ring and the marks.
        float neonLight = 0; // brightest at the ring or the marks
        if (set.isNeon)
            neonLight = kind == Black ? 0.42f * bellCurve(radius, 0.72f, 0.11f)
                                      : 0.22f * bellCurve(radius, 0.72f, 0.10f);
        return Material{
            .colour = mix(stoneColour(stone, x, y), colour(kind == Black ? set.ring : set.marks), neonLight),
            .gloss = stone.gloss,
            .glow = 0.5f * neonLight};
    };

    auto add = [&](const Part& part) { token.ornaments.push_back(layerFor(part)); };
    switch (kind) {
    case Black:
        add({ring(0, 0, 0.72f, set.isNeon ? 0.070f : 0.088f), set.ring, set.isNeon ? Glow : Metal});
        // A white core in the glowing ring, built like the tubes of `neonTubes`.
        if (set.isNeon) add({ring(0, 0, 0.72f, 0.022f), white, Glow});
        break;
    case White:
        // Five is the only odd count in `sets`, and this offset is made for it: one mark points
        // down. Another odd count may need an offset of its own.
        add({rotatedCopies(set.mark, set.markCount, set.markCount % 2 ? oneOfFiveDown : HalfStep),
             set.marks});
        break;
    case Queen:
        add({ring(0, 0, 0.715f, 0.035f), gold, Metal});
        // The distance 0.90 is in the golden rim, which begins at about 0.82. Half a step as the
        // offset keeps the jewels away from the starting direction.
        if (set.jewels) add({rotatedCopies(circle(0.90f, 0, 0.062f), set.jewels, HalfStep), set.ring, Gem});
        break;
    }

    // The number replaces the figure or crown, while the ring, marks or jewels added above remain.
    if (score) {
        const uint32_t rgb = kind == Black ? set.ring : kind == White ? set.marks : 0xffe28a;
        const Path number = QTransform::fromScale(0.95, 0.95).map(digits(score));
        add({number, rgb, set.isNeon && kind == Black ? Glow : Metal});
    } else if (kind != Queen) {
        for (const Part& part : set.figure(kind == Black)) add(part);
    } else if (set.crown.isStandard()) {
        add({crown(), paleGold, Metal});
        add({circle(0, 0.17f, 0.085f), white, Gem});
        for (float x : {-0.23f, 0.23f}) add({circle(x, 0.17f, 0.065f), set.ring, Gem});
    } else {
        for (const Part& part : crownParts(set.crown, set.ring, set.isNeon ? Glow : Metal)) add(part);
    }
    return renderToken(token);
}

} // namespace

// Returns two pictures for each kind of token in each set, for example "discs/azure/black.png" and
// "discs/azure/worth-black.png". With 13 sets this makes 78. Nothing is drawn here: each entry
// holds a function that draws its picture when it is called.
Pictures collectionTokens() {
    struct File {
        Kind kind;
        const char* name;
        // Must not be 0, because `makeToken` would then draw the normal figure in the "worth-"
        // picture.
        int score;
    };
    constexpr float ScoreRadius = 0.68f; // the app draws the number over the image of the normal token
    Pictures all;
    for (const TokenSet& set : sets)
        for (const File& file : {File{Black, "black", Tokens::BLACK_SCORE},
                                 {White, "white", Tokens::WHITE_SCORE},
                                 {Queen, "queen", Tokens::QUEEN_SCORE}}) {
            const QString folder = QString("discs/%1/").arg(set.name);
            // The set is captured by reference, as `sets` outlives the functions. `file` has to be
            // copied, because it belongs to a temporary list that is gone after the inner loop.
            all.push_back({folder + file.name + ".png", [&set, file] { return makeToken(set, file.kind); }});
            all.push_back({folder + "worth-" + file.name + ".png", [&set, file] {
                               return cropToRadius(makeToken(set, file.kind, file.score), ScoreRadius);
                           }});
        }
    return all;
}

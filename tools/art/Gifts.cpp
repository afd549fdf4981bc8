// Draws the gifts that players send each other across the board, and the traces that some gifts leave. All
// are drawn in a square of 100 x 100. Its top left corner is the origin, and y points down.
#include "Art.h"
#include "IconRenderer.h"

namespace {

// Describes each gift as layers, from the back to the front, and passes them to `renderIcon`. Many
// shapes are drawn round the origin first, then rotated or repeated, and moved to their place at
// the end. Layers that don't follow the surface below get their own thickness, and in the fist and
// the rose this thickness rises from layer to layer, so that overlapping parts stay distinct.
// `giftPictures` pairs the functions with file names, and traces have more pixels than gifts.
constexpr int giftSize = 320, traceSize = 400; // in pixels
const Material black{.colour = colour(0x2a1410), .gloss = 0.35f};
const Material white{.colour = colour(0xfff3dc), .gloss = 0.55f, .glow = 0.16f};
constexpr float lowGloss = 0.6f, highGloss = 0.9f;
const Material green = enamel(0x3f9a3a, lowGloss);

// Only the left half of a symmetrical part has to be defined. Both halves become one path, and so
// one layer.
Path withMirrorImage(const Path& left) { return left.united(mirrored(left)); }

QImage makeTomato() {
    const Path body = smoothShape(
        {{50, 22}, {72, 18}, {92, 34}, {94, 58}, {78, 84}, {50, 90}, {22, 84}, {6, 58}, {8, 34}, {28, 18}});
    const Path leaf = petal(2, 27, 6.5f, 0.4f);
    const float quarterStep = 0.25f; // turns all leaves by a quarter of the angle between two leaves
    // The leaves are rotated about the origin and only then moved to the top of the tomato. Five
    // leaves are 72 degrees apart, so a quarter step turns them by 18 degrees, and one leaf points
    // straight down.
    const Path leaves = moved(rotatedCopies(leaf, 5, quarterStep), 50, 22);
    const Path stem = polyline({{50, 22}, {53, 10}, {60, 4}}, 6);
    return renderIcon({{body, {.dome = 26}, {.colour = colour(0xe8281c), .gloss = 0.85f, .glow = 0.12f}},
                       {leaves, {.thickness = 1.5f, .dome = 3}, green},
                       {stem, {.bevel = 3, .bevelHeight = 3}, green}},
                      {.size = giftSize});
}

// Draws the stain that a tomato leaves on a portrait.
QImage makeSplat() {
    const Path stain = smoothShape({{50, 14},
                                    {60, 25},
                                    {78, 16},
                                    {75, 33},
                                    {94, 38},
                                    {80, 50},
                                    {90, 68},
                                    {72, 66},
                                    {68, 82},
                                    {54, 74},
                                    {42, 84},
                                    {34, 70},
                                    {14, 74},
                                    {22, 56},
                                    {6, 46},
                                    {24, 38},
                                    {18, 20},
                                    {36, 27}});
    // Each drip begins inside the stain, and ends in a circle that is wider than its line, like a
    // hanging drop.
    const Path drips = joined({line({36, 70}, {35, 92}, 8), circle(35, 94, 5.5f),
                               line({63, 70}, {64, 84}, 6.5f), circle(64, 86, 4.6f)});
    const Path splashes = joined({circle(8, 24, 4.5f), circle(92, 20, 5.4f), circle(96, 58, 3.6f),
                                  circle(8, 88, 3.4f), circle(84, 84, 4.4f)});
    const Path pulp = smoothShape({{50, 30}, {66, 36}, {70, 50}, {58, 62}, {42, 64}, {30, 52}, {34, 36}});
    // Collects all seeds in one path, so that they need only one layer.
    Path seeds;
    struct Seed {
        float x, y, degrees;
    };
    for (auto [x, y, degrees] :
         {Seed{36, 40, 20}, {54, 34, 70}, {66, 46, -30}, {48, 56, 5}, {34, 56, -50}, {62, 62, 40}})
        seeds = seeds.united(ellipse(x, y, 4, 2.6f, {.degrees = degrees}));

    // The stain, the drips and the splashes share one layer, so no edges show where they touch.
    return renderIcon({{joined({stain, drips, splashes}),
                        {.bevel = 6, .bevelHeight = 4},
                        {.colour = colour(0xe02a1a), .gloss = 0.95f, .glow = 0.12f}},
                       {pulp, {.dome = 5}, {.colour = colour(0xf2552e), .gloss = 0.9f, .glow = 0.15f}},
                       {seeds, {.dome = 1.5f}, {.colour = colour(0xffe08a), .gloss = 0.7f, .glow = 0.2f}}},
                      {.size = traceSize});
}

QImage makeWine() {
    // The stem begins at y = 56, but the bowl ends at 60 and is drawn later, so it covers the
    // joint.
    const Path stemAndFoot = joined({roundedRect(46, 56, 8, 34, 3), ellipse(50, 92, 25, 6)});
    Path bowl(QPointF(24, 4));
    bowl.lineTo(76, 4);
    bowl.cubicTo(82, 34, 74, 58, 50, 60);
    bowl.cubicTo(26, 58, 18, 34, 24, 4);
    const float wineTop = 26;
    // Keeps the part of the bowl below the level of the wine. The outline of the bowl, 7 units
    // wide, is then cut away. Half of it lies inside the bowl, so 3.5 units of glass remain
    // visible round the wine.
    const Path wine = bowl.intersected(rect(0, wineTop, 100, 40)).subtracted(stroked(bowl, 7));
    // This flat ellipse covers the straight upper edge of the wine, and makes it look round.
    const Path wineSurface = ellipse(50, 28, 22.5f, 4);
    const Path reflection = polyline({{30, 12}, {29, 32}, {34, 46}}, 3.4f);

    const Material glass{.colour = colour(0xd4e6f6), .gloss = 0.95f, .glow = 0.25f};
    return renderIcon(
        {{stemAndFoot, {.bevel = 3, .bevelHeight = 3}, glass},
         {bowl, {.thickness = 1, .dome = 12}, glass},
         {wine, {.thickness = 0.5f, .dome = 6}, {.colour = colour(0xa8102e), .gloss = 0.9f, .glow = 0.16f}},
         {wineSurface, {}, {.colour = colour(0xd83a52), .gloss = 0.8f, .glow = 0.2f}},
         {reflection, {}, {.colour = {1, 1, 1}, .gloss = 0.6f, .glow = 0.6f}}},
        {.size = giftSize});
}

enum class Thumb { Up, Down };

// The hand is defined once, with the thumb up. For the other direction, its finished layers are
// turned upside down. The direction also decides the colour of the cuff: green for up, and red for
// down.
QImage makeFist(Thumb direction) {
    const bool isUp = direction == Thumb::Up;
    const Path cuff = roundedRect(2, 42, 22, 48, 7), palm = roundedRect(20, 42, 44, 46, 14);
    const Path thumb = smoothShape(
        {{36, 48}, {44, 34}, {47, 12}, {55, 4}, {65, 11}, {65, 28}, {61, 44}, {60, 62}, {40, 64}});
    auto rounded = [](float thickness) {
        return Profile{.thickness = thickness, .bevel = 7, .bevelHeight = 6, .followsSurface = false};
    };
    std::vector<Layer> layers{{cuff, {.bevel = 5, .bevelHeight = 5}, enamel(isUp ? 0x2f9a4e : 0xd8343a)},
                              {palm, {.bevel = 9, .bevelHeight = 8}, white},
                              {thumb, rounded(6), white}};
    for (int i = 0; i < 4; ++i) { // the fingers, from the index finger down
        // The fingers get shorter from top to bottom: 43, 40, 37 and 34 units. The last one also
        // begins 2 units further to the left.
        const float left = i == 3 ? 48 : 50, length = 43 - float(i) * 3;
        // The fingers are 12.5 units apart but 14 high, so each overlaps the one before by 1.5.
        const Path finger = roundedRect(left, 42 + i * 12.5f, length, 14, 7);
        // Each finger is 0.6 thicker than the one before. This keeps a visible edge where they
        // overlap.
        layers.push_back({finger, rounded(8 + float(i) * 0.6f), white});
    }
    // Maps y to 100 - y, so the tip of the thumb moves from 4 to 96. It is a mirror image, not a
    // rotation, so the cuff stays on the left. As the paths are changed before `renderIcon`, the
    // light falls on both hands in the same way.
    const QTransform upsideDown(1, 0, 0, -1, 0, 100);
    if (!isUp)
        for (Layer& layer : layers) layer.path = upsideDown.map(layer.path);
    return renderIcon(layers, {.size = giftSize});
}

// Draws an alarm clock, which means "time to play".
QImage makeTimer() {
    const Path feet = joined({line({26, 82}, {16, 96}, 8), line({74, 82}, {84, 96}, 8)});
    const Path handle =
        joined({roundedRect(46, 8, 8, 12, 2), arc(50, 18, 15, {.startAngle = 20, .sweepAngle = 140}, 5)});
    // The rectangle ends at y = 0, and leaves only the upper half of the circle. The half is
    // tilted about the origin, and then moved to its place.
    const Path halfCircle = circle(0, 0, 17).intersected(rect(-20, -20, 40, 20));
    const Path leftBell = moved(halfCircle, 21, 26, {.degrees = -38});

    // The clock's face
    const float x = 50, y = 57;
    // The first mark is at twelve o'clock, 20 to 27 units above the origin, and the copies are 30
    // degrees apart. They have to be rotated before they are moved to the middle of the clock.
    const Path hourMarks = moved(rotatedCopies(roundedRect(-2, -27, 4, 7, 1.5f), 12), x, y);
    // One hand is 20 units long and points to twelve. The other is 14.3 units long and points
    // nearly to four. The circle covers the joint.
    const Path hands = joined({line({x, y}, {50, 37}, 5), line({x, y}, {63, 63}, 5), circle(x, y, 4.5f)});

    // The feet, the handle and the bells come first, so that the body covers their ends. The face
    // is set into the body, and leaves a red ring of 8.5 units round it.
    return renderIcon(
        {{feet, {.bevel = 3, .bevelHeight = 3}, metal(0xe6a535)},
         {handle, {.bevel = 2, .bevelHeight = 2}, metal(0xe6a535)},
         {withMirrorImage(leftBell), {.dome = 9}, metal(0xffc940)},
         {circle(x, y, 38),
          {.thickness = 7, .bevel = 8, .bevelHeight = 7, .followsSurface = false},
          enamel(0xe8343a)},
         {circle(x, y, 29.5f), {.thickness = -2}, {.colour = colour(0xfffaf0), .gloss = 0.7f, .glow = 0.2f}},
         {hourMarks, {}, black},
         {hands, {.bevel = 1.5f, .bevelHeight = 1}, black}},
        {.size = giftSize});
}

QImage makeHeart() {
    const Path reflection = ellipse(28, 27, 10, 5.5f, {.degrees = -40});
    return renderIcon({{heart(), {.dome = 26}, enamel(0xf0203c, highGloss)},
                       {reflection, {}, {.colour = colour(0xffc8c8), .gloss = 0.7f, .glow = 0.5f}}},
                      {.size = giftSize});
}

QImage makeRose() {
    // The stem begins at y = 44, behind the flower, whose petals are added later.
    const Path stem = polyline({{50, 44}, {53, 70}, {48, 98}}, 6);
    const Path leaves = joined({moved(petal(0, 32, 9.5f), 52, 78, {.degrees = -24}),
                                moved(petal(0, 30, 9), 51, 86, {.degrees = 206})});
    const float offset = 0.2f; // turns the leaves under the flower by a fifth of the angle between two leaves
    const Path leavesUnderFlower = moved(rotatedCopies(petal(8, 32, 7, 0.4f), 5, offset), 50, 38);
    std::vector<Layer> layers{{stem, {.bevel = 3, .bevelHeight = 3}, green},
                              {leaves, {.thickness = 1, .dome = 5}, green},
                              {leavesUnderFlower, {.dome = 3}, green}};

    // Three rings of petals, from the outside. Each ring is smaller, higher and brighter than the ring
    // before, and rotated, so that its petals cover the gaps.
    const float petalGloss = 0.7f;
    const Material darkRed = enamel(0xb80e2a, petalGloss), palestRed = enamel(0xf54058, petalGloss);
    const Material ringColours[] = {darkRed, enamel(0xd0142f, petalGloss), enamel(0xe62540, petalGloss)};
    for (int ring = 0; ring < 3; ++ring) {
        // From the outside, the rings have 5, 4 and 3 petals, with the radii 18, 11.5 and 5. The
        // petals shrink from 16.5 to 12.9 and 9.3.
        const float radius = 18.f - ring * 6.5f, petalSize = 16.5f - ring * 3.6f;
        const int count = 5 - ring;
        for (int i = 0; i < count; ++i) {
            // Divides the circle evenly among the petals. Each ring is turned by another 0.45 of
            // its own step.
            const float angle = (i + ring * 0.45f) * 2 * float(M_PI) / count - 1.2f;
            const float x = 50 + radius * std::cos(angle), y = 32 + radius * 0.92f * std::sin(angle);
            // 57.3 is about 180 / pi, and converts radians to degrees. The 90 degrees added below
            // turn the longer side of the petal along the ring instead of outwards.
            const float degrees = angle * 57.3f;
            layers.push_back({ellipse(x, y, petalSize, petalSize * 0.86f, {.degrees = degrees + 90}),
                              {.thickness = 5.f + ring * 3.5f + i * 0.5f, .dome = 4, .followsSurface = false},
                              ringColours[ring]});
        }
    }
    const Path bud = circle(50, 31, 7.5f);
    const Path curlInBud = arc(50, 31, 4, {.startAngle = 40, .sweepAngle = 250}, 1.8f);
    layers.push_back({bud, {.thickness = 16, .dome = 4, .followsSurface = false}, palestRed});
    layers.push_back({curlInBud, {}, darkRed});
    return renderIcon(layers, {.size = giftSize});
}

QImage makeSkull() {
    // The cranium is drawn later and reaches down to y = 72, so it hides the upper part of the
    // jaw.
    const Path jaw = roundedRect(28, 60, 44, 32, 12);
    const Path cranium = smoothShape(
        {{50, 4}, {78, 12}, {94, 36}, {88, 60}, {76, 68}, {50, 72}, {24, 68}, {12, 60}, {6, 36}, {22, 12}});
    const Path leftEyeSocket = smoothShape({{18, 44}, {26, 34}, {40, 38}, {42, 52}, {32, 60}, {20, 56}});
    const Path glowingEyes = joined({circle(30, 48, 4), circle(70, 48, 4)});
    const Path nose = polygon({{50, 56}, {43, 67}, {57, 67}});
    const Path gapsBetweenTeeth = joined({line({32, 78}, {68, 78}, 2.4f), line({41, 72}, {41, 88}, 2.4f),
                                          line({50, 72}, {50, 90}, 2.4f), line({59, 72}, {59, 88}, 2.4f)});

    const Material bone{.colour = colour(0xf6ecd8), .gloss = 0.55f, .glow = 0.2f};
    // The sockets and the nose have a negative thickness, which sinks them into the bone. The eyes
    // come after the sockets, so that they glow inside them.
    return renderIcon({{jaw, {.bevel = 7, .bevelHeight = 6}, bone},
                       {cranium, {.thickness = 8, .dome = 20, .followsSurface = false}, bone},
                       {withMirrorImage(leftEyeSocket), {.thickness = -2}, black},
                       {glowingEyes, {}, {.colour = colour(0xff5a3a), .gloss = 0.6f, .glow = 0.8f}},
                       {nose, {.thickness = -1}, black},
                       {gapsBetweenTeeth, {}, black}},
                      {.size = giftSize});
}

QImage makeCrown() {
    Path crown(QPointF(12, 74));
    for (QPointF corner : {QPointF{2, 26}, {27, 46}, {50, 8}, {73, 46}, {98, 26}, {88, 74}})
        crown.lineTo(corner);
    // Closes the outline with a curve. Its lowest point is y = 79, halfway between the corners and
    // the control point, and the band from 70 to 90 covers it.
    crown.quadTo(50, 84, 12, 74);
    const Path band = roundedRect(10, 70, 80, 20, 7);
    std::vector<Layer> layers{
        {widened(crown, 5), {.dome = 15, .bevel = 4, .bevelHeight = 3}, metal(0xf7b832)},
        {band, {.thickness = 13, .bevel = 5, .bevelHeight = 5, .followsSurface = false}, metal(0xffd168)}};

    const Material pearl{.colour = colour(0xfff2dc), .gloss = 0.9f, .glow = 0.2f};
    for (const Path& tip : {circle(2, 24, 7), circle(50, 6, 7), circle(98, 24, 7)})
        layers.push_back({tip, {.dome = 7}, pearl});

    const float jewelGloss = 0.95f;
    const Material sapphire = enamel(0x2f7df0, jewelGloss), ruby = enamel(0xe02a3a, jewelGloss);
    const Material emerald = enamel(0x35c07c, jewelGloss);
    // With equal outer and inner radii, a star with four points has eight corners at the same
    // distance from its middle: an octagon.
    const Path octagon = star(4, 8, 8), largeJewel = ellipse(50, 49, 9, 12);
    // The first element names its type, so that the list's type can be deduced. y = 80 is the
    // middle of the band.
    for (const auto& [x, jewel] : {std::pair{24, sapphire}, {50, ruby}, {76, sapphire}}) // on the band
        layers.push_back({moved(octagon, x, 80), {.thickness = 1, .dome = 4}, jewel});
    layers.push_back({largeJewel, {.dome = 7}, ruby});
    layers.push_back({circle(28, 60, 4), {.dome = 3}, emerald});
    layers.push_back({circle(72, 60, 4), {.dome = 3}, emerald});
    return renderIcon(layers, {.size = giftSize});
}

QImage makeDonkey() {
    const Path leftEar = smoothShape({{30, 34}, {16, 22}, {8, 2}, {14, -1}, {28, 6}, {42, 24}});
    const Path insideOfLeftEar = smoothShape({{27, 27}, {19, 18}, {14, 5}, {23, 9}, {33, 22}});
    const Path head = smoothShape(
        {{50, 16}, {70, 22}, {76, 42}, {70, 60}, {72, 78}, {50, 84}, {28, 78}, {30, 60}, {24, 42}, {30, 22}});
    const Path mane =
        smoothShape({{36, 20}, {42, 2}, {50, 10}, {58, 0}, {64, 20}, {54, 30}, {50, 26}, {44, 31}});
    // One pupil is lower than the other and they aren't mirrored, which gives the donkey a silly
    // look.
    const Path eyes = joined({circle(37, 42, 8.5f), circle(63, 42, 8.5f)});
    const Path pupils = joined({circle(40, 44, 4), circle(60, 41, 4)});

    const Path muzzle =
        smoothShape({{50, 58}, {72, 60}, {80, 78}, {68, 96}, {50, 99}, {32, 96}, {20, 78}, {28, 60}});
    const Path nostrils =
        joined({ellipse(38, 69, 3.6f, 5, {.degrees = 16}), ellipse(62, 69, 3.6f, 5, {.degrees = -16})});
    // Keeps the lower half of the ellipse, so the upper edge of the mouth is straight.
    const Path mouth = ellipse(50, 81, 13, 11).intersected(rect(30, 81, 40, 20));
    const Path teeth = roundedRect(41, 80, 18, 6.5f, 1.5f);

    const Material coat{.colour = colour(0x8d8794), .gloss = 0.4f, .glow = 0.14f};
    // The head, the muzzle and the mane have a thickness of 8, 18 and 20, and don't follow the
    // surface, so each stands out from the one before. The nostrils, the mouth and the teeth must
    // come after the muzzle that carries them.
    return renderIcon(
        {{withMirrorImage(leftEar), {.dome = 8}, coat},
         {withMirrorImage(insideOfLeftEar), {}, {.colour = colour(0xf0a8a0), .gloss = 0.4f, .glow = 0.15f}},
         {head, {.thickness = 8, .dome = 16, .followsSurface = false}, coat},
         {muzzle,
          {.thickness = 18, .dome = 9, .followsSurface = false},
          {.colour = colour(0xf0e4d8), .gloss = 0.4f, .glow = 0.16f}},
         {nostrils, {}, black},
         {widened(mouth, 3), {}, black},
         {teeth, {.thickness = 0.5f}, {.colour = colour(0xffffff), .gloss = 0.6f, .glow = 0.25f}},
         {eyes, {.dome = 4}, {.colour = colour(0xffffff), .gloss = 0.7f, .glow = 0.25f}},
         {pupils, {}, black},
         {mane,
          {.thickness = 20, .dome = 5, .followsSurface = false},
          {.colour = colour(0x4a4350), .gloss = 0.3f, .glow = 0.1f}}},
        {.size = giftSize});
}

QImage makeDynamite() {
    const Path fuse = polyline({{50, 22}, {55, 13}, {66, 13}, {74, 9}}, 4.5f);
    std::vector<Layer> layers{
        {fuse, {.bevel = 2, .bevelHeight = 2}, {.colour = colour(0xd8b888), .gloss = 0.3f, .glow = 0.1f}}};
    struct Stick {
        float left, top;
    };
    for (auto [left, top] : {Stick{12, 28}, {64, 28}, {38, 20}}) { // the middle stick covers the others
        // The height depends on `top`, so all sticks end at y = 96, although the middle one begins
        // higher.
        const Path stick = roundedRect(left, top, 25, 96 - top, 5);
        const Path end = ellipse(left + 12.5f, top + 4, 10, 4);
        layers.push_back({stick, {.thickness = 2, .dome = 10}, enamel(0xd8281f, lowGloss)});
        layers.push_back({end, {}, {.colour = colour(0xffa08a), .gloss = 0.5f, .glow = 0.2f}});
    }
    // The straps are added after the sticks, and are wider than all three together: 8 to 93,
    // compared with 12 to 89.
    for (const Path& strap : {roundedRect(8, 44, 85, 11, 3), roundedRect(8, 76, 85, 11, 3)})
        layers.push_back({strap, {.thickness = 2, .bevel = 3, .bevelHeight = 2}, black});

    const Path spark = moved(star(8, 13, 5), 78, 9);
    // Has the same middle as the larger spark, at the end of the fuse. It is turned by 20 degrees,
    // so its points don't lie on those of the spark behind it.
    const Path brightSpark = moved(star(8, 7, 3, {.degrees = 20}), 78, 9);
    layers.push_back({spark, {}, {.colour = colour(0xffb020), .gloss = 0.3f, .glow = 1}});
    layers.push_back({brightSpark, {}, {.colour = colour(0xfff6c0), .gloss = 0.3f, .glow = 1}});
    return renderIcon(layers, {.size = giftSize});
}

// Draws a cloud of fire with a jagged edge.
QImage makeExplosion() {
    // All bursts have eleven points and the same middle. The points are 32.7 degrees apart, so a
    // turn by 8 degrees shifts every second burst by about a quarter of that, and the points of
    // neighbouring colours don't line up.
    auto burst = [](float outerRadius, float innerRadius, float degrees) {
        return moved(star(11, outerRadius, innerRadius, {.degrees = degrees}), 50, 50);
    };
    const Path red = burst(52, 34, 0), orange = burst(42, 28, 8), yellow = burst(31, 20, 0);
    const Path middle = burst(19, 13, 8);
    // The bursts get smaller and glow more towards the front, so the middle is the brightest.
    return renderIcon(
        {{red, {.bevel = 3, .bevelHeight = 2}, {.colour = colour(0xe8401c), .gloss = 0.3f, .glow = 0.6f}},
         {orange, {}, {.colour = colour(0xff9a1e), .gloss = 0.3f, .glow = 0.8f}},
         {yellow, {}, {.colour = colour(0xffdf50), .gloss = 0.3f, .glow = 0.9f}},
         {middle, {}, {.colour = colour(0xfffbe0), .gloss = 0.3f, .glow = 1}}},
        {.size = traceSize});
}

QImage makeBeer() {
    // The arc runs round the right side. Both ends are at about x = 65, inside the mug, which
    // reaches to 70 and covers them.
    const Path handle = arc(68, 56, 18, {.startAngle = -100, .sweepAngle = 200}, 10);
    // The beer leaves 6 units of glass at the sides and at the bottom. The gap at the top is
    // hidden by the foam.
    const Path mug = roundedRect(12, 22, 58, 72, 9), beer = roundedRect(18, 30, 46, 58, 6);
    const Path reflections =
        joined({line({30, 42}, {30, 80}, 4), line({41, 42}, {41, 80}, 4), line({52, 42}, {52, 80}, 4)});
    // The circles form the bubbles, the rectangle joins them into a level layer, and the line at x
    // = 21 is foam that runs down the mug.
    const Path foam = joined({circle(18, 22, 11), circle(34, 15, 14), circle(52, 14, 13), circle(66, 23, 10),
                              roundedRect(12, 20, 60, 14, 7), line({21, 30}, {21, 44}, 9)});

    const Material glass{.colour = colour(0xd8e8f4), .gloss = 0.9f, .glow = 0.25f};
    return renderIcon(
        {{handle, {.bevel = 5, .bevelHeight = 5}, glass},
         {mug, {.thickness = 5, .bevel = 7, .bevelHeight = 6, .followsSurface = false}, glass},
         {beer, {.thickness = 0.5f, .dome = 7}, {.colour = colour(0xf5a31a), .gloss = 0.8f, .glow = 0.3f}},
         {reflections, {}, {.colour = colour(0xffd470), .gloss = 0.6f, .glow = 0.35f}},
         {foam,
          {.thickness = 14, .dome = 8, .bevel = 4, .bevelHeight = 3, .followsSurface = false},
          {.colour = colour(0xfffaf0), .gloss = 0.4f, .glow = 0.28f}}},
        {.size = giftSize});
}

} // namespace

// The two thumbs share `makeFist`, which needs a direction, so small functions without parameters
// wrap it.
Pictures giftPictures() {
    return {{"gifts/tomato.png", makeTomato},
            {"gifts/wine.png", makeWine},
            {"gifts/thumbs-up.png", [] { return makeFist(Thumb::Up); }},
            {"gifts/timer.png", makeTimer},
            {"gifts/heart.png", makeHeart},
            {"gifts/rose.png", makeRose},
            {"gifts/skull.png", makeSkull},
            {"gifts/thumbs-down.png", [] { return makeFist(Thumb::Down); }},
            {"gifts/crown.png", makeCrown},
            {"gifts/donkey.png", makeDonkey},
            {"gifts/dynamite.png", makeDynamite},
            {"gifts/beer.png", makeBeer},
            {"gifts/parts/splat.png", makeSplat},
            {"gifts/parts/boom.png", makeExplosion}};
}

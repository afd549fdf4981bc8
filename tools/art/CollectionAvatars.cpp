// Draws the avatars that players can win or buy: characters with a story. Like the free avatars, they are
// modelled with `Portrait`, in a square of 100 x 100. y points down.
//
// Shapes are added from back to front: first the background, then the body, the head and the hat.
#include "Collection.h"
#include "Portrait.h"

namespace {

// Fourteen functions each model one avatar from scratch: a function creates its own `Portrait`,
// adds shapes to it and returns the result of `render()`. The helpers for backgrounds, eyebrows,
// mouths, flowers and snakes take that portrait by reference and add their parts to it. The order
// of calls is therefore the order of layers, and moving a call can hide a part or uncover what
// should be hidden. The functions share nothing but constants and helpers, so one avatar can
// change without touching the others. The table at the end ties each function to the name of its
// picture.
constexpr uint32_t gold = 0xf2be50, black = 0x1c1210, white = 0xffffff;

// Returns a thick line along a Bezier curve.
Path curvedLine(QPointF from, QPointF control1, QPointF control2, QPointF to, float width) {
    // The curve touches only its two ends; the control points pull it towards them. Chloe's
    // winking eye has both ends at y = 48 and both control points at 44.8, so its middle reaches
    // 48 - 0.75 * 3.2 = 45.6.
    Path path(from);
    path.cubicTo(control1, control2, to);
    // The stroke is itself a shape with an area, so callers can paint it, add it as a raised part
    // or unite it with other shapes.
    return stroked(path, width);
}

// Returns a circle on the left half of the face, and its mirror image on the right.
Path circlePair(float x, float y, float radius) {
    // The face is symmetrical about x = 50, so x = 36 gives a second circle at 64. Both are in one
    // path, so one call paints the pair.
    return circle(x, y, radius).united(circle(100 - x, y, radius));
}

// --- Backgrounds

struct Rays {
    // Must be above 0, because the width of a ray is divided by it.
    int count;
    uint32_t rgb;
    float opacity = 0.35f;
};
// Paints translucent rays from the middle of the picture outwards. It has to run before the figure
// is added, or the rays would lie over the face.
void paintRays(Portrait& portrait, const Rays& rays) {
    // Each ray is as wide as the gap between two rays.
    const double length = 80, halfWidth = length * M_PI / 2 / rays.count;
    // The tip is at the origin, and the shift to (50, 50) comes after the copies are made. A
    // length of 80 reaches beyond the corners, which are 70.7 from the middle. With 9 rays, half
    // the width is 80 * 3.14 / 2 / 9 = 14, so 9 rays and 9 gaps of 28 fill the circumference of
    // about 503.
    const Path ray = polygon({{0, 0}, {length, -halfWidth}, {length, halfWidth}});
    portrait.paint(rotatedCopies(ray, rays.count).translated(50, 50), rays.rgb, rays.opacity);
}

// Four-pointed stars in a loose circle around the figure.
struct Stars {
    int count;
    uint32_t rgb;
    int seed; // of the random positions and sizes
};
// Gives each star its own sector of the circle and then shifts it at random within that sector.
// The stars look scattered, yet they don't gather on one side.
void paintStars(Portrait& portrait, const Stars& stars) {
    for (int i = 0; i < stars.count; ++i) {
        // With 14 stars a sector is 25.7 degrees wide. Star 3 with a random value of 0.5 gets 3.35
        // sectors, which is 86 degrees. The factor 0.7 limits the shift, so that neighbours keep
        // some distance.
        const float angle = 2 * float(M_PI) * (i + 0.7f * randomAt(i, stars.seed)) / stars.count;
        // A random value of 0.5 gives a distance of 41.5 from the middle, outside the head. The
        // last argument differs from that of the radius below, so that distance and size don't
        // depend on the same random value.
        const float distance = 36 + 11 * randomAt(i, stars.seed, 2);
        const float radius = 1.5f + 2.3f * randomAt(i, stars.seed, 3);
        // The star is built around the origin and then moved to its place. The inner radius is 30%
        // of the outer one, which gives slender points.
        portrait.paint(moved(star(4, radius, radius * 0.3f), 50 + distance * std::cos(angle),
                             50 + distance * std::sin(angle)),
                       stars.rgb, 0.95f);
    }
}

// --- Parts of the face

struct Eyebrows {
    uint32_t rgb;
    float lift; // how much higher the outer ends are than the inner ends
    // `width` has no default, so a caller that leaves it out gets a brow of width 0. `y` is the
    // height on which the whole brow is based; Chloe uses the default.
    float width, y = 39.5f;
};
// Positive `lift` raises the outer end and lowers the inner one, which looks stern. With y = 40
// and lift = 5 the outer end is at 36 and the inner end at 42. With y = 39.5 and lift = -1 they
// are at 41.5 and 39.1, which looks friendly.
void paintEyebrows(Portrait& portrait, const Eyebrows& brows) {
    const float y = brows.y, lift = brows.lift;
    // Just the left brow is described, from x = 35 to 45.5. `paintPair` adds the mirror image on
    // the right.
    portrait.paintPair(curvedLine({35, y - lift + 1}, {38, y - 3 - lift * 0.5f}, {42, y - 2.5f},
                                  {45.5f, y + lift * 0.4f}, brows.width),
                       brows.rgb);
}

void paintEyelashes(Portrait& portrait) {
    portrait.paintPair(line({36.9f, 45.4f}, {33.6f, 43.2f}, 1.0f), black);
    portrait.paintPair(line({37.6f, 43.9f}, {35.2f, 41.2f}, 1.0f), black);
}

struct Mouth {
    // `y` is the height of the corners, and `halfWidth` is measured from the middle of the face.
    // The opening ends slightly above y + depth, as `paintLaugh` shows.
    float y, halfWidth, depth;
};
// Paints an open, laughing mouth with teeth and a tongue.
void paintLaugh(Portrait& portrait, const Mouth& mouth) {
    const float y = mouth.y, halfWidth = mouth.halfWidth, depth = mouth.depth;
    // The outline starts at the left corner, follows the upper lip to the right corner and comes
    // back along the lower lip, so it is closed.
    Path opening(QPointF(50 - halfWidth, y));
    // The control point is 2 below the corners, so the middle of the upper lip sags by 1.
    opening.quadTo(50, y + 2, 50 + halfWidth, y);
    // The lower lip reaches 0.75 * 1.25 = 0.94 of `depth` at its lowest point. Eder's mouth, with
    // y = 61 and depth = 10, ends at about 70.4.
    opening.cubicTo(50 + halfWidth * 0.9f, y + depth * 1.25f, 50 - halfWidth * 0.9f, y + depth * 1.25f,
                    50 - halfWidth, y);
    // The teeth are a strip from y - 1 to y + 3. Cutting it to the opening gives its upper edge
    // the curve of the lip.
    const Path teeth = roundedRect(50 - halfWidth, y - 1, 2 * halfWidth, 4, 1).intersected(opening);
    // The centre of the tongue is below the lower lip, so that cutting it to the opening leaves
    // just a rounded top. For Eder, the visible part goes from 67.5 to about 70.4.
    const Path tongue = ellipse(50, y + depth, halfWidth * 0.55f, depth * 0.35f).intersected(opening);
    // The dark shape is wider than the opening by half the stroke, 0.7. Teeth and tongue are cut
    // to the opening itself, so a dark rim remains around them. It must be painted first, or it
    // would cover them.
    portrait.paint(stroked(opening, 1.4f).united(opening), 0x6a1618);
    portrait.paint(teeth, white);
    portrait.paint(tongue, 0xf0707a);
}

struct Lips {
    float y;
    uint32_t rgb;
    // The default puts the corners at x = 44 and 56. The inner points of the upper lip stay at 47
    // and 53, so the value has to stay well above 3 or the outline would fold over itself.
    float halfWidth = 6;
};
// Adds closed, coloured lips as a raised shape, and then paints the line where they meet.
void addLips(Portrait& portrait, const Lips& lips) {
    const float y = lips.y, left = 50 - lips.halfWidth, right = 50 + lips.halfWidth;
    // The upper lip has two peaks at y - 2.1 with a dip of y - 1.3 between them. The lower lip is
    // fuller and reaches y + 3.6.
    const Path outline =
        smoothShape({{left, y}, {47, y - 2.1f}, {50, y - 1.3f}, {53, y - 2.1f}, {right, y}, {50, y + 3.6f}});
    // The line ends 0.5 before each corner, so that it stays within the lips. Its middle hangs
    // 0.75 below its ends.
    const Path gap = curvedLine({left + 0.5f, y}, {47, y + 1}, {53, y + 1}, {right - 0.5f, y}, 0.7f);
    portrait.addDetail(outline, lips.rgb, {.dome = 1.2f, .gloss = 0.8f});
    // Painted after the lips, which would otherwise cover it.
    portrait.paint(gap, 0x6a1020);
}

// Paints a closed mouth that smiles only on the right.
void paintSmirk(Portrait& portrait, float y) {
    // For y = 64 the left end is at 64.5 and the right end at 61.5. This uses `paint` and not
    // `paintPair`, since a mirror image would turn the smirk into a full smile.
    portrait.paint(curvedLine({43, y + 0.5f}, {48, y + 3.5f}, {55, y + 2}, {58.5f, y - 2.5f}, 1.8f),
                   0x4a1d16);
}

// --- Characters

QImage makeLuke() { // a cowboy
    // Head and nose share this colour, so that the nose blends into the face. The upper body gets
    // a slightly darker one, as if the head cast a shadow on the neck.
    const uint32_t skin = 0xf0bc90;
    Portrait portrait(0xffc65a, 0xc4421c);
    paintRays(portrait, {.count = 9, .rgb = 0xffe9a0});
    addUpperBody(portrait, {.skin = 0xe8b084, .shirt = 0x3a6ea8});

    // The tip at y = 106 is below the picture, whose lower edge is at 100, so the cloth runs out
    // of the frame.
    const Path neckerchief =
        smoothShape({{30, 78}, {50, 86}, {70, 78}, {74, 86}, {56, 94}, {50, 106}, {44, 94}, {26, 86}});
    portrait.addShape(neckerchief, 0xd0242c, {.dome = 6});
    // The first element names the type, and the compiler uses it for the other elements, which are
    // bare braces. At least one element has to name it. Other lists in this file work the same
    // way.
    for (auto [x, y] : {std::pair{38.f, 85.f}, {50.f, 90.f}, {62.f, 85.f}, {50.f, 98.f}})
        portrait.paint(circle(x, y, 1.3f), white);

    // The sideburns are added before the head, which then covers their inner edges.
    const Path sideburn = smoothShape({{27, 32}, {33, 34}, {32, 46}, {28, 52}, {25, 44}});
    portrait.addShapePair(sideburn, 0xb4742c, {.dome = 5});
    addHead(portrait, {.skin = skin});
    addNose(portrait, skin);
    // `fromMiddle` is the distance from x = 50, so the eyes are at 40.5 and 59.5. Most faces here
    // use this distance, and shapes that belong to an eye, such as glasses or a monocle, rely on
    // it.
    portrait.addEyes({.fromMiddle = 9.5f, .y = 48, .radius = 3.5f});
    // Lower than the default of 39.5, because the brim of the hat comes down to about 41 in the
    // middle and is added later.
    paintEyebrows(portrait, {.rgb = 0x9a5c20, .lift = 0, .width = 2.4f, .y = 42});
    paintSmirk(portrait, 64);

    // The straw starts beside the raised right corner of the smirk, at about (58.5, 61.5). If the
    // smirk moves, the straw has to move too.
    const Path strawInMouth = line({58, 62.5f}, {74, 58.5f}, 1.3f);
    // The ear has the same slope as the straw, which rises by 4 over a width of 16: that is 14
    // degrees. Since y points down, a negative angle tilts the right end upwards.
    const Path earOfStraw = ellipse(75, 58.2f, 3, 1.6f, {.degrees = -14});
    portrait.paint(strawInMouth, 0xe8c050);
    portrait.addDetail(earOfStraw, 0xf2d060, {.dome = 1});

    const Path brim =
        smoothShape({{8, 30}, {14, 25}, {50, 33}, {86, 25}, {92, 30}, {76, 39}, {50, 41}, {24, 39}});
    const Path hat =
        smoothShape({{28, 33}, {29, 14}, {38, 5}, {50, 10}, {62, 5}, {71, 14}, {72, 33}, {50, 37}});
    // The lower edge of the band runs along that of the hat, so the two have to change together.
    const Path hatBand = smoothShape({{28, 27}, {50, 31}, {72, 27}, {72, 33}, {50, 37.5f}, {28, 33}});
    // The brim comes first, so that the hat stands on it; then the band covers the lower part of
    // the hat, and the star lies on the band.
    portrait.addShape(brim, 0x8a5428, {.dome = 7});
    portrait.addShape(hat, 0xa0642f, {.dome = 11});
    portrait.addDetail(hatBand, 0x4a2410, {.dome = 2});
    portrait.addMetal(moved(star(5, 5.2f, 2.3f), 50, 33), gold, 2);
    return portrait.render();
}

QImage makeChloe() { // a painter with a beret
    // The shaded colour is used for the upper body and again for the neckline. Both must be equal,
    // or the neckline would stand out from the neck.
    const uint32_t skin = 0xf8d4b4, shadedSkin = 0xf5cfae;
    Portrait portrait(0x8ae0d8, 0x14607a);
    for (auto [x, y, radius, rgb] : {std::tuple{14.f, 34.f, 6.f, 0xffd24au},
                                     {86.f, 60.f, 7.f, 0xff6a8au},
                                     {88.f, 36.f, 4.f, 0xffffffu},
                                     {12.f, 62.f, 4.f, 0xf28a3au}}) // spots of paint
        portrait.addDetail(circle(x, y, radius), rgb, {.dome = 1.5f, .gloss = 0.8f});
    // The hair goes behind everything but the background. What remains visible is the rim around
    // head and shoulders.
    const Path hairBehindHead =
        smoothShape({{50, 14}, {76, 22}, {82, 48}, {77, 72}, {50, 78}, {23, 72}, {18, 48}, {24, 22}});
    portrait.addShape(hairBehindHead, 0xf0c05a, {.dome = 6});

    // Striped shirt. The neckline is added again, on top of the stripes.
    addUpperBody(portrait, {.skin = shadedSkin, .shirt = 0xfaf6ee});
    // `y` is the height of a stripe at its middle. The ends are 6 lower and the control points 2
    // higher, and these cancel out there: the stripe for 88 starts at 94, rises to 88 and falls to
    // 94.
    for (float y : {88.f, 95.f})
        portrait.paint(curvedLine({12, y + 6}, {34, y - 2}, {66, y - 2}, {88, y + 6}, 2.8f), 0x24407a);
    // `neckline` has to be added after the stripes, which run across the whole chest.
    portrait.addDetail(neckline, shadedSkin, {.dome = 2});

    addHead(portrait, {.skin = skin});
    addNose(portrait, skin);
    // The arc replaces the right eye. Its middle is near x = 59.5, opposite the open eye at 40.5.
    const Path winkingEye = curvedLine({55.5f, 48}, {57.5f, 44.8f}, {62, 44.8f}, {64, 48}, 1.8f);
    // This adds a single eye and takes its position, not the distance from the middle.
    portrait.addEye(40.5f, 47, 3.5f);
    portrait.paint(winkingEye, black);
    paintEyebrows(portrait, {.rgb = 0xb4802c, .lift = -1, .width = 1.9f});
    paintEyelashes(portrait);
    addLips(portrait, {.y = 64, .rgb = 0xd8283c});
    const Path paintOnCheek = ellipse(68, 58, 2.4f, 1.5f, {.degrees = 30});
    portrait.paint(paintOnCheek, 0x2a8ae8);

    const Path fringe = smoothShape(
        {{25, 52}, {23, 28}, {36, 18}, {62, 17}, {76, 28}, {75, 52}, {70, 38}, {58, 32}, {38, 36}, {30, 40}});
    const Path beret =
        smoothShape({{20, 26}, {26, 9}, {50, 3}, {78, 8}, {86, 22}, {76, 30}, {50, 25}, {28, 32}});
    const Path beretStalk = roundedRect(55, 0.5f, 4, 7, 2);
    // The beret is added after the fringe and hides its upper edge, so that the hair seems to come
    // out from under it. The stalk is partly above the beret's upper edge and partly on it.
    portrait.addShape(fringe, 0xf6cc6a, {.dome = 6});
    portrait.addShape(beret, 0xd0283a, {.dome = 12});
    portrait.addShape(beretStalk, 0xa81c2c, {.dome = 3});
    return portrait.render();
}

QImage makeJabbar() { // a genie
    // Topknot, eyebrows, moustache and beard share the hair colour.
    const uint32_t skin = 0x3fa4e4, hair = 0x14121c;
    Portrait portrait(0xb06af0, 0x2a0c60);
    paintStars(portrait, {.count = 14, .rgb = 0xffe9a0, .seed = 3});
    const Path topknot = circle(50, 9, 8), hairRing = roundedRect(44, 14, 12, 5, 2);
    portrait.addShape(topknot, hair, {.dome = 7});
    portrait.addMetal(hairRing, gold, 3);

    // Bare chest, and an open waistcoat with a golden hem
    addUpperBody(portrait, {.skin = skin, .shirt = 0x3898d8, .dome = 10});
    // The two sides are mirror images: each x on the left is 100 - x on the right. The gap between
    // them, from 42 to 58, shows the chest.
    const Path leftWaistcoat = smoothShape({{8, 102}, {14, 90}, {30, 84}, {42, 100}, {40, 110}});
    const Path rightWaistcoat = smoothShape({{92, 102}, {86, 90}, {70, 84}, {58, 100}, {60, 110}});
    // The hem follows the inner edge of the left side. `paintPair` supplies the right one, and
    // both are painted after the waistcoat so that they lie on it.
    const Path hem = curvedLine({30, 84}, {37, 90}, {41, 98}, {42, 106}, 2.4f);
    portrait.addShape(leftWaistcoat, 0xc02a4a, {.dome = 6});
    portrait.addShape(rightWaistcoat, 0xc02a4a, {.dome = 6});
    portrait.paintPair(hem, gold);

    addHead(portrait, {.skin = skin, .cheeks = 0x7a5ae0});
    const Path hairOnTop = smoothShape({{40, 17}, {50, 13}, {60, 17}, {60, 25}, {50, 29}, {40, 25}});
    portrait.addShape(hairOnTop, hair, {.dome = 5});
    // The nose is lighter than the skin, unlike in the avatars that pass the same colour to head
    // and nose.
    addNose(portrait, 0x58b4ee);
    portrait.addEyes({.fromMiddle = 9.5f, .y = 47, .radius = 3.7f});
    paintEyebrows(portrait, {.rgb = hair, .lift = 5, .width = 3.4f, .y = 40});
    paintLaugh(portrait, {.y = 62, .halfWidth = 8, .depth = 7});

    // The shape ends at x = 50, so that it meets its mirror image without a gap. It is added after
    // the mouth and overlaps the upper lip.
    const Path halfMoustache =
        smoothShape({{50, 59}, {43, 57.5f}, {35, 60}, {29, 55}, {34, 63.5f}, {43, 62.5f}});
    const Path beard = smoothShape({{45, 72}, {55, 72}, {54, 82}, {50, 92}, {46, 82}});
    // The ring goes around the beard, which reaches from 72 to 92, and has to be added after it.
    const Path beardRing = roundedRect(46, 80, 8, 3.4f, 1.5f);
    portrait.addDetailPair(halfMoustache, hair, {.dome = 1.8f});
    portrait.addShape(beard, hair, {.dome = 4});
    portrait.addMetal(beardRing, gold, 2);

    const Path leftEarring = ring(25, 62, 4.4f, 2.0f), rightEarring = ring(75, 62, 4.4f, 2.0f);
    portrait.addMetal(leftEarring, gold, 2);
    portrait.addMetal(rightEarring, gold, 2);
    // The setting has a radius of 3 and the jewel one of 1.9, so a golden rim of 1.1 remains. The
    // setting must be added first.
    const Path jewel = circle(50, 32.5f, 1.9f), jewelSetting = circle(50, 32.5f, 3);
    portrait.addMetal(jewelSetting, gold, 2);
    portrait.addDetail(jewel, 0xe8283c, {.dome = 1.6f, .gloss = 0.95f});
    return portrait.render();
}

struct Flower {
    float x, y, radius;
    // The default is yellow; two of Ileana's flowers replace it with orange.
    uint32_t petals, middle = 0xffd24a;
};
// Builds a flower from five round petals and a middle, which is added last to cover the place
// where the petals meet.
void addFlower(Portrait& portrait, const Flower& flower) {
    // With a radius of 10, a petal has its centre at 5.5 and a radius of 4.2. It reaches from 1.3
    // to 9.7, so the flower nearly fills its radius. The middle has a radius of 3 and closes the
    // hole of 1.3.
    const Path onePetal = circle(flower.radius * 0.55f, 0, flower.radius * 0.42f);
    portrait.addShape(rotatedCopies(onePetal, 5, 0.25f).translated(flower.x, flower.y), flower.petals,
                      {.dome = 4});
    portrait.addDetail(circle(flower.x, flower.y, flower.radius * 0.30f), flower.middle, {.dome = 2});
}

QImage makeIleana() { // an elf
    const uint32_t skin = 0xfad8ba;
    Portrait portrait(0xd8f0a8, 0x3c8a5a);
    for (int i = 0; i < 9; ++i) { // leaves in the background
        // A step of 0.7 radians is about 40 degrees, so nine leaves make one full circle. The
        // rotation below uses 40 degrees per leaf for the same reason: each leaf points away from
        // the middle. The two numbers must change together.
        const float angle = i * 0.7f;
        portrait.paint(moved(petal(0, 15, 4), 50 + 40 * std::cos(angle), 50 + 40 * std::sin(angle),
                             {.degrees = i * 40.f}),
                       0xeaffc8, 0.45f);
    }
    const Path hairBehindHead = smoothShape(
        {{50, 12}, {76, 20}, {84, 46}, {80, 74}, {88, 100}, {12, 100}, {20, 74}, {16, 46}, {24, 20}});
    // The strands are painted on the hair before the upper body is added, so the body covers them
    // where they overlap.
    const Path outerStrand = curvedLine({21, 50}, {17, 66}, {25, 78}, {18, 96}, 1.1f);
    const Path innerStrand = curvedLine({27, 50}, {23, 66}, {31, 78}, {26, 96}, 1.1f);
    portrait.addShape(hairBehindHead, 0xf2c24a, {.dome = 7});
    portrait.paintPair(outerStrand, 0xc88a20, 0.8f);
    portrait.paintPair(innerStrand, 0xc88a20, 0.8f);

    addUpperBody(portrait, {.skin = 0xf6d0b0, .shirt = 0xf8f4ea});
    const Path embroidery = curvedLine({14, 96}, {28, 88}, {34, 86}, {40, 92}, 2);
    portrait.paintPair(embroidery, 0xd8304a);

    // The ears are added before the head, which covers their inner edges. `hasEars = false` below
    // keeps the usual ears from appearing as well.
    const Path pointedEar = smoothShape({{30, 47}, {21, 41}, {24, 51}, {29, 57}});
    portrait.addShapePair(pointedEar, 0xf8d4b4, {.dome = 4});
    addHead(portrait, {.skin = skin, .hasEars = false});
    addNose(portrait, skin);
    portrait.addEyes({.fromMiddle = 9.5f, .y = 48, .radius = 3.7f, .rgb = 0x1c5a34});
    paintEyebrows(portrait, {.rgb = 0xb8842a, .lift = -1, .width = 1.8f, .y = 40.5f});
    paintEyelashes(portrait);
    addLips(portrait, {.y = 64.5f, .rgb = 0xe8506a, .halfWidth = 5});
    // Three positions on the left cheek make six freckles, since `circlePair` adds the right
    // cheek.
    for (auto [x, y] : {std::pair{36.f, 55.f}, {39.f, 57.f}, {41.5f, 55.f}}) // freckles
        portrait.paint(circlePair(x, y, 0.6f), 0xc07a50, 0.8f);

    const Path hairOnTop = smoothShape(
        {{25, 54}, {22, 30}, {36, 16}, {50, 14}, {64, 16}, {78, 30}, {75, 54}, {69, 38}, {50, 25}, {31, 38}});
    portrait.addShape(hairOnTop, 0xf8cc5a, {.dome = 6});

    // Wreath of leaves and flowers
    for (float x : {29.f, 43.f, 57.f, 71.f}) {
        // The leaves at 43 and 57 are at a height of 17.6, those at 29 and 71 at 22.3.
        const float y = 17 + 0.012f * (x - 50) * (x - 50); // the wreath is curved like the head
        // On the left the leaves rise towards the middle, and on the right they fall away from it,
        // as the wreath does.
        portrait.addShape(moved(petal(-6, 6, 3.4f), x, y, {.degrees = x < 50 ? -30.f : 30.f}), 0x3f9a44,
                          {.dome = 3});
    }
    // The flowers come after the leaves and hide most of them. They are added from left to right,
    // and each one overlaps the edge of the one before it.
    addFlower(portrait, {.x = 22, .y = 27, .radius = 8, .petals = 0xff7a9a});
    addFlower(portrait, {.x = 35, .y = 17, .radius = 9, .petals = 0xfff4f0, .middle = 0xf8a828});
    addFlower(portrait, {.x = 50, .y = 13, .radius = 10.5f, .petals = 0xf0406a});
    addFlower(portrait, {.x = 65, .y = 17, .radius = 9, .petals = 0xfff4f0, .middle = 0xf8a828});
    addFlower(portrait, {.x = 78, .y = 27, .radius = 8, .petals = 0xa884f0});
    return portrait.render();
}

QImage makeEder() { // a football fan
    // The shirt and one stripe on the cheeks share this yellow.
    const uint32_t skin = 0xa4683f, yellow = 0xffd21c;
    Portrait portrait(0x5ad06a, 0x0c5a34);
    const uint32_t confettiColours[] = {0xffe04a, 0xffffff, 0x3a8af0, 0xff7a3a};
    for (int i = 0; i < 22; ++i) {
        // The golden angle between one piece and the next spreads the confetti around the head
        // without visible rows.
        const float angle = i * goldenAngle, distance = 30 + 17 * randomAt(i, 8);
        // The piece of paper is centred on the origin, so that it turns around its own middle. The
        // index modulo 4 goes through the colours in turn: piece 5 is white.
        portrait.addDetail(moved(roundedRect(-2, -1.2f, 4, 2.4f, 0.5f), 50 + distance * std::cos(angle),
                                 46 + distance * std::sin(angle), {.degrees = 360 * randomAt(i, 9)}),
                           confettiColours[i % 4], {.dome = 0.6f});
    }

    addUpperBody(portrait, {.skin = 0x9a5f3a, .shirt = yellow});
    // Half a collar that ends at x = 50, where its mirror image continues it to form a V.
    const Path halfCollar = smoothShape({{36, 79}, {40, 78}, {50, 91}, {50, 96}, {42, 90}});
    portrait.addDetailPair(halfCollar, 0x128a3c, {.dome = 1.5f});

    addHead(portrait, {.skin = skin});
    addNose(portrait, skin);
    portrait.addEyes({.fromMiddle = 9.5f, .y = 47, .radius = 3.6f});
    paintEyebrows(portrait, {.rgb = 0x17100d, .lift = -1, .width = 2.6f, .y = 38});
    paintLaugh(portrait, {.y = 61, .halfWidth = 10, .depth = 10});
    for (auto [y, rgb] : {std::pair{54.f, yellow}, {57.5f, 0x14a048u}}) // stripes of paint on the cheeks
        portrait.paintPair(line({31.5f, y + 0.5f}, {39, y + 1.5f}, 2.1f), rgb);

    const Path hair = smoothShape(
        {{27, 42}, {25, 30}, {33, 24}, {67, 24}, {75, 30}, {73, 42}, {68, 34}, {50, 30}, {32, 34}});
    // The headband is curved like the edge of the hair. It is added after the hair and before the
    // curls, which cover its upper edge in the middle.
    const Path headband = smoothShape({{26.5f, 33}, {50, 26}, {73.5f, 33}, {74, 39}, {50, 32.5f}, {26, 39}});
    portrait.addShape(hair, 0x241610, {.dome = 4});
    portrait.addDetail(headband, 0x16a04a, {.dome = 2.5f});
    // Later curls cover parts of earlier ones, so the last, at (50, 18), is in front. The one at
    // (50, 8) with a radius of 9 goes slightly over the upper edge of the picture.
    for (auto [x, y, radius] :
         {std::tuple{36, 18, 8}, {64, 18, 8}, {42, 11, 8}, {58, 11, 8}, {50, 8, 9}, {50, 18, 9}})
        portrait.addShape(circle(x, y, radius), 0x1c120d, {.dome = 8}); // curls
    return portrait.render();
}

QImage makeFred() { // a Viking
    // Beard, braids and eyebrows share this colour. The moustache is lighter, so that it stands
    // out from the beard.
    const uint32_t beardColour = 0xd8581c;
    Portrait portrait(0xc8ecff, 0x2a6a9c);
    for (int i = 0; i < 16; ++i) { // snow
        // 2.4 radians are about 137.5 degrees, the golden angle, which scatters the flakes around
        // the figure.
        const float angle = i * 2.4f, distance = 30 + 17 * randomAt(i, 2);
        portrait.paint(
            circle(50 + distance * std::cos(angle), 48 + distance * std::sin(angle), 0.8f + randomAt(i, 5)),
            white);
    }
    // The horns are added long before the helmet, which hides their inner ends.
    const Path horn = smoothShape({{27, 30}, {15, 27}, {7, 16}, {8, 4}, {13, 14}, {22, 19}, {31, 20}});
    const Path hornTip = smoothShape({{8, 4}, {7.5f, 12}, {10.5f, 17.5f}, {14, 15}, {11, 11}});
    for (bool isRight : {false, true}) {
        portrait.addShape(isRight ? mirrored(horn) : horn, 0xf6ead0, {.dome = 7});
        portrait.addDetail(isRight ? mirrored(hornTip) : hornTip, 0x6a4a30, {.dome = 0.6f});
    }

    const Path cloak = smoothShape({{50, 80}, {74, 82}, {92, 92}, {96, 120}, {4, 120}, {8, 92}, {26, 82}});
    portrait.addShape(cloak, 0x7a5a3c, {.dome = 10});
    for (int i = 0; i < 9; ++i) { // tufts of the fur collar
        // The sine lifts the collar in the middle: the outer tufts are at y = 90 and the middle
        // one, i = 4, at 86. With a radius of 6.5 and a distance of 10 the tufts overlap, so no
        // gaps appear.
        const float y = 90 - 4 * std::sin(i * float(M_PI) / 8);
        portrait.addShape(circle(10 + i * 10, y, 6.5f), i % 2 ? 0xb89a78 : 0xa08262, {.dome = 5});
    }

    addHead(portrait, {.skin = 0xf2c4a0});
    const Path beard = smoothShape({{28, 48},
                                    {33, 57},
                                    {42, 59},
                                    {50, 57},
                                    {58, 59},
                                    {67, 57},
                                    {72, 48},
                                    {73, 70},
                                    {64, 86},
                                    {50, 94},
                                    {36, 86},
                                    {27, 70}});
    // The beard covers the lower half of the face. Strands, mouth, moustache and braids all lie on
    // it and have to follow.
    portrait.addShape(beard, beardColour, {.dome = 9});
    for (float x : {40.f, 50.f, 60.f}) // strands
        portrait.paint(curvedLine({x, 70}, {x + 1, 76}, {x - 2, 82}, {x, 88}, 0.9f), 0x9a380c, 0.7f);
    paintLaugh(portrait, {.y = 65, .halfWidth = 6.5f, .depth = 6});
    const Path halfMoustache =
        smoothShape({{50, 58}, {42, 57}, {32, 62}, {28, 70}, {36, 67}, {44, 65}, {50, 62.5f}});
    const Path braid = smoothShape({{35, 82}, {41, 82}, {40, 94}, {36, 98}, {33, 92}});
    // The right ring mirrors the left one. A rectangle is given by its left edge, so the right
    // ring starts at 100 - (33.5 + 7) = 59.5 and not at 66.5.
    const Path leftBraidRing = roundedRect(33.5f, 88, 7, 4, 1.5f);
    const Path rightBraidRing = roundedRect(59.5f, 88, 7, 4, 1.5f);
    portrait.addDetailPair(halfMoustache, 0xe8682a, {.dome = 2.6f});
    portrait.addShapePair(braid, beardColour, {.dome = 5});
    portrait.addMetal(leftBraidRing, gold, 2);
    portrait.addMetal(rightBraidRing, gold, 2);

    // This takes the place of `addNose`, which the other bare faces use.
    const Path largeNose = ellipse(50, 54, 4.6f, 3.8f);
    portrait.addDetail(largeNose, 0xf0a888, {.dome = 3});
    portrait.addEyes({.fromMiddle = 9.5f, .y = 46.5f, .radius = 3.5f});
    paintEyebrows(portrait, {.rgb = beardColour, .lift = -1.5f, .width = 3.4f, .y = 40.5f});

    const Path helmet =
        smoothShape({{24, 38}, {24, 22}, {36, 9}, {50, 5}, {64, 9}, {76, 22}, {76, 38}, {50, 31}});
    const Path helmetRim =
        smoothShape({{23, 34}, {50, 26.5f}, {77, 34}, {77, 40.5f}, {50, 33.5f}, {23, 40.5f}});
    const Path helmetRidge = roundedRect(47, 6, 6, 26, 2.5f);
    // The rim covers the lower edge of the helmet, and the ridge covers the rim in the middle. The
    // rivets come last.
    portrait.addShape(helmet, 0x9aa6b6, {.dome = 12, .gloss = 0.8f});
    portrait.addMetal(helmetRim, gold, 2.5f);
    portrait.addMetal(helmetRidge, gold, 2.5f);
    // The rivets follow the rim, which rises towards the middle: the one at x = 30 is at 36.8, the
    // one at 40 at 34.6.
    for (float x : {30.f, 40.f}) // rivets of the rim
        portrait.paint(circlePair(x, 36.8f - (x - 30) * 0.22f, 1.2f), 0x7a4a10);
    return portrait.render();
}

QImage makeAxel() { // a rock star
    const uint32_t skin = 0xf2c4a0, hair = 0x17141c, yellow = 0xffd23a, steel = 0xe4eaf4;
    Portrait portrait(0xff4aa0, 0x2a0a4a);
    // The lightning is drawn around the origin, so that it can be tilted in place. Both sides use
    // the same shape with opposite tilts; it isn't mirrored.
    const Path lightning = polygon({{3, -16}, {-7, 2}, {-1, 2}, {-3, 16}, {7, -4}, {1, -4}});
    portrait.paint(moved(lightning, 15, 40, {.degrees = -14}), 0xffe83a);
    portrait.paint(moved(lightning, 85, 40, {.degrees = 14}), 0xffe83a);

    // Leather jacket with studs
    addUpperBody(portrait, {.skin = 0xeebc96, .shirt = 0x1c1c26});
    const Path lapel = smoothShape({{33, 78}, {42, 84}, {48, 104}, {34, 104}, {24, 90}});
    portrait.addShapePair(lapel, 0x2c2c3a, {.dome = 5});
    for (auto [x, y] : {std::pair{31.f, 87.f}, {35.f, 93.f}, {39.f, 99.f}})
        portrait.addMetal(circlePair(x, y, 1.6f), steel, 2);

    // Face with the tongue out
    addHead(portrait, {.skin = skin});
    addNose(portrait, skin);
    paintLaugh(portrait, {.y = 62, .halfWidth = 7.5f, .depth = 7});
    // The mouth ends at about 68.6, but this tongue reaches 75 and hangs over the lower lip. It
    // isn't cut to the opening, unlike the one in `paintLaugh`, which it covers.
    const Path tongue = ellipse(52, 70, 4.2f, 5), tongueGroove = line({52, 67}, {52, 72}, 0.8f);
    portrait.addDetail(tongue, 0xf0606e, {.dome = 2});
    portrait.paint(tongueGroove, 0xc03a4a);

    // Spikes of hair that look like flames
    struct Spike {
        // `x` and `y` are the root of the spike. -90 degrees point straight up, and values nearer
        // to -180 lean to the left.
        float x, y, length, degrees;
        uint32_t rgb;
    };
    // Each petal starts 7 behind its root, inside the head, and the fringe covers that part later.
    // The middle spike goes from y = 25 up by 29, slightly beyond the upper edge of the picture.
    for (const Spike& spike : {Spike{28, 36, 26, -150, hair},
                               {72, 36, 26, -30, hair},
                               {32, 28, 30, -128, hair},
                               {68, 28, 30, -52, hair},
                               {38, 25, 30, -108, hair},
                               {62, 25, 30, -72, 0xf0308a},
                               {50, 25, 29, -88, hair}})
        portrait.addShape(
            moved(petal(-7, spike.length, 11, 0.3f), spike.x, spike.y, {.degrees = spike.degrees}), spike.rgb,
            {.dome = 6});
    const Path fringe = smoothShape({{27, 42},
                                     {27, 28},
                                     {38, 20},
                                     {62, 20},
                                     {73, 28},
                                     {73, 42},
                                     {66, 32},
                                     {58, 37},
                                     {50, 30},
                                     {42, 37},
                                     {34, 32}});
    portrait.addShape(fringe, hair, {.dome = 5});

    // Star-shaped glasses
    const Path lens = moved(star(5, 10.5f, 6.0f), 39.5f, 48);
    const Path lensReflection = curvedLine({35, 47}, {36, 44}, {38, 42}, {40, 41.5f}, 1.5f);
    const Path bridge = line({47.5f, 46}, {52.5f, 46}, 2.4f);
    // The yellow star is 1.3 larger than the lens on all sides. The dark lens on top leaves that
    // border visible as the frame. The glasses hide the eyes, so none are added.
    portrait.addShapePair(stroked(lens, 2.6f).united(lens), yellow, {.dome = 5});
    portrait.addDetailPair(lens, 0x201430, {.dome = 1.2f});
    portrait.paintPair(lensReflection, 0xff8ad0);
    portrait.addDetail(bridge, yellow, {.dome = 1});

    // A single earring, so there is no mirror image.
    const Path earring = ring(27, 62, 3, 1.5f);
    portrait.addMetal(earring, steel, 1.5f);
    return portrait.render();
}

QImage makeScarlett() { // a masked lady at the theatre
    const uint32_t skin = 0xfbdcc6, shadedSkin = 0xf8d8c0;
    Portrait portrait(0x8a2a6a, 0x1c0820);
    // Eleven folds, 10 apart, run from the left edge to the right one. The control points swing to
    // the right and then to the left, which makes each fold wavy.
    for (int i = 0; i < 11; ++i) { // folds of the curtain
        const float x = i * 10.f;
        portrait.paint(curvedLine({x, 0}, {x + 3, 30}, {x - 3, 60}, {x, 100}, 3.5f), 0x4a1038, 0.55f);
    }
    const Path hairBehindHead = smoothShape({{50, 9},
                                             {76, 16},
                                             {86, 40},
                                             {80, 60},
                                             {90, 80},
                                             {84, 104},
                                             {16, 104},
                                             {10, 80},
                                             {20, 60},
                                             {14, 40},
                                             {24, 16}});
    portrait.addShape(hairBehindHead, 0xc8201c, {.dome = 8});
    for (float x : {17.f, 23.f}) // strands
        portrait.paintPair(curvedLine({x, 44}, {x - 7, 62}, {x + 7, 74}, {x - 2, 98}, 1.2f), 0x7a0c10, 0.8f);

    // Dress with a low neckline, and a pearl necklace
    addUpperBody(portrait, {.skin = shadedSkin, .shirt = 0x1c2a5a});
    // Added after the dress and in the same colour as the neck, so that it looks like bare skin
    // and not like a patch.
    const Path lowNeckline = smoothShape({{30, 84}, {50, 98}, {70, 84}, {58, 76}, {42, 76}});
    portrait.addDetail(lowNeckline, shadedSkin, {.dome = 2});
    // Seven pearls hang in a curve: the middle one is at y = 88, the outer ones at 88 - 0.55 * 9 =
    // 83.05. Their distance of 4.6 is twice the radius, so they touch.
    for (int i = -3; i <= 3; ++i)
        portrait.addDetail(circle(50 + i * 4.6f, 88 - 0.55f * i * i, 2.3f), 0xfdf6ee,
                           {.dome = 2.2f, .gloss = 0.95f});

    addHead(portrait, {.skin = skin});
    addNose(portrait, skin);
    addLips(portrait, {.y = 64.5f, .rgb = 0xd01030, .halfWidth = 6.5f});
    const Path beautySpot = circle(60, 60, 0.9f);
    portrait.addDetail(beautySpot, 0x4a1c10, {.dome = 0.5f});

    const Path mask = smoothShape({{50, 43.5f},
                                   {40, 37},
                                   {27, 36},
                                   {22, 31},
                                   {26, 46},
                                   {33, 55},
                                   {43, 55},
                                   {50, 49.5f},
                                   {57, 55},
                                   {67, 55},
                                   {74, 46},
                                   {78, 31},
                                   {73, 36},
                                   {60, 37}});
    // The hole isn't cut out of the mask. It is a pale shape on top of it, which serves as the
    // white of the eye, so it must come after the mask and before the eyes.
    const Path eyeHole = smoothShape({{33.5f, 47}, {39, 42.5f}, {46, 46.5f}, {40.5f, 51}});
    portrait.addShape(mask, 0x16121e, {.dome = 6, .gloss = 0.8f});
    portrait.addMetal(stroked(mask, 1.5f), gold, 0.8f);
    portrait.addDetailPair(eyeHole, 0xfff6ea, {.dome = 0.3f});
    portrait.addEyes({.fromMiddle = 10, .y = 47, .radius = 3.0f, .rgb = 0x14603a});
    // The petal lies flat when built, and 90 degrees set it upright, so the setting reaches from y
    // = 36 to 44, above and below the jewel.
    const Path jewel = circle(50, 40, 1.6f), jewelSetting = moved(petal(-4, 4, 2), 50, 40, {.degrees = 90});
    portrait.addMetal(jewelSetting, gold, 1.5f);
    portrait.addDetail(jewel, 0xe01c3c, {.dome = 1.4f, .gloss = 0.95f});

    // Three feathers, which a brooch holds in the hair
    for (auto [degrees, rgb] : {std::pair{-100.f, 0x2ac0a8u}, {-62.f, 0x8a3ae0u}, {-80.f, 0xf2be50u}})
        portrait.addShape(moved(petal(0, 29, 5.5f, 0.6f), 72, 33, {.degrees = degrees}), rgb, {.dome = 3});
    // The fringe is added after the feathers and covers part of their lower ends. The brooch, at
    // nearly the same point as their roots, hides the rest.
    const Path fringe = smoothShape(
        {{27, 34}, {23, 26}, {36, 12}, {52, 10}, {68, 14}, {78, 30}, {75, 35}, {64, 22}, {46, 22}, {36, 26}});
    const Path brooch = circle(73, 33, 3.4f);
    portrait.addShape(fringe, 0xe02c22, {.dome = 6});
    portrait.addMetal(brooch, gold, 2);
    return portrait.render();
}

QImage makeLuca() { // an astronaut
    const uint32_t skin = 0xe8b48a;
    Portrait portrait(0x3a4ac0, 0x080a26);
    paintStars(portrait, {.count = 16, .rgb = white, .seed = 5});
    const Path planet = circle(13, 30, 10);
    // The hole is 1 higher than the outer ellipse. Apart from the tilt, the ring is therefore
    // about 0.6 thick at the back and 2.6 at the front, which gives it depth.
    const Path planetRing = ellipse(13, 30, 16, 3.2f, {.degrees = -20})
                                .subtracted(ellipse(13, 29, 12.5f, 1.6f, {.degrees = -20}));
    portrait.addDetail(planet, 0xf0a050, {.dome = 5, .gloss = 0.4f});
    portrait.addDetail(planetRing, 0xffdca0, {.dome = 1});

    const Path spacesuit =
        smoothShape({{50, 78}, {74, 80}, {94, 92}, {98, 120}, {2, 120}, {6, 92}, {26, 80}});
    const Path blueBadge = roundedRect(60, 93, 13, 7, 2), redBadge = roundedRect(27, 94, 9, 4, 1.5f);
    portrait.addShape(spacesuit, 0xeef2f8, {.dome = 10});
    portrait.addDetail(blueBadge, 0x2a62d0, {.dome = 1.5f});
    portrait.addDetail(redBadge, 0xe8402c, {.dome = 1.5f});

    const Path helmet = circle(50, 46, 39);
    // The right earpiece mirrors the left one, from 7 to 16 and from 84 to 93. They overlap the
    // sides of the helmet, which starts at 11.
    const Path leftEarpiece = roundedRect(7, 38, 9, 18, 4), rightEarpiece = roundedRect(84, 38, 9, 18, 4);
    const Path window =
        smoothShape({{50, 14}, {74, 20}, {82, 46}, {74, 70}, {50, 77}, {26, 70}, {18, 46}, {26, 20}});
    portrait.addShape(helmet, 0xf8fafd, {.dome = 15, .gloss = 0.7f});
    portrait.addShape(leftEarpiece, 0xc8d0dc, {.dome = 6});
    portrait.addShape(rightEarpiece, 0xc8d0dc, {.dome = 6});
    // The frame is the window widened by half the stroke, 2.25. The dark window then covers all
    // but that border.
    portrait.addShape(stroked(window, 4.5f).united(window), 0x8a96aa, {.dome = 10, .gloss = 0.8f});
    portrait.addDetail(window, 0x16204a, {.dome = 0.5f});

    // The face is a little smaller than in `addHead`, so that it fits into the window.
    const Path face =
        smoothShape({{50, 20}, {66, 26}, {71.5f, 46}, {66, 64}, {50, 73}, {34, 64}, {28.5f, 46}, {34, 26}});
    portrait.addShape(face, skin, {.dome = 12});
    // The blush is added by hand, because this avatar draws its own face and doesn't call
    // `addHead`.
    portrait.addBlush(36, 58, 5, 0xe8604a);
    portrait.addBlush(64, 58, 5, 0xe8604a);
    addNose(portrait, skin);
    portrait.addEyes({.fromMiddle = 9.5f, .y = 47, .radius = 3.8f, .rgb = 0x1c1c30});
    paintEyebrows(portrait, {.rgb = 0x4a2a16, .lift = -1, .width = 2.2f, .y = 38.5f});
    paintLaugh(portrait, {.y = 61, .halfWidth = 7.5f, .depth = 6.5f});
    const Path hair = smoothShape(
        {{30, 42}, {29, 28}, {40, 19}, {58, 18}, {71, 28}, {70, 42}, {64, 31}, {54, 33}, {44, 28}, {36, 33}});
    portrait.addShape(hair, 0x5a3218, {.dome = 5});

    // Reflections on the glass of the helmet
    const Path leftReflection = smoothShape({{24, 44}, {26, 26}, {40, 17}, {44, 18}, {32, 29}, {29, 46}});
    const Path smallReflection = ellipse(27, 54, 2, 4);
    const Path rightReflection = smoothShape({{74, 44}, {76, 58}, {66, 69}, {72, 58}});
    // The reflections come after face and hair, and are translucent. That puts the glass in front
    // of the astronaut.
    portrait.paint(leftReflection, white, 0.55f);
    portrait.paint(smallReflection, white, 0.5f);
    portrait.paint(rightReflection, 0x9ad0ff, 0.5f);
    // The golden line follows the edge of the window and comes last, so that no hair or reflection
    // crosses it.
    portrait.addMetal(stroked(window, 1.2f), gold, 0.8f);
    return portrait.render();
}

QImage makeAqil() { // a wise vizier
    const uint32_t skin = 0xb87a4c;
    Portrait portrait(0x3f6ad8, 0x0a0e3a);
    paintRays(portrait, {.count = 12, .rgb = 0x7aa0ff, .opacity = 0.16f});
    paintStars(portrait, {.count = 16, .rgb = 0xfff0b0, .seed = 11});

    const Path robe = smoothShape({{50, 78}, {74, 82}, {92, 92}, {96, 120}, {4, 120}, {8, 92}, {26, 82}});
    const Path hem = curvedLine({26, 83}, {34, 92}, {38, 100}, {40, 110}, 3.2f);
    portrait.addShape(robe, 0x5a1e8a, {.dome = 10});
    portrait.paintPair(hem, gold);
    for (auto [x, y] : {std::pair{16.f, 97.f}, {25.f, 92.f}}) // golden stars on both shoulders
        portrait.addMetal(moved(star(4, 3, 1), x, y).united(moved(star(4, 3, 1), 100 - x, y)), gold, 1);

    addHead(portrait, {.skin = skin});
    // The lowest point, 103, is below the picture, so the beard is cut off at the edge.
    const Path beard = smoothShape({{28, 46},
                                    {33, 57},
                                    {42, 59},
                                    {50, 57},
                                    {58, 59},
                                    {67, 57},
                                    {72, 46},
                                    {74, 68},
                                    {66, 88},
                                    {50, 103},
                                    {34, 88},
                                    {26, 68}});
    const Path outerStrand = curvedLine({36, 66}, {34, 76}, {39, 84}, {42, 93}, 1.0f);
    const Path innerStrand = curvedLine({43, 66}, {41, 76}, {44, 84}, {45, 93}, 1.0f);
    // Strands, smile, moustache and nose lie on the beard, in this order; the moustache covers the
    // top of the strands and the nose covers the middle of the moustache.
    portrait.addShape(beard, 0xf4f1ea, {.dome = 10});
    portrait.paintPair(outerStrand, 0xb8b4b0, 0.8f);
    portrait.paintPair(innerStrand, 0xb8b4b0, 0.8f);
    portrait.addSmile({.y = 66.5f, .halfWidth = 5, .depth = 2.2f, .rgb = 0x8a2a26, .lineWidth = 2});
    const Path halfMoustache = smoothShape({{50, 59}, {42, 58}, {32, 63}, {29, 70}, {38, 67}, {50, 63.5f}});
    const Path largeNose = ellipse(50, 54.5f, 4, 3.6f);
    portrait.addDetailPair(halfMoustache, white, {.dome = 2.4f});
    portrait.addDetail(largeNose, skin, {.dome = 3});
    portrait.addEyes({.fromMiddle = 9.5f, .y = 47.5f, .radius = 3.3f});
    paintEyebrows(portrait, {.rgb = white, .lift = -1, .width = 3.6f, .y = 41.5f});

    // The monocle is centred on the right eye, at x = 59.5. It is added after the eye, and its
    // glass has an opacity of just 0.16, so the eye stays visible.
    const Path monocle = ring(59.5f, 48, 7.2f, 1.7f), monocleGlass = circle(59.5f, 48, 6.4f);
    // The chain starts at the right edge of the monocle, which is at 59.5 + 7.2 = 66.7.
    const Path monocleChain = curvedLine({66.5f, 50}, {71, 58}, {71, 70}, {68, 78}, 0.9f);
    portrait.addMetal(monocle, gold, 1);
    portrait.paint(monocleGlass, white, 0.16f);
    portrait.paint(monocleChain, gold);

    const Path turban =
        smoothShape({{22, 41}, {16, 26}, {28, 13}, {50, 9}, {72, 13}, {84, 26}, {78, 41}, {50, 28}});
    portrait.addShape(turban, 0x2456c8, {.dome = 13});
    for (int i = 0; i < 4; ++i) { // folds, from the lowest to the highest
        // All folds start at x = 50, where they meet their mirror images. The lowest goes from y =
        // 27 down to 34 at the side, the highest from 13.5 to 19. Higher folds end nearer to the
        // middle, because the turban narrows.
        const Path fold = curvedLine({50, 27 - i * 4.5f}, {40, 24 - i * 4.f}, {28, 28 - i * 4.f},
                                     {19 + i * 1.5f, 34 - i * 5.f}, 1.1f);
        portrait.paintPair(fold, 0x0f2a7a, 0.8f);
    }
    // The eye of a peacock's feather, from the largest ellipse to the smallest
    for (auto [distance, radiusX, radiusY, rgb] : {std::tuple{16.5f, 11.0f, 6.4f, 0x1fa874u},
                                                   {19.0f, 6.6f, 4.9f, 0xf0b23au},
                                                   {19.8f, 4.4f, 3.4f, 0x24b4e0u},
                                                   {20.4f, 2.4f, 2.0f, 0x1c1f8au}})
        portrait.addDetail(moved(ellipse(distance, 0, radiusX, radiusY), 51, 24, {.degrees = -46}), rgb,
                           {.dome = 1.6f});
    // A ruby between two pearls
    portrait.addMetal(ellipse(50, 26, 6.2f, 7.6f), gold, 3);
    portrait.addDetail(ellipse(50, 26, 4.0f, 5.2f), 0xe01c3c, {.dome = 3, .gloss = 0.95f});
    // The pearls reach up to x = 43.2 and down to 56.8, and the golden setting goes from 43.8 to
    // 56.2, so a small gap remains on both sides.
    for (float x : {41.f, 59.f})
        portrait.addDetail(circle(x, 27.5f, 2.2f), 0xfdf6ee, {.dome = 2.2f, .gloss = 0.95f});
    return portrait.render();
}

// A snake of Medusa's hair. Its body is a Bezier curve.
struct Snake {
    // The body runs from `tail` to `head`; the control points give it its S shape.
    QPointF tail, control1, control2, head;
    uint32_t rgb;
    float headDegrees; // direction in which the snake looks
};
// Adds body, spots and head from back to front. The head has its own direction, which isn't taken
// from the curve, so `headDegrees` must be adjusted when the end of the curve changes.
void addSnake(Portrait& portrait, const Snake& snake) {
    Path body(snake.tail);
    body.cubicTo(snake.control1, snake.control2, snake.head);
    portrait.addShape(stroked(body, 8.5f), snake.rgb, {.dome = 5, .gloss = 0.6f});
    // The steps are 0.1, 0.23 and so on up to 0.88, which makes seven spots. The ends are left
    // out, since the head covers one of them.
    for (float part = 0.1f; part < 0.9f; part += 0.13f) { // yellow spots along the body
        const QPointF spot = body.pointAtPercent(part);
        portrait.paint(ellipse(float(spot.x()), float(spot.y()), 1.5f, 1.5f), 0xe8f070, 0.8f);
    }

    // The parts of the head are drawn as if the snake looked to the right, and then rotated.
    auto onHead = [&](const Path& part) {
        // The part turns around the origin first and then moves to the end of the body, so the
        // origin is the joint of neck and body.
        return moved(part, float(snake.head.x()), float(snake.head.y()), {.degrees = snake.headDegrees});
    };
    // The back of the head, at x = -6, overlaps the body, which is about as wide as the neck. The
    // snout is at 8.5.
    const Path head = smoothShape({{-6, -4}, {2, -5.5f}, {8.5f, -2.5f}, {8.5f, 2.5f}, {2, 5.5f}, {-6, 4}});
    // Both lines include the point at x = 12, where the tongue forks. It starts at the snout, at
    // 8.5.
    const Path forkedTongue =
        polyline({{8.5f, 0}, {12, 0}, {13.8f, -1.2f}}, 0.7f).united(polyline({{12, 0}, {13.8f, 1.2f}}, 0.7f));
    portrait.addShape(onHead(head), snake.rgb, {.dome = 7, .gloss = 0.6f});
    for (float side : {-1.f, 1.f}) {
        // The pupil is 0.4 further forward than the eye, so the snake looks ahead.
        const Path eye = circle(2.5f, side * 2.9f, 1.6f), pupil = circle(2.9f, side * 2.9f, 0.7f);
        portrait.addDetail(onHead(eye), 0xffe23a, {.dome = 1.2f, .gloss = 0.9f});
        portrait.paint(onHead(pupil), black);
    }
    portrait.paint(onHead(forkedTongue), 0xe02838);
}

QImage makeMedusa() {
    const uint32_t skin = 0x9fd08a, green = 0x2f8a4a, lime = 0x5ab040, teal = 0x1c7a6a;
    Portrait portrait(0x8ae0c0, 0x0c3a44);
    paintRays(portrait, {.count = 11, .rgb = 0xd8ffe8, .opacity = 0.18f});
    // The snakes come in mirrored pairs: x becomes 100 - x, and the angle becomes 180 minus the
    // angle, so 165 turns into 15. These four are added before body and head, and so appear behind
    // them.
    for (const Snake& behindHead : {Snake{{30, 60}, {12, 62}, {24, 84}, {12, 82}, teal, 165},
                                    {{70, 60}, {88, 62}, {76, 84}, {88, 82}, teal, 15},
                                    {{30, 44}, {12, 36}, {26, 58}, {10, 58}, green, 170},
                                    {{70, 44}, {88, 36}, {74, 58}, {90, 58}, green, 10}})
        addSnake(portrait, behindHead);

    addUpperBody(portrait, {.skin = 0x93c47e, .shirt = 0xf4f0e4});
    const Path hem = curvedLine({24, 86}, {32, 88}, {40, 94}, {42, 104}, 2.2f);
    portrait.paintPair(hem, gold);

    addHead(portrait, {.skin = skin, .cheeks = 0x4ab07a});
    addNose(portrait, skin);
    // Yellow eyes with narrow pupils, like those of a snake
    const Path eye = ellipse(40.5f, 47, 4.9f, 4.6f), pupil = ellipse(40.5f, 47, 1.25f, 4.0f);
    // The highlight is mirrored with the eye, so it lies on the outer side in both eyes.
    const Path highlight = circle(39, 45.2f, 1.1f);
    const Path upperLid = curvedLine({34, 46}, {36, 41}, {43, 40.5f}, {46, 45}, 1.9f);
    // Eye, pupil, highlight and lid cover each other in this order.
    portrait.addDetailPair(eye, 0xffe04a, {.dome = 1.2f});
    portrait.paintPair(pupil, black);
    portrait.paintPair(highlight, white);
    portrait.paintPair(upperLid, 0x143a24);
    // The high `lift` makes her look angry: the outer ends are at 35 and the inner ones at 40.3.
    paintEyebrows(portrait, {.rgb = 0x1c5a34, .lift = 4.5f, .width = 2.2f, .y = 38.5f});
    addLips(portrait, {.y = 64.5f, .rgb = 0x8a1c5a, .halfWidth = 6.2f});
    // The fangs start at the line between the lips and point down over the lower lip, so they have
    // to be painted after `addLips`.
    for (float x : {46.6f, 53.4f}) // fangs
        portrait.paint(polygon({{x - 1, 64.8}, {x + 1, 64.8}, {x, 68}}), white);

    // These snakes grow out of the top of the head and come after the face. The hair below covers
    // their tails, and the diadem then covers the edge of the hair.
    for (const Snake& onTop : {Snake{{33, 32}, {22, 18}, {34, 14}, {18, 20}, lime, 190},
                               {{67, 32}, {78, 18}, {66, 14}, {82, 20}, lime, -10},
                               {{40, 27}, {30, 12}, {44, 18}, {36, 8}, green, 215},
                               {{60, 27}, {70, 12}, {56, 18}, {64, 8}, teal, -35},
                               {{50, 28}, {42, 20}, {58, 18}, {50, 12}, lime, -90}})
        addSnake(portrait, onTop);
    const Path hair = smoothShape(
        {{27, 42}, {26, 31}, {38, 22}, {62, 22}, {74, 31}, {73, 42}, {64, 32}, {50, 29}, {36, 32}});
    const Path diadem = smoothShape({{28, 38},
                                     {38, 31},
                                     {50, 28.5f},
                                     {62, 31},
                                     {72, 38},
                                     {71, 41.5f},
                                     {60, 34.5f},
                                     {50, 32.5f},
                                     {40, 34.5f},
                                     {29, 41.5f}});
    const Path jewel = moved(petal(-4.5f, 4.5f, 3), 50, 30.5f, {.degrees = 90});
    portrait.addShape(hair, green, {.dome = 5, .gloss = 0.6f});
    portrait.addMetal(diadem, gold, 2.4f);
    portrait.addDetail(jewel, 0xe01c5a, {.dome = 2.4f, .gloss = 0.95f});
    return portrait.render();
}

QImage makeAlexander() { // a general of the ancient world
    const uint32_t skin = 0xecb88c, bronze = 0xe8ac3c;
    Portrait portrait(0xb050d8, 0x30083a);
    paintRays(portrait, {.count = 16, .rgb = 0xffd870});
    // Tufts of the helmet's crest, from the left ear over the head to the right
    for (int i = 0; i < 15; ++i) {
        // Goes from 0 for the left tuft to 180 for the right one. The middle one, i = 7, has 90.
        const float degrees = 180.0f * i / 14;
        // With y pointing down, 180 degrees is left, 270 is up and 360 is right, so the sum takes
        // the crest over the top of the head.
        const float angle = toRadians(180 + degrees);
        // An ellipse is taller than it is wide, and its rotation makes it point away from the
        // head: the middle tuft stands upright, and the first is turned by -90 degrees and lies
        // flat.
        portrait.addShape(ellipse(50 + 38 * std::cos(angle), 42 + 39 * std::sin(angle), 4.6f, 9.5f,
                                  {.degrees = degrees - 90}),
                          i % 2 ? 0xd81c2c : 0xb01020, {.dome = 4});
    }

    const Path cloak = smoothShape({{50, 78}, {76, 80}, {94, 92}, {98, 120}, {2, 120}, {6, 92}, {24, 80}});
    const Path breastplate = smoothShape({{32, 84}, {50, 90}, {68, 84}, {76, 110}, {24, 110}});
    portrait.addShape(cloak, 0x9a1c8a, {.dome = 11});
    portrait.addMetal(breastplate, bronze, 4);
    for (float x : {25.f, 75.f}) { // clasps with a blue gemstone
        portrait.addMetal(circle(x, 87, 6), gold, 3);
        portrait.addDetail(circle(x, 87, 3.3f), 0x1c8ae0, {.dome = 2.4f, .gloss = 0.95f});
    }

    // Cloak and breastplate replace `addUpperBody`, so the neck has to be added separately. The
    // head then covers its upper end.
    const Path neck = roundedRect(41, 64, 18, 22, 8);
    portrait.addShape(neck, 0xe4ac80, {.dome = 5});
    for (auto [x, y] : {std::pair{26.f, 60.f}, {27.f, 69.f}, {31.f, 75.f}}) // curls of hair
        portrait.addShapePair(circle(x, y, 5.5f), 0xb8742a, {.dome = 5});
    // The cheek guards lie where the ears would be.
    addHead(portrait, {.skin = skin, .hasEars = false});
    addNose(portrait, skin);
    portrait.addEyes({.fromMiddle = 9.5f, .y = 48.5f, .radius = 3.5f, .rgb = 0x16305a});
    paintEyebrows(portrait, {.rgb = 0x8a5018, .lift = 2.5f, .width = 2.8f, .y = 43.5f});
    paintSmirk(portrait, 64.5f);

    const Path helmet = smoothShape(
        {{21, 46}, {20, 28}, {32, 12}, {50, 7}, {68, 12}, {80, 28}, {79, 46}, {72, 37}, {50, 33}, {28, 37}});
    const Path helmetRim = smoothShape({{20, 45},
                                        {30, 34},
                                        {50, 29.5f},
                                        {70, 34},
                                        {80, 45},
                                        {78, 50},
                                        {66, 40},
                                        {50, 37},
                                        {34, 40},
                                        {22, 50}});
    // The guard reaches x = 39 at most, and the smirk starts at 43, so the mouth stays free.
    const Path cheekGuard =
        smoothShape({{21, 44}, {30, 44}, {34, 56}, {39, 66}, {35, 73}, {26, 66}, {21, 56}});
    const Path cheekGuardGroove = curvedLine({24.5f, 48}, {25, 58}, {30, 66}, {35, 69.5f}, 1.0f);
    portrait.addShape(helmet, bronze, {.dome = 14, .gloss = 0.8f});
    portrait.addMetal(helmetRim, gold, 3);
    portrait.addShapePair(cheekGuard, bronze, {.dome = 6, .gloss = 0.8f});
    portrait.paintPair(cheekGuardGroove, 0x9a5c10, 0.8f);

    // Lion's head on the helmet
    const Path mane = rotatedCopies(circle(6.4f, 0, 2.5f), 11).translated(50, 21);
    const Path lionFace = ellipse(50, 21.5f, 6, 6.4f);
    const Path lionEyes = circle(47.6f, 20, 0.9f).united(circle(52.4f, 20, 0.9f));
    const Path lionNose = polygon({{48.6f, 22.8f}, {51.4f, 22.8f}, {50, 24.6f}});
    // The lion is built from back to front. The balls of the mane reach 8.9 from its centre, and
    // the face covers their inner parts.
    portrait.addMetal(mane, 0xc87a1c, 2.5f);
    portrait.addMetal(lionFace, 0xffd470, 4);
    portrait.paint(lionEyes, 0x4a2408);
    portrait.paint(lionNose, 0x4a2408);
    return portrait.render();
}

QImage makeNick() { // a boy who listens to music
    const uint32_t skin = 0xe8b088, plastic = 0x20222e;
    Portrait portrait(0xffe45a, 0xf0722a);
    // The radii grow from 24 to 54 in steps of 7.5. The largest is wider than the picture, so just
    // its parts near the corners are visible.
    for (int i = 0; i < 5; ++i) // sound waves
        portrait.paint(ring(50, 48, 24 + i * 7.5f, 2.2f), white, 0.22f);

    const Path hoodie = smoothShape({{50, 74}, {72, 78}, {90, 92}, {94, 120}, {6, 120}, {10, 92}, {28, 78}});
    const Path hood = smoothShape({{26, 78}, {50, 92}, {74, 78}, {78, 88}, {50, 102}, {22, 88}});
    const Path neck = roundedRect(41, 64, 18, 20, 8);
    const Path leftCord = line({42, 91}, {41, 102}, 1.8f), rightCord = line({58, 91}, {59, 102}, 1.8f);
    // The neck follows the hood, so that it stands in front of it, and the head then covers the
    // top of the neck. The cords hang over hood and hoodie.
    portrait.addShape(hoodie, 0x2ab0a0, {.dome = 10});
    portrait.addShape(hood, 0x1f8a80, {.dome = 7});
    portrait.addShape(neck, 0xe0a47a, {.dome = 5});
    portrait.addDetail(leftCord, white, {.dome = 1.5f});
    portrait.addDetail(rightCord, white, {.dome = 1.5f});

    addHead(portrait, {.skin = skin});
    addNose(portrait, skin);
    portrait.addEyes({.fromMiddle = 9.5f, .y = 48, .radius = 3.7f});
    paintEyebrows(portrait, {.rgb = 0x3a2014, .lift = -1, .width = 2.5f, .y = 39.5f});
    paintLaugh(portrait, {.y = 61.5f, .halfWidth = 9, .depth = 7.5f});
    for (auto [x, y] : {std::pair{34.f, 55.f}, {37.f, 57.f}, {39.5f, 55.f}}) // freckles
        portrait.paint(circlePair(x, y, 0.65f), 0xa8643c, 0.8f);
    // The fringe is added before the cap, so that it seems to stick out from under the rim.
    const Path fringe = smoothShape({{28, 46},
                                     {27, 36},
                                     {36, 32},
                                     {50, 36},
                                     {64, 32},
                                     {73, 36},
                                     {72, 46},
                                     {66, 40},
                                     {52, 42},
                                     {40, 39},
                                     {33, 42}});
    portrait.addShape(fringe, 0x4a2814, {.dome = 4});

    // Knitted cap. Wool has little gloss.
    const Path bobble = circle(50, 6.5f, 7.5f);
    const Path cap = smoothShape({{24, 36}, {25, 20}, {38, 10}, {62, 10}, {75, 20}, {76, 36}, {50, 31}});
    const Path capRim = smoothShape({{23, 32}, {50, 25}, {77, 32}, {77, 40}, {50, 33.5f}, {23, 40}});
    portrait.addShape(bobble, white, {.dome = 6, .gloss = 0.1f});
    portrait.addShape(cap, 0x5a3ad0, {.dome = 12, .gloss = 0.2f});
    for (int i = -4; i <= 4; ++i) { // ribs, which spread from the bobble to the rim
        // The nine ribs are 2 apart at the top and 5.8 apart at the bottom. They end at y = 30,
        // and the rim, which is added after them, covers those ends.
        const Path rib = curvedLine({50 + i * 2.f, 11}, {50 + i * 4.f, 16}, {50 + i * 5.4f, 22},
                                    {50 + i * 5.8f, 30}, 1.0f);
        portrait.paint(rib, 0x3a2098, 0.7f);
    }
    portrait.addShape(capRim, 0xffd23a, {.dome = 5, .gloss = 0.2f});

    // Headphones
    const Path headband = arc(50, 44, 32.5f, {.startAngle = 18, .sweepAngle = 144}, 4.5f);
    const Path earpiece = roundedRect(13.5f, 38, 13, 23, 6), earpieceLabel = ellipse(18, 49.5f, 3.2f, 7);
    // The headphones come last, so that the band runs over the cap and the earpieces cover the
    // ears and the sides of the rim.
    portrait.addShape(headband, plastic, {.dome = 5, .gloss = 0.8f});
    portrait.addShapePair(earpiece, plastic, {.dome = 9, .gloss = 0.8f});
    portrait.addDetailPair(earpieceLabel, 0xff4a5a, {.dome = 2});
    return portrait.render();
}

QImage makeAmelia() { // a pilot
    const uint32_t skin = 0xf6ceac, brass = 0xf0b848;
    Portrait portrait(0xa8e4ff, 0x2a78c8);
    for (auto [x, y, size] : {std::tuple{12.f, 34.f, 1.0f}, {88.f, 50.f, 1.1f}, {80.f, 16.f, 0.7f}}) {
        // A flat ellipse with two circles on it. All offsets are multiplied by `size`, so the
        // cloud keeps its form at each scale.
        const Path cloud =
            joined({ellipse(x, y, 10 * size, 4.5f * size), circle(x - 3 * size, y - 3 * size, 4.5f * size),
                    circle(x + 3.5f * size, y - 2 * size, 4 * size)});
        portrait.addDetail(cloud, white, {.dome = 2, .gloss = 0.2f});
    }
    for (auto [x, y, radius] : {std::tuple{25.f, 66.f, 8.f}, {23.f, 76.f, 7.f}, {28.f, 57.f, 7.f}})
        portrait.addShapePair(circle(x, y, radius), 0x7a3c18, {.dome = 6}); // braids

    const Path jacket = smoothShape({{50, 80}, {72, 83}, {90, 93}, {94, 120}, {6, 120}, {10, 93}, {28, 83}});
    const Path neck = roundedRect(41, 64, 18, 22, 8);
    portrait.addShape(jacket, 0x7a4524, {.dome = 10});
    portrait.addShape(neck, 0xf0c4a0, {.dome = 5});
    addHead(portrait, {.skin = skin, .hasEars = false});
    addNose(portrait, skin);
    portrait.addEyes({.fromMiddle = 9.5f, .y = 49, .radius = 3.7f});
    paintEyebrows(portrait, {.rgb = 0x6a3416, .lift = -1, .width = 1.9f, .y = 41.5f});
    paintEyelashes(portrait);
    paintLaugh(portrait, {.y = 62.5f, .halfWidth = 7.5f, .depth = 6});

    const Path scarf =
        smoothShape({{26, 78}, {38, 76}, {50, 82}, {62, 76}, {74, 78}, {76, 88}, {50, 95}, {24, 88}});
    // The loose end hangs on one side, so it has no mirror image. It is a little darker than the
    // scarf, which separates the two.
    const Path scarfEnd = smoothShape({{60, 86}, {72, 86}, {84, 98}, {78, 108}, {66, 102}});
    portrait.addShape(scarf, 0xfaf6ee, {.dome = 7, .gloss = 0.3f});
    portrait.addShape(scarfEnd, 0xf0eadf, {.dome = 5, .gloss = 0.3f});
    for (float x : {36.f, 46.f, 56.f}) // folds of the scarf
        portrait.paint(curvedLine({x, 80}, {x + 3, 84}, {x + 2, 88}, {x + 5, 91}, 0.9f), 0xc0b8a8, 0.8f);

    // The outline runs down the outside of the cap to the right flap and returns along the inner
    // edge around the face to the left flap. The face is therefore left open and not covered.
    const Path leatherCap = smoothShape({{50, 8},
                                         {72, 14},
                                         {80, 34},
                                         {77, 58},
                                         {70, 70},
                                         {67, 62},
                                         {71, 46},
                                         {66, 36},
                                         {50, 32},
                                         {34, 36},
                                         {29, 46},
                                         {33, 62},
                                         {30, 70},
                                         {23, 58},
                                         {20, 34},
                                         {28, 14}});
    const Path middleSeam = curvedLine({50, 8}, {50, 14}, {50, 20}, {50, 30}, 1.0f);
    const Path sideSeam = curvedLine({26, 40}, {25, 50}, {27, 58}, {30, 65}, 0.9f);
    portrait.addShape(leatherCap, 0x8a4e26, {.dome = 11});
    portrait.paint(middleSeam, 0x4a2410);
    portrait.paintPair(sideSeam, 0xe0a868, 0.8f);

    // Goggles, which reflect the sky
    const Path strap = smoothShape({{20, 25}, {50, 18}, {80, 25}, {80, 30}, {50, 24}, {20, 30}});
    // The rim is 2.9 wider and 2.5 higher than the lens on each side, which leaves a brass border.
    const Path lensRim = ellipse(37.5f, 25, 11.5f, 8.5f, {.degrees = -6});
    const Path lens = ellipse(37.5f, 25, 8.6f, 6, {.degrees = -6});
    const Path lensReflection = curvedLine({32, 25}, {33, 21.5f}, {36, 20.5f}, {39, 20.6f}, 1.8f);
    // The rims end near x = 49 and 51, and the bridge spans 47 to 53, so it overlaps both.
    const Path bridge = roundedRect(47, 22, 6, 3.4f, 1.6f);
    // The strap goes first, so that the goggles lie on it. Rim, lens and reflection follow from
    // back to front.
    portrait.addDetail(strap, 0x2a1a14, {.dome = 2});
    portrait.addShapePair(lensRim, brass, {.dome = 8, .gloss = 0.8f});
    portrait.addDetailPair(lens, 0x2a86d8, {.dome = 2.2f, .gloss = 0.98f});
    portrait.paintPair(lensReflection, white, 0.9f);
    portrait.addDetail(bridge, brass, {.dome = 1.5f});
    return portrait.render();
}

} // namespace

// Lists the functions without calling them; an avatar is drawn when its entry's `draw` is called.
// The names must start with "avatars/", because `collectionPictures` uses that to keep all colours
// of these images. A new avatar needs a function and an entry here.
Pictures collectionAvatars() {
    return {{"avatars/luke.png", makeLuke},     {"avatars/chloe.png", makeChloe},
            {"avatars/jabbar.png", makeJabbar}, {"avatars/ileana.png", makeIleana},
            {"avatars/eder.png", makeEder},     {"avatars/fred.png", makeFred},
            {"avatars/axel.png", makeAxel},     {"avatars/scarlett.png", makeScarlett},
            {"avatars/luca.png", makeLuca},     {"avatars/aqil.png", makeAqil},
            {"avatars/medusa.png", makeMedusa}, {"avatars/alexander.png", makeAlexander},
            {"avatars/nick.png", makeNick},     {"avatars/amelia.png", makeAmelia}};
}

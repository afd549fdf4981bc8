// Draws the USA: the statue of a woman with a torch, in front of a skyline at dusk.
#include "Cities.h"

using namespace city;

namespace {

// In image pixels, shoreY is 673. It is the waterline, and also the ground from which all heights
// in the skyline are measured, so moving it shifts the towers, the island wall and the water
// together.
constexpr float islandY = 664, shoreY = islandY + 9; // the statue's island is a low wall above the water

// The size is in image pixels, because the colour functions that use it receive image coordinates.
// Both values are divisors, so neither may be zero.
struct StoneSize {
    float width, height;
};
/// Returns a random number, 0 to 1, that is the same at all points of a stone in a wall.
float randomStone(float x, float y, const StoneSize& stone) {
    // Every pixel of one stone truncates to the same column and row, and so gets the same number.
    // With stones of 15 by 8, the point (100, 50) is in row 6, column 6, which spans x = 90 to
    // 105. The point (100, 60) is in row 7, where the shift gives column 7, from x = 97.5 to
    // 112.5. Truncation rounds towards zero, so this relies on coordinates that are not negative.
    const int row = int(y / stone.height);
    const float shift = (row % 2) * 0.5f; // every second row is shifted by half a stone
    return randomAt(int(x / stone.width + shift), row, 3);
}

/// The statue, which is made of green copper. The middle of her head is at (0, 0), and her feet are at y =
/// 345.
class Statue {
public:
    explicit Statue(Scenery& scenery) : scenery(scenery) {}

    // Paints from back to front, because each part covers what is already there and casts its
    // shadow on it. The robe hides the top of the pedestal, the face hides the top of the neck and
    // the inner halves of the curls, and the headband hides the flat upper edge of the face.
    void draw() {
        drawPedestal();
        drawRobe();
        drawTablet();
        drawRaisedArm();
        drawTorch();
        drawNeck();
        drawRays();
        drawFace();
        drawCrown();
    }

private:
    static constexpr float scale = 0.91f;
    static constexpr uint32_t darkCopper = 0x1a4640;

    Scenery& scenery;

    // Shapes are designed in the statue's own coordinates, and this maps them to the image: (0, 0)
    // goes to (392, 226), and the feet at y = 345 go to 226 + 345 * 0.91, about 540. Colour
    // functions get image coordinates instead, so positions inside them must already be converted.
    static Path toImage(const Path& path) { return moved(path, 392, 226, {.scale = scale}); }
    static Vec3 copper(float x, float y) {
        // The noise changes almost three times as slowly down the image as across it, which
        // stretches the light and dark patches into vertical streaks.
        return mix(colour(0x4f9a86), colour(0x9cdcc0), layeredNoise(x * 0.06f, y * 0.022f, 4, 12));
    }
    static Vec3 granite(float x, float y) {
        // The brightness is constant within a stone, so the joints appear as steps between
        // neighbouring stones. The finer noise below runs across the joints.
        const float stone = mix(0.88f, 1.06f, randomStone(x, y, {.width = 15, .height = 8}));
        return mix(colour(0xb4988a), colour(0xf0dcc4), layeredNoise(x * 0.06f, y * 0.1f, 3, 2)) * stone;
    }

    struct Carving {
        float bevelWidth;
        float shadow = 0.4f; ///< opacity of the shadow on the shapes below
    };
    // Paints the shadow first, so that the shape covers all but the part that sticks out at the
    // lower right, away from the sun. The bevel is given in the statue's units and scaled here,
    // but the shadow's offset and blur are in image pixels.
    void drawCopper(const Path& path, const Carving& carving) {
        scenery.paintShadow(toImage(path).translated(2.2, 2.5), {.opacity = carving.shadow, .blur = 3});
        scenery.paintBeveled(toImage(path), copper, carving.bevelWidth * scale);
    }

    struct Fold {
        float bend; ///< distance between the middle of the fold and a straight line
        float width;
    };
    // Draws a fold as a sliver with pointed ends, between two curves that share their end points.
    // `from` and `to` must differ, because the direction is divided by its length.
    void drawFold(QPointF from, QPointF to, const Fold& fold) {
        const QPointF direction = to - from;
        // This is the direction turned by a quarter. A positive bend therefore moves a fold that
        // runs to the right downwards, and a fold that runs down to the left.
        QPointF sideways(-direction.y(), direction.x());
        sideways /= std::hypot(sideways.x(), sideways.y());
        const QPointF middle = (from + to) / 2 + sideways * fold.bend;
        Path outline(from);
        // A quadratic curve reaches only halfway to its control point. With a bend of 8 and a
        // width of 7, the control points are 15 and 1 from the straight line, and the curves pass
        // it at 7.5 and 0.5. The fold is thus 7 thick in the middle, but its centre is only 4 from
        // the line.
        outline.quadTo(middle + sideways * fold.width, to);
        outline.quadTo(middle - sideways * fold.width, from);
        outline.closeSubpath();
        drawCopper(outline, {.bevelWidth = fold.width * 0.7f, .shadow = 0.45f});
    }

    // Positions are in the statue's coordinates, where y grows downwards, so `top` is the smaller
    // number. Different half widths make the block's sides slope.
    struct PedestalBlock {
        float top, bottom;
        float topHalfWidth, bottomHalfWidth;
    };
    /// Draws a block of stone. Its front and its right side are visible.
    void drawPedestalBlock(const PedestalBlock& block) {
        const float top = block.top, bottom = block.bottom, left = -block.topHalfWidth,
                    bottomLeft = -block.bottomHalfWidth;
        // The edge between the two faces is 12 inside the right end of the front's nominal width,
        // and the side face reaches 14 to 15 beyond it. For a half width of 66, the front runs
        // from -66 to 54 and the side from 54 to 80. Both polygons use the same corner points, so
        // they meet without a gap.
        const float corner = block.topHalfWidth - 12, bottomCorner = block.bottomHalfWidth - 12;
        const Path front =
            polygon({{left, top}, {corner, top}, {bottomCorner, bottom}, {bottomLeft, bottom}});
        const Path rightSide = polygon({{corner, top},
                                        {block.topHalfWidth + 14, top},
                                        {block.bottomHalfWidth + 15, bottom},
                                        {bottomCorner, bottom}});
        // In these directions x points right, y points up and z points to the viewer, whereas y in
        // the image grows downwards.
        const Vec3 facingForward{-0.1f, 0, 1}, facingRight{1, 0, 0.1f};
        scenery.paintWall(toImage(front), granite, facingForward);
        scenery.paintWall(toImage(rightSide), granite, facingRight);
    }

    void drawPedestal() {
        constexpr uint32_t groove = 0x4a3040;
        // The blocks overlap by a few units, so that no background shows between them: the lowest
        // begins at 452, and the middle one ends at 456.
        drawPedestalBlock({.top = 452, .bottom = 486, .topHalfWidth = 128, .bottomHalfWidth = 140});
        scenery.paintShadow(toImage(rect(-86, 452, 186, 14)), {.opacity = 0.5f, .blur = 6});
        drawPedestalBlock({.top = 362, .bottom = 456, .topHalfWidth = 66, .bottomHalfWidth = 78});

        // Draws a porch with columns in the middle of the pedestal.
        scenery.paint(toImage(rect(-45, 380, 80, 48)), 0x3a2438, {.opacity = 0.85f});
        // The columns are spread over the full width of the dark recess. The last one begins at
        // -45 + 4 * 18.6 = 29.4 and ends at 34.9, and the recess ends at 35.
        for (int i = 0; i < 5; ++i)
            scenery.paintRound(toImage(rect(-45 + i * 18.6f, 380, 5.5f, 48)), granite);
        const Path step = rect(-50, 426, 90, 6);
        const Vec3 facingUp{0, 0.5f, 0.8f};
        scenery.paintWall(toImage(step), granite, facingUp);
        for (float y : {372.f, 440.f})
            scenery.paint(toImage(rect(-70, y, 128, 2)), groove, {.opacity = 0.45f});

        // The ledge comes after the middle block, because it covers that block's top from 362 to
        // 364. The dark line after it marks the joint.
        drawPedestalBlock({.top = 344, .bottom = 364, .topHalfWidth = 76, .bottomHalfWidth = 70});
        scenery.paint(toImage(rect(-72, 361, 134, 4)), groove, {.opacity = 0.5f});
    }

    void drawRobe() {
        Path body({-40, 44});
        body.cubicTo(-58, 70, -50, 120, -54, 170);
        body.cubicTo(-60, 240, -80, 300, -80, 346);
        body.lineTo(78, 346);
        body.cubicTo(80, 280, 68, 220, 66, 170);
        body.cubicTo(66, 120, 62, 70, 40, 44);
        body.cubicTo(20, 32, -20, 32, -40, 44);
        drawCopper(body, {.bevelWidth = 40});

        // Draws the pleats of the lower part, which get wider towards the hem. The outer pleats are drawn
        // first, because they are behind the others.
        for (int i : {-5, 5, -4, 4, -3, 3, -2, 2, -1, 1, 0}) {
            constexpr float halfWidth = 9.5f, hemY = 345;
            // The centres are 9.5 apart at the hip and 14.2 apart at the hem. A pleat is 19 wide
            // at the hem, so neighbours overlap there by 4.8 and leave no gaps. The outermost ones
            // reach from -81.5 to 79.5, which covers the hem of the body.
            const float hipX = i * 9.5f + 2, hemX = i * 14.2f - 1;
            // Each pleat starts in a point at a random height, so that the tops do not form a
            // line. The last term lets the outer ones start lower, by up to 20.
            const float topY = 178 + 34 * randomAt(i, 3) + std::abs(i) * 4;
            Path pleat({hipX, topY});
            pleat.cubicTo(hipX + halfWidth * 0.8f, topY + 50, hemX + halfWidth, 290, hemX + halfWidth, hemY);
            pleat.quadTo(hemX, hemY + 7, hemX - halfWidth, hemY);
            pleat.cubicTo(hemX - halfWidth, 290, hipX - halfWidth * 0.8f, topY + 50, hipX, topY);
            pleat.closeSubpath();
            drawCopper(pleat, {.bevelWidth = 10, .shadow = 0.5f});
        }
        // Draws the folds of the upper part, which run from the hip to the opposite shoulder.
        for (int i = 0; i < 7; ++i)
            drawFold({-54, 206 - i * 21.0f}, {46 - i * 4.0f, 118 - i * 10.0f},
                     {.bend = -16 + i * 2.0f, .width = 9});
        // Draws the cloth that hangs down below the tablet.
        for (int i = 0; i < 4; ++i)
            drawFold({44 + i * 6.0f, 130}, {38 + i * 10.0f, 290 - i * 22.0f}, {.bend = 4, .width = 8});
    }

    /// Draws the tablet, and the arm that holds it.
    void drawTablet() {
        // The arm reaches down to about y = 147, so it covers the upper ends of the hanging folds,
        // which drawRobe() begins at y = 130.
        Path upperArm({38, 52});
        upperArm.cubicTo(66, 62, 78, 100, 74, 136);
        upperArm.cubicTo(66, 152, 44, 150, 36, 138);
        upperArm.cubicTo(44, 110, 38, 80, 38, 52);
        drawCopper(upperArm, {.bevelWidth = 14});

        // Turns a shape about (0, 0) before moving it into place. The tablet and its frame are
        // both laid out round that point, so they tilt together, and the frame stays 5 inside each
        // edge.
        auto tilted = [](const Path& path) { return moved(path, 60, 98, {.degrees = 14}); };
        const Path tablet = tilted(roundedRect(-21, -38, 42, 74, 2));
        const Path engravedFrame = stroked(tilted(roundedRect(-16, -33, 32, 64, 1)), 1.2f);
        scenery.paintShadow(toImage(tablet).translated(-4, 5), {.opacity = 0.5f, .blur = 4});
        // The thickness of the tablet is a copy of its outline, moved slightly to the right and
        // up. It must be painted before the front, which leaves only a narrow strip of it visible.
        const Path rightSide = tablet.translated(4, -1);
        const Vec3 facingRight{1, 0.3f, 0.1f}, facingForward{-0.25f, 0.1f, 0.95f};
        scenery.paintWall(toImage(rightSide), copper, facingRight);
        scenery.paintWall(toImage(tablet), copper, facingForward);
        scenery.paint(toImage(engravedFrame), 0x2c5a50, {.opacity = 0.5f});

        // The hand and the fingers come after the tablet, so that they close over its lower edge.
        const Path hand = ellipse(52, 134, 14, 8, {.degrees = -12});
        drawCopper(hand, {.bevelWidth = 6});
        for (int i = 0; i < 4; ++i) {
            const Path finger = ellipse(42 + i * 6.0f, 128 + i * 0.5f, 3, 8, {.degrees = 14});
            drawCopper(finger, {.bevelWidth = 3, .shadow = 0.25f});
        }
    }

    void drawRaisedArm() {
        Path sleeve({-22, 40});
        sleeve.cubicTo(-40, 30, -54, 4, -60, -22);
        sleeve.cubicTo(-76, -18, -80, -6, -76, 10);
        sleeve.cubicTo(-74, 50, -62, 84, -50, 104);
        sleeve.cubicTo(-34, 90, -22, 64, -22, 40);
        drawCopper(sleeve, {.bevelWidth = 16});
        drawFold({-62, -16}, {-50, 96}, {.bend = 8, .width = 7});
        drawFold({-68, -12}, {-58, 70}, {.bend = 4, .width = 5});
        drawFold({-54, -8}, {-34, 70}, {.bend = 8, .width = 6});

        // The bare arm comes after the sleeve and its folds, so that its lower end lies over the
        // sleeve's opening.
        Path arm({-58, -10});
        arm.cubicTo(-58, -40, -54, -66, -50, -92);
        arm.lineTo(-66, -94);
        arm.cubicTo(-72, -66, -78, -36, -76, -10);
        arm.closeSubpath();
        drawCopper(arm, {.bevelWidth = 10});
    }

    void drawTorch() {
        // The handle and the hand use the same position as the upper end of the arm from
        // drawRaisedArm(), so moving the arm means moving every part of the torch too.
        const Path handle = polygon({{-62, -80}, {-68, -116}, {-50, -116}, {-55, -80}}),
                   hand = ellipse(-58, -94, 11, 9),
                   bowl = polygon({{-76, -122}, {-70, -112}, {-48, -112}, {-42, -122}}),
                   bowlRim = rect(-78, -126, 38, 5);
        scenery.paintRound(toImage(handle), copper);
        drawCopper(hand, {.bevelWidth = 6});
        scenery.paintRound(toImage(bowl), copper);
        scenery.paintRound(toImage(bowlRim), copper);

        Path flame({-70, -126});
        flame.cubicTo(-80, -146, -64, -152, -62, -176);
        flame.cubicTo(-50, -164, -56, -152, -48, -148);
        flame.cubicTo(-42, -140, -44, -132, -48, -126);
        flame.closeSubpath();
        // The glow is painted before the flame, so the flame stays sharp on top of it. The colours
        // have components above 1, which makes them brighter than any plain hex colour.
        scenery.paintGlow(toImage(flame), Vec3{1.1f, 0.55f, 0.16f}, {.blur = 26});
        scenery.paint(toImage(flame), [](float, float y) {
            // Here y is in image pixels: the flame's base is at about 111 and its tip at about 66.
            // Everything below 95 is pale yellow, and the tip is about four fifths of the way to
            // orange. These limits do not follow a change of the statue's scale or position.
            return mix(Vec3{2.4f, 1.9f, 1.0f}, Vec3{2.2f, 1.0f, 0.25f}, smoothstep(95, 55, y));
        });
    }

    void drawNeck() {
        Path neck({-12, 14});
        neck.cubicTo(-11, 34, -20, 42, -34, 48);
        neck.lineTo(34, 48);
        neck.cubicTo(20, 42, 11, 34, 12, 14);
        neck.closeSubpath();
        drawCopper(neck, {.bevelWidth = 11});
        const Path shadowOfChin = ellipse(2, 27, 14, 8);
        scenery.paintShadow(toImage(shadowOfChin), {.opacity = 0.5f, .blur = 4}, toImage(neck));
        // Draws the collar of the robe.
        drawFold({-37, 47}, {38, 48}, {.bend = 9, .width = 7});
        drawFold({-33, 54}, {40, 50}, {.bend = 12, .width = 6});
    }

    /// Draws the seven rays of the crown. Each ray has a bright and a dark side.
    void drawRays() {
        const Vec3 facingLeft{-0.8f, 0.3f, 0.4f}, facingRight{0.7f, 0.1f, 0.4f};
        // The angles run from -165 to -15 degrees in steps of 25. At -90 a ray points straight up,
        // so the middle ray goes from (0, -34) to its tip at (0, -80).
        for (int i = -3; i <= 3; ++i) {
            auto raySide = [&](float fromY, float toY) {
                return toImage(
                    moved(polygon({{20, fromY}, {66, 0}, {20, toY}}), 0, -14, {.degrees = i * 25.f - 90}));
            };
            // The two triangles share the ray's centre line. At all seven angles the first one is
            // on the left, which faces the sun, and the second one is turned away from it.
            scenery.paintWall(raySide(-4.2f, 0), copper, facingLeft);
            scenery.paintWall(raySide(0, 4.2f), copper, facingRight);
        }
    }

    void drawFace() {
        // The three curls on each side move inwards as they go down, to follow the narrowing face
        // that is painted over them.
        for (float side : {-1.f, 1.f})
            for (int i = 0; i < 3; ++i) {
                const Path curl =
                    ellipse(side * (18.5f - i * 1.5f), -4 + i * 9.5f, 6.5f, 7.5f, {.degrees = side * -14});
                drawCopper(curl, {.bevelWidth = 5, .shadow = 0.25f});
            }
        Path face({-17.5f, -14});
        face.cubicTo(-18.5f, 4, -15, 19, -5, 26);
        face.quadTo(0, 28.5f, 5, 26);
        face.cubicTo(15, 19, 18.5f, 4, 17.5f, -14);
        face.closeSubpath();
        drawCopper(face, {.bevelWidth = 15});

        // Only the path is scaled to the image. Blur in the style is passed on unchanged, in image
        // pixels.
        auto paint = [&](const Path& path, uint32_t rgb, const PaintStyle& style) {
            scenery.paint(toImage(path), rgb, style);
        };
        for (float side : {-1.f, 1.f}) {
            const float eyeX = side * 7.6f;
            // The brow is an arc from 52 to 128 degrees, centred on 90, so it is symmetrical above
            // the eye. Its top is at 1.5 - 8.4 = -6.9, just above the socket, which ends at -6.6.
            const Path eyeSocket = ellipse(eyeX, -3.4f, 5.4f, 3.2f), eye = ellipse(eyeX, -2.2f, 3.6f, 1.2f),
                       brow = arc(eyeX, 1.5f, 8.4f, {.startAngle = 52, .sweepAngle = 76}, 1.3f);
            paint(eyeSocket, darkCopper, {.opacity = 0.55f, .blur = 1.1f});
            paint(eye, darkCopper, {.opacity = 0.8f, .blur = 0.3f});
            paint(brow, darkCopper, {.opacity = 0.5f, .blur = 0.3f});
        }
        // The dark side of the nose is on the right and the light line on the left, to match the
        // sun.
        const Path shadedSideOfNose = polygon({{0.6f, -6}, {5, 8.5f}, {0, 9.6f}}),
                   bridgeOfNose = line({-0.8f, -5}, {-0.8f, 7.5f}, 1.5f),
                   nostrils = ellipse(0.5f, 10.2f, 3.4f, 1);
        paint(shadedSideOfNose, darkCopper, {.opacity = 0.6f, .blur = 0.6f});
        paint(bridgeOfNose, 0xe8f8dc, {.opacity = 0.45f, .blur = 0.6f});
        paint(nostrils, darkCopper, {.opacity = 0.7f, .blur = 0.3f});
        const Path mouth = ellipse(0, 15.6f, 5, 1), shadowOfLip = ellipse(0, 19.4f, 3.4f, 1.1f);
        paint(mouth, darkCopper, {.opacity = 0.85f, .blur = 0.25f});
        paint(shadowOfLip, darkCopper, {.opacity = 0.4f, .blur = 0.5f});
    }

    /// Draws the headband of the crown, with a row of lit windows.
    void drawCrown() {
        Path headband({-22, -9});
        headband.quadTo(0, -17, 22, -9);
        headband.lineTo(20.5f, -25);
        headband.quadTo(0, -34, -20.5f, -25);
        headband.closeSubpath();
        drawCopper(headband, {.bevelWidth = 7});
        for (int i = -4; i <= 4; ++i) {
            // The windows are centred on multiples of 4.2, with 1.6 between them. Each step
            // outwards lowers them by 0.8, which follows the curve of the headband.
            const Path window = roundedRect(i * 4.2f - 1.3f, -25 + std::abs(i) * 0.8f, 2.6f, 7, 1.2f);
            scenery.paint(toImage(window), colour(0xffd080) * 1.1f, {.opacity = 0.95f});
        }
    }
};

void drawLandmark(Scenery& scenery) { Statue(scenery).draw(); }

/// A row of towers in the evening. The last sunlight falls on their left sides, and some windows are lit.
class Skyline {
public:
    struct Style {
        float scale;
        float haze; ///< 0 for near towers, 1 for towers that are invisible in the haze
        int seed;   ///< for random sizes and windows
    };
    Skyline(Scenery& scenery, const Style& style)
        : scenery(scenery), scale(style.scale), haze(style.haze), seed(style.seed) {}

    /// Draws plain towers from the left to the right edge of the image.
    void drawRow() {
        // Each size is derived from the tower's position and the seed, so the same style gives the
        // same row every time. The second argument differs between the uses, to keep step, width
        // and height independent. The step is at least 16 * scale, so the loop ends only if the
        // scale is positive.
        for (float x = -10; x < imageWidth; x += (16 + 22 * randomAt(int(x), 6, seed)) * scale) {
            // The power makes tall towers rare: a random number of 0.5 gives a height of about 83
            // before scaling, instead of 106.
            const float width = (20 + 20 * randomAt(int(x), 1, seed)) * scale,
                        height = (46 + 120 * std::pow(randomAt(int(x), 2, seed), 1.7f)) * scale;
            const bool hasUpperPart = randomAt(int(x), 3, seed) > 0.6f;
            // The upper part is centred, since 0.22 + 0.56 + 0.22 = 1. It is a full block down to
            // the ground, and the wider block painted next hides its lower part.
            if (hasUpperPart) drawBlock(x + width * 0.22f, width * 0.56f, height * 1.16f);
            drawBlock(x, width, height);
        }
    }

    // The height is in image pixels above shoreY. It is not multiplied by the skyline's scale, but
    // the widths of these towers are.
    struct Tower {
        float middleX, height;
    };
    /// Draws a tower that gets narrower in steps, with a mast on top.
    void drawSteppedTower(const Tower& tower) {
        const auto [x, height] = tower;
        const float width = 34 * scale;
        drawMast(x, height, {.height = height * 1.24f, .halfWidth = 1});
        struct Step {
            float width, height; // parts of the tower's width and height
        };
        // Each step is a block that stands on the ground, from the narrowest and tallest to the
        // widest and lowest, so that each covers the foot of the one before. A tower of height 250
        // gets steps at 250, 232.5, 200 and 100.
        for (const Step& step : {Step{0.26f, 1}, {0.5f, 0.93f}, {0.72f, 0.80f}, {1, 0.40f}})
            drawBlock(x - width * step.width / 2, width * step.width, height * step.height);
    }
    /// Draws a tower whose top consists of shining arches.
    void drawCrownedTower(const Tower& tower) {
        const auto [x, height] = tower;
        const float width = 26 * scale;
        const float crownY = shoreY - height * 0.84f, tipY = shoreY - height * 1.22f;
        Path crown({x - width * 0.36f, crownY});
        crown.cubicTo(x - width * 0.34f, shoreY - height * 0.95f, x - width * 0.06f, shoreY - height, x,
                      tipY);
        crown.cubicTo(x + width * 0.06f, shoreY - height, x + width * 0.34f, shoreY - height * 0.95f,
                      x + width * 0.36f, crownY);
        crown.closeSubpath();
        // The warm colour fades towards the wall colour with the haze. With a haze of 0.30, the
        // wall's share is 0.35 + 0.15 = 0.5.
        scenery.paint(crown, mix(colour(0xffc890), wallColour(shoreY - height), 0.35f + haze * 0.5f));
        for (float radius : {0.30f, 0.19f, 0.09f})
            scenery.paint(
                arc(x, shoreY - height * 0.85f, width * radius, {.startAngle = 10, .sweepAngle = 160}, 1.1f),
                wallColour(shoreY - height * 0.5f));
        // This block is slightly taller than the crown's lower edge, at 0.85 against 0.84 of the
        // height, so it hides the seam and the ends of the arches.
        drawBlock(x - width * 0.36f, width * 0.72f, height * 0.85f);
        drawBlock(x - width / 2, width, height * 0.6f);
    }
    /// Draws a glass tower that gets narrower towards the top, with a mast. Its sides are triangles.
    void drawTaperedTower(const Tower& tower) {
        const auto [x, height] = tower;
        const float width = 40 * scale, roofY = shoreY - height;
        const QPointF left(x - width / 2, shoreY), right(x + width / 2, shoreY),
            roofLeft(x - width * 0.30f, roofY), roofMiddle(x, roofY), roofRight(x + width * 0.30f, roofY);
        drawMast(x, height, {.height = height * 1.25f, .halfWidth = 1.2f});
        // This outline of the whole tower is painted first. The next two triangles cover its
        // middle and left, so only a triangle at the right keeps this colour. The left triangle
        // gets the largest share of sunset colour.
        scenery.paint(polygon({left, roofLeft, roofRight, right}),
                      [&](float, float y) { return wallColour(y) * 1.25f; });
        scenery.paint(polygon({left, roofMiddle, right}),
                      [&](float, float y) { return mix(wallColour(y), colour(0xff9a78), 0.30f); });
        scenery.paint(polygon({left, roofLeft, roofMiddle}),
                      [&](float, float y) { return mix(wallColour(y), colour(0xffb488), 0.55f); });
    }

private:
    Scenery& scenery;
    float scale, haze;
    int seed;

    /// Returns the colour of a wall. The haze is densest near the ground.
    Vec3 wallColour(float y) const {
        // The haze grows by up to 0.42 over the last 150 pixels above the shore. With a haze of
        // 0.52, a wall has 0.73 halfway down that range and 0.94 at the shore. The clamp matters
        // for a haze above 0.58, where the sum would pass 1.
        return mix(colour(0x2a1c50), colour(0xf08878),
                   clamp01(haze + 0.42f * smoothstep(shoreY - 150, shoreY, y)));
    }
    struct Mast {
        // This is measured from the shore and not from the roof, so it must be larger than the
        // roof's height for the mast to point up.
        float height; ///< of its tip above the ground
        float halfWidth;
    };
    void drawMast(float x, float roofHeight, const Mast& mast) {
        const float roofY = shoreY - roofHeight;
        scenery.paint(
            polygon({{x - mast.halfWidth, roofY}, {x, shoreY - mast.height}, {x + mast.halfWidth, roofY}}),
            wallColour(roofY));
    }
    void drawBlock(float left, float width, float height) {
        const float roofY = shoreY - height;
        scenery.paint(rect(left, roofY, width, height), [&](float, float y) { return wallColour(y); });
        const Path sunlitSide = rect(left, roofY, width * 0.22f, height);
        scenery.paint(sunlitSide,
                      [&](float, float y) { return mix(wallColour(y), colour(0xffa080), 0.45f); });

        const float step = 5.4f * scale; // distance between two windows
        // Windows start at 0.28 of the width, to the right of the sunlit strip, which ends at
        // 0.22. The limit on x leaves at least 0.24 of a step between the last window and the
        // right edge.
        for (float y = roofY + step; y < shoreY - 4; y += step * 1.2f)
            for (float x = left + width * 0.28f; x < left + width - step * 0.7f; x += step) {
                // Multiplying by 7 before truncation separates positions that are less than a
                // pixel apart, so overlapping blocks do not repeat the same pattern.
                const float light = randomAt(int(x * 7), int(y * 7), seed);
                const bool isLit = light > 0.66f;
                // The same number selects the window and its colour: above the limit of 0.66,
                // light * 2 - 1 runs from 0.32 to 1, from amber to pale yellow. Windows fade with
                // the haze, to an opacity of 0.48 at a haze of 0.52.
                if (isLit)
                    scenery.paint(rect(x, y, step * 0.46f, step * 0.6f),
                                  mix(colour(0xffb868), colour(0xfff0c8), light * 2 - 1),
                                  {.opacity = 0.9f - haze * 0.8f});
            }
    }
};

/// Returns the colour of the sky after sunset, with clouds and the first stars.
Vec3 skyColour(float x, float y) {
    Vec3 sky = gradientColour(
        {{0, 0x10174a}, {170, 0x43307c}, {340, 0xb8486e}, {500, 0xff845c}, {650, 0xffcc84}}, y);
    // The glow is an ellipse round (150, 560), wider than it is high. It adds 0.7 of its colour at
    // the centre, and about 0.09 at a distance of 1.
    const float sunDistance = std::hypot((x - 150) / 300, (y - 560) / 190);
    sky = sky + colour(0xffa050) * (0.7f * std::exp(-sunDistance * sunDistance * 2));

    // There is one star in the middle of each cell of a grid. Most stars are invisible.
    constexpr float cellSize = 11, lowestStarY = 230;
    const int column = int(x / cellSize), row = int(y / cellSize);
    // Distances are in cells, so a star's radius of 0.13 is about 1.4 pixels. The brightness falls
    // to 0 at lowestStarY, so there is no visible line where the stars end.
    const float starDistance = std::hypot(x / cellSize - column - 0.5f, y / cellSize - row - 0.5f);
    if (randomAt(column, row, 5) > 0.965f && y < lowestStarY)
        sky = sky + Vec3{1, 1, 1} * (0.6f * smoothstep(0.13f, 0, starDistance) * (1 - y / lowestStarY));

    // The sun is below the clouds, so their lower edges are bright.
    constexpr float cloudSize = 200, cloudCover = 0.54f;
    // Compares the density with that at a point below and to the right. Where the cloud gets
    // thinner in that direction, the difference is positive and adds light. The maximum with 0
    // keeps the other edges from getting darker.
    const float density = cloudDensity(x, y, cloudSize, cloudCover, 23),
                densityBelow = cloudDensity(x + 8, y + 14, cloudSize, cloudCover, 23);
    const Vec3 cloud = mix(colour(0x5a3480), colour(0xffa070), smoothstep(60, 480, y)) +
                       Vec3{0.9f, 0.4f, 0.3f} * std::max(0.0f, density - densityBelow);
    // The clouds are mixed in last, so they also dim the stars and the glow behind them.
    return mix(sky, cloud, 0.75f * density);
}

void drawBackground(Scenery& scenery) {
    scenery.fill(skyColour);
    // The rows go from far to near, each with less haze and its own seed. The three special towers
    // come before the middle row, so that plain towers of the same distance can stand in front of
    // them.
    Skyline(scenery, {.scale = 0.75f, .haze = 0.52f, .seed = 2}).drawRow();
    Skyline middle(scenery, {.scale = 1.05f, .haze = 0.30f, .seed = 4});
    middle.drawCrownedTower({.middleX = 652, .height = 196});
    middle.drawSteppedTower({.middleX = 562, .height = 250});
    middle.drawTaperedTower({.middleX = 96, .height = 268});
    middle.drawRow();
    Skyline(scenery, {.scale = 1, .haze = 0.08f, .seed = 8}).drawRow();
    const Path haze = rect(0, 590, imageWidth, 76);
    scenery.paint(haze, 0xffa078, {.opacity = 0.42f, .blur = 18});
}

/// Draws the statue's island: trees, and a low wall round the island.
void drawIsland(Scenery& scenery) {
    Path trees;
    // The circles overlap. With Qt's default odd-even rule, the areas that two of them share would
    // become holes.
    trees.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 70; ++i) {
        const float x = 130 + i * 7;
        // The trees within 90 pixels of x = 384 are lowered by the full 14, those beyond 150 not
        // at all, and those at 120 by 7.
        const float lowering = 14 * smoothstep(150, 90, std::abs(x - 384)); // keeps the pedestal visible
        trees.addPath(circle(x, islandY - 5 - 7 * randomAt(i, 1) + lowering, 7 + 7 * randomAt(i, 2)));
    }
    scenery.paint(trees, [](float x, float y) {
        const float leaves = smoothstep(0.45f, 0.75f, layeredNoise(x * 0.2f, y * 0.2f, 3, 3));
        return mix(colour(0x181a38), colour(0x8a5a50), leaves);
    });
    // The wall runs from y = 660 to 673, which is exactly shoreY, so it meets the water without a
    // gap. It also hides the pedestal's lower edge, at about 668, and the feet of the trees.
    scenery.paintWall(roundedRect(118, islandY - 4, 510, 13, 3), [](float x, float y) {
        return mix(colour(0x8c7068), colour(0xc8a898), randomStone(x, y, {.width = 14, .height = 5}));
    });
}

void drawForeground(Scenery& scenery) {
    drawIsland(scenery);
    auto waterColour = [](float, float y) {
        return mix(colour(0x94405e), colour(0x0a0c2e), smoothstep(660, 900, y));
    };
    auto reflection = [](float, float y) { return mix(0.92f, 0.36f, smoothstep(670, 940, y)); };
    constexpr float waveHeight = 1.3f;
    scenery.paintWater(rect(0, shoreY, imageWidth, 320), shoreY, waterColour, reflection, waveHeight);
    // Darkens the lowest part of the image, where the app shows the prize.
    scenery.paint(rect(0, 640, imageWidth, 400), 0x0a0820,
                  {.opacity = [](float, float y) { return 0.62f * smoothstep(680, 900, y); }});
}

} // namespace

// The sun is low at the left, like the glow in skyColour() and the bright sides of the towers. The
// landmark's numbers are in image pixels: the flame's tip is at about 66, just below landmarkTop,
// and 390 is at about y = 180 on the statue. Check them whenever the position or scale in
// Statue::toImage() changes.
const city::CityDesign city::usa{.light = {.sunDirection = {-0.78f, 0.30f, 0.42f},
                                           .sunlight = Vec3{1.45f, 0.92f, 0.66f},
                                           .skylight = colour(0x7478c8) * 0.55f,
                                           .groundLight = colour(0xc06070) * 0.36f},
                                 .drawBackground = drawBackground,
                                 .drawLandmark = drawLandmark,
                                 .drawForeground = drawForeground,
                                 .landmarkX = 386,
                                 .landmarkTop = 56,
                                 .landmarkBottom = 390,
                                 .cloth = {.shaded = 0x0e0624, .lit = 0x542e8c, .embroidery = 0xb46c94}};

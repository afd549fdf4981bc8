// Draws the emojis that players send each other: twelve small emojis, and six large animated emojis. All are
// drawn in a square of 100 x 100. Its top left corner is the origin, and y points down.
#include "Art.h"
#include "IconRenderer.h"

namespace {

// Builds each picture as a list of layers, in which a layer is a path with a profile and a
// material, and passes the list to `renderIcon`. A `Face` starts with the head as its first layer.
// Its functions append further layers and return the face, so that calls can be chained. The order
// of the calls is therefore the order of the layers: an outline comes before its filling, and a
// detail after the part that carries it. Nothing is drawn before `render`, so some functions still
// change or copy the layers until then. At the end, `emojiPictures` pairs the functions with file
// names.
constexpr int smallSize = 256, largeSize = 400; // in pixels
constexpr uint32_t yellowSkin = 0xf8b82e;
constexpr float highGloss = 0.9f, jewelGloss = 0.95f;
const Material black{.colour = colour(0x3a1808), .gloss = 0.35f};
const Material white{.colour = colour(0xfffaf0), .gloss = 0.6f, .glow = 0.25f};
const Material tongueRed{.colour = colour(0xf0545a), .gloss = 0.5f, .glow = 0.15f};
const Material water{.colour = colour(0x58b8ff), .gloss = 0.9f, .glow = 0.25f};
const Material rosy{.colour = colour(0xff8a50), .gloss = 0.5f, .glow = 0.24f};
// `addHand` and the fist in `makeThink` both use this colour and the edge below, so a change
// affects all hands.
const Material glove{.colour = colour(0xffc94a), .gloss = 0.55f, .glow = 0.26f};
const Material gloveEdge{.colour = colour(0xb86a10), .gloss = 0.4f, .glow = 0.1f};

// With the defaults, the circle reaches from 6 to 94 in x, and from 8 to 96 in y. Emojis with a
// hat, a crown or horns use a lower and smaller head to make room: with y = 58 and radius = 40,
// the head begins at 18.
struct Head {
    float x = 50, y = 52, radius = 44;
    uint32_t skin = yellowSkin;
};

struct Blush { // on both cheeks
    float y = 62;
};

// A round face. Each function adds a part on top of the existing parts. Functions with "Pair" in their name
// take the left one of two parts, and add its mirror image, too.
class Face {
public:
    // The head becomes the first layer, beneath all others. Its dome grows with the radius, so
    // that a smaller head looks just as round: 24.6 for the radius 44, and 22.4 for 40.
    explicit Face(const Head& head = {}) {
        add(circle(head.x, head.y, head.radius), {.colour = colour(head.skin), .gloss = 0.6f, .glow = 0.24f},
            {.dome = head.radius * 0.56f});
    }

    Face& add(const Path& path, const Material& material, const Profile& profile = {}) {
        layers.push_back({path, profile, material});
        return *this;
    }
    // Both parts become a single layer, and share its profile and material. This suits parts that
    // may look mirrored. Where highlights or pupils must be on the same side in both eyes, the
    // eyes are added one by one instead.
    Face& addPair(const Path& left, const Material& material, const Profile& profile = {}) {
        return add(left.united(mirrored(left)), material, profile);
    }
    // Adds a shape that isn't curved like the face, such as a hat. The shape can extend beyond the edge of
    // the face.
    Face& addInFront(const Path& path, const Material& material, Profile profile = {}) {
        // `profile` is a copy, so it can be changed here. The 22 is added to the caller's
        // thickness, which keeps the differences between the parts in front: the brim in
        // `makeSleepy` asks for 5 and gets 27.
        profile.thickness += 22; // higher than the middle of the face
        // Replaces whatever the caller has set. Details on such a part, like the stripes of the
        // party hat, are added afterwards with `add`, which leaves their profile as it is.
        profile.followsSurface = false;
        return add(path, material, profile);
    }
    // Adds thick lines, such as a closed mouth or eyebrows.
    Face& addLines(const Path& lines, const Material& material = black) {
        // The paths must be outlines that already have their width, as `line`, `arc` and `stroked`
        // make them. The bevel is the same for all widths.
        return add(lines, material, {.bevel = 1.6f, .bevelHeight = 0.8f});
    }
    Face& addLinePair(const Path& left) { return addLines(left.united(mirrored(left))); }

    Face& addEye(float x, float y, float radius) {
        // All measures are fractions of the radius, so the highlight stays at the upper left in
        // eyes of any size. For the radius 5.6, it is 1.7 to the left of the middle and 3.1 above
        // it, with a radius of 2.1.
        const Path highlight = circle(x - radius * 0.3f, y - radius * 0.55f, radius * 0.38f);
        add(ellipse(x, y, radius, radius * 1.35f), black, {.dome = radius * 0.4f});
        return add(highlight, white);
    }
    struct Eyes {
        float y;
    };
    // Adds two equal eyes instead of mirroring one, so that both highlights are on the left. The x
    // positions suit a head in the middle of the square. `makeThink` and `makeHello` shift the
    // head, and place the eyes themselves.
    Face& addEyes(const Eyes& eyes) { return addEye(34, eyes.y, 5.6f).addEye(66, eyes.y, 5.6f); }
    Face& addBlush(const Blush& blush = {}) { return addPair(ellipse(20, blush.y, 7, 4.6f), rosy); }

    struct Laugh {
        float y, halfWidth, height; // `y` is the straight upper edge of the mouth
    };
    // Adds an open mouth with teeth and tongue.
    Face& addLaugh(const Laugh& laugh) {
        const auto [y, halfWidth, height] = laugh;
        // Keeps only the lower half of the ellipse. In the happy face, it reaches from 27 to 73 in
        // x, and from 58 to 83 in y.
        const Path halfEllipse =
            ellipse(50, y, halfWidth, height).intersected(rect(50 - halfWidth, y, 2 * halfWidth, height));
        const Path mouth = widened(halfEllipse, 4);
        const Path teeth = roundedRect(52 - halfWidth, y, 2 * halfWidth - 4, height * 0.28f, 1);
        // The middle of the tongue is on the lower end of the mouth, so the tongue begins at 56%
        // of the height. The teeth end at 28%, and the black between them stays visible: 7 units
        // for a height of 25.
        const Path tongue = ellipse(50, y + height, halfWidth * 0.62f, height * 0.44f);
        add(mouth, black);
        add(mouth.intersected(teeth), white);
        // The ellipse of the tongue reaches below the mouth, to 1.44 times its height. The
        // intersection cuts it off there.
        return add(mouth.intersected(tongue), tongueRed);
    }
    // `x` and `y` are the middle of the round part, not of the whole drop. The tip is 15 units
    // above it and the bottom 6 below, multiplied by the scale. With y = 34 and scale = 1.5, the
    // drop reaches from 11.5 to 43.
    struct Drop {
        float x, y, scale;
    };
    Face& addDrop(const Drop& drop) {
        // The lower corners of the triangle lie almost exactly on the circle, 6.02 from its
        // middle, and the sides leave it nearly as tangents. Other corners would give the drop
        // visible kinks.
        const Path path = joined({circle(0, 0, 6), polygon({{-5.6f, -2.2f}, {0, -15}, {5.6f, -2.2f}})});
        // `moved` changes only the path, so the dome has to be scaled separately.
        return addInFront(moved(path, drop.x, drop.y, {.scale = drop.scale}), water,
                          {.dome = 4 * drop.scale});
    }

    // `x` and `y` are the place for the hand's own origin, a point in the upper part of the palm.
    struct Hand {
        float x, y, scale, degrees;
    };
    // Adds a gloved hand, with the fingers up and the thumb to the left.
    Face& addHand(const Hand& hand) {
        // The fingers and the thumb begin inside the palm, so that the joined shape has no gaps.
        const Path palm = roundedRect(-17, -6, 34, 32, 14), thumb = line({-10, 16}, {-29, 0}, 10);
        const Path shape = joined({palm, line({-11, 4}, {-15, -25}, 9.5f), line({-3, 2}, {-4, -31}, 9.5f),
                                   line({6, 2}, {8, -29}, 9.5f), line({13, 8}, {18, -18}, 9), thumb});
        auto inPlace = [&](const Path& path) {
            return moved(path, hand.x, hand.y, {.scale = hand.scale, .degrees = hand.degrees});
        };
        // The edge is wider than the glove and lies beneath it, which leaves a dark rim. It is
        // widened before it is moved, so the rim scales with the hand.
        addInFront(inPlace(widened(shape, 3)), gloveEdge);
        return add(inPlace(shape), glove, {.thickness = 1, .bevel = 5, .bevelHeight = 5});
    }

    // Doesn't change the layers. The size sets only the number of pixels, while the coordinates
    // stay the same.
    QImage render(int size = smallSize) const { return renderIcon(layers, {.size = size}); }

    // Some functions use the layers directly: `makeLaugh` tilts them, `makeCool` appends finished
    // ones, and `makeSurprise` copies those of a hand.
    std::vector<Layer> layers;
};

Path eyebrow(QPointF from, QPointF to) { return line(from, to, 4.2f); }
// Return closed eyes: raised in the middle if the face laughs, and lowered if it sleeps.
Path laughingEye(float x, float y, float radius = 8) {
    // The arc runs from 25 to 155 degrees, evenly to both sides of 90, the top of the circle. `y`
    // is the middle of the circle, not of the line: for y = 50 and radius 8, the line is highest
    // at 42.
    return arc(x, y, radius, {.startAngle = 25, .sweepAngle = 130}, 4.4f);
}
Path sleepingEye(float x, float y, float radius = 8) {
    // Runs from 205 to 335 degrees, evenly to both sides of 270, so the lowest point is at `y`
    // plus the radius.
    return arc(x, y, radius, {.startAngle = 205, .sweepAngle = 130}, 4.4f);
}

// --- Free emojis

QImage makeHappy() {
    Face face;
    face.addLinePair(laughingEye(33, 50)).addBlush().addLaugh({.y = 58, .halfWidth = 23, .height = 25});
    return face.render();
}

QImage makeTongue() {
    Face face;
    const Path winkingEye = polyline({{60, 37}, {74, 43}, {60, 49}}, 4.4f);
    const Path smile = arc(50, 48, 23, {.startAngle = 205, .sweepAngle = 130}, 4.6f);
    face.addEye(34, 43, 6).addLines(winkingEye).addBlush({.y = 58}).addLines(smile);

    // The tongue and its groove are drawn upright, with the root of the tongue at the origin.
    // Moving both with the same function keeps the groove in the middle of the tilted tongue.
    auto inPlace = [](const Path& path) { return moved(path, 56, 67, {.degrees = -12}); };
    const Path tongue = inPlace(roundedRect(-10, 0, 20, 27, 10));
    const Path groove = inPlace(line({0, 4}, {0, 15}, 2));
    // The wider black shape comes first and remains visible as an outline. Both layers come after
    // the smile, and hide its line where the tongue hangs out.
    face.add(widened(tongue, 3), black).add(tongue, tongueRed, {.bevel = 5, .bevelHeight = 4});
    face.addLines(groove, {.colour = colour(0xb82a3a), .gloss = 0.4f});
    return face.render();
}

QImage makeKiss() {
    Face face;
    // Both lips are right halves of circles. The upper one ends at 63 + 5.5 = 68.5, where the
    // lower one begins at 74 - 5.5, so that they join. Change the radius and the distance
    // together.
    const Path upperLip = arc(47, 63, 5.5f, {.startAngle = 90, .sweepAngle = -180}, 4);
    const Path lowerLip = arc(47, 74, 5.5f, {.startAngle = 90, .sweepAngle = -180}, 4);
    face.addLinePair(sleepingEye(33, 42)).addBlush({.y = 58}).addLines(joined({upperLip, lowerLip}));
    const Path flyingHeart = moved(heart(), 60, 56, {.scale = 0.42f, .degrees = 12});
    face.addInFront(flyingHeart, enamel(0xe8263a, highGloss), {.dome = 9});
    return face.render();
}

QImage makeParty() {
    const Material red = enamel(0xf0453a), yellow = enamel(0xffd23c);
    Face face({.x = 50, .y = 58, .radius = 40});
    face.addLinePair(laughingEye(35, 55, 7)).addBlush({.y = 67});

    // Hat with two stripes and a pompom
    const QPointF left(38, 24), right(86, 42), tip(74, 7);
    face.addInFront(widened(polygon({left, tip, right}), 4), enamel(0x3f7cf0), {.dome = 8});
    for (float height : {0.28f, 0.68f}) { // 0 is the brim, and 1 is the tip
        // Finds the points at this height on both sides of the hat, so the stripe is parallel to
        // the brim and gets shorter towards the tip. At 0.28, it goes from (48.1, 19.2) to (82.6,
        // 32.2).
        const QPointF from = left * (1 - height) + tip * height, to = right * (1 - height) + tip * height;
        face.add(line(from, to, 5), yellow);
    }
    face.add(circle(float(tip.x()), float(tip.y()) + 2, 6.5f), red, {.dome = 6});

    // Party blower, rolled out to the left
    const Path tube = line({50, 77}, {20, 84}, 10), roll = circle(17, 83, 9);
    const Path stripes = joined({line({42, 74.5f}, {44, 83}, 4), line({31, 77}, {33, 86}, 4)});
    const Path mouth = circle(53, 76, 5.5f);
    face.addInFront(joined({tube, roll}), red, {.bevel = 4, .bevelHeight = 4});
    // The mouth comes last because it has to cover the right end of the tube.
    face.add(stripes, yellow).add(ring(17, 83, 4, 2.4f), yellow).add(mouth, black, {.dome = 2});

    struct Confetti {
        float x, y;
        uint32_t rgb;
    };
    // The angle depends on x, so that each piece is turned differently: 70 degrees for x = 10, and
    // 168 for x = 24. The middles of all pieces are outside the head.
    for (auto [x, y, rgb] :
         {Confetti{10, 26, 0x35c07c}, {24, 10, 0xf0453a}, {94, 62, 0xb56cf0}, {6, 58, 0x3f7cf0}})
        face.add(moved(roundedRect(-4, -2.5f, 8, 5, 1), x, y, {.degrees = x * 7}), enamel(rgb),
                 {.thickness = 1});
    return face.render();
}

QImage makeThink() {
    Face face({.x = 52, .y = 48});
    face.addEye(38, 40, 5.6f).addEye(69, 38, 5.6f);
    const Path leftBrow = eyebrow({29, 27}, {45, 29});
    // The top of this arc is at y = 20, well above the left eyebrow, which lies between 27 and 29.
    const Path raisedBrow = arc(69, 30, 10, {.startAngle = 40, .sweepAngle = 100}, 4.2f);
    const Path mouth = line({42, 66}, {62, 61}, 4.6f);
    face.addLines(joined({leftBrow, raisedBrow, mouth}));

    const Path thumb = line({20, 84}, {24, 60}, 11);
    const Path fistAndIndexFinger = joined({roundedRect(10, 73, 40, 27, 13), line({22, 80}, {49, 74}, 11)});
    // Each part gets its own edge. The edge of the fist therefore separates it from the thumb
    // behind it. If both were joined first, as in `addHand`, this line would be missing.
    for (const Path& part : {thumb, fistAndIndexFinger}) {
        face.addInFront(widened(part, 3), gloveEdge);
        face.add(part, glove, {.thickness = 1, .bevel = 5, .bevelHeight = 5});
    }
    return face.render();
}

QImage makeSleepy() {
    Face face({.x = 48, .y = 58, .radius = 40});
    const Path mouth = ellipse(50, 76, 6, 7.5f);
    face.addLinePair(sleepingEye(33, 56, 7)).addBlush({.y = 68}).add(mouth, black);

    const Path nightcap = smoothShape(
        {{10, 42}, {22, 18}, {50, 6}, {76, 14}, {96, 38}, {96, 58}, {84, 42}, {82, 44}, {48, 30}, {14, 48}});
    const Path brim = polyline({{12, 47}, {30, 33}, {50, 29}, {70, 33}, {85, 46}}, 10);
    const Path pompom = circle(94, 61, 8);
    face.addInFront(nightcap, enamel(0x3f6fe0), {.dome = 10})
        .addInFront(brim, white, {.thickness = 5, .bevel = 5, .bevelHeight = 5})
        .addInFront(pompom, white, {.dome = 7});

    // The letter is centred on the origin, so it is scaled and rotated about its own middle. The
    // width of its lines shrinks, too: 5.4 becomes 3.9 at the scale 0.72.
    const Path letterZ = polyline({{-8, -8}, {8, -8}, {-8, 8}, {8, 8}}, 5.4f);
    face.addLines(moved(letterZ, 13, 21, {.scale = 0.72f, .degrees = -8}), metal(0xffe9a8));
    face.addLines(moved(letterZ, 3, 6, {.scale = 0.5f, .degrees = -8}), metal(0xffe9a8));
    return face.render();
}

QImage makePhew() {
    Face face;
    face.addEyes({.y = 42}).addLinePair(eyebrow({25, 30}, {40, 25}));
    const Path teeth = roundedRect(26, 58, 48, 19, 9);
    // The lines split the teeth into two rows of four. The upright lines are 12 units apart, a
    // quarter of the width of 48, and the level one is halfway down.
    const Path gapsBetweenTeeth = joined({line({27, 67.5f}, {73, 67.5f}, 2), line({38, 59}, {38, 76}, 2),
                                          line({50, 59}, {50, 76}, 2), line({62, 59}, {62, 76}, 2)});
    face.add(widened(teeth, 5), black).add(teeth, white).add(gapsBetweenTeeth, black);
    return face.addDrop({.x = 86, .y = 34, .scale = 1.5f}).render();
}

QImage makePlease() {
    Face face;
    face.addLinePair(eyebrow({20, 32}, {37, 25}));
    // The eyes aren't mirrored, so the large highlight is at the upper left in both, and the small
    // one at the lower right.
    for (float x : {32.f, 68.f}) { // large eyes with a brown reflection and two highlights
        face.add(circle(x, 51, 13.5f), black, {.dome = 4});
        face.add(ellipse(x, 59, 9.5f, 4.5f), {.colour = colour(0x9a5a30), .gloss = 0.5f, .glow = 0.15f});
        face.add(joined({circle(x - 4, 45.5f, 4.8f), circle(x + 5, 55, 2.4f)}), white);
    }
    const Path sadMouth = arc(50, 86, 9, {.startAngle = 35, .sweepAngle = 110}, 4.4f);
    return face.addBlush({.y = 69}).addLines(sadMouth).render();
}

QImage makeDizzy() {
    Face face({.x = 50, .y = 58, .radius = 40});
    Path spiral(QPointF(0, 0));
    // The spiral makes about 2.2 turns and ends at the radius 10. Its windings are 4.6 units
    // apart, so lines with a width of 3.2 leave a gap of 1.4 between them. Wider lines or a slower
    // growth of the radius would close it.
    for (int i = 1; i <= 40; ++i) {
        const double angle = i * 0.34, radius = i * 0.25;
        spiral.lineTo(radius * std::cos(angle), radius * std::sin(angle));
    }
    const Path eye = stroked(spiral, 3.2f);
    face.addLines(joined({moved(eye, 33, 52), moved(eye, 68, 52, {.degrees = 90})}));

    Path wavyMouth(QPointF(33, 78));
    wavyMouth.cubicTo(39, 70, 42, 70, 47, 77);
    // The control points before and after (47, 77) lie on one straight line through it, so the
    // curve continues without a kink.
    wavyMouth.cubicTo(52, 84, 55, 84, 60, 77);
    wavyMouth.cubicTo(62, 73, 65, 72, 68, 74);
    face.addLines(stroked(wavyMouth, 4.6f));

    for (const Path& starAboveHead : {moved(star(5, 8, 4), 15, 20, {.degrees = -14}),
                                      moved(star(5, 8, 4), 50, 9, {.scale = 1.2f, .degrees = 4}),
                                      moved(star(5, 8, 4), 85, 20, {.degrees = 18})})
        face.addInFront(widened(starAboveHead, 3), metal(0xffe27a), {.dome = 4});
    return face.render();
}

QImage makeDevil() {
    Face face({.x = 50, .y = 57, .radius = 41, .skin = 0x9a55e0});
    // The lower end of the horn lies inside the head, so no gap shows between them.
    const Path horn = smoothShape({{14, 34}, {6, 18}, {8, 2}, {18, 14}, {32, 22}, {26, 30}});
    face.addInFront(horn.united(mirrored(horn)), enamel(0xe8394a), {.dome = 7});

    // The pupil is 2 units to the right of the eye's middle, towards the nose. Its mirror image
    // makes both eyes look inwards.
    const Path eye = circle(34, 52, 7.5f), pupil = ellipse(36, 53, 3.2f, 5);
    const Path angryBrow = line({21, 38}, {43, 47}, 5.5f);
    face.addPair(eye, {.colour = colour(0xffe66a), .gloss = 0.6f, .glow = 0.4f}).addPair(pupil, black);
    face.addLinePair(angryBrow);

    Path grin(QPointF(26, 68));
    grin.quadTo(50, 79, 74, 65);
    grin.quadTo(68, 90, 47, 88);
    grin.quadTo(32, 84, 26, 68);
    // Only the part of the grin above y = 76.5 is white. Below it, the black layer remains visible
    // as the open mouth.
    const Path teeth = grin.intersected(rect(20, 60, 60, 16.5f));
    face.add(widened(grin, 3.5f), black).add(teeth, white);
    return face.render();
}

QImage makeHello() {
    Face face({.x = 43, .y = 49, .radius = 41});
    // The head is moved to the left to make room for the hand. `addBlush` has a fixed x, so the
    // cheeks are placed here, at nearly equal distances from x = 43.
    const Path leftCheek = ellipse(15, 57, 6, 4), rightCheek = ellipse(72, 57, 6, 4);
    const Path smile = arc(44, 52, 17, {.startAngle = 200, .sweepAngle = 140}, 4.8f);
    face.addEye(30, 42, 5.4f).addEye(58, 42, 5.4f).add(leftCheek, rosy).add(rightCheek, rosy).addLines(smile);
    face.addHand({.x = 76, .y = 77, .scale = 0.86f, .degrees = 14});
    return face.render();
}

QImage makeKing() {
    Face face({.x = 50, .y = 60, .radius = 39});
    for (float x : {34.f, 66.f}) {
        // Both pupils are shifted to the right, so the king looks sideways. Mirrored eyes would
        // squint. The eyelid ends at 57.5 and hides the upper part of the eye and the top of the
        // pupil, so it must be added after them.
        const Path pupil = circle(x + 2.5f, 59.5f, 4), eyelid = roundedRect(x - 9, 48.5f, 18, 9, 2);
        face.add(circle(x, 58, 7.2f), white, {.dome = 2}).add(pupil, black);
        face.add(eyelid, {.colour = colour(0xe29a1c), .gloss = 0.5f, .glow = 0.2f}, {.thickness = 0.6f});
    }
    Path smirk(QPointF(34, 78));
    smirk.cubicTo(46, 84, 60, 82, 68, 71);
    face.addLines(stroked(smirk, 4.8f));

    const Path crown = polygon({{19, 38}, {12, 11}, {32, 22}, {50, 4}, {68, 22}, {88, 11}, {81, 38}});
    const Path band = roundedRect(15, 32, 70, 11, 5), jewel = ellipse(50, 23, 5, 6.5f);
    face.addInFront(widened(crown, 4), metal(0xffd050), {.dome = 8});
    // Gets a greater thickness than the crown, whose lower edge it covers.
    face.addInFront(band, enamel(0xc81e36), {.thickness = 6, .bevel = 4, .bevelHeight = 3});
    for (const Path& ball : {circle(12, 10, 5), circle(50, 4, 5), circle(88, 10, 5)}) // on the three points
        face.add(ball, metal(0xfff0c0), {.dome = 5});
    face.add(jewel, enamel(0xe02a3a, jewelGloss), {.dome = 4});
    return face.render();
}

// --- Paid emojis

QImage makeLaugh() {
    Face face;
    const Path squeezedEye = polyline({{24, 34}, {42, 43}, {24, 51}}, 5);
    face.addLinePair(squeezedEye).addBlush({.y = 66}).addLaugh({.y = 57, .halfWidth = 27, .height = 31});
    // Tilts the head. The tears are added afterwards, so that they stay upright.
    const QTransform tilt = QTransform().translate(50, 52).rotate(-14).translate(-50, -52);
    for (Layer& layer : face.layers) layer.path = tilt.map(layer.path);
    return face.addDrop({.x = 8, .y = 52, .scale = 1.55f})
        .addDrop({.x = 92, .y = 30, .scale = 1.55f})
        .render(largeSize);
}

QImage makeLove() {
    Face face;
    const Path heartEye = moved(heart(), 11, 26, {.scale = 0.37f, .degrees = -10});
    // The hearts are in front of the face, while the cheeks and the mouth follow its surface.
    face.addInFront(heartEye.united(mirrored(heartEye)), enamel(0xf0243c, jewelGloss),
                    {.thickness = 2, .dome = 7});
    face.addBlush({.y = 68}).addLaugh({.y = 63, .halfWidth = 21, .height = 23});
    return face.render(largeSize);
}

QImage makeAngry() {
    Face face({.skin = 0xf0482a});
    const Path eye = circle(33, 49, 8), pupil = circle(36, 51, 4.2f), brow = line({18, 31}, {44, 44}, 7);
    face.addPair(eye, white, {.dome = 3}).addPair(pupil, black).addLinePair(brow);

    const Path teeth = smoothShape({{28, 78}, {32, 68}, {50, 64}, {68, 68}, {72, 78}, {50, 76}});
    // The lines reach beyond the white at both ends, and run into the black outline. The middle
    // one goes from 62 to 79, but the teeth only from about 64 to 76.
    const Path gapsBetweenTeeth =
        joined({line({39, 64}, {38, 80}, 2), line({50, 62}, {50, 79}, 2), line({61, 64}, {62, 80}, 2)});
    face.add(widened(teeth, 5), black).add(teeth, white).add(gapsBetweenTeeth, black);
    return face.render(largeSize);
}

QImage makeCry() {
    Face face;
    face.addLinePair(eyebrow({19, 37}, {39, 27})).addLinePair(sleepingEye(32, 42, 9));

    const Path tears = joined({roundedRect(23, 50, 18, 46, 8), ellipse(31, 94, 14, 8)});
    const Path shine = joined({line({28, 58}, {28, 80}, 2.4f), line({35, 66}, {35, 86}, 2)});
    face.addInFront(tears.united(mirrored(tears)), water, {.bevel = 4, .bevelHeight = 4});
    // Has to come after the tears, as it lies on top of them.
    face.addPair(shine, {.colour = colour(0xd8f2ff), .gloss = 0.8f, .glow = 0.35f});

    const Path mouth = joined({circle(50, 70, 9), roundedRect(41, 70, 18, 14, 6)});
    const Path tongue = mouth.intersected(ellipse(50, 85, 8, 7));
    face.add(widened(mouth, 3), black).add(tongue, tongueRed);
    return face.render(largeSize);
}

// Returns layers instead of an image, because the glasses are needed both on the face and as a
// separate picture.
std::vector<Layer> sunglasses() {
    const Path leftLens = smoothShape({{10, 36}, {28, 33}, {46, 36}, {45, 50}, {35, 59}, {20, 57}, {11, 47}});
    const Path lenses = leftLens.united(mirrored(leftLens));
    const Path bridge = roundedRect(40, 35, 20, 7, 3);
    const Path frame = widened(lenses, 5).united(bridge);
    // Each lens has a wide and a narrow diagonal reflection.
    const Path reflections =
        lenses.intersected(joined({line({22, 62}, {36, 28}, 5), line({31, 62}, {43, 32}, 2.4f),
                                   line({67, 62}, {81, 28}, 5), line({76, 62}, {88, 32}, 2.4f)}));
    // The frame also covers the area under the lenses, so the lenses must come after it. Their
    // negative thickness sets them into the frame. The reflections have been cut to the lenses,
    // and come last.
    return {{frame, {.thickness = 2, .bevel = 3, .bevelHeight = 3}, metal(0xffd05a)},
            {lenses, {.thickness = -1, .dome = 3}, {.colour = colour(0x10131f), .gloss = 0.95f}},
            {reflections, {}, {.colour = colour(0x7fa8e8), .gloss = 0.8f, .glow = 0.25f}}};
}

// `makeCool` and `makeCoolFace` share this mouth, so it is at the same place in both pictures.
Path coolSmirk() {
    Path smirk(QPointF(32, 72));
    smirk.cubicTo(46, 82, 62, 80, 71, 66);
    return stroked(smirk, 5);
}

QImage makeCool() {
    Face face;
    face.addLines(coolSmirk());
    // Appends the layers as they are. `addInFront` would change their thickness.
    for (const Layer& layer : sunglasses()) face.layers.push_back(layer);
    return face.render(largeSize);
}

QImage makeSurprise() {
    Face face;
    const Path raisedBrow = arc(32, 32, 11, {.startAngle = 40, .sweepAngle = 100}, 4.4f);
    const Path eye = circle(32, 45, 11), pupil = circle(32, 45, 4.4f);
    face.addLinePair(raisedBrow).addPair(eye, white, {.thickness = 0.5f, .dome = 4}).addPair(pupil, black);

    const Path mouth = ellipse(50, 75, 11, 15), tongue = mouth.intersected(ellipse(50, 89, 9, 8));
    face.add(widened(mouth, 3), black).add(tongue, tongueRed);

    // Remembers where the layers of the hand will begin, so that no other part is mirrored below.
    const size_t firstLayerOfHand = face.layers.size();
    face.addHand({.x = 20, .y = 79, .scale = 0.66f, .degrees = 12});
    // This has to be a copy: `add` appends to `face.layers`, which can move its elements while the
    // loop still reads them.
    const std::vector<Layer> leftHand(face.layers.begin() + firstLayerOfHand, face.layers.end());
    for (const Layer& layer : leftHand) // the right hand
        face.add(mirrored(layer.path), layer.material, layer.profile);
    return face.render(largeSize);
}

// --- Separate parts of the animated emojis

// Draws the cool face without its sunglasses, which move separately.
QImage makeCoolFace() {
    Face face;
    face.addLines(coolSmirk()).addEyes({.y = 46}).addLinePair(eyebrow({26, 32}, {42, 32}));
    return face.render(largeSize);
}

QImage makePuff() {
    // The rectangle fills the gaps under the circles, and gives the cloud a flat bottom at y = 80.
    const Path cloud =
        joined({circle(30, 58, 20), circle(54, 42, 24), circle(74, 62, 18), roundedRect(20, 56, 66, 24, 12)});
    return renderIcon({{cloud,
                        {.dome = 14, .bevel = 8, .bevelHeight = 6},
                        {.colour = colour(0xf2f4fa), .gloss = 0.4f, .glow = 0.3f}}},
                      {.size = 160});
}

QImage makeTear() {
    const Path tear = joined({circle(50, 64, 26), polygon({{25.5f, 55}, {50, 2}, {74.5f, 55}})});
    return renderIcon({{tear, {.dome = 18}, water}}, {.size = 128});
}

} // namespace

// Contains functions instead of images, so listing the pictures doesn't draw them. The cool face
// and the glasses have the same size and coordinates, so the glasses fit when one picture is laid
// over the other.
Pictures emojiPictures() {
    return {{"emoji/happy.png", makeHappy},
            {"emoji/hello.png", makeHello},
            {"emoji/tongue.png", makeTongue},
            {"emoji/kiss.png", makeKiss},
            {"emoji/party.png", makeParty},
            {"emoji/king.png", makeKing},
            {"emoji/think.png", makeThink},
            {"emoji/sleepy.png", makeSleepy},
            {"emoji/phew.png", makePhew},
            {"emoji/please.png", makePlease},
            {"emoji/dizzy.png", makeDizzy},
            {"emoji/devil.png", makeDevil},
            {"emoji/laugh.png", makeLaugh},
            {"emoji/love.png", makeLove},
            {"emoji/angry.png", makeAngry},
            {"emoji/cry.png", makeCry},
            {"emoji/cool.png", makeCool},
            {"emoji/surprise.png", makeSurprise},
            {"emoji/parts/cool-face.png", makeCoolFace},
            {"emoji/parts/glasses.png", [] { return renderIcon(sunglasses(), {.size = largeSize}); }},
            {"emoji/parts/puff.png", makePuff},
            {"emoji/parts/tear.png", makeTear}};
}

// Draws icons: ivory signs for buttons, and small objects in their own colours. All are drawn in a square of
// 100 x 100. Its top left corner is the origin, and y points down.
#include "Art.h"
#include "IconRenderer.h"

namespace {

// --- Outlines of the signs

Path bolt() { return polygon({{60, 4}, {18, 56}, {44, 56}, {36, 96}, {82, 40}, {55, 40}}); }

// Both curves end exactly where they start, so neither needs a closing line. Keep the first and
// last points equal when changing the shape. The inner flame is cut out and leaves a hole.
Path flame() {
    Path outerFlame(QPointF(51, 3));
    outerFlame.cubicTo(57, 24, 84, 38, 84, 64);
    outerFlame.cubicTo(84, 84, 69, 97, 50, 97);
    outerFlame.cubicTo(31, 97, 16, 84, 16, 64);
    outerFlame.cubicTo(16, 50, 26, 42, 30, 28);
    outerFlame.cubicTo(36, 34, 39, 39, 41, 46);
    outerFlame.cubicTo(48, 35, 52, 20, 51, 3);
    Path innerFlame(QPointF(49, 50));
    innerFlame.cubicTo(56, 60, 66, 65, 66, 76);
    innerFlame.cubicTo(66, 85, 59, 90, 50, 90);
    innerFlame.cubicTo(41, 90, 34, 85, 34, 76);
    innerFlame.cubicTo(34, 66, 45, 62, 49, 50);
    return outerFlame.subtracted(innerFlame);
}

// A star with five points that stands upright reaches 40 above its middle but only about 32 below
// it. With the middle at y = 54 instead of 50, the space above and below is nearly equal.
Path roundedStar() { return widened(moved(star(5, 40, 19), 50, 54), 9); }

// The shape stays in the left half of the square, because the signs "sound" and "sound-off" add
// waves or a cross on the right.
Path speaker() { return widened(polygon({{10, 38}, {26, 38}, {48, 18}, {48, 82}, {26, 62}, {10, 62}}), 5); }

Path musicNotes() {
    const Path leftHead = ellipse(28, 76, 15, 11, {.degrees = -18});
    const Path rightHead = ellipse(72, 66, 15, 11, {.degrees = -18});
    // One line forms both stems. Its middle part runs along the beam, which covers it, and its
    // ends lie inside the heads of the notes.
    const Path stems = polyline({{40, 74}, {40, 24}, {84, 14}, {84, 64}}, 7);
    const Path beam = polygon({{37, 22}, {87, 11}, {87, 28}, {37, 39}});
    return joined({leftHead, rightHead, stems, beam});
}

// Returns a sign with a diagonal line through it. A gap separates the line from the sign.
Path crossedOut(const Path& sign) {
    const QPointF from(14, 14), to(86, 86);
    // The wide strip has to be cut out before the thin line is added, or it would remove the line
    // too. Widths of 20 and 9 leave a gap of 5.5 on each side.
    return sign.subtracted(line(from, to, 20)).united(line(from, to, 9));
}

// Returns the head and shoulders of a person, with the middle at the origin.
Path person() {
    // The last curve returns to the first point and closes the shoulders with a slightly rounded
    // lower edge. The origin in the middle lets callers scale a person without shifting it.
    Path shoulders;
    shoulders.moveTo(-30, 42);
    shoulders.cubicTo(-30, 14, -16, 6, 0, 6);
    shoulders.cubicTo(16, 6, 30, 14, 30, 42);
    shoulders.quadTo(0, 52, -30, 42);
    return joined({circle(0, -20, 19), shoulders});
}

Path friends() {
    const Path front = moved(person(), 64, 48, {.scale = 0.88f});
    // A larger copy of the person in front is cut out of the one behind. The difference between
    // the scales 1.02 and 0.88 becomes the visible gap, so both scales have to change together.
    const Path gapBetweenThem = moved(person(), 64, 46, {.scale = 1.02f});
    return joined({moved(person(), 30, 52, {.scale = 0.72f}).subtracted(gapBetweenThem), front});
}

// At a scale of 0.5, a person reaches from 19.5 above its origin to 23.5 below it. The upper row
// therefore ends at 50.5 and the lower one starts at 58.5, so the rows don't touch.
Path team() {
    return joined({moved(person(), 28, 27, {.scale = 0.50f}), moved(person(), 72, 27, {.scale = 0.50f}),
                   moved(person(), 28, 78, {.scale = 0.50f}), moved(person(), 72, 78, {.scale = 0.50f})});
}

Path addFriend() {
    // The person is moved to the left to make room for the plus, whose two lines cross at (82,
    // 46).
    return joined({moved(person(), 38, 48, {.scale = 0.9f}), line({82, 30}, {82, 62}, 10),
                   line({66, 46}, {98, 46}, 10)});
}

Path speechBubble() {
    // The tail starts at y = 62, inside the bubble that ends at 72, so that both merge into one
    // shape. The dots are cut out afterwards.
    const Path bubble = joined({roundedRect(8, 14, 84, 58, 22), polygon({{26, 62}, {24, 92}, {54, 66}})});
    return bubble.subtracted(circle(30, 43, 6)).subtracted(circle(50, 43, 6)).subtracted(circle(70, 43, 6));
}

Path gear() {
    // The tooth is turned around the origin, so the copies have to be made before they are moved
    // to the middle. A tooth reaches from 19 to 45 units from the middle, and the disc with the
    // radius 32 hides its inner end.
    const Path teeth = moved(rotatedCopies(roundedRect(-9, -45, 18, 26, 5), 8), 50, 50);
    return joined({teeth, circle(50, 50, 32)}).subtracted(circle(50, 50, 14));
}

Path trophy() {
    Path cup(QPointF(26, 12));
    cup.lineTo(74, 12);
    cup.cubicTo(74, 44, 66, 60, 50, 62);
    cup.cubicTo(34, 60, 26, 44, 26, 12);
    const Path stem = roundedRect(45, 58, 10, 20, 2), foot = roundedRect(30, 76, 40, 12, 4);
    // The sweeps are centred on opposite directions: 70 + 110 = 180 for the left handle and -110 +
    // 110 = 0 for the right one. Together with the middles at 24 and 76, this makes the handles
    // mirror images.
    const Path leftHandle = arc(24, 30, 13, {.startAngle = 70, .sweepAngle = 220}, 7);
    const Path rightHandle = arc(76, 30, 13, {.startAngle = -110, .sweepAngle = 220}, 7);
    return joined({cup, stem, foot, leftHandle, rightHandle});
}

Path gift() {
    const Path lid = roundedRect(12, 32, 76, 18, 4), box = roundedRect(18, 54, 64, 36, 5);
    // The ribbon is cut out instead of drawn, because a sign is a single layer and only gaps can
    // separate its parts. It is longer than the lid and the box together, so it splits both
    // completely.
    const Path ribbon = rect(45, 30, 10, 62);
    const Path leftLoop = ring(38, 21, 10, 7), rightLoop = ring(62, 21, 10, 7);
    return joined({joined({lid, box}).subtracted(ribbon), leftLoop, rightLoop});
}

Path chest() {
    // Cutting off everything below y = 44 keeps the round corners at the top of the lid and gives
    // it a straight lower edge. It also leaves a gap of 6 above the box, which starts at 50.
    const Path lid = roundedRect(10, 16, 80, 44, 20).subtracted(rect(0, 44, 100, 30));
    const Path box = roundedRect(10, 50, 80, 36, 6);
    const Path gapRoundLock = roundedRect(38, 38, 24, 30, 6), lock = roundedRect(44, 44, 12, 18, 4);
    // The order matters: the hole is cut first, and then the smaller lock is put into it. A gap of
    // 6 units remains around the lock.
    return joined({lid, box}).subtracted(gapRoundLock).united(lock);
}

// `makePowerAim` uses this shape too, so a change here also changes the icon of that booster.
Path target() {
    const Path crosshairs = joined({roundedRect(46, 2, 8, 24, 3), roundedRect(46, 74, 8, 24, 3),
                                    roundedRect(2, 46, 24, 8, 3), roundedRect(74, 46, 24, 8, 3)});
    return joined({ring(50, 50, 32, 8), crosshairs, circle(50, 50, 10)});
}

Path robot() {
    const Path head = roundedRect(18, 30, 64, 50, 16);
    const Path antenna = roundedRect(46, 12, 8, 20, 2), antennaTip = circle(50, 12, 8);
    const Path leftEar = roundedRect(6, 46, 9, 20, 4), rightEar = roundedRect(85, 46, 9, 20, 4);
    const Path leftEye = circle(37, 51, 8), rightEye = circle(63, 51, 8);
    const Path mouth = roundedRect(36, 66, 28, 6, 3);
    // The parts are joined before the face is cut out, so that no part can fill the holes again.
    return joined({head, antenna, antennaTip, leftEar, rightEar})
        .subtracted(leftEye)
        .subtracted(rightEye)
        .subtracted(mouth);
}

Path calendar() {
    // The opening in the frame has to be cut before the days are added, because they lie inside
    // it.
    const Path frame = roundedRect(12, 18, 76, 70, 12).subtracted(roundedRect(21, 42, 58, 37, 5));
    const Path leftClip = roundedRect(28, 8, 9, 20, 4), rightClip = roundedRect(63, 8, 9, 20, 4);
    const Path days = joined(
        {circle(36, 54, 5), circle(50, 54, 5), circle(64, 54, 5), circle(36, 68, 5), circle(50, 68, 5)});
    return joined({frame, leftClip, rightClip, days});
}

Path home() {
    const Path house = polygon({{50, 14}, {90, 50}, {80, 50}, {80, 86}, {20, 86}, {20, 50}, {10, 50}});
    const Path door = roundedRect(41, 58, 18, 34, 5);
    // The house is widened first, so that the door keeps its size. The door reaches down to 92,
    // below the wall at 86, and therefore opens at the bottom instead of being a closed hole.
    return widened(house, 5).subtracted(door);
}

Path shoppingBag() {
    const Path bag = roundedRect(14, 36, 72, 54, 12), handle = arc(50, 36, 18, {.sweepAngle = 180}, 8);
    return joined({bag, handle}).subtracted(circle(33, 50, 4)).subtracted(circle(67, 50, 4));
}

Path replay() {
    // The arc leaves out 70 degrees, and the arrowhead covers its end at the top. The arrowhead is
    // centred on y = 20, which is the highest point of the arc: 52 - 32.
    const Path arrowhead = polygon({{50, 2}, {80, 20}, {50, 38}});
    return joined({arc(50, 52, 32, {.startAngle = 80, .sweepAngle = 290}, 10), arrowhead});
}

// Returns the handset of a telephone.
Path handset() {
    const Path grip = arc(0, -14, 33, {.startAngle = 205, .sweepAngle = 130}, 15);
    const Path earpiece = roundedRect(-44, -27, 23, 25, 8), mouthpiece = roundedRect(21, -27, 23, 25, 8);
    // The handset is drawn level around the origin, where its two ends are easy to keep
    // symmetrical. Only the finished shape is tilted and moved into the square.
    return moved(joined({grip, earpiece, mouthpiece}), 47, 53, {.scale = 1.05f, .degrees = 45});
}

Path microphone() {
    const Path head = roundedRect(36, 8, 28, 50, 14);
    const Path holder = arc(50, 44, 27, {.startAngle = 180, .sweepAngle = 180}, 8);
    const Path stand = roundedRect(46, 70, 8, 16, 2), foot = roundedRect(32, 84, 36, 8, 4);
    return joined({head, holder, stand, foot});
}

Path globe() {
    // One narrow ellipse gives two meridians. Its height equals the radius of the globe, 38, so
    // that they meet the ring at the poles.
    const Path meridians = stroked(ellipse(50, 50, 17, 38), 7);
    const Path equator = roundedRect(12, 46, 76, 7, 2);
    const Path northernParallel = roundedRect(19, 28, 62, 6, 2);
    const Path southernParallel = roundedRect(19, 66, 62, 6, 2);
    return joined({ring(50, 50, 38, 8), meridians, equator, northernParallel, southernParallel});
}

Path padlock() {
    const Path body = roundedRect(20, 44, 60, 46, 10), shackle = arc(50, 42, 18, {.sweepAngle = 180}, 9);
    const Path shackleEnds = joined({roundedRect(32, 40, 8.5f, 10, 1), roundedRect(59.5f, 40, 8.5f, 10, 1)});
    // The circle and the slot overlap and are joined first, so that a single hole is cut out of
    // the body.
    const Path keyhole = joined({circle(50, 62, 7), roundedRect(47, 62, 6, 16, 2)});
    return joined({body, shackle, shackleEnds}).subtracted(keyhole);
}

Path pencil() {
    // The parts are separate, with gaps of 4 units: the eraser ends at -32 and the shaft starts at
    // -28, the shaft ends at 22 and the tip starts at 26. The pencil is drawn upright and then
    // tilted.
    const Path eraser = roundedRect(-10, -44, 20, 12, 4), shaft = rect(-10, -28, 20, 50);
    const Path tip = polygon({{-10, 26}, {10, 26}, {0, 46}});
    return moved(joined({eraser, shaft, tip}), 50, 50, {.degrees = 45});
}

Path exitDoor() {
    // The rectangle that is cut out reaches to the right edge of the frame at x = 64. This opens
    // the door on that side, where the arrow leaves.
    const Path frame = roundedRect(14, 10, 50, 80, 8).subtracted(rect(24, 20, 40, 60));
    const Path arrowShaft = line({44, 50}, {86, 50}, 10);
    const Path arrowhead = polyline({{70, 32}, {88, 50}, {70, 68}}, 10);
    return joined({frame, arrowShaft, arrowhead});
}

Path video() {
    const Path playSign = polygon({{40, 34}, {68, 50}, {40, 66}});
    return roundedRect(8, 18, 84, 64, 14).subtracted(playSign);
}

Path clock() {
    const Path hands = polyline({{50, 27}, {50, 52}, {66, 60}}, 8);
    return joined({ring(50, 50, 37, 9), hands});
}

Path magnifier() { return joined({ring(42, 42, 27, 10), line({63, 63}, {86, 86}, 13)}); }

Path smiley() {
    const Path leftEye = ellipse(35, 40, 6, 8), rightEye = ellipse(65, 40, 6, 8);
    const Path mouth = arc(50, 52, 22, {.startAngle = 200, .sweepAngle = 140}, 7);
    return circle(50, 50, 42).subtracted(leftEye).subtracted(rightEye).subtracted(mouth);
}

// Returns three circles that are connected by lines.
Path share() {
    return joined({circle(24, 50, 14), circle(74, 22, 14), circle(74, 78, 14), line({24, 50}, {74, 22}, 7),
                   line({24, 50}, {74, 78}, 7)});
}

Path wheel() {
    // The spokes start 8 units from the middle, under the hub with the radius 13, and run into the
    // ring, so no gaps show at their ends.
    const Path spokes = moved(rotatedCopies(rect(8, -3, 32, 6), 8), 50, 50);
    return joined({ring(50, 50, 38, 8), spokes, circle(50, 50, 13)});
}

Path barChart() {
    return joined(
        {roundedRect(12, 50, 20, 40, 5), roundedRect(40, 16, 20, 74, 5), roundedRect(68, 34, 20, 56, 5)});
}

Path carromBoard() {
    const Path frame = roundedRect(8, 8, 84, 84, 12).subtracted(roundedRect(18, 18, 64, 64, 5));
    // The circles overlap the inner edge of the frame, which is at 18, and so merge with its
    // corners.
    const Path pockets = joined({circle(23, 23, 8), circle(77, 23, 8), circle(23, 77, 8), circle(77, 77, 8)});
    return joined({frame, pockets, circle(50, 50, 13)});
}

Path trashCan() {
    const Path can = roundedRect(22, 30, 56, 60, 9);
    const Path lid = roundedRect(12, 16, 76, 10, 5), handle = roundedRect(38, 8, 24, 12, 4);
    const Path grooves = joined({roundedRect(37, 42, 6, 36, 3), roundedRect(57, 42, 6, 36, 3)});
    return joined({can, lid, handle}).subtracted(grooves);
}

// Returns two sheets of paper. The sheet at the back is only an outline.
Path copies() {
    const Path frontSheet = roundedRect(30, 30, 58, 60, 9);
    // This rectangle begins 4 units to the left of the front sheet and above it, which is the
    // width of the gap. It is only cut out of the sheet at the back; cutting it out of the joined
    // shape would remove the front sheet.
    const Path gapBetweenThem = roundedRect(26, 26, 70, 70, 9);
    const Path backOutline = roundedRect(12, 10, 58, 60, 9).subtracted(roundedRect(21, 19, 40, 42, 3));
    return joined({frontSheet, backOutline.subtracted(gapBetweenThem)});
}

Path envelope() {
    const Path flapEdge = polyline({{12, 28}, {50, 56}, {88, 28}}, 6);
    return roundedRect(8, 20, 84, 60, 10).subtracted(flapEdge);
}

Path paperPlane() {
    const Path fold = line({44, 58}, {74, 28}, 5);
    return polygon({{8, 44}, {92, 8}, {58, 92}, {44, 58}}).subtracted(fold);
}

Path bell() {
    Path body(QPointF(16, 72));
    body.cubicTo(28, 62, 24, 46, 27, 36);
    body.cubicTo(31, 20, 42, 14, 50, 14);
    body.cubicTo(58, 14, 69, 20, 73, 36);
    body.cubicTo(76, 46, 72, 62, 84, 72);
    // Closing the path draws the straight lower edge at y = 72, between the two ends of the curve.
    body.closeSubpath();
    const Path clapper = arc(50, 76, 10, {.startAngle = 190, .sweepAngle = 160}, 8);
    return joined({body, circle(50, 12, 6), clapper});
}

// Returns a weight as used on old scales, with a ring on top.
Path weight() {
    return joined({polygon({{28, 40}, {72, 40}, {90, 88}, {10, 88}}),
                   circle(50, 26, 18).subtracted(circle(50, 26, 8))});
}

// Returns an arrow that bounces off the ground.
Path bounce() {
    const Path arrowShaft = polyline({{12, 22}, {44, 70}, {74, 34}}, 11);
    const Path arrowhead = polygon({{92, 12}, {88, 48}, {60, 26}});
    const Path ground = roundedRect(8, 82, 84, 10, 5);
    return joined({arrowShaft, arrowhead, ground});
}

Path questionMark() {
    // The negative sweep leads from the left over the top to the lower right, because 180 - 225 =
    // -45. The bow ends near (63, 47), where the following line takes over at (62, 48).
    const Path bow = arc(50, 34, 19, {.startAngle = 180, .sweepAngle = -225}, 13);
    return joined({bow, polyline({{62, 48}, {50, 58}, {50, 66}}, 13), circle(50, 86, 8)});
}

// The name becomes part of the file name in `iconPictures`. The outline is stored as a plain
// function, so it is only built when the picture is drawn, and lambdas in the list cannot capture
// anything.
struct Sign {
    const char* name;
    Path (*path)();
};

// The functions returned by `iconPictures` refer to these elements, so the array has to exist as
// long as the program. Names have to be unique, or two signs would share one file name.
const Sign signs[] = {
    {"close",
     [] {
         return joined({line({22, 22}, {78, 78}, 15), line({78, 22}, {22, 78}, 15)});
     }},
    {"back",
     [] {
         return polyline({{62, 18}, {30, 50}, {62, 82}}, 15);
     }},
    {"forward",
     [] {
         return polyline({{38, 18}, {70, 50}, {38, 82}}, 15);
     }},
    {"down",
     [] {
         return polyline({{18, 36}, {50, 68}, {82, 36}}, 15);
     }},
    {"check",
     [] {
         return polyline({{18, 52}, {42, 76}, {84, 26}}, 15);
     }},
    {"plus",
     [] {
         return joined({line({50, 18}, {50, 82}, 16), line({18, 50}, {82, 50}, 16)});
     }},
    {"play",
     [] {
         return widened(polygon({{30, 20}, {78, 50}, {30, 80}}), 12);
     }},
    {"menu",
     [] {
         return joined(
             {line({18, 26}, {82, 26}, 12), line({18, 50}, {82, 50}, 12), line({18, 74}, {82, 74}, 12)});
     }},
    {"info",
     [] {
         return joined({circle(50, 20, 10), roundedRect(41, 38, 18, 48, 6)});
     }},
    {"help", questionMark},
    {"exit", exitDoor},
    {"home", home},
    {"settings", gear},
    {"sound",
     [] {
         return joined({speaker(), arc(48, 50, 18, {.startAngle = -50, .sweepAngle = 100}, 8),
                        arc(48, 50, 34, {.startAngle = -50, .sweepAngle = 100}, 8)});
     }},
    {"sound-off",
     [] {
         return joined({speaker(), line({64, 38}, {88, 62}, 9), line({88, 38}, {64, 62}, 9)});
     }},
    {"music", musicNotes},
    {"music-off", [] { return crossedOut(musicNotes()); }},
    {"chat", speechBubble},
    {"emoji", smiley},
    {"gift", gift},
    {"chest", chest},
    {"trophy", trophy},
    {"star", roundedStar},
    {"person", [] { return moved(person(), 50, 48); }},
    {"friends", friends},
    {"team", team},
    {"add-friend", addFriend},
    {"robot", robot},
    {"target", target},
    {"replay", replay},
    {"shop", shoppingBag},
    {"lock", padlock},
    {"clock", clock},
    {"calendar", calendar},
    {"search", magnifier},
    {"share", share},
    {"globe", globe},
    {"pencil", pencil},
    {"trash", trashCan},
    {"copy", copies},
    {"mail", envelope},
    {"send", paperPlane},
    {"bell", bell},
    {"video", video},
    {"wheel", wheel},
    {"ranking", barChart},
    {"board", carromBoard},
    {"microphone", microphone},
    {"microphone-off", [] { return crossedOut(microphone()); }},
    {"call", handset},
    {"bolt", bolt},
    {"weight", weight},
    {"bounce", bounce},
    {"flame", flame},
    {"heart", heart},
};

// Describes what a sign is made of. Lengths are in pixels.
struct SignStyle {
    // The colour changes from the top to the bottom of the image, not of the sign, so signs of
    // different heights match where they are at the same height.
    uint32_t topColour, bottomColour;
    // A negative height turns the bevel inwards, as in `burntIn`.
    float bevelHeight;
    float reflections;
    DropShadow shadow;
};
const SignStyle ivory{.topColour = 0xfffaf0,
                      .bottomColour = 0xe9d3ac,
                      .bevelHeight = 2.6f,
                      .reflections = 0.7f,
                      .shadow = {.down = 3, .blur = 2, .opacity = 0.62f, .rgb = 0x06091a}};
// For golden buttons: the sign looks burnt in, with light on its lower edge.
const SignStyle burntIn{.topColour = 0x3a1e08,
                        .bottomColour = 0x5c3410,
                        .bevelHeight = -1.5f,
                        .reflections = 0.2f,
                        .shadow = {.down = 2, .blur = 0.8f, .opacity = 0.5f, .rgb = 0xfff2c8}};

// Draws a sign of 128 x 128 pixels as one layer. The same mask shapes the relief and the shadow,
// so both have the same outline.
QImage makeSign(const Path& path, const SignStyle& style) {
    const int size = 128;
    Relief relief(size, size, 4);
    // Here, points are shifted first and then scaled, unlike in `renderIcon`. The square of 100
    // units becomes 112 pixels wide, from about 8 to 120 across and from about 6 to 118 down. The
    // larger margin at the bottom is for the shadow.
    const QTransform toPixels = QTransform::fromScale(1.12, 1.12).translate(7.1, 5.5);
    const FloatImage mask = relief.mask(toPixels.map(path));
    const Vec3 top = colour(style.topColour), bottom = colour(style.bottomColour);
    relief.addLayer(mask, {.bevel = 4.5f, .bevelHeight = style.bevelHeight}, [=](float, float y) {
        return Material{.colour = mix(top, bottom, y / size), .gloss = 0.6f, .glow = 0.12f};
    });
    // The relief draws no shadow of its own, because `withShadow` adds the one from the style.
    const QImage sign = relief.render(
        {.shadow = 0, .ambientOcclusion = 0, .reflections = style.reflections, .dithering = false});
    return withShadow(sign, mask.resized(size, size), style.shadow);
}

// --- Objects in their own colours

QImage makeHeart(const Material& material) { return renderIcon({{heart(), {.dome = 22}, material}}); }

struct RimmedColours {
    uint32_t face, rim;
};

QImage makeBolt(const RimmedColours& colours) {
    // The rim is the same outline, only wider. The face lies on top of it and hides all but the
    // border, so the rim follows any change to `bolt`.
    const Path face = bolt(), rim = widened(face, 11);
    return renderIcon({{rim, {.bevel = 4, .bevelHeight = 4}, metal(colours.rim)},
                       {face, {.thickness = 1, .bevel = 7, .bevelHeight = 5}, enamel(colours.face)}});
}

QImage makeStar(const RimmedColours& colours, int size = iconSize) {
    const Path sharpStar = moved(star(5, 36, 17), 50, 54);
    // Both shapes are made from the same sharp star, so the rim has an even width all around. The
    // difference between 20 and 9 decides how much of it is visible.
    const Path rim = widened(sharpStar, 20), face = widened(sharpStar, 9);
    return renderIcon({{rim, {.bevel = 5, .bevelHeight = 5}, metal(colours.rim)},
                       {face, {.thickness = 1, .dome = 14}, metal(colours.face)}},
                      {.size = size});
}

struct CoinColours {
    uint32_t rim, field, beads, figure;
};

/// Draws a coin with a ring of beads round the figure in its middle.
QImage makeCoin(const Path& figure, const CoinColours& colours) {
    const Path rim = circle(50, 50, 46), field = circle(50, 50, 37);
    // The beads are turned around the origin and then moved to the middle of the coin. They reach
    // 33.5 + 1.6 = 35.1 units outwards and so stay on the field, which has the radius 37.
    const Path beads = moved(rotatedCopies(circle(33.5f, 0, 1.6f), 28), 50, 50);
    // The order of the layers builds the coin from the bottom up. The negative thickness sinks the
    // field below the rim, and the beads and the figure then rise from it.
    return renderIcon({{rim, {.bevel = 6, .bevelHeight = 5}, metal(colours.rim)},
                       {field, {.thickness = -3, .bevel = 3, .bevelHeight = 1}, metal(colours.field)},
                       {beads, {.bevel = 1.6f, .bevelHeight = 1.2f}, metal(colours.beads)},
                       {figure, {.bevel = 3, .bevelHeight = 3.4f}, metal(colours.figure)}},
                      {.exposure = 1.05f});
}

QImage makeGoldCoin() {
    const Path crown = polygon({{28, 64}, {24, 36}, {38, 48}, {50, 28}, {62, 48}, {76, 36}, {72, 64}});
    const Path band = roundedRect(28, 67, 44, 6, 2);
    // Only the crown is widened. The band is added afterwards and keeps its height of 6.
    return makeCoin(widened(crown, 3).united(band),
                    {.rim = 0xf4b63c, .field = 0xe39a20, .beads = 0xffd977, .figure = 0xffdf86});
}

/// Draws the coins for tournaments of a partner company. They are silver, because the game's own coins are
/// golden.
QImage makeSilverCoin() {
    const Path sharpStar = moved(star(5, 25, 11), 50, 51);
    return makeCoin(widened(sharpStar, 3),
                    {.rim = 0xc3cfe4, .field = 0x7f93bd, .beads = 0xe6eefb, .figure = 0xf2f6ff});
}

/// Draws a cut gemstone from the side. `Relief` is used directly, because the facets are only painted.
QImage makeGem() {
    // The corners of the outline, and two points inside where facets meet
    const QPointF topLeft(30, 18), topRight(70, 18), left(6, 42), right(94, 42), tip(50, 92);
    const QPointF innerLeft(38, 40), innerRight(62, 40);
    const Path outline = polygon({topLeft, topRight, right, tip, left});

    const float scale = iconSize / 112.0f; // the same scale and margins as in `renderIcon`
    const QTransform toPixels = QTransform().translate(6 * scale, 4 * scale).scale(scale, scale);
    Relief relief(iconSize, iconSize, 4);
    // This layer gives the gem its shape. Its blue also lies beneath the facets and shows wherever
    // their shared edges don't cover it completely.
    relief.addLayer(toPixels.map(outline), {}, enamel(0x2bb7ff));

    struct Facet {
        Path path;
        uint32_t rgb;
    };
    const Facet facets[] = {
        {polygon({topLeft, topRight, innerRight, innerLeft}), 0xbdf2ff},
        {polygon({topLeft, innerLeft, left}), 0x8fe4ff},
        {polygon({topRight, right, innerRight}), 0x35a9f4},
        {polygon({left, innerLeft, tip}), 0x49c4ff},
        {polygon({innerLeft, innerRight, tip}), 0x1f8ae6},
        {polygon({innerRight, right, tip}), 0x0f56b8},
        // Parts of facets that are lighter or darker
        {polygon({topLeft, innerLeft, {46, 18}}), 0xe8fcff},
        {polygon({left, innerLeft, {30, 66}}), 0x9fe9ff},
        {polygon({innerRight, {78, 41}, tip}), 0x1668cc},
    };
    // The facets are painted in the order of the array, so the last three, which overlap earlier
    // ones, stay visible. Putting them first would hide them.
    for (const Facet& facet : facets)
        relief.paint(toPixels.map(facet.path), {.colour = colour(facet.rgb), .gloss = 0.9f, .glow = 0.3f});

    // These are the seven edges inside the outline. They are painted after the facets, which would
    // otherwise cover half of each line.
    const std::pair<QPointF, QPointF> edges[] = {
        {innerLeft, innerRight}, {innerLeft, tip},  {innerRight, tip},  {topLeft, innerLeft},
        {topRight, innerRight},  {left, innerLeft}, {right, innerRight}};
    for (const auto& [from, to] : edges)
        relief.paint(toPixels.map(line(from, to, 1.3f)),
                     {.colour = colour(0xe4fbff), .gloss = 0.9f, .glow = 0.5f});

    const Path sparkle = moved(star(4, 9, 2.2f), 30, 28);
    // Unlike the facets, the sparkle is a layer of its own. It is added last, so that neither the
    // facets nor the bright edges are painted over it.
    relief.addLayer(toPixels.map(sparkle), {}, {.colour = {1, 1, 1}, .gloss = 0.5f, .glow = 0.8f});

    const QImage gem = relief.render({.shadow = 0, .ambientOcclusion = 0, .dithering = false});
    // For an icon of this size, these values equal the shadow in `renderIcon`, where the scale is
    // 1 for 192 pixels. Change both together to keep the icons alike.
    return withShadow(gem, relief.mask(toPixels.map(outline)).resized(iconSize, iconSize),
                      {.right = 2, .down = 6, .blur = 4, .opacity = 0.55f, .rgb = 0x06091a});
}

/// Draws the icon of the "power aim" booster. The icon looks like the button that activates the booster.
QImage makePowerAim() {
    // Read from right to left, this moves the middle to the origin, shrinks, and moves back, so
    // the target stays centred. Its tip at x = 2 lands at 50 - 48 * 0.66 = 18.3, well inside the
    // inner disc, which starts at 11.
    const QTransform shrink = QTransform::fromTranslate(50, 50).scale(0.66, 0.66).translate(-50, -50);
    return renderIcon(
        {{circle(50, 50, 45), {.bevel = 4, .bevelHeight = 4}, metal(0xffe2a0)},
         {circle(50, 50, 39), {.thickness = 1, .dome = 5}, metal(0xf2b138)},
         {shrink.map(target()), {.thickness = 2, .bevel = 3, .bevelHeight = 2}, enamel(0x5c3410)}});
}

QImage makeCrown(int size = iconSize) {
    Path crown(QPointF(14, 74));
    // The first corner has to name its type, because the type of the list is deduced from it. The
    // last corner is the lower right one, from where the curve returns to the start.
    for (QPointF corner : {QPointF{6, 30}, {28, 50}, {50, 16}, {72, 50}, {94, 30}, {86, 74}})
        crown.lineTo(corner);
    // The lower edge sags to y = 79 in the middle. It stays hidden under the band, which covers 72
    // to 87.
    crown.quadTo(50, 84, 14, 74);
    const Path band = roundedRect(13, 72, 74, 15, 6);
    std::vector<Layer> layers{
        {widened(crown, 4), {.dome = 13, .bevel = 4, .bevelHeight = 3}, metal(0xf2b138)},
        {band, {.thickness = 2, .bevel = 5, .bevelHeight = 4}, metal(0xffd168)}};

    // The balls sit 2 or 3 units above the outer and middle corners of the crown, so they have to
    // move along if those corners change.
    for (auto [x, y] : {std::pair{6, 28}, {50, 13}, {94, 28}}) // golden balls on the three points
        layers.push_back({circle(x, y, 6), {.dome = 6}, metal(0xffe2a0)});

    const float jewelGloss = 0.95f;
    const Material sapphire = enamel(0x2f7df0, jewelGloss), ruby = enamel(0xe02a3a, jewelGloss);
    // The jewels are added after the band and lie on top of it. Their height of 79.5 is the middle
    // of the band: 72 + 15 / 2.
    for (auto& [x, jewel] : {std::pair{28, sapphire}, {50, ruby}, {72, sapphire}}) // on the band
        layers.push_back({ellipse(x, 79.5f, 6, 4.5f), {.dome = 4}, jewel});
    const Path largeJewel = ellipse(50, 52, 8, 10);
    layers.push_back({largeJewel, {.dome = 6}, ruby});
    return renderIcon(layers, {.size = size});
}

QImage makeTrophy() {
    Path cup(QPointF(24, 8));
    cup.lineTo(76, 8);
    cup.cubicTo(76, 42, 68, 60, 50, 63);
    cup.cubicTo(32, 60, 24, 42, 24, 8);
    // The handles are open towards the cup, with sweeps centred on 180 and 0. They are the first
    // layer, so that the cup covers their ends.
    const Path handles = joined({arc(23, 26, 14, {.startAngle = 60, .sweepAngle = 240}, 6),
                                 arc(77, 26, 14, {.startAngle = -120, .sweepAngle = 240}, 6)});
    const Path stem = roundedRect(44, 58, 12, 20, 2), foot = roundedRect(26, 76, 48, 14, 4);
    const Path rim = roundedRect(20, 5, 60, 8, 4), starOnCup = moved(star(5, 13, 6), 50, 33);
    // The stem comes before the foot and the cup, which hide its two ends. The rim and the star
    // have to follow the cup, or its dome would cover them.
    return renderIcon({{handles, {.bevel = 3, .bevelHeight = 3}, metal(0xe6a535)},
                       {stem, {.bevel = 6, .bevelHeight = 6}, metal(0xd8962a)},
                       {foot, {.bevel = 4, .bevelHeight = 4}, enamel(0x5a2a14)},
                       {cup, {.thickness = 3, .dome = 20}, metal(0xf7bf48)},
                       {rim, {.bevel = 4, .bevelHeight = 3}, metal(0xffdc8a)},
                       {starOnCup, {.bevel = 4, .bevelHeight = 3}, metal(0xfff0c0)}});
}

QImage makeChest() {
    const Path box = roundedRect(8, 44, 84, 44, 8), lid = roundedRect(8, 14, 84, 34, 16);
    // The two upright bands and the level one share a path, so they form one flat piece without
    // steps where they cross. The level band, from 43 to 52, hides the place where the lid
    // overlaps the box.
    const Path bands = joined(
        {roundedRect(20, 12, 11, 76, 3), roundedRect(69, 12, 11, 76, 3), roundedRect(6, 43, 88, 9, 4)});
    const Path lock = roundedRect(39, 38, 22, 26, 7);
    const Path keyhole = joined({circle(50, 48, 4), roundedRect(48, 48, 4, 10, 1)});
    // The keyhole comes last and has a negative thickness, which makes it a hole in the lock
    // instead of a plate on top of it.
    return renderIcon({{box, {.bevel = 8, .bevelHeight = 8}, {.colour = colour(0x8a4a20), .gloss = 0.6f}},
                       {lid, {.thickness = 3, .dome = 15}, {.colour = colour(0xa65c28), .gloss = 0.6f}},
                       {bands, {.thickness = 2, .bevel = 3, .bevelHeight = 3}, metal(0xf0b440)},
                       {lock, {.thickness = 3, .bevel = 4, .bevelHeight = 4}, metal(0xffd168)},
                       {keyhole, {.thickness = -2}, {.colour = colour(0x2a1208), .gloss = 0.3f}}});
}

QImage makeRobot() {
    const Path antenna = roundedRect(46, 12, 8, 20, 3), antennaTip = circle(50, 10, 8);
    const Path ears = joined({roundedRect(2, 44, 14, 26, 6), roundedRect(84, 44, 14, 26, 6)});
    const Path head = roundedRect(10, 24, 80, 66, 24), screen = roundedRect(19, 37, 62, 38, 17);
    const Path eyes = joined({circle(37, 52, 8), circle(63, 52, 8)});
    const Path mouth = arc(50, 58, 10, {.startAngle = 205, .sweepAngle = 130}, 4);
    const Path rivets = joined({circle(22, 81, 2.6f), circle(78, 81, 2.6f)});

    const Profile rounded{.bevel = 5, .bevelHeight = 6};
    const Material steel = metal(0x9fb0c8);
    const Material light{.colour = colour(0x5cf2ff), .gloss = 0.9f, .glow = 0.9f};
    // The antenna and the ears come before the head, which covers their inner ends: the left ear
    // reaches to x = 16, but the head starts at 10. The screen is sunk into the head, and the eyes
    // and mouth are placed on it.
    return renderIcon({{antenna, rounded, steel},
                       {antennaTip, {.thickness = 2, .dome = 9}, enamel(0xff5a3c)},
                       {ears, rounded, enamel(0x2f7fe0)},
                       {head, {.thickness = 4, .dome = 16}, enamel(0xdfe9f6)},
                       {screen,
                        {.thickness = -2, .bevel = 3, .bevelHeight = -2},
                        {.colour = colour(0x0c1c3c), .gloss = 0.9f}},
                       {eyes, {.thickness = 1, .dome = 4}, light},
                       {mouth, {.thickness = 1}, light},
                       {rivets, {.thickness = 2, .bevel = 3, .bevelHeight = 3}, steel}},
                      {.size = 448});
}

/// Draws the icon for deals that are unlocked one after another: a gift with a padlock.
QImage makeDeal() {
    // The gift is centred on x = 40.5 instead of 50, to leave room for the padlock at the lower
    // right. The loops at 30 and 51, the box, the lid and the ribbon all share this middle and
    // have to be moved together.
    const Path bow = joined({ring(30, 19, 10, 7), ring(51, 19, 10, 7)});
    const Path box = roundedRect(8, 42, 65, 48, 7), lid = roundedRect(3, 26, 75, 21, 6);
    const Path ribbon = roundedRect(34, 26, 13, 64, 1);
    const Profile raised{.thickness = 2, .bevel = 3, .bevelHeight = 3};
    const Material lacquer = enamel(0xd42a3c), gold = metal(0xf4bc4a);

    // The legs continue the arc: its ends are at 73 - 12 = 61 and 73 + 12 = 85, which are the
    // middles of the two legs with the width 7. The legs end at y = 70, behind the body that
    // starts at 64.
    const Path shackle = joined({arc(73, 60, 12, {.sweepAngle = 180}, 7), roundedRect(57.5f, 58, 7, 12, 1),
                                 roundedRect(81.5f, 58, 7, 12, 1)});
    const Path padlock = roundedRect(51, 64, 44, 32, 7);
    const Path keyhole = joined({circle(73, 77, 4.5f), roundedRect(71, 77, 4, 11, 1)});

    // The padlock is listed after the gift and has a larger thickness, so it stands out in front
    // of the box. The shackle comes before the body, which hides its lower ends.
    return renderIcon({{bow, raised, gold},
                       {box, {.bevel = 7, .bevelHeight = 7}, lacquer},
                       {lid, {.thickness = 3, .bevel = 6, .bevelHeight = 6}, lacquer},
                       {ribbon, raised, gold},
                       {shackle, {.thickness = 4, .bevel = 3, .bevelHeight = 3}, metal(0xdfe6f2)},
                       {padlock, {.thickness = 5, .bevel = 5, .bevelHeight = 5}, metal(0x7f9cd8)},
                       {keyhole, {.thickness = -2}, {.colour = colour(0x10182e), .gloss = 0.3f}}});
}

/// Draws a price tag, for offers with a temporary discount.
QImage makeSale() {
    // The tag is drawn around the origin, with its hole on the left, and then tilted.
    auto tilted = [](const Path& path) { return moved(path, 48, 52, {.degrees = -38}); };
    const Path tag = polygon({{-42, 0}, {-24, -23}, {40, -23}, {40, 23}, {-24, 23}});
    const Path rim = widened(tag, 14), face = widened(tag, 4);
    const Path eyelet = circle(-27, 0, 9), hole = circle(-27, 0, 4.5f);
    const Path percentSign =
        joined({ring(-12, -8, 6.5f, 5.5f), ring(12, 8, 6.5f, 5.5f), line({-9, 14}, {9, -14}, 5.5f)});

    const Profile raised{.thickness = 2, .bevel = 3, .bevelHeight = 3};
    // The percent sign is the only part that isn't tilted, so it stays upright. Its position is
    // therefore given in the square: (59, 44) is about 14 units from the middle of the tag, away
    // from the hole.
    return renderIcon({{tilted(rim), {.bevel = 5, .bevelHeight = 5}, metal(0xf4bc4a)},
                       {tilted(face), {.thickness = 2, .bevel = 4, .bevelHeight = 4}, enamel(0x1fa45c)},
                       {tilted(eyelet), raised, metal(0xffd98a)},
                       {tilted(hole), {.thickness = -3}, {.colour = colour(0x0c3a20), .gloss = 0.3f}},
                       {moved(percentSign, 59, 44), raised, {.colour = colour(0xfff6e0), .gloss = 0.4f}}});
}

/// Draws a list on a clipboard, with ticks.
QImage makeTaskList() {
    const Path board = roundedRect(11, 12, 78, 86, 9), paper = roundedRect(20, 22, 60, 68, 3);
    const Path clip = joined({roundedRect(32, 8, 36, 17, 5), circle(50, 8, 8)});
    // The clip comes after the paper and is thicker, so it seems to hold the sheet, whose upper
    // edge it overlaps.
    std::vector<Layer> layers = {
        {board, {.bevel = 6, .bevelHeight = 6}, enamel(0xa4562a)},
        {paper, {.thickness = 2, .bevel = 2, .bevelHeight = 2}, {.colour = colour(0xfff3dc), .gloss = 0.3f}},
        {clip, {.thickness = 4, .bevel = 4, .bevelHeight = 4}, metal(0xf4bc4a)}};
    // Each value is the middle of a row, and all parts of the row are placed relative to it. For y
    // = 40, the text reaches from 37 to 43, and the tick has its lowest corner at 46.
    for (float y : {40.0f, 58.0f, 76.0f}) {
        const Path text = roundedRect(50, y - 3, 24, 6, 3);
        const Path tick = polyline({{27, y}, {33, y + 6}, {43, y - 7}}, 6);
        const float inkGloss = 0.2f;
        layers.push_back({text, {.thickness = 1}, enamel(0x8ea0c8, inkGloss)});
        layers.push_back({tick, {.thickness = 2, .bevel = 2, .bevelHeight = 2}, enamel(0x1fae62)});
    }
    return renderIcon(layers);
}

/// Draws a gloved hand that points at something. The fingertip is at (36, 8).
QImage makeHand() {
    const Path cuff = roundedRect(38, 78, 42, 18, 6);
    // The palm and the index finger are one path, so no edge appears between them. The other
    // fingers are separate layers and look folded over the palm.
    const Path palmAndIndexFinger =
        joined({roundedRect(29, 5, 19, 62, 9.5f), roundedRect(29, 42, 57, 42, 17)});
    const Path middleFinger = roundedRect(50, 40, 18, 31, 9), ringFinger = roundedRect(68, 43, 17, 27, 8.5f);
    // The thumb is drawn upright around its own middle, because it is turned by 72 degrees there.
    // This lays it almost level across the palm.
    const Path thumb = moved(roundedRect(-9, -21, 18, 42, 9), 46, 66, {.degrees = 72});

    // Applied to every part, so that the hand keeps its shape. A new part also has to go through
    // this function.
    auto tilted = [](const Path& path) { return moved(path, 4, 4, {.degrees = -8}); };
    const Material glove{.colour = colour(0xfff3dc), .gloss = 0.55f, .glow = 0.16f};
    const Profile rounded{.thickness = 1.5f, .bevel = 8, .bevelHeight = 7};
    // The cuff comes first, because the palm overlaps its upper edge: the palm ends at y = 84 and
    // the cuff starts at 78.
    return renderIcon({{tilted(cuff), {.bevel = 5, .bevelHeight = 5}, enamel(0x2f6fe8)},
                       {tilted(palmAndIndexFinger), {.bevel = 9, .bevelHeight = 8}, glove},
                       {tilted(middleFinger), rounded, glove},
                       {tilted(ringFinger), rounded, glove},
                       {tilted(thumb), rounded, glove}});
}

/// Draws a sleeping cloud, which means that there is no internet connection.
QImage makeSleepingCloud() {
    // Joining the circles and the base first gives the cloud a single rounded surface. As separate
    // layers, they would show seams.
    const Path cloud =
        joined({roundedRect(2, 54, 92, 36, 18), circle(30, 52, 17), circle(54, 47, 23), circle(74, 62, 15)});
    const Path cheeks = joined({ellipse(25, 73, 6, 3.6f), ellipse(71, 73, 6, 3.6f)});
    // The sweeps of all three arcs are centred on 270, for example 200 + 140 / 2, so the closed
    // eyes and the mouth curve downwards.
    const Path closedEyesAndMouth = joined({arc(34, 61, 6, {.startAngle = 200, .sweepAngle = 140}, 2.8f),
                                            arc(62, 61, 6, {.startAngle = 200, .sweepAngle = 140}, 2.8f),
                                            arc(48, 70, 5, {.startAngle = 215, .sweepAngle = 110}, 2.6f)});
    // The scale of `moved` only affects the outline. The bevel has to be scaled separately, so
    // that the small letter doesn't look thicker than the large one: at 0.7, it is 1.4 wide
    // instead of 2.
    auto letterZ = [](float x, float y, float scale) {
        const Path z = polyline({{-6, -6}, {6, -6}, {-6, 6}, {6, 6}}, 4.2f);
        return Layer{moved(z, x, y, {.scale = scale, .degrees = 12}),
                     {.bevel = 2 * scale, .bevelHeight = 2 * scale},
                     metal(0xffd168)};
    };
    // The face lies flat on the cloud, so its layers have default profiles and differ only in
    // their material.
    return renderIcon({{cloud,
                        {.dome = 9, .bevel = 9, .bevelHeight = 6},
                        {.colour = colour(0xe4edff), .gloss = 0.5f, .glow = 0.2f}},
                       {cheeks, {}, {.colour = colour(0xffb3a8), .gloss = 0.4f, .glow = 0.2f}},
                       {closedEyesAndMouth, {}, {.colour = colour(0x1a2a52), .gloss = 0.3f}},
                       letterZ(81, 27, 0.7f),
                       letterZ(92, 10, 1)},
                      {.size = 640});
}

/// Draws the face that reacts to a rating of one to five stars. One star gives tears, and five stars give
/// stars in the eyes.
QImage makeFace(int stars) {
    const Material black{.colour = colour(0x3a1808), .gloss = 0.35f};
    const Material white{.colour = colour(0xfffaf0), .gloss = 0.6f, .glow = 0.25f};
    const Profile flat, raised{.bevel = 1.6f, .bevelHeight = 0.8f};
    std::vector<Layer> layers;
    auto add = [&](const Path& path, const Profile& profile, const Material& material) {
        layers.push_back({path, profile, material});
    };
    // Takes the left part only and adds its mirror image in the same layer. This suits shapes that
    // are the same on both sides, but not the highlights of the eyes.
    auto addPair = [&](const Path& left, const Profile& profile, const Material& material) {
        add(left.united(mirrored(left)), profile, material);
    };

    // The following arrays have an element for each number of stars, from one.
    const uint32_t skinColours[] = {0xf88440, 0xf89a36, 0xf8aa30, 0xf8b42e, 0xf8b82e};
    // `stars` has to be from 1 to 5, because it is used as an index without a check: 1 gives the
    // first and most reddish colour, 5 the last one. The face is the first layer, and everything
    // else lies on it.
    add(circle(50, 50, 46), {.dome = 26},
        {.colour = colour(skinColours[stars - 1]), .gloss = 0.6f, .glow = 0.24f});
    // Four and five stars share the red cheeks, so they are added before the branches for the eyes
    // and mouth.
    if (stars >= 4) {
        const Path cheek = ellipse(21, 58, 7, 4.6f);
        addPair(cheek, flat, {.colour = colour(0xff8a50), .gloss = 0.5f, .glow = 0.24f});
    }

    if (stars == 5) {
        const Path starEye = moved(star(5, 11, 5.4f), 32, 39, {.degrees = -8});
        addPair(widened(starEye, 3), {.thickness = 0.6f, .dome = 3}, enamel(0xe8263a));

        // The rectangle starts at the middle of the ellipse, y = 59, and keeps only its lower
        // half, which gives an open mouth with a straight upper edge.
        const Path mouth = ellipse(50, 59, 22, 24).intersected(rect(20, 59, 60, 30));
        // The teeth and the tongue are cut to the shape of the mouth, so they cannot reach beyond
        // it. The black layer below is wider than the mouth and remains visible as its outline.
        const Path teeth = mouth.intersected(rect(20, 59, 60, 6.5f));
        const Path tongue = mouth.intersected(ellipse(50, 82, 13, 9));
        add(widened(mouth, 3.5f), flat, black);
        add(teeth, flat, white);
        add(tongue, flat, {.colour = colour(0xf0545a), .gloss = 0.5f, .glow = 0.15f});
    } else {
        const Path eye = ellipse(35, 44, 5.2f, 7.4f);
        // The highlights are not mirrored, because the light comes from one side. Both are 1.6
        // units to the left of the middle of their eye: 35 - 1.6 = 33.4 and 65 - 1.6 = 63.4.
        const Path highlights = joined({circle(33.4f, 41, 1.9f), circle(63.4f, 41, 1.9f)});
        addPair(eye, {.dome = 2}, black);
        add(highlights, flat, white);

        // Four elements are enough here and in `mouths`, because five stars are handled in the
        // other branch. The brows go from slanting down towards the outside to a raised arc.
        const Path leftBrows[] = {line({24, 35}, {40, 27}, 3.4f), line({26, 32}, {40, 29}, 3.2f),
                                  line({28, 30}, {41, 30}, 3.2f),
                                  arc(35, 37, 10, {.startAngle = 55, .sweepAngle = 75}, 3.2f)};
        // The first two arcs are centred on 90 and curve upwards as a frown, 35 + 55 and 58 + 32.
        // The third mouth is straight, and the last arc is centred on 270, 212 + 58, which makes a
        // smile.
        const Path mouths[] = {arc(50, 83, 18, {.startAngle = 35, .sweepAngle = 110}, 4.6f),
                               arc(50, 92, 25, {.startAngle = 58, .sweepAngle = 64}, 4.4f),
                               line({37, 69}, {63, 69}, 4.4f),
                               arc(50, 53, 22, {.startAngle = 212, .sweepAngle = 116}, 4.6f)};
        addPair(leftBrows[stars - 1], raised, black);
        add(mouths[stars - 1], raised, black);
    }
    if (stars == 1) {
        // The triangle forms the pointed top of the tear. Its two lower corners lie close to the
        // circle, so that the sides run smoothly into it.
        const Path tear = joined({circle(75, 66, 6), polygon({{69.6f, 63.4f}, {73, 51}, {80, 62.7f}})});
        add(tear, {.thickness = 0.6f, .dome = 4}, {.colour = colour(0x58b8ff), .gloss = 0.9f, .glow = 0.25f});
    }
    return renderIcon(layers, {.size = 480});
}

} // namespace

// Returns names of image files, each with a function that draws the image. Nothing is drawn here,
// so the functions run after this one has returned and must not refer to its local variables.
Pictures iconPictures() {
    // The colours are static because the lambdas pass them on by reference without capturing them.
    // The sizes and gloss values below are constants that are passed by value, so they need
    // neither a capture nor static storage.
    static constexpr RimmedColours goldStar{.face = 0xffc83e, .rim = 0xc27a1c},
        greyStar{.face = 0x4a5a84, .rim = 0x2a3760};
    constexpr int resultStarSize = 560, resultCrownSize = 448; // for the result of a match
    constexpr float highGloss = 0.9f, lowGloss = 0.5f;
    Pictures all{
        {"icons/heart-red.png", [] { return makeHeart(enamel(0xe8263a, highGloss)); }},
        {"icons/heart-grey.png", [] { return makeHeart(enamel(0x59647e, lowGloss)); }},
        {"icons/bolt-blue.png", [] { return makeBolt({.face = 0x2f9bff, .rim = 0xdbe9ff}); }},
        {"icons/bolt-red.png", [] { return makeBolt({.face = 0xff3b30, .rim = 0xffe0d0}); }},
        {"icons/bolt-gray.png", [] { return makeBolt({.face = 0x6b7488, .rim = 0xb8c0d0}); }},
        {"icons/power-aim.png", makePowerAim},
        {"icons/coin.png", makeGoldCoin},
        {"icons/coin-silver.png", makeSilverCoin},
        {"icons/gem.png", makeGem},
        {"icons/crown.png", [] { return makeCrown(); }},
        {"icons/cup.png", makeTrophy},
        {"icons/chest.png", makeChest},
        {"icons/deals.png", makeDeal},
        {"icons/sale.png", makeSale},
        {"icons/tasks.png", makeTaskList},
        {"icons/robot.png", makeRobot},
        {"icons/hand.png", makeHand},
        {"icons/sleeping-cloud.png", makeSleepingCloud},
        {"icons/star-gold.png", [] { return makeStar(goldStar); }},
        {"icons/star-grey.png", [] { return makeStar(greyStar); }},
        {"result/star-gold.png", [] { return makeStar(goldStar, resultStarSize); }},
        {"result/star-grey.png", [] { return makeStar(greyStar, resultStarSize); }},
        {"result/crown.png", [] { return makeCrown(resultCrownSize); }},
    };
    // The number is captured by value, because the loop variable no longer exists when the picture
    // is drawn.
    for (int stars = 1; stars <= 5; ++stars)
        all.push_back({QString("faces/%1.png").arg(stars), [stars] { return makeFace(stars); }});
    for (const Sign& sign : signs) {
        // Capturing by reference works here, because `sign` refers to an element of the global
        // array and not to a copy in the loop. With `const Sign sign`, the function would use a
        // destroyed object. Each sign is added twice, once for each style.
        all.push_back({QString("signs/%1.png").arg(sign.name), [&] { return makeSign(sign.path(), ivory); }});
        all.push_back(
            {QString("signs/dark/%1.png").arg(sign.name), [&] { return makeSign(sign.path(), burntIn); }});
    }
    return all;
}

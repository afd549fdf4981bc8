// Draws icons: ivory signs for buttons, and small objects in their own colours. All are drawn in a square of
// 100 x 100.
#include "Art.h"
#include "IconRenderer.h"

namespace {

Path bolt() { return polygon({{60, 4}, {18, 56}, {44, 56}, {36, 96}, {82, 40}, {55, 40}}); }

Path flame() {
    Path path(QPointF(51, 3));
    path.cubicTo(57, 24, 84, 38, 84, 64);
    path.cubicTo(84, 84, 69, 97, 50, 97);
    path.cubicTo(31, 97, 16, 84, 16, 64);
    path.cubicTo(16, 50, 26, 42, 30, 28);
    path.cubicTo(36, 34, 39, 39, 41, 46);
    path.cubicTo(48, 35, 52, 20, 51, 3);
    Path heart(QPointF(49, 50));
    heart.cubicTo(56, 60, 66, 65, 66, 76);
    heart.cubicTo(66, 85, 59, 90, 50, 90);
    heart.cubicTo(41, 90, 34, 85, 34, 76);
    heart.cubicTo(34, 66, 45, 62, 49, 50);
    return path.subtracted(heart);
}

Path starry() {
    // Rounds the points of the star with a thick outline.
    Path core = moved(star(5, 40, 19), 50, 54);
    return core.united(stroked(core, 9));
}

Path speaker() {
    Path box_ = polygon({{10, 38}, {26, 38}, {48, 18}, {48, 82}, {26, 62}, {10, 62}});
    return box_.united(stroked(box_, 5));
}

Path note() {
    return joined({ellipse(28, 76, 15, 11, {.degrees = -18}), ellipse(72, 66, 15, 11, {.degrees = -18}),
                   polyline({{40, 74}, {40, 24}, {84, 14}, {84, 64}}, 7),
                   polygon({{37, 22}, {87, 11}, {87, 28}, {37, 39}})});
}

Path slashed(const Path& path) {
    return path.subtracted(polyline({{14, 14}, {86, 86}}, 20)).united(polyline({{14, 14}, {86, 86}}, 9));
}

Path person(float x, float y, float s) {
    Path body;
    body.moveTo(-30, 42);
    body.cubicTo(-30, 14, -16, 6, 0, 6);
    body.cubicTo(16, 6, 30, 14, 30, 42);
    body.quadTo(0, 52, -30, 42);
    return moved(joined({circle(0, -20, 19), body}), x, y, {.scale = s});
}

Path bubble() { return joined({roundedRect(8, 14, 84, 58, 22), polygon({{26, 62}, {24, 92}, {54, 66}})}); }

Path gear() {
    Path teeth = moved(rotatedCopies(roundedRect(-9, -45, 18, 26, 5), 8), 50, 50);
    return joined({teeth, circle(50, 50, 32)}).subtracted(circle(50, 50, 14));
}

Path trophy() {
    Path cup(QPointF(26, 12));
    cup.lineTo(74, 12);
    cup.cubicTo(74, 44, 66, 60, 50, 62);
    cup.cubicTo(34, 60, 26, 44, 26, 12);
    return joined({cup, roundedRect(45, 58, 10, 20, 2), roundedRect(30, 76, 40, 12, 4),
                   arc(24, 30, 13, {.startAngle = 70, .sweepAngle = 220}, 7),
                   arc(76, 30, 13, {.startAngle = -110, .sweepAngle = 220}, 7)});
}

Path gift() {
    Path all = joined({roundedRect(12, 32, 76, 18, 4), roundedRect(18, 54, 64, 36, 5)})
                   .subtracted(roundedRect(45, 30, 10, 62, 0));
    return joined({all, arc(38, 21, 10, {.sweepAngle = 360}, 7), arc(62, 21, 10, {.sweepAngle = 360}, 7)});
}

Path chest() {
    Path lid = roundedRect(10, 16, 80, 44, 20).subtracted(roundedRect(0, 44, 100, 30, 0)),
         body = roundedRect(10, 50, 80, 36, 6);
    return joined({lid, body})
        .subtracted(roundedRect(38, 38, 24, 30, 6))
        .united(roundedRect(44, 44, 12, 18, 4));
}

Path target() {
    Path cross = joined({roundedRect(46, 2, 8, 24, 3), roundedRect(46, 74, 8, 24, 3),
                         roundedRect(2, 46, 24, 8, 3), roundedRect(74, 46, 24, 8, 3)});
    return joined({arc(50, 50, 32, {.sweepAngle = 360}, 8), cross, circle(50, 50, 10)});
}

Path robot() {
    return joined({roundedRect(18, 30, 64, 50, 16), roundedRect(46, 12, 8, 20, 2), circle(50, 12, 8),
                   roundedRect(6, 46, 9, 20, 4), roundedRect(85, 46, 9, 20, 4)})
        .subtracted(circle(37, 51, 8))
        .subtracted(circle(63, 51, 8))
        .subtracted(roundedRect(36, 66, 28, 6, 3));
}

Path calendar() {
    return joined({roundedRect(12, 18, 76, 70, 12).subtracted(roundedRect(21, 42, 58, 37, 5)),
                   roundedRect(28, 8, 9, 20, 4), roundedRect(63, 8, 9, 20, 4), circle(36, 54, 5),
                   circle(50, 54, 5), circle(64, 54, 5), circle(36, 68, 5), circle(50, 68, 5)});
}

Path home() {
    Path roof = polygon({{50, 14}, {90, 50}, {80, 50}, {80, 86}, {20, 86}, {20, 50}, {10, 50}});
    return roof.united(stroked(roof, 5)).subtracted(roundedRect(41, 58, 18, 34, 5));
}

Path bag() {
    return joined({roundedRect(14, 36, 72, 54, 12), arc(50, 36, 18, {.sweepAngle = 180}, 8)})
        .subtracted(circle(33, 50, 4))
        .subtracted(circle(67, 50, 4));
}

Path replay() {
    return joined(
        {arc(50, 52, 32, {.startAngle = 80, .sweepAngle = 290}, 10), polygon({{50, 2}, {80, 20}, {50, 38}})});
}

Path phone() {
    Path bow = joined({arc(0, -14, 33, {.startAngle = 205, .sweepAngle = 130}, 15),
                       roundedRect(-44, -27, 23, 25, 8), roundedRect(21, -27, 23, 25, 8)});
    return moved(bow, 47, 53, {.scale = 1.05f, .degrees = 45});
}

Path microphone() {
    return joined({roundedRect(36, 8, 28, 50, 14), arc(50, 44, 27, {.startAngle = 180, .sweepAngle = 180}, 8),
                   roundedRect(46, 70, 8, 16, 2), roundedRect(32, 84, 36, 8, 4)});
}

Path globe() {
    return joined({arc(50, 50, 38, {.sweepAngle = 360}, 8), stroked(ellipse(50, 50, 17, 38), 7),
                   roundedRect(12, 46, 76, 7, 2), roundedRect(19, 28, 62, 6, 2),
                   roundedRect(19, 66, 62, 6, 2)});
}

Path lock() {
    return joined({roundedRect(20, 44, 60, 46, 10), arc(50, 42, 18, {.sweepAngle = 180}, 9),
                   roundedRect(32, 40, 8.5f, 10, 1), roundedRect(59.5f, 40, 8.5f, 10, 1)})
        .subtracted(joined({circle(50, 62, 7), roundedRect(47, 62, 6, 16, 2)}));
}

Path pencil() {
    return moved(joined({roundedRect(-10, -44, 20, 12, 4), roundedRect(-10, -28, 20, 50, 0),
                         polygon({{-10, 26}, {10, 26}, {0, 46}})}),
                 50, 50, {.degrees = 45});
}

Path door() {
    Path frame = roundedRect(14, 10, 50, 80, 8).subtracted(roundedRect(24, 20, 40, 60, 0));
    return joined({frame, polyline({{44, 50}, {86, 50}}, 10), polyline({{70, 32}, {88, 50}, {70, 68}}, 10)});
}

Path video() { return roundedRect(8, 18, 84, 64, 14).subtracted(polygon({{40, 34}, {68, 50}, {40, 66}})); }

Path clock() {
    return joined({arc(50, 50, 37, {.sweepAngle = 360}, 9), polyline({{50, 27}, {50, 52}, {66, 60}}, 8)});
}

Path magnifier() {
    return joined({arc(42, 42, 27, {.sweepAngle = 360}, 10), polyline({{63, 63}, {86, 86}}, 13)});
}

Path emoji() {
    return circle(50, 50, 42)
        .subtracted(ellipse(35, 40, 6, 8))
        .subtracted(ellipse(65, 40, 6, 8))
        .subtracted(arc(50, 52, 22, {.startAngle = 200, .sweepAngle = 140}, 7));
}

Path share() {
    return joined({circle(24, 50, 14), circle(74, 22, 14), circle(74, 78, 14),
                   polyline({{24, 50}, {74, 22}}, 7), polyline({{24, 50}, {74, 78}}, 7)});
}

Path wheel() {
    Path spokes = moved(rotatedCopies(roundedRect(8, -3, 32, 6, 0), 8), 50, 50);
    return joined({arc(50, 50, 38, {.sweepAngle = 360}, 8), spokes, circle(50, 50, 13)});
}

Path chart() {
    return joined(
        {roundedRect(12, 50, 20, 40, 5), roundedRect(40, 16, 20, 74, 5), roundedRect(68, 34, 20, 56, 5)});
}

Path carrom() {
    Path frame = roundedRect(8, 8, 84, 84, 12).subtracted(roundedRect(18, 18, 64, 64, 5));
    return joined({frame, circle(23, 23, 8), circle(77, 23, 8), circle(23, 77, 8), circle(77, 77, 8),
                   circle(50, 50, 13)});
}

Path trash() {
    return joined({roundedRect(22, 30, 56, 60, 9), roundedRect(12, 16, 76, 10, 5),
                   roundedRect(38, 8, 24, 12, 4)})
        .subtracted(joined({roundedRect(37, 42, 6, 36, 3), roundedRect(57, 42, 6, 36, 3)}));
}

Path copies() {
    return joined({roundedRect(30, 30, 58, 60, 9), roundedRect(12, 10, 58, 60, 9)
                                                       .subtracted(roundedRect(21, 19, 40, 42, 3))
                                                       .subtracted(roundedRect(26, 26, 70, 70, 9))});
}

Path envelope() {
    return roundedRect(8, 20, 84, 60, 10).subtracted(polyline({{12, 28}, {50, 56}, {88, 28}}, 6));
}

Path bell() {
    Path p(QPointF(16, 72));
    p.cubicTo(28, 62, 24, 46, 27, 36);
    p.cubicTo(31, 20, 42, 14, 50, 14);
    p.cubicTo(58, 14, 69, 20, 73, 36);
    p.cubicTo(76, 46, 72, 62, 84, 72);
    p.closeSubpath();
    return joined({p, circle(50, 12, 6), arc(50, 76, 10, {.startAngle = 190, .sweepAngle = 160}, 8)});
}

struct Sign {
    const char* name;
    Path (*path)();
};

const Sign signs[] = {
    {"close",
     [] {
         return joined({polyline({{22, 22}, {78, 78}}, 15), polyline({{78, 22}, {22, 78}}, 15)});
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
         return joined({polyline({{50, 18}, {50, 82}}, 16), polyline({{18, 50}, {82, 50}}, 16)});
     }},
    {"play",
     [] {
         Path p = polygon({{30, 20}, {78, 50}, {30, 80}});
         return p.united(stroked(p, 12));
     }},
    {"menu",
     [] {
         return joined({polyline({{18, 26}, {82, 26}}, 12), polyline({{18, 50}, {82, 50}}, 12),
                        polyline({{18, 74}, {82, 74}}, 12)});
     }},
    {"info",
     [] {
         return joined({circle(50, 20, 10), roundedRect(41, 38, 18, 48, 6)});
     }},
    {"help",
     [] {
         return joined({arc(50, 34, 19, {.startAngle = 180, .sweepAngle = -225}, 13),
                        polyline({{62, 48}, {50, 58}, {50, 66}}, 13), circle(50, 86, 8)});
     }},
    {"exit", door},
    {"home", home},
    {"settings", gear},
    {"sound",
     [] {
         return joined({speaker(), arc(48, 50, 18, {.startAngle = -50, .sweepAngle = 100}, 8),
                        arc(48, 50, 34, {.startAngle = -50, .sweepAngle = 100}, 8)});
     }},
    {"sound-off",
     [] {
         return joined({speaker(), polyline({{64, 38}, {88, 62}}, 9), polyline({{88, 38}, {64, 62}}, 9)});
     }},
    {"music", note},
    {"music-off", [] { return slashed(note()); }},
    {"chat",
     [] {
         return bubble()
             .subtracted(circle(30, 43, 6))
             .subtracted(circle(50, 43, 6))
             .subtracted(circle(70, 43, 6));
     }},
    {"emoji", emoji},
    {"gift", gift},
    {"chest", chest},
    {"trophy", trophy},
    {"star", starry},
    {"person", [] { return person(50, 48, 1); }},
    {"friends",
     [] {
         return joined({person(30, 52, 0.72f).subtracted(person(64, 46, 1.02f)), person(64, 48, 0.88f)});
     }},
    {"team",
     [] {
         return joined(
             {person(28, 27, 0.50f), person(72, 27, 0.50f), person(28, 78, 0.50f), person(72, 78, 0.50f)});
     }},
    {"add-friend",
     [] {
         return joined(
             {person(38, 48, 0.9f), polyline({{82, 30}, {82, 62}}, 10), polyline({{66, 46}, {98, 46}}, 10)});
     }},
    {"robot", robot},
    {"target", target},
    {"replay", replay},
    {"shop", bag},
    {"lock", lock},
    {"clock", clock},
    {"calendar", calendar},
    {"search", magnifier},
    {"share", share},
    {"globe", globe},
    {"pencil", pencil},
    {"trash", trash},
    {"copy", copies},
    {"mail", envelope},
    {"send",
     [] {
         return polygon({{8, 44}, {92, 8}, {58, 92}, {44, 58}}).subtracted(polyline({{44, 58}, {74, 28}}, 5));
     }},
    {"bell", bell},
    {"video", video},
    {"wheel", wheel},
    {"ranking", chart},
    {"board", carrom},
    {"microphone", microphone},
    {"microphone-off", [] { return slashed(microphone()); }},
    {"call", phone},
    {"bolt", bolt},
    {"weight",
     [] {
         return joined({polygon({{28, 40}, {72, 40}, {90, 88}, {10, 88}}),
                        circle(50, 26, 18).subtracted(circle(50, 26, 8))});
     }},
    {"bounce",
     [] {
         return joined({polyline({{12, 22}, {44, 70}, {74, 34}}, 11), polygon({{92, 12}, {88, 48}, {60, 26}}),
                        roundedRect(8, 82, 84, 10, 5)});
     }},
    {"flame", flame},
    {"heart", heart},
};

// Draws a sign for a button. `dark` is for golden buttons, where the sign looks as if burnt in.
QImage makeSign(const Path& path, bool dark) {
    const int size = 128;
    Relief relief(size, size, 4);
    FloatImage cover = relief.mask(QTransform::fromScale(1.12, 1.12).translate(7.1, 5.5).map(path));
    Vec3 top = colour(dark ? 0x3a1e08 : 0xfffaf0), bottom = colour(dark ? 0x5c3410 : 0xe9d3ac);
    relief.addLayer(cover, {.bevel = 4.5f, .bevelHeight = dark ? -1.5f : 2.6f}, [=](float, float y) {
        return Material{.colour = mix(top, bottom, y / size), .gloss = 0.6f, .glow = 0.12f};
    });
    QImage face = relief.render(
        {.shadow = 0, .ambientOcclusion = 0, .reflections = dark ? 0.2f : 0.7f, .dithering = false});
    const DropShadow shadow = dark ? DropShadow{.down = 2, .blur = 0.8f, .opacity = 0.5f, .rgb = 0xfff2c8}
                                   : DropShadow{.down = 3, .blur = 2, .opacity = 0.62f, .rgb = 0x06091a};
    return withShadow(face, cover.resized(size, size), shadow);
}

// --- Objects in their own colours

QImage makeHeart(uint32_t rgb, float gloss) {
    return renderIcon({{heart(), {.dome = 22}, enamel(rgb, gloss)}});
}

QImage makeBolt(uint32_t rgb, uint32_t rim) {
    Path path = bolt();
    return renderIcon({{path.united(stroked(path, 11)), {.bevel = 4, .bevelHeight = 4}, metal(rim)},
                       {path, {.thickness = 1, .bevel = 7, .bevelHeight = 5}, enamel(rgb)}});
}

struct CoinMetal {
    uint32_t rim, field, beads, mark;
};

/// Draws a coin with a beaded edge. `mark` is stamped into the coin.
QImage makeCoin(const Path& mark, const CoinMetal& of) {
    return renderIcon({{circle(50, 50, 46), {.bevel = 6, .bevelHeight = 5}, metal(of.rim)},
                       {circle(50, 50, 37), {.thickness = -3, .bevel = 3, .bevelHeight = 1}, metal(of.field)},
                       {moved(rotatedCopies(circle(33.5f, 0, 1.6f), 28), 50, 50),
                        {.bevel = 1.6f, .bevelHeight = 1.2f},
                        metal(of.beads)},
                       {mark, {.bevel = 3, .bevelHeight = 3.4f}, metal(of.mark)}},
                      {.exposure = 1.05f});
}

QImage makeGoldCoin() {
    Path crown = polygon({{28, 64}, {24, 36}, {38, 48}, {50, 28}, {62, 48}, {76, 36}, {72, 64}});
    return makeCoin(crown.united(stroked(crown, 3)).united(roundedRect(28, 67, 44, 6, 2)),
                    {0xf4b63c, 0xe39a20, 0xffd977, 0xffdf86});
}

/// Draws the coins for tournaments of a partner company. They are silver, because the game's own coins are
/// golden.
QImage makeSilverCoin() {
    Path sign = moved(star(5, 25, 11), 50, 51);
    return makeCoin(sign.united(stroked(sign, 3)), {0xc3cfe4, 0x7f93bd, 0xe6eefb, 0xf2f6ff});
}

QImage makeGem() {
    const float scale = iconSize / 112.0f;
    Relief relief(iconSize, iconSize, 4);
    const QPointF top[] = {{30, 18}, {70, 18}, {94, 42}, {50, 92}, {6, 42}};
    Path outline = polygon({top[0], top[1], top[2], top[3], top[4]});
    QTransform place = QTransform().translate(6 * scale, 4 * scale).scale(scale, scale);
    relief.addLayer(place.map(outline), {}, enamel(0x2bb7ff));
    struct Facet {
        std::initializer_list<QPointF> points;
        uint32_t rgb;
    };
    const Facet facets[] = {
        {{{30, 18}, {70, 18}, {62, 40}, {38, 40}}, 0xbdf2ff}, {{{30, 18}, {38, 40}, {6, 42}}, 0x8fe4ff},
        {{{70, 18}, {94, 42}, {62, 40}}, 0x35a9f4},           {{{6, 42}, {38, 40}, {50, 92}}, 0x49c4ff},
        {{{38, 40}, {62, 40}, {50, 92}}, 0x1f8ae6},           {{{62, 40}, {94, 42}, {50, 92}}, 0x0f56b8},
        {{{30, 18}, {38, 40}, {46, 18}}, 0xe8fcff},           {{{6, 42}, {38, 40}, {30, 66}}, 0x9fe9ff},
        {{{62, 40}, {78, 41}, {50, 92}}, 0x1668cc},
    };
    for (const Facet& facet : facets)
        relief.paint(place.map(polygon(facet.points)),
                     {.colour = colour(facet.rgb), .gloss = 0.9f, .glow = 0.3f});
    for (auto [a, b] : {std::pair{QPointF{38, 40}, QPointF{62, 40}},
                        {{38, 40}, {50, 92}},
                        {{62, 40}, {50, 92}},
                        {{30, 18}, {38, 40}},
                        {{70, 18}, {62, 40}},
                        {{6, 42}, {38, 40}},
                        {{94, 42}, {62, 40}}})
        relief.paint(place.map(line(a, b, 1.3f)), {.colour = colour(0xe4fbff), .gloss = 0.9f, .glow = 0.5f});
    relief.addLayer(relief.mask(place.map(moved(star(4, 9, 2.2f), 30, 28))), {},
                    {.colour = {1, 1, 1}, .gloss = 0.5f, .glow = 0.8f});
    QImage face = relief.render({.shadow = 0, .ambientOcclusion = 0, .dithering = false});
    return withShadow(face, relief.mask(place.map(outline)).resized(iconSize, iconSize),
                      {.right = 2, .down = 6, .blur = 4, .opacity = 0.55f, .rgb = 0x06091a});
}

/// Draws the icon of the "power aim" booster. The icon looks like the button that activates the booster.
QImage makePowerAim() {
    Path sign = QTransform::fromTranslate(50, 50).scale(0.66, 0.66).translate(-50, -50).map(target());
    return renderIcon({{circle(50, 50, 45), {.bevel = 4, .bevelHeight = 4}, metal(0xffe2a0)},
                       {circle(50, 50, 39), {.thickness = 1, .dome = 5}, metal(0xf2b138)},
                       {sign, {.thickness = 2, .bevel = 3, .bevelHeight = 2}, enamel(0x5c3410)}});
}

QImage makeCrown(int size = iconSize) {
    Path body(QPointF(14, 74));
    for (QPointF p : {QPointF{6, 30}, {28, 50}, {50, 16}, {72, 50}, {94, 30}, {86, 74}}) body.lineTo(p);
    body.quadTo(50, 84, 14, 74);
    Path band = roundedRect(13, 72, 74, 15, 6);
    std::vector<Layer> parts{
        {body.united(stroked(body, 4)), {.dome = 13, .bevel = 4, .bevelHeight = 3}, metal(0xf2b138)},
        {band, {.thickness = 2, .bevel = 5, .bevelHeight = 4}, metal(0xffd168)}};
    for (auto [x, y] : {std::pair{6, 28}, {50, 13}, {94, 28}})
        parts.push_back({circle(x, y, 6), {.dome = 6}, metal(0xffe2a0)});
    for (auto [x, rgb] : {std::pair{28, 0x2f7df0u}, {50, 0xe02a3au}, {72, 0x2f7df0u}})
        parts.push_back({ellipse(x, 79.5f, 6, 4.5f), {.dome = 4}, enamel(rgb, 0.95f)});
    parts.push_back({ellipse(50, 52, 8, 10), {.dome = 6}, enamel(0xe02a3a, 0.95f)});
    return renderIcon(parts, {.size = size});
}

QImage makeTrophy() {
    Path cup(QPointF(24, 8));
    cup.lineTo(76, 8);
    cup.cubicTo(76, 42, 68, 60, 50, 63);
    cup.cubicTo(32, 60, 24, 42, 24, 8);
    return renderIcon({{joined({arc(23, 26, 14, {.startAngle = 60, .sweepAngle = 240}, 6),
                                arc(77, 26, 14, {.startAngle = -120, .sweepAngle = 240}, 6)}),
                        {.bevel = 3, .bevelHeight = 3},
                        metal(0xe6a535)},
                       {roundedRect(44, 58, 12, 20, 2), {.bevel = 6, .bevelHeight = 6}, metal(0xd8962a)},
                       {roundedRect(26, 76, 48, 14, 4), {.bevel = 4, .bevelHeight = 4}, enamel(0x5a2a14)},
                       {cup, {.thickness = 3, .dome = 20}, metal(0xf7bf48)},
                       {roundedRect(20, 5, 60, 8, 4), {.bevel = 4, .bevelHeight = 3}, metal(0xffdc8a)},
                       {moved(star(5, 13, 6), 50, 33), {.bevel = 4, .bevelHeight = 3}, metal(0xfff0c0)}});
}

QImage makeChest() {
    return renderIcon(
        {{roundedRect(8, 44, 84, 44, 8),
          {.bevel = 8, .bevelHeight = 8},
          {.colour = colour(0x8a4a20), .gloss = 0.6f}},
         {roundedRect(8, 14, 84, 34, 16),
          {.thickness = 3, .dome = 15},
          {.colour = colour(0xa65c28), .gloss = 0.6f}},
         {joined(
              {roundedRect(20, 12, 11, 76, 3), roundedRect(69, 12, 11, 76, 3), roundedRect(6, 43, 88, 9, 4)}),
          {.thickness = 2, .bevel = 3, .bevelHeight = 3},
          metal(0xf0b440)},
         {roundedRect(39, 38, 22, 26, 7), {.thickness = 3, .bevel = 4, .bevelHeight = 4}, metal(0xffd168)},
         {joined({circle(50, 48, 4), roundedRect(48, 48, 4, 10, 1)}),
          {.thickness = -2},
          {.colour = colour(0x2a1208), .gloss = 0.3f}}});
}

QImage makeRobot() {
    const Profile knob{.bevel = 5, .bevelHeight = 6}, plate{.thickness = 2, .bevel = 3, .bevelHeight = 3};
    const Material steel = enamel(0xdfe9f6), blue = enamel(0x2f7fe0);
    const Material light{.colour = colour(0x5cf2ff), .gloss = 0.9f, .glow = 0.9f};
    return renderIcon({{roundedRect(46, 12, 8, 20, 3), knob, metal(0x9fb0c8)},
                       {circle(50, 10, 8), {.thickness = 2, .dome = 9}, enamel(0xff5a3c)},
                       {joined({roundedRect(2, 44, 14, 26, 6), roundedRect(84, 44, 14, 26, 6)}), knob, blue},
                       {roundedRect(10, 24, 80, 66, 24), {.thickness = 4, .dome = 16}, steel},
                       {roundedRect(19, 37, 62, 38, 17),
                        {.thickness = -2, .bevel = 3, .bevelHeight = -2},
                        {.colour = colour(0x0c1c3c), .gloss = 0.9f}},
                       {joined({circle(37, 52, 8), circle(63, 52, 8)}), {.thickness = 1, .dome = 4}, light},
                       {arc(50, 58, 10, {.startAngle = 205, .sweepAngle = 130}, 4), {.thickness = 1}, light},
                       {joined({circle(22, 81, 2.6f), circle(78, 81, 2.6f)}), plate, metal(0x9fb0c8)}},
                      {.size = 448});
}

/// Draws the icon for deals that are unlocked one after another: a gift with a padlock.
QImage makeDeal() {
    const Profile raised{.thickness = 2, .bevel = 3, .bevelHeight = 3};
    const Material lacquer = enamel(0xd42a3c), gold = metal(0xf4bc4a);
    return renderIcon(
        {{joined({arc(30, 19, 10, {.sweepAngle = 360}, 7), arc(51, 19, 10, {.sweepAngle = 360}, 7)}), raised,
          gold},
         {roundedRect(8, 42, 65, 48, 7), {.bevel = 7, .bevelHeight = 7}, lacquer},
         {roundedRect(3, 26, 75, 21, 6), {.thickness = 3, .bevel = 6, .bevelHeight = 6}, lacquer},
         {roundedRect(34, 26, 13, 64, 1), raised, gold},
         {joined({arc(73, 60, 12, {.sweepAngle = 180}, 7), roundedRect(57.5f, 58, 7, 12, 1),
                  roundedRect(81.5f, 58, 7, 12, 1)}),
          {.thickness = 4, .bevel = 3, .bevelHeight = 3},
          metal(0xdfe6f2)},
         {roundedRect(51, 64, 44, 32, 7), {.thickness = 5, .bevel = 5, .bevelHeight = 5}, metal(0x7f9cd8)},
         {joined({circle(73, 77, 4.5f), roundedRect(71, 77, 4, 11, 1)}),
          {.thickness = -2},
          {.colour = colour(0x10182e), .gloss = 0.3f}}});
}

/// Draws a price tag, for offers with a temporary discount.
QImage makeSale() {
    auto hung = [](const Path& path) { return moved(path, 48, 52, {.degrees = -38}); };
    Path tag = polygon({{-42, 0}, {-24, -23}, {40, -23}, {40, 23}, {-24, 23}});
    Path percent =
        joined({arc(-12, -8, 6.5f, {.sweepAngle = 360}, 5.5f), arc(12, 8, 6.5f, {.sweepAngle = 360}, 5.5f),
                polyline({{-9, 14}, {9, -14}}, 5.5f)});
    const Profile raised{.thickness = 2, .bevel = 3, .bevelHeight = 3};
    return renderIcon(
        {{hung(tag.united(stroked(tag, 14))), {.bevel = 5, .bevelHeight = 5}, metal(0xf4bc4a)},
         {hung(tag.united(stroked(tag, 4))),
          {.thickness = 2, .bevel = 4, .bevelHeight = 4},
          enamel(0x1fa45c)},
         {hung(circle(-27, 0, 9)), raised, metal(0xffd98a)},
         {hung(circle(-27, 0, 4.5f)), {.thickness = -3}, {.colour = colour(0x0c3a20), .gloss = 0.3f}},
         {moved(percent, 59, 44), raised, {.colour = colour(0xfff6e0), .gloss = 0.4f}}});
}

/// Draws a list on a clipboard, with ticks.
QImage makeList() {
    const Material ink = enamel(0x8ea0c8, 0.2f), done = enamel(0x1fae62);
    std::vector<Layer> pieces = {
        {roundedRect(11, 12, 78, 86, 9), {.bevel = 6, .bevelHeight = 6}, enamel(0xa4562a)},
        {roundedRect(20, 22, 60, 68, 3),
         {.thickness = 2, .bevel = 2, .bevelHeight = 2},
         {.colour = colour(0xfff3dc), .gloss = 0.3f}},
        {joined({roundedRect(32, 8, 36, 17, 5), circle(50, 8, 8)}),
         {.thickness = 4, .bevel = 4, .bevelHeight = 4},
         metal(0xf4bc4a)}};
    for (float y : {40.0f, 58.0f, 76.0f}) {
        pieces.push_back({roundedRect(50, y - 3, 24, 6, 3), {.thickness = 1}, ink});
        pieces.push_back({polyline({{27, y}, {33, y + 6}, {43, y - 7}}, 6),
                          {.thickness = 2, .bevel = 2, .bevelHeight = 2},
                          done});
    }
    return renderIcon(pieces);
}

QImage makeStar(uint32_t rgb, uint32_t rim, int size = iconSize) {
    Path core = moved(star(5, 36, 17), 50, 54);
    return renderIcon({{core.united(stroked(core, 20)), {.bevel = 5, .bevelHeight = 5}, metal(rim)},
                       {core.united(stroked(core, 9)), {.thickness = 1, .dome = 14}, metal(rgb)}},
                      {.size = size});
}

/// Draws a gloved hand that points at something. The fingertip is at (36, 8).
QImage makeHand() {
    Material glove{.colour = colour(0xfff3dc), .gloss = 0.55f, .glow = 0.16f}, cuff = enamel(0x2f6fe8);
    auto part = [](const Path& path) { return moved(path, 4, 4, {.degrees = -8}); };
    Profile round{.thickness = 1.5f, .bevel = 8, .bevelHeight = 7};
    Path palm = joined({roundedRect(29, 5, 19, 62, 9.5f), roundedRect(29, 42, 57, 42, 17)});
    return renderIcon(
        {{part(roundedRect(38, 78, 42, 18, 6)), {.bevel = 5, .bevelHeight = 5}, cuff},
         {part(palm), {.bevel = 9, .bevelHeight = 8}, glove},
         {part(roundedRect(50, 40, 18, 31, 9)), round, glove},
         {part(roundedRect(68, 43, 17, 27, 8.5f)), round, glove},
         {part(moved(roundedRect(-9, -21, 18, 42, 9), 46, 66, {.degrees = 72})), round, glove}});
}

/// Draws a sleeping cloud, which means that there is no internet connection.
QImage makeSleepingCloud() {
    Path cloud =
        joined({roundedRect(2, 54, 92, 36, 18), circle(30, 52, 17), circle(54, 47, 23), circle(74, 62, 15)});
    auto snore = [](float x, float y, float scale) {
        return Layer{moved(polyline({{-6, -6}, {6, -6}, {-6, 6}, {6, 6}}, 4.2f), x, y,
                           {.scale = scale, .degrees = 12}),
                     {.bevel = 2 * scale, .bevelHeight = 2 * scale},
                     metal(0xffd168)};
    };
    return renderIcon({{cloud,
                        {.dome = 9, .bevel = 9, .bevelHeight = 6},
                        {.colour = colour(0xe4edff), .gloss = 0.5f, .glow = 0.2f}},
                       {joined({ellipse(25, 73, 6, 3.6f), ellipse(71, 73, 6, 3.6f)}),
                        {},
                        {.colour = colour(0xffb3a8), .gloss = 0.4f, .glow = 0.2f}},
                       {joined({arc(34, 61, 6, {.startAngle = 200, .sweepAngle = 140}, 2.8f),
                                arc(62, 61, 6, {.startAngle = 200, .sweepAngle = 140}, 2.8f),
                                arc(48, 70, 5, {.startAngle = 215, .sweepAngle = 110}, 2.6f)}),
                        {},
                        {.colour = colour(0x1a2a52), .gloss = 0.3f}},
                       snore(81, 27, 0.7f),
                       snore(92, 10, 1)},
                      {.size = 640});
}

/// Draws the face that reacts to a rating of one to five stars. One star gives tears, and five stars give
/// stars in the eyes.
QImage makeFace(int stars) {
    constexpr uint32_t skins[] = {0xf88440, 0xf89a36, 0xf8aa30, 0xf8b42e, 0xf8b82e};
    const Material ink{.colour = colour(0x3a1808), .gloss = 0.35f},
        white{.colour = colour(0xfffaf0), .gloss = 0.6f, .glow = 0.25f};
    const Profile raised{.bevel = 1.6f, .bevelHeight = 0.8f};
    auto both = [](const Path& left) { return left.united(QTransform(-1, 0, 0, 1, 100, 0).map(left)); };
    std::vector<Layer> face{{circle(50, 50, 46),
                             {.dome = 26},
                             {.colour = colour(skins[stars - 1]), .gloss = 0.6f, .glow = 0.24f}}};
    auto add = [&](const Path& path, Material material, Profile rise = {}) {
        face.push_back({path, rise, material});
    };

    if (stars >= 4)
        add(both(ellipse(21, 58, 7, 4.6f)), {.colour = colour(0xff8a50), .gloss = 0.5f, .glow = 0.24f});
    if (stars == 5) {
        Path eye = moved(star(5, 11, 5.4f), 32, 39, {.degrees = -8});
        add(both(eye.united(stroked(eye, 3))), enamel(0xe8263a), {.thickness = 0.6f, .dome = 3});
    } else {
        add(both(ellipse(35, 44, 5.2f, 7.4f)), ink, {.dome = 2});
        add(joined({circle(33.4f, 41, 1.9f), circle(63.4f, 41, 1.9f)}), white);
    }
    const Path brows[] = {polyline({{24, 35}, {40, 27}}, 3.4f), polyline({{26, 32}, {40, 29}}, 3.2f),
                          polyline({{28, 30}, {41, 30}}, 3.2f),
                          arc(35, 37, 10, {.startAngle = 55, .sweepAngle = 75}, 3.2f)};
    if (stars < 5) add(both(brows[stars - 1]), ink, raised);

    const Path lips[] = {arc(50, 83, 18, {.startAngle = 35, .sweepAngle = 110}, 4.6f),
                         arc(50, 92, 25, {.startAngle = 58, .sweepAngle = 64}, 4.4f),
                         polyline({{37, 69}, {63, 69}}, 4.4f),
                         arc(50, 53, 22, {.startAngle = 212, .sweepAngle = 116}, 4.6f)};
    if (stars < 5) {
        add(lips[stars - 1], ink, raised);
    } else {
        Path laugh = ellipse(50, 59, 22, 24).intersected(roundedRect(20, 59, 60, 30, 0));
        add(laugh.united(stroked(laugh, 3.5f)), ink);
        add(laugh.intersected(roundedRect(20, 59, 60, 6.5f, 0)), white);
        add(laugh.intersected(ellipse(50, 82, 13, 9)),
            {.colour = colour(0xf0545a), .gloss = 0.5f, .glow = 0.15f});
    }
    if (stars == 1)
        add(joined({circle(75, 66, 6), polygon({{69.6f, 63.4f}, {73, 51}, {80, 62.7f}})}),
            {.colour = colour(0x58b8ff), .gloss = 0.9f, .glow = 0.25f}, {.thickness = 0.6f, .dome = 4});
    return renderIcon(face, {.size = 480});
}

} // namespace

Pictures iconPictures() {
    Pictures all{
        {"icons/heart-red.png", [] { return makeHeart(0xe8263a, 0.9f); }},
        {"icons/heart-grey.png", [] { return makeHeart(0x59647e, 0.5f); }},
        {"icons/bolt-blue.png", [] { return makeBolt(0x2f9bff, 0xdbe9ff); }},
        {"icons/bolt-red.png", [] { return makeBolt(0xff3b30, 0xffe0d0); }},
        {"icons/bolt-gray.png", [] { return makeBolt(0x6b7488, 0xb8c0d0); }},
        {"icons/power-aim.png", makePowerAim},
        {"icons/coin.png", makeGoldCoin},
        {"icons/coin-silver.png", makeSilverCoin},
        {"icons/gem.png", makeGem},
        {"icons/crown.png", [] { return makeCrown(); }},
        {"icons/cup.png", makeTrophy},
        {"icons/chest.png", makeChest},
        {"icons/deals.png", makeDeal},
        {"icons/sale.png", makeSale},
        {"icons/tasks.png", makeList},
        {"icons/robot.png", makeRobot},
        {"icons/hand.png", makeHand},
        {"icons/sleeping-cloud.png", makeSleepingCloud},
        {"icons/star-gold.png", [] { return makeStar(0xffc83e, 0xc27a1c); }},
        {"icons/star-grey.png", [] { return makeStar(0x4a5a84, 0x2a3760); }},
        {"result/star-gold.png", [] { return makeStar(0xffc83e, 0xc27a1c, 560); }},
        {"result/star-grey.png", [] { return makeStar(0x4a5a84, 0x2a3760, 560); }},
        {"result/crown.png", [] { return makeCrown(448); }},
    };
    for (int stars = 1; stars <= 5; ++stars)
        all.push_back({QString("faces/%1.png").arg(stars), [stars] { return makeFace(stars); }});
    for (const Sign& sign : signs) {
        all.push_back(
            {QString("signs/%1.png").arg(sign.name), [&sign] { return makeSign(sign.path(), false); }});
        all.push_back(
            {QString("signs/dark/%1.png").arg(sign.name), [&sign] { return makeSign(sign.path(), true); }});
    }
    return all;
}

// Draws the emojis that players send each other: twelve small emojis, and six large animated emojis. All are
// drawn in a square of 100 x 100.
#include "Art.h"
#include "IconRenderer.h"

namespace {

constexpr int Small = 256, Large = 400;
constexpr uint32_t Gold = 0xf8b82e, Flesh = 0xffc94a;
const Material Ink{.colour = colour(0x3a1808), .gloss = 0.35f},
    White{.colour = colour(0xfffaf0), .gloss = 0.6f, .glow = 0.25f},
    Tongue{.colour = colour(0xf0545a), .gloss = 0.5f, .glow = 0.15f},
    Water{.colour = colour(0x58b8ff), .gloss = 0.9f, .glow = 0.25f};

// Draws a round face. Functions for both eyes or both brows take the shape of the left one, and mirror it.
class Face {
public:
    explicit Face(uint32_t skin = Gold, float x = 50, float y = 52, float r = 44) {
        add(circle(x, y, r), {.colour = colour(skin), .gloss = 0.6f, .glow = 0.24f}, {.dome = r * 0.56f});
    }

    Face& add(const Path& path, const Material& material, const Profile& rise = {}) {
        pieces.push_back({path, rise, material});
        return *this;
    }
    Face& both(const Path& left, const Material& material, const Profile& rise = {}) {
        return add(left.united(mirrored(left)), material, rise);
    }
    // Adds a flat shape on top of the face. The shape can extend beyond the edge of the face.
    Face& over(const Path& path, const Material& material, Profile rise = {}) {
        rise.thickness += 22;
        rise.followsSurface = false;
        return add(path, material, rise);
    }
    // Draws a thick line on the face.
    Face& draw(const Path& line, const Material& material = Ink) {
        return add(line, material, {.bevel = 1.6f, .bevelHeight = 0.8f});
    }
    Face& drawBoth(const Path& left) { return draw(left.united(mirrored(left))); }

    Face& eye(float x, float y, float r) {
        add(ellipse(x, y, r, r * 1.35f), Ink, {.dome = r * 0.4f});
        return add(circle(x - r * 0.3f, y - r * 0.55f, r * 0.38f), White);
    }
    Face& eyes(float y = 45, float r = 5.6f) { return eye(34, y, r).eye(66, y, r); }
    Face& blush(float y = 62) {
        return both(ellipse(20, y, 7, 4.6f), {.colour = colour(0xff8a50), .gloss = 0.5f, .glow = 0.24f});
    }
    // Draws an open mouth with teeth and tongue. The upper edge is straight, and `deep` is the height of the
    // mouth.
    Face& laugh(float y, float wide, float deep) {
        Path mouth = ellipse(50, y, wide, deep).intersected(roundedRect(50 - wide, y, 2 * wide, deep, 0));
        mouth = mouth.united(stroked(mouth, 4));
        add(mouth, Ink);
        add(mouth.intersected(roundedRect(52 - wide, y, 2 * wide - 4, deep * 0.28f, 1)), White);
        return add(mouth.intersected(ellipse(50, y + deep, wide * 0.62f, deep * 0.44f)), Tongue);
    }
    Face& drop(float x, float y, float size) {
        return over(moved(joined({circle(0, 0, 6), polygon({{-5.6f, -2.2f}, {0, -15}, {5.6f, -2.2f}})}), x, y,
                          {.scale = size}),
                    Water, {.dome = 4 * size});
    }

    QImage picture(int size = Small) const { return renderIcon(pieces, {.size = size}); }
    std::vector<Layer> pieces;
};

Path brow(QPointF a, QPointF b) { return polyline({a, b}, 4.2f); }
Path shut(float x, float y, float r = 8) {
    return arc(x, y, r, {.startAngle = 25, .sweepAngle = 130}, 4.4f);
} // a laughing, closed eye
Path asleep(float x, float y, float r = 8) {
    return arc(x, y, r, {.startAngle = 205, .sweepAngle = 130}, 4.4f);
} // a sleeping eye

// Adds a hand in a mitten, with the fingers up and the thumb to the right.
void addHand(Face& face, float x, float y, float size, float turn) {
    const Material glove{.colour = colour(Flesh), .gloss = 0.55f, .glow = 0.26f};
    auto at = [&](const Path& path) { return moved(path, x, y, {.scale = size, .degrees = turn}); };
    const Profile round{.thickness = 1, .bevel = 5, .bevelHeight = 5};
    Path all = joined({roundedRect(-17, -6, 34, 32, 14), line({-11, 4}, {-15, -25}, 9.5f),
                       line({-3, 2}, {-4, -31}, 9.5f), line({6, 2}, {8, -29}, 9.5f),
                       line({13, 8}, {18, -18}, 9), line({-10, 16}, {-29, 0}, 10)});
    face.over(at(all.united(stroked(all, 3))), {.colour = colour(0xb86a10), .gloss = 0.4f, .glow = 0.1f});
    face.add(at(all), glove, round);
}

// --- Free emojis

QImage makeHappy() { return Face().drawBoth(shut(33, 50)).blush().laugh(58, 23, 25).picture(); }

QImage makeTongue() {
    Face face;
    face.eye(34, 43, 6).draw(polyline({{60, 37}, {74, 43}, {60, 49}}, 4.4f)).blush(58);
    face.draw(arc(50, 48, 23, {.startAngle = 205, .sweepAngle = 130}, 4.6f));
    Path tongue = moved(roundedRect(-10, 0, 20, 27, 10), 56, 67, {.degrees = -12});
    face.add(tongue.united(stroked(tongue, 3)), Ink).add(tongue, Tongue, {.bevel = 5, .bevelHeight = 4});
    return face
        .draw(moved(line({0, 4}, {0, 15}, 2), 56, 67, {.degrees = -12}),
              {.colour = colour(0xb82a3a), .gloss = 0.4f})
        .picture();
}

QImage makeKiss() {
    Face face;
    face.drawBoth(asleep(33, 42)).blush(58);
    face.draw(joined({arc(47, 63, 5.5f, {.startAngle = 90, .sweepAngle = -180}, 4),
                      arc(47, 74, 5.5f, {.startAngle = 90, .sweepAngle = -180}, 4)}));
    Path love = moved(heart(), 60, 56, {.scale = 0.42f, .degrees = 12});
    return face.over(love, enamel(0xe8263a, 0.9f), {.dome = 9}).picture();
}

QImage makeParty() {
    Face face(Gold, 50, 58, 40);
    face.drawBoth(shut(35, 55, 7)).blush(67);
    const QPointF tip{74, 7};
    Path hat = polygon({{38, 24}, tip, {86, 42}});
    face.over(hat.united(stroked(hat, 4)), enamel(0x3f7cf0), {.dome = 8});
    for (float t : {0.28f, 0.68f}) {
        QPointF a = QPointF{38, 24} * (1 - t) + tip * t, b = QPointF{86, 42} * (1 - t) + tip * t;
        face.add(line(a, b, 5), enamel(0xffd23c));
    }
    face.add(circle(float(tip.x()), float(tip.y()) + 2, 6.5f), enamel(0xf0453a), {.dome = 6});
    // Draws a party blower, rolled out to the left.
    face.over(joined({line({50, 77}, {20, 84}, 10), circle(17, 83, 9)}), enamel(0xf0453a),
              {.bevel = 4, .bevelHeight = 4});
    face.add(joined({line({42, 74.5f}, {44, 83}, 4), line({31, 77}, {33, 86}, 4)}), enamel(0xffd23c));
    face.add(ring(17, 83, 4, 2.4f), enamel(0xffd23c));
    face.add(circle(53, 76, 5.5f), Ink, {.dome = 2});
    for (auto [x, y, tint] :
         {std::tuple{10, 26, 0x35c07cu}, {24, 10, 0xf0453au}, {94, 62, 0xb56cf0u}, {6, 58, 0x3f7cf0u}})
        face.add(moved(roundedRect(-4, -2.5f, 8, 5, 1), float(x), float(y), {.degrees = float(x * 7)}),
                 enamel(tint), {.thickness = 1});
    return face.picture();
}

QImage makeThink() {
    Face face(Gold, 52, 48, 44);
    face.eye(38, 40, 5.6f).eye(69, 38, 5.6f);
    face.draw(joined({brow({29, 27}, {45, 29}), arc(69, 30, 10, {.startAngle = 40, .sweepAngle = 100}, 4.2f),
                      polyline({{42, 66}, {62, 61}}, 4.6f)}));
    const Material glove{.colour = colour(Flesh), .gloss = 0.55f, .glow = 0.26f};
    Path fist = joined({roundedRect(10, 73, 40, 27, 13), line({22, 80}, {49, 74}, 11)}),
         thumb = line({20, 84}, {24, 60}, 11);
    for (auto& part : {thumb, fist}) {
        face.over(part.united(stroked(part, 3)), {.colour = colour(0xb86a10), .gloss = 0.4f, .glow = 0.1f});
        face.add(part, glove, {.thickness = 1, .bevel = 5, .bevelHeight = 5});
    }
    return face.picture();
}

QImage makeSleepy() {
    Face face(Gold, 48, 58, 40);
    face.drawBoth(asleep(33, 56, 7)).blush(68);
    face.add(ellipse(50, 76, 6, 7.5f), Ink);
    Path cap = smoothShape(
        {{10, 42}, {22, 18}, {50, 6}, {76, 14}, {96, 38}, {96, 58}, {84, 42}, {82, 44}, {48, 30}, {14, 48}});
    face.over(cap, enamel(0x3f6fe0), {.dome = 10});
    Path brim = polyline({{12, 47}, {30, 33}, {50, 29}, {70, 33}, {85, 46}}, 10);
    face.over(brim, White, {.thickness = 5, .bevel = 5, .bevelHeight = 5})
        .over(circle(94, 61, 8), White, {.dome = 7});
    for (auto [x, y, size] : {std::tuple{13, 21, 0.72f}, {3, 6, 0.5f}})
        face.draw(moved(polyline({{-8, -8}, {8, -8}, {-8, 8}, {8, 8}}, 5.4f), float(x), float(y),
                        {.scale = size, .degrees = -8}),
                  metal(0xffe9a8));
    return face.picture();
}

QImage makePhew() {
    Face face;
    face.eyes(42).drawBoth(brow({25, 30}, {40, 25}));
    Path mouth = roundedRect(26, 58, 48, 19, 9);
    face.add(mouth.united(stroked(mouth, 5)), Ink).add(mouth, White);
    face.add(joined({line({27, 67.5f}, {73, 67.5f}, 2), line({38, 59}, {38, 76}, 2),
                     line({50, 59}, {50, 76}, 2), line({62, 59}, {62, 76}, 2)}),
             Ink);
    return face.drop(86, 34, 1.5f).picture();
}

QImage makePlease() {
    Face face;
    face.drawBoth(brow({20, 32}, {37, 25}));
    for (float x : {32.f, 68.f}) {
        face.add(circle(x, 51, 13.5f), Ink, {.dome = 4});
        face.add(ellipse(x, 59, 9.5f, 4.5f), {.colour = colour(0x9a5a30), .gloss = 0.5f, .glow = 0.15f});
        face.add(joined({circle(x - 4, 45.5f, 4.8f), circle(x + 5, 55, 2.4f)}), White);
    }
    return face.blush(69).draw(arc(50, 86, 9, {.startAngle = 35, .sweepAngle = 110}, 4.4f)).picture();
}

QImage makeDizzy() {
    Face face(Gold, 50, 58, 40);
    Path spiral(QPointF(0, 0));
    for (int i = 1; i <= 40; ++i) {
        double a = i * 0.34, r = i * 0.25;
        spiral.lineTo(r * std::cos(a), r * std::sin(a));
    }
    Path eye = stroked(spiral, 3.2f);
    face.draw(joined({moved(eye, 33, 52), moved(eye, 68, 52, {.degrees = 90})}));
    Path mouth(QPointF(33, 78));
    mouth.cubicTo(39, 70, 42, 70, 47, 77);
    mouth.cubicTo(52, 84, 55, 84, 60, 77);
    mouth.cubicTo(62, 73, 65, 72, 68, 74);
    face.draw(stroked(mouth, 4.6f));
    for (auto [x, y, size, turn] : {std::tuple{15, 20, 1.f, -14}, {50, 9, 1.2f, 4}, {85, 20, 1.f, 18}}) {
        Path one = moved(star(5, 8, 4), float(x), float(y), {.scale = size, .degrees = float(turn)});
        face.over(one.united(stroked(one, 3)), metal(0xffe27a), {.dome = 4});
    }
    return face.picture();
}

QImage makeDevil() {
    Face face(0x9a55e0, 50, 57, 41);
    Path horn = smoothShape({{14, 34}, {6, 18}, {8, 2}, {18, 14}, {32, 22}, {26, 30}});
    face.over(horn.united(mirrored(horn)), enamel(0xe8394a), {.dome = 7});
    face.both(circle(34, 52, 7.5f), {.colour = colour(0xffe66a), .gloss = 0.6f, .glow = 0.4f})
        .both(ellipse(36, 53, 3.2f, 5), Ink);
    face.drawBoth(polyline({{21, 38}, {43, 47}}, 5.5f));
    Path grin(QPointF(26, 68));
    grin.quadTo(50, 79, 74, 65);
    grin.quadTo(68, 90, 47, 88);
    grin.quadTo(32, 84, 26, 68);
    face.add(grin.united(stroked(grin, 3.5f)), Ink)
        .add(grin.intersected(roundedRect(20, 60, 60, 16.5f, 0)), White);
    return face.picture();
}

QImage makeHello() {
    Face face(Gold, 43, 49, 41);
    face.eye(30, 42, 5.4f).eye(58, 42, 5.4f);
    face.add(ellipse(15, 57, 6, 4), {.colour = colour(0xff8a50), .gloss = 0.5f, .glow = 0.24f})
        .add(ellipse(72, 57, 6, 4), {.colour = colour(0xff8a50), .gloss = 0.5f, .glow = 0.24f});
    face.draw(arc(44, 52, 17, {.startAngle = 200, .sweepAngle = 140}, 4.8f));
    addHand(face, 76, 77, 0.86f, 14);
    return face.picture();
}

QImage makeKing() {
    Face face(Gold, 50, 60, 39);
    for (float x : {34.f, 66.f}) {
        face.add(circle(x, 58, 7.2f), White, {.dome = 2}).add(circle(x + 2.5f, 59.5f, 4), Ink);
        face.add(roundedRect(x - 9, 48.5f, 18, 9, 2),
                 {.colour = colour(0xe29a1c), .gloss = 0.5f, .glow = 0.2f}, {.thickness = 0.6f});
    }
    Path smirk(QPointF(34, 78));
    smirk.cubicTo(46, 84, 60, 82, 68, 71);
    face.draw(stroked(smirk, 4.8f));
    Path crown = polygon({{19, 38}, {12, 11}, {32, 22}, {50, 4}, {68, 22}, {88, 11}, {81, 38}});
    crown = crown.united(stroked(crown, 4));
    face.over(crown, metal(0xffd050), {.dome = 8});
    face.over(roundedRect(15, 32, 70, 11, 5), enamel(0xc81e36),
              {.thickness = 6, .bevel = 4, .bevelHeight = 3});
    for (auto [x, y] : {std::pair{12, 10}, {50, 4}, {88, 10}})
        face.add(circle(float(x), float(y), 5), metal(0xfff0c0), {.dome = 5});
    return face.add(ellipse(50, 23, 5, 6.5f), enamel(0xe02a3a, 0.95f), {.dome = 4}).picture();
}

// --- Paid emojis

QImage makeLaugh() {
    Face face;
    face.drawBoth(polyline({{24, 34}, {42, 43}, {24, 51}}, 5)).blush(66);
    face.laugh(57, 27, 31);
    for (auto& piece : face.pieces)
        piece.path = QTransform().translate(50, 52).rotate(-14).translate(-50, -52).map(piece.path);
    return face.drop(8, 52, 1.55f).drop(92, 30, 1.55f).picture(Large);
}

QImage makeLove() {
    Face face;
    Path eye = moved(heart(), 11, 26, {.scale = 0.37f, .degrees = -10});
    face.over(eye.united(mirrored(eye)), enamel(0xf0243c, 0.95f), {.thickness = 2, .dome = 7});
    return face.blush(68).laugh(63, 21, 23).picture(Large);
}

QImage makeAngry() {
    Face face(0xf0482a);
    face.both(circle(33, 49, 8), White, {.dome = 3}).both(circle(36, 51, 4.2f), Ink);
    face.drawBoth(polyline({{18, 31}, {44, 44}}, 7));
    Path mouth = smoothShape({{28, 78}, {32, 68}, {50, 64}, {68, 68}, {72, 78}, {50, 76}});
    face.add(mouth.united(stroked(mouth, 5)), Ink).add(mouth, White);
    face.add(joined({line({39, 64}, {38, 80}, 2), line({50, 62}, {50, 79}, 2), line({61, 64}, {62, 80}, 2)}),
             Ink);
    return face.picture(Large);
}

QImage makeCry() {
    Face face;
    face.drawBoth(brow({19, 37}, {39, 27})).drawBoth(asleep(32, 42, 9));
    Path stream = joined({roundedRect(23, 50, 18, 46, 8), ellipse(31, 94, 14, 8)});
    face.over(stream.united(mirrored(stream)), Water, {.bevel = 4, .bevelHeight = 4});
    face.both(joined({line({28, 58}, {28, 80}, 2.4f), line({35, 66}, {35, 86}, 2)}),
              {.colour = colour(0xd8f2ff), .gloss = 0.8f, .glow = 0.35f});
    Path mouth = joined({circle(50, 70, 9), roundedRect(41, 70, 18, 14, 6)});
    face.add(mouth.united(stroked(mouth, 3)), Ink).add(mouth.intersected(ellipse(50, 85, 8, 7)), Tongue);
    return face.picture(Large);
}

std::vector<Layer> sunglasses() {
    Path glass = smoothShape({{10, 36}, {28, 33}, {46, 36}, {45, 50}, {35, 59}, {20, 57}, {11, 47}});
    Path both = glass.united(mirrored(glass)),
         rim = both.united(stroked(both, 5)).united(roundedRect(40, 35, 20, 7, 3));
    std::vector<Layer> all{
        {rim, {.thickness = 2, .bevel = 3, .bevelHeight = 3}, metal(0xffd05a)},
        {both, {.thickness = -1, .dome = 3}, {.colour = colour(0x10131f), .gloss = 0.95f}}};
    Path shine = both.intersected(joined({line({22, 62}, {36, 28}, 5), line({31, 62}, {43, 32}, 2.4f),
                                          line({67, 62}, {81, 28}, 5), line({76, 62}, {88, 32}, 2.4f)}));
    all.push_back({shine, {}, {.colour = colour(0x7fa8e8), .gloss = 0.8f, .glow = 0.25f}});
    return all;
}

QImage makeCool(bool withGlasses) {
    Face face;
    Path smirk(QPointF(32, 72));
    smirk.cubicTo(46, 82, 62, 80, 71, 66);
    face.draw(stroked(smirk, 5));
    if (withGlasses)
        for (auto& piece : sunglasses()) face.pieces.push_back(piece);
    else
        face.eyes(46, 5.6f).drawBoth(brow({26, 32}, {42, 32}));
    return face.picture(Large);
}

QImage makeSurprise() {
    Face face;
    face.drawBoth(arc(32, 32, 11, {.startAngle = 40, .sweepAngle = 100}, 4.4f));
    face.both(circle(32, 45, 11), White, {.thickness = 0.5f, .dome = 4}).both(circle(32, 45, 4.4f), Ink);
    Path mouth = ellipse(50, 75, 11, 15);
    face.add(mouth.united(stroked(mouth, 3)), Ink).add(mouth.intersected(ellipse(50, 89, 9, 8)), Tongue);
    addHand(face, 20, 79, 0.66f, 12);
    for (size_t end = face.pieces.size(), i = end - 2; i < end; ++i) {
        Layer other = face.pieces[i];
        other.path = mirrored(other.path);
        face.pieces.push_back(other);
    }
    return face.picture(Large);
}

// --- Separate parts of the animated emojis

QImage makePuff() {
    Path cloud =
        joined({circle(30, 58, 20), circle(54, 42, 24), circle(74, 62, 18), roundedRect(20, 56, 66, 24, 12)});
    return renderIcon({{cloud,
                        {.dome = 14, .bevel = 8, .bevelHeight = 6},
                        {.colour = colour(0xf2f4fa), .gloss = 0.4f, .glow = 0.3f}}},
                      {.size = 160});
}

QImage makeTear() {
    return renderIcon(
        {{joined({circle(50, 64, 26), polygon({{25.5f, 55}, {50, 2}, {74.5f, 55}})}), {.dome = 18}, Water}},
        {.size = 128});
}

} // namespace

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
            {"emoji/cool.png", [] { return makeCool(true); }},
            {"emoji/surprise.png", makeSurprise},
            {"emoji/parts/cool-face.png", [] { return makeCool(false); }},
            {"emoji/parts/glasses.png", [] { return renderIcon(sunglasses(), {.size = Large}); }},
            {"emoji/parts/puff.png", makePuff},
            {"emoji/parts/tear.png", makeTear}};
}

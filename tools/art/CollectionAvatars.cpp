// Draws the avatars that players can win or buy: characters with a story. Like the free avatars, they are
// modelled with `Portrait`, in a square of 100 x 100.
#include "Collection.h"
#include "Portrait.h"

namespace {

constexpr uint32_t gold = 0xf2be50, ink = 0x1c1210;

Path curve(std::initializer_list<QPointF> p, float width) { // a Bezier curve: start, two control points, end
    const QPointF* q = p.begin();
    Path path(q[0]);
    path.cubicTo(q[1], q[2], q[3]);
    return stroked(path, width);
}

// Draws rays or stars behind the head.
void rays(Portrait& f, int count, uint32_t rgb, float strength = 0.35f) {
    f.paint(
        rotatedCopies(polygon({{0, 0}, {80, -80.0 * M_PI / 2 / count}, {80, 80.0 * M_PI / 2 / count}}), count)
            .translated(50, 50),
        rgb, strength);
}
void stars(Portrait& f, uint32_t rgb, int seed, int count = 12) {
    for (int i = 0; i < count; ++i) {
        float a = 2 * float(M_PI) * (i + 0.7f * randomAt(i, seed)) / count,
              r = 36 + 11 * randomAt(i, seed, 2), s = 1.5f + 2.3f * randomAt(i, seed, 3);
        f.paint(moved(star(4, s, s * 0.3f), 50 + r * std::cos(a), 50 + r * std::sin(a)), rgb, 0.95f);
    }
}

void bust(Portrait& f, uint32_t skin, uint32_t shirt, float dome = 9) {
    f.addShape(roundedRect(41, 64, 18, 26, 8), skin, {.dome = 5});
    f.addShape(smoothShape({{50, 80}, {70, 84}, {88, 94}, {92, 120}, {8, 120}, {12, 94}, {30, 84}}), shirt,
               {.dome = dome});
    f.addDetail(smoothShape({{38, 80}, {50, 92}, {62, 80}, {58, 76}, {42, 76}}), skin, {.dome = 2});
}
void head(Portrait& f, uint32_t skin, bool ears = true, uint32_t cheeks = 0xe8604a) {
    if (ears) f.addShapePair(ellipse(28, 51, 5.5f, 7.5f), skin, {.dome = 4});
    f.addShape(
        smoothShape({{50, 22}, {68, 30}, {71.5f, 48}, {66, 66}, {50, 76}, {34, 66}, {28.5f, 48}, {32, 30}}),
        skin, {.dome = 13});
    f.addBlush(36, 59, 5, cheeks);
    f.addBlush(64, 59, 5, cheeks);
}
void nose(Portrait& f, uint32_t skin) { f.addDetail(ellipse(50, 54, 3.6f, 3.0f), skin, {.dome = 2.4f}); }

// Draws the eyebrows. `lift` is how much higher their outer ends are than their inner ends.
void brows(Portrait& f, uint32_t rgb, float lift = 1, float thick = 2.2f, float y = 39.5f) {
    f.paintPair(
        curve({{35, y - lift + 1}, {38, y - 3 - lift * 0.5f}, {42, y - 2.5f}, {45.5f, y + lift * 0.4f}},
              thick),
        rgb);
}
void lashes(Portrait& f) {
    for (auto [x, y, u, v] : {std::tuple{36.9f, 45.4f, 33.6f, 43.2f}, {37.6f, 43.9f, 35.2f, 41.2f}})
        f.paintPair(line({x, y}, {u, v}, 1.0f), ink);
}
// Draws an open, laughing mouth with teeth and tongue.
void laugh(Portrait& f, float y = 62, float w = 8.5f, float deep = 9) {
    Path mouth(QPointF(50 - w, y));
    mouth.quadTo(50, y + 2, 50 + w, y);
    mouth.cubicTo(50 + w * 0.9f, y + deep * 1.25f, 50 - w * 0.9f, y + deep * 1.25f, 50 - w, y);
    f.paint(stroked(mouth, 1.4f).united(mouth), 0x6a1618);
    f.paint(roundedRect(50 - w, y - 1, 2 * w, 4, 1).intersected(mouth), 0xffffff);
    f.paint(ellipse(50, y + deep, w * 0.55f, deep * 0.35f).intersected(mouth), 0xf0707a);
}
void lips(Portrait& f, float y, uint32_t rgb, float w = 6) {
    f.addDetail(
        smoothShape(
            {{50 - w, y}, {47, y - 2.1f}, {50, y - 1.3f}, {53, y - 2.1f}, {50 + w, y}, {50, y + 3.6f}}),
        rgb, {.dome = 1.2f, .gloss = 0.8f});
    f.paint(curve({{50 - w + 0.5f, y}, {47, y + 1}, {53, y + 1}, {50 + w - 0.5f, y}}, 0.7f), 0x6a1020);
}
void smirk(Portrait& f, float y, uint32_t rgb = 0x4a1d16) {
    f.paint(curve({{43, y + 0.5f}, {48, y + 3.5f}, {55, y + 2}, {58.5f, y - 2.5f}}, 1.8f), rgb);
}

QImage makeLuke() {
    Portrait f(0xffc65a, 0xc4421c);
    rays(f, 9, 0xffe9a0);
    bust(f, 0xe8b084, 0x3a6ea8);
    f.addShape(smoothShape({{30, 78}, {50, 86}, {70, 78}, {74, 86}, {56, 94}, {50, 106}, {44, 94}, {26, 86}}),
               0xd0242c, {.dome = 6});
    for (auto [x, y] : {std::pair{38.f, 85.f}, {50.f, 90.f}, {62.f, 85.f}, {50.f, 98.f}})
        f.paint(circle(x, y, 1.3f), 0xffffff);
    f.addShapePair(smoothShape({{27, 32}, {33, 34}, {32, 46}, {28, 52}, {25, 44}}), 0xb4742c, {.dome = 5});
    head(f, 0xf0bc90);
    nose(f, 0xf0bc90);
    f.addEyes({.fromMiddle = 9.5f, .y = 48, .radius = 3.5f});
    brows(f, 0x9a5c20, 0, 2.4f, 42);
    smirk(f, 64);
    f.paint(line({58, 62.5f}, {74, 58.5f}, 1.3f), 0xe8c050); // a straw in the mouth
    f.addDetail(ellipse(75, 58.2f, 3, 1.6f, {.degrees = -14}), 0xf2d060, {.dome = 1});
    // Draws the character's hat.
    f.addShape(smoothShape({{8, 30}, {14, 25}, {50, 33}, {86, 25}, {92, 30}, {76, 39}, {50, 41}, {24, 39}}),
               0x8a5428, {.dome = 7});
    f.addShape(smoothShape({{28, 33}, {29, 14}, {38, 5}, {50, 10}, {62, 5}, {71, 14}, {72, 33}, {50, 37}}),
               0xa0642f, {.dome = 11});
    f.addDetail(smoothShape({{28, 27}, {50, 31}, {72, 27}, {72, 33}, {50, 37.5f}, {28, 33}}), 0x4a2410,
                {.dome = 2});
    f.addMetal(moved(star(5, 5.2f, 2.3f), 50, 33), gold, 2);
    return f.render();
}

QImage makeChloe() {
    Portrait f(0x8ae0d8, 0x14607a);
    for (auto [x, y, r, rgb] : {std::tuple{14.f, 34.f, 6.f, 0xffd24au},
                                {86.f, 60.f, 7.f, 0xff6a8au},
                                {88.f, 36.f, 4.f, 0xffffffu},
                                {12.f, 62.f, 4.f, 0xf28a3au}})
        f.addDetail(circle(x, y, r), rgb, {.dome = 1.5f, .gloss = 0.8f});
    f.addShape(smoothShape({{50, 14}, {76, 22}, {82, 48}, {77, 72}, {50, 78}, {23, 72}, {18, 48}, {24, 22}}),
               0xf0c05a, {.dome = 6});
    bust(f, 0xf5cfae, 0xfaf6ee);
    for (float y : {88.f, 95.f})
        f.paint(curve({{12, y + 6}, {34, y - 2}, {66, y - 2}, {88, y + 6}}, 2.8f), 0x24407a);
    f.addDetail(smoothShape({{38, 80}, {50, 92}, {62, 80}, {58, 76}, {42, 76}}), 0xf5cfae, {.dome = 2});
    head(f, 0xf8d4b4);
    nose(f, 0xf8d4b4);
    f.addEye(40.5f, 47, 3.5f);
    f.paint(curve({{55.5f, 48}, {57.5f, 44.8f}, {62, 44.8f}, {64, 48}}, 1.8f), ink); // a winking eye
    brows(f, 0xb4802c, -1, 1.9f);
    lashes(f);
    lips(f, 64, 0xd8283c);
    f.paint(ellipse(68, 58, 2.4f, 1.5f, {.degrees = 30}), 0x2a8ae8);
    f.addShape(smoothShape({{25, 52},
                            {23, 28},
                            {36, 18},
                            {62, 17},
                            {76, 28},
                            {75, 52},
                            {70, 38},
                            {58, 32},
                            {38, 36},
                            {30, 40}}),
               0xf6cc6a, {.dome = 6});
    f.addShape(smoothShape({{20, 26}, {26, 9}, {50, 3}, {78, 8}, {86, 22}, {76, 30}, {50, 25}, {28, 32}}),
               0xd0283a, {.dome = 12});
    f.addShape(roundedRect(55, 0.5f, 4, 7, 2), 0xa81c2c, {.dome = 3});
    return f.render();
}

QImage makeJabbar() {
    const uint32_t skin = 0x3fa4e4;
    Portrait f(0xb06af0, 0x2a0c60);
    stars(f, 0xffe9a0, 3, 14);
    f.addShape(circle(50, 9, 8), 0x14121c, {.dome = 7});
    f.addMetal(roundedRect(44, 14, 12, 5, 2), gold, 3);
    bust(f, skin, 0x3898d8, 10);
    f.addShape(smoothShape({{8, 102}, {14, 90}, {30, 84}, {42, 100}, {40, 110}}), 0xc02a4a, {.dome = 6});
    f.addShape(smoothShape({{92, 102}, {86, 90}, {70, 84}, {58, 100}, {60, 110}}), 0xc02a4a, {.dome = 6});
    f.paintPair(curve({{30, 84}, {37, 90}, {41, 98}, {42, 106}}, 2.4f), gold);
    head(f, skin, true, 0x7a5ae0);
    f.addShape(smoothShape({{40, 17}, {50, 13}, {60, 17}, {60, 25}, {50, 29}, {40, 25}}), 0x14121c,
               {.dome = 5});
    nose(f, 0x58b4ee);
    f.addEyes({.fromMiddle = 9.5f, .y = 47, .radius = 3.7f});
    brows(f, 0x14121c, 5, 3.4f, 40);
    laugh(f, 62, 8, 7);
    f.addDetailPair(smoothShape({{50, 59}, {43, 57.5f}, {35, 60}, {29, 55}, {34, 63.5f}, {43, 62.5f}}),
                    0x14121c, {.dome = 1.8f});
    f.addShape(smoothShape({{45, 72}, {55, 72}, {54, 82}, {50, 92}, {46, 82}}), 0x14121c, {.dome = 4});
    f.addMetal(roundedRect(46, 80, 8, 3.4f, 1.5f), gold, 2);
    f.addMetal(ring(25, 62, 4.4f, 2.0f), gold, 2);
    f.addMetal(ring(75, 62, 4.4f, 2.0f), gold, 2);
    f.addMetal(circle(50, 32.5f, 3), gold, 2);
    f.addDetail(circle(50, 32.5f, 1.9f), 0xe8283c, {.dome = 1.6f, .gloss = 0.95f});
    return f.render();
}

void flower(Portrait& f, float x, float y, float r, uint32_t rgb, uint32_t heart = 0xffd24a) {
    f.addShape(rotatedCopies(circle(r * 0.55f, 0, r * 0.42f), 5, 0.25f).translated(x, y), rgb, {.dome = 4});
    f.addDetail(circle(x, y, r * 0.30f), heart, {.dome = 2});
}

QImage makeIleana() {
    Portrait f(0xd8f0a8, 0x3c8a5a);
    for (int i = 0; i < 9; ++i)
        f.paint(moved(petal(0, 15, 4), 50 + 40 * std::cos(i * 0.7f), 50 + 40 * std::sin(i * 0.7f),
                      {.degrees = i * 40.f}),
                0xeaffc8, 0.45f);
    f.addShape(
        smoothShape(
            {{50, 12}, {76, 20}, {84, 46}, {80, 74}, {88, 100}, {12, 100}, {20, 74}, {16, 46}, {24, 20}}),
        0xf2c24a, {.dome = 7});
    for (auto [x, lean] : {std::pair{21.f, 3.f}, {27.f, 1.f}})
        f.paintPair(curve({{x, 50}, {x - 4, 66}, {x + 4, 78}, {x - lean, 96}}, 1.1f), 0xc88a20, 0.8f);
    bust(f, 0xf6d0b0, 0xf8f4ea);
    f.paintPair(curve({{14, 96}, {28, 88}, {34, 86}, {40, 92}}, 2), 0xd8304a);
    f.addShapePair(smoothShape({{30, 47}, {21, 41}, {24, 51}, {29, 57}}), 0xf8d4b4,
                   {.dome = 4}); // pointed ears
    head(f, 0xfad8ba, false);
    nose(f, 0xfad8ba);
    f.addEyes({.fromMiddle = 9.5f, .y = 48, .radius = 3.7f, .rgb = 0x1c5a34});
    brows(f, 0xb8842a, -1, 1.8f, 40.5f);
    lashes(f);
    lips(f, 64.5f, 0xe8506a, 5);
    for (auto [x, y] : {std::pair{36.f, 55.f}, {39.f, 57.f}, {41.5f, 55.f}})
        f.paint(circle(x, y, 0.6f).united(circle(100 - x, y, 0.6f)), 0xc07a50, 0.8f);
    f.addShape(smoothShape({{25, 54},
                            {22, 30},
                            {36, 16},
                            {50, 14},
                            {64, 16},
                            {78, 30},
                            {75, 54},
                            {69, 38},
                            {50, 25},
                            {31, 38}}),
               0xf8cc5a, {.dome = 6});
    for (float x : {29.f, 43.f, 57.f, 71.f})
        f.addShape(moved(petal(-6, 6, 3.4f), x, 17 + 0.012f * (x - 50) * (x - 50),
                         {.degrees = x < 50 ? -30.f : 30.f}),
                   0x3f9a44, {.dome = 3});
    flower(f, 22, 27, 8, 0xff7a9a);
    flower(f, 35, 17, 9, 0xfff4f0, 0xf8a828);
    flower(f, 50, 13, 10.5f, 0xf0406a);
    flower(f, 65, 17, 9, 0xfff4f0, 0xf8a828);
    flower(f, 78, 27, 8, 0xa884f0);
    return f.render();
}

QImage makeEder() {
    Portrait f(0x5ad06a, 0x0c5a34);
    const uint32_t paper[] = {0xffe04a, 0xffffff, 0x3a8af0, 0xff7a3a};
    for (int i = 0; i < 22; ++i) {
        float a = i * 2.39996f, r = 30 + 17 * randomAt(i, 8);
        f.addDetail(moved(roundedRect(-2, -1.2f, 4, 2.4f, 0.5f), 50 + r * std::cos(a), 46 + r * std::sin(a),
                          {.degrees = 360 * randomAt(i, 9)}),
                    paper[i % 4], {.dome = 0.6f});
    }
    bust(f, 0x9a5f3a, 0xffd21c);
    f.addDetailPair(smoothShape({{36, 79}, {40, 78}, {50, 91}, {50, 96}, {42, 90}}), 0x128a3c,
                    {.dome = 1.5f});
    head(f, 0xa4683f);
    nose(f, 0xa4683f);
    f.addEyes({.fromMiddle = 9.5f, .y = 47, .radius = 3.6f});
    brows(f, 0x17100d, -1, 2.6f, 38);
    laugh(f, 61, 10, 10);
    for (float y : {54.f, 57.5f})
        f.paintPair(line({31.5f, y + 0.5f}, {39, y + 1.5f}, 2.1f), y < 56 ? 0xffd21c : 0x14a048);
    f.addShape(
        smoothShape(
            {{27, 42}, {25, 30}, {33, 24}, {67, 24}, {75, 30}, {73, 42}, {68, 34}, {50, 30}, {32, 34}}),
        0x241610, {.dome = 4});
    f.addDetail(smoothShape({{26.5f, 33}, {50, 26}, {73.5f, 33}, {74, 39}, {50, 32.5f}, {26, 39}}), 0x16a04a,
                {.dome = 2.5f});
    for (auto [x, y, r] :
         {std::tuple{36, 18, 8}, {64, 18, 8}, {42, 11, 8}, {58, 11, 8}, {50, 8, 9}, {50, 18, 9}})
        f.addShape(circle(x, y, r), 0x1c120d, {.dome = 8});
    return f.render();
}

QImage makeFred() {
    const uint32_t beard = 0xd8581c;
    Portrait f(0xc8ecff, 0x2a6a9c);
    for (int i = 0; i < 16; ++i)
        f.paint(circle(50 + (30 + 17 * randomAt(i, 2)) * std::cos(i * 2.4f),
                       48 + (30 + 17 * randomAt(i, 2)) * std::sin(i * 2.4f), 0.8f + randomAt(i, 5)),
                0xffffff);
    for (float side : {0.f, 1.f}) { // horns
        Path horn = smoothShape({{27, 30}, {15, 27}, {7, 16}, {8, 4}, {13, 14}, {22, 19}, {31, 20}});
        f.addShape(side ? mirrored(horn) : horn, 0xf6ead0, {.dome = 7});
        Path tip = smoothShape({{8, 4}, {7.5f, 12}, {10.5f, 17.5f}, {14, 15}, {11, 11}});
        f.addDetail(side ? mirrored(tip) : tip, 0x6a4a30, {.dome = 0.6f});
    }
    f.addShape(smoothShape({{50, 80}, {74, 82}, {92, 92}, {96, 120}, {4, 120}, {8, 92}, {26, 82}}), 0x7a5a3c,
               {.dome = 10});
    for (int i = 0; i < 9; ++i)
        f.addShape(circle(10 + i * 10, 90 - 4 * std::sin(i * float(M_PI) / 8), 6.5f),
                   i % 2 ? 0xb89a78 : 0xa08262, {.dome = 5});
    head(f, 0xf2c4a0);
    f.addShape(smoothShape({{28, 48},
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
                            {27, 70}}),
               beard, {.dome = 9});
    for (float x : {40.f, 50.f, 60.f})
        f.paint(curve({{x, 70}, {x + 1, 76}, {x - 2, 82}, {x, 88}}, 0.9f), 0x9a380c, 0.7f);
    laugh(f, 65, 6.5f, 6);
    f.addDetailPair(smoothShape({{50, 58}, {42, 57}, {32, 62}, {28, 70}, {36, 67}, {44, 65}, {50, 62.5f}}),
                    0xe8682a, {.dome = 2.6f});
    f.addShapePair(smoothShape({{35, 82}, {41, 82}, {40, 94}, {36, 98}, {33, 92}}), beard, {.dome = 5});
    f.addMetal(roundedRect(33.5f, 88, 7, 4, 1.5f), gold, 2);
    f.addMetal(roundedRect(59.5f, 88, 7, 4, 1.5f), gold, 2);
    f.addDetail(ellipse(50, 54, 4.6f, 3.8f), 0xf0a888, {.dome = 3});
    f.addEyes({.fromMiddle = 9.5f, .y = 46.5f, .radius = 3.5f});
    brows(f, beard, -1.5f, 3.4f, 40.5f);
    f.addShape(smoothShape({{24, 38}, {24, 22}, {36, 9}, {50, 5}, {64, 9}, {76, 22}, {76, 38}, {50, 31}}),
               0x9aa6b6, {.dome = 12, .gloss = 0.8f});
    f.addMetal(smoothShape({{23, 34}, {50, 26.5f}, {77, 34}, {77, 40.5f}, {50, 33.5f}, {23, 40.5f}}), gold,
               2.5f);
    f.addMetal(roundedRect(47, 6, 6, 26, 2.5f), gold, 2.5f);
    for (float x : {30.f, 40.f})
        f.paint(
            circle(x, 36.8f - (x - 30) * 0.22f, 1.2f).united(circle(100 - x, 36.8f - (x - 30) * 0.22f, 1.2f)),
            0x7a4a10);
    return f.render();
}

QImage makeAxel() {
    Portrait f(0xff4aa0, 0x2a0a4a);
    for (auto [x, y, s, turn] : {std::tuple{15.f, 40.f, 1.0f, -14.f}, {85.f, 40.f, 1.0f, 14.f}})
        f.paint(moved(polygon({{3, -16}, {-7, 2}, {-1, 2}, {-3, 16}, {7, -4}, {1, -4}}), x, y,
                      {.scale = s, .degrees = turn}),
                0xffe83a);
    bust(f, 0xeebc96, 0x1c1c26);
    f.addShapePair(smoothShape({{33, 78}, {42, 84}, {48, 104}, {34, 104}, {24, 90}}), 0x2c2c3a, {.dome = 5});
    for (auto [x, y] : {std::pair{31.f, 87.f}, {35.f, 93.f}, {39.f, 99.f}})
        f.addMetal(circle(x, y, 1.6f).united(circle(100 - x, y, 1.6f)), 0xe4eaf4, 2);
    head(f, 0xf2c4a0);
    nose(f, 0xf2c4a0);
    laugh(f, 62, 7.5f, 7);
    f.addDetail(ellipse(52, 70, 4.2f, 5), 0xf0606e, {.dome = 2}); // the tongue sticks out
    f.paint(line({52, 67}, {52, 72}, 0.8f), 0xc03a4a);
    // Draws hair that looks like flames.
    for (auto [x, y, length, lean, rgb] : {std::tuple{28.f, 36.f, 26.f, -150.f, 0x17141cu},
                                           {72.f, 36.f, 26.f, -30.f, 0x17141cu},
                                           {32.f, 28.f, 30.f, -128.f, 0x17141cu},
                                           {68.f, 28.f, 30.f, -52.f, 0x17141cu},
                                           {38.f, 25.f, 30.f, -108.f, 0x17141cu},
                                           {62.f, 25.f, 30.f, -72.f, 0xf0308au},
                                           {50.f, 25.f, 29.f, -88.f, 0x17141cu}})
        f.addShape(moved(petal(-7, length, 11, 0.3f), x, y, {.degrees = lean}), rgb, {.dome = 6});
    f.addShape(smoothShape({{27, 42},
                            {27, 28},
                            {38, 20},
                            {62, 20},
                            {73, 28},
                            {73, 42},
                            {66, 32},
                            {58, 37},
                            {50, 30},
                            {42, 37},
                            {34, 32}}),
               0x17141c, {.dome = 5});
    Path lens = moved(star(5, 10.5f, 6.0f), 39.5f, 48);
    f.addShapePair(stroked(lens, 2.6f).united(lens), 0xffd23a, {.dome = 5});
    f.addDetailPair(lens, 0x201430, {.dome = 1.2f});
    f.paintPair(curve({{35, 47}, {36, 44}, {38, 42}, {40, 41.5f}}, 1.5f), 0xff8ad0);
    f.addDetail(line({47.5f, 46}, {52.5f, 46}, 2.4f), 0xffd23a, {.dome = 1});
    f.addMetal(ring(27, 62, 3, 1.5f), 0xe4eaf4, 1.5f);
    return f.render();
}

QImage makeScarlett() {
    const uint32_t hair = 0xc8201c;
    Portrait f(0x8a2a6a, 0x1c0820);
    for (int i = 0; i < 11; ++i)
        f.paint(curve({{i * 10.f, 0}, {i * 10.f + 3, 30}, {i * 10.f - 3, 60}, {i * 10.f, 100}}, 3.5f),
                0x4a1038, 0.55f);
    f.addShape(smoothShape({{50, 9},
                            {76, 16},
                            {86, 40},
                            {80, 60},
                            {90, 80},
                            {84, 104},
                            {16, 104},
                            {10, 80},
                            {20, 60},
                            {14, 40},
                            {24, 16}}),
               hair, {.dome = 8});
    for (float x : {17.f, 23.f})
        f.paintPair(curve({{x, 44}, {x - 7, 62}, {x + 7, 74}, {x - 2, 98}}, 1.2f), 0x7a0c10, 0.8f);
    bust(f, 0xf8d8c0, 0x1c2a5a);
    f.addDetail(smoothShape({{30, 84}, {50, 98}, {70, 84}, {58, 76}, {42, 76}}), 0xf8d8c0, {.dome = 2});
    for (int i = -3; i <= 3; ++i)
        f.addDetail(circle(50 + i * 4.6f, 88 - 0.55f * i * i, 2.3f), 0xfdf6ee,
                    {.dome = 2.2f, .gloss = 0.95f});
    head(f, 0xfbdcc6);
    nose(f, 0xfbdcc6);
    lips(f, 64.5f, 0xd01030, 6.5f);
    f.addDetail(circle(60, 60, 0.9f), 0x4a1c10, {.dome = 0.5f});
    // Draws the mask over the eyes.
    Path mask = smoothShape({{50, 43.5f},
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
    f.addShape(mask, 0x16121e, {.dome = 6, .gloss = 0.8f});
    f.addMetal(stroked(mask, 1.5f), gold, 0.8f);
    f.addDetailPair(smoothShape({{33.5f, 47}, {39, 42.5f}, {46, 46.5f}, {40.5f, 51}}), 0xfff6ea,
                    {.dome = 0.3f});
    f.addEyes({.fromMiddle = 10, .y = 47, .radius = 3.0f, .rgb = 0x14603a});
    f.addMetal(moved(petal(-4, 4, 2), 50, 40, {.degrees = 90}), gold, 1.5f);
    f.addDetail(circle(50, 40, 1.6f), 0xe01c3c, {.dome = 1.4f, .gloss = 0.95f});
    for (auto [lean, rgb] : {std::pair{-100.f, 0x2ac0a8u}, {-62.f, 0x8a3ae0u}, {-80.f, 0xf2be50u}})
        f.addShape(moved(petal(0, 29, 5.5f, 0.6f), 72, 33, {.degrees = lean}), rgb, {.dome = 3});
    f.addShape(smoothShape({{27, 34},
                            {23, 26},
                            {36, 12},
                            {52, 10},
                            {68, 14},
                            {78, 30},
                            {75, 35},
                            {64, 22},
                            {46, 22},
                            {36, 26}}),
               0xe02c22, {.dome = 6});
    f.addMetal(circle(73, 33, 3.4f), gold, 2);
    return f.render();
}

QImage makeLuca() {
    Portrait f(0x3a4ac0, 0x080a26);
    stars(f, 0xffffff, 5, 16);
    f.addDetail(circle(13, 30, 10), 0xf0a050, {.dome = 5, .gloss = 0.4f});
    f.addDetail(ellipse(13, 30, 16, 3.2f, {.degrees = -20})
                    .subtracted(ellipse(13, 29, 12.5f, 1.6f, {.degrees = -20})),
                0xffdca0, {.dome = 1});
    f.addShape(smoothShape({{50, 78}, {74, 80}, {94, 92}, {98, 120}, {2, 120}, {6, 92}, {26, 80}}), 0xeef2f8,
               {.dome = 10});
    f.addDetail(roundedRect(60, 93, 13, 7, 2), 0x2a62d0, {.dome = 1.5f});
    f.addDetail(roundedRect(27, 94, 9, 4, 1.5f), 0xe8402c, {.dome = 1.5f});
    f.addShape(circle(50, 46, 39), 0xf8fafd, {.dome = 15, .gloss = 0.7f});
    f.addShape(roundedRect(7, 38, 9, 18, 4), 0xc8d0dc, {.dome = 6});
    f.addShape(roundedRect(84, 38, 9, 18, 4), 0xc8d0dc, {.dome = 6});
    Path window =
        smoothShape({{50, 14}, {74, 20}, {82, 46}, {74, 70}, {50, 77}, {26, 70}, {18, 46}, {26, 20}});
    f.addShape(stroked(window, 4.5f).united(window), 0x8a96aa, {.dome = 10, .gloss = 0.8f});
    f.addDetail(window, 0x16204a, {.dome = 0.5f});
    f.addShape(
        smoothShape({{50, 20}, {66, 26}, {71.5f, 46}, {66, 64}, {50, 73}, {34, 64}, {28.5f, 46}, {34, 26}}),
        0xe8b48a, {.dome = 12});
    f.addBlush(36, 58, 5, 0xe8604a);
    f.addBlush(64, 58, 5, 0xe8604a);
    nose(f, 0xe8b48a);
    f.addEyes({.fromMiddle = 9.5f, .y = 47, .radius = 3.8f, .rgb = 0x1c1c30});
    brows(f, 0x4a2a16, -1, 2.2f, 38.5f);
    laugh(f, 61, 7.5f, 6.5f);
    f.addShape(smoothShape({{30, 42},
                            {29, 28},
                            {40, 19},
                            {58, 18},
                            {71, 28},
                            {70, 42},
                            {64, 31},
                            {54, 33},
                            {44, 28},
                            {36, 33}}),
               0x5a3218, {.dome = 5});
    // Draws reflections on the glass of the helmet.
    f.paint(smoothShape({{24, 44}, {26, 26}, {40, 17}, {44, 18}, {32, 29}, {29, 46}}), 0xffffff, 0.55f);
    f.paint(ellipse(27, 54, 2, 4), 0xffffff, 0.5f);
    f.paint(smoothShape({{74, 44}, {76, 58}, {66, 69}, {72, 58}}), 0x9ad0ff, 0.5f);
    f.addMetal(stroked(window, 1.2f), 0xf2be50, 0.8f);
    return f.render();
}

QImage makeAqil() {
    Portrait f(0x3f6ad8, 0x0a0e3a);
    rays(f, 12, 0x7aa0ff, 0.16f);
    stars(f, 0xfff0b0, 11, 16);
    f.addShape(smoothShape({{50, 78}, {74, 82}, {92, 92}, {96, 120}, {4, 120}, {8, 92}, {26, 82}}), 0x5a1e8a,
               {.dome = 10});
    f.paintPair(curve({{26, 83}, {34, 92}, {38, 100}, {40, 110}}, 3.2f), gold);
    for (auto [x, y] : {std::pair{16.f, 97.f}, {25.f, 92.f}})
        f.addMetal(moved(star(4, 3, 1), x, y).united(moved(star(4, 3, 1), 100 - x, y)), gold, 1);
    head(f, 0xb87a4c);
    f.addShape(smoothShape({{28, 46},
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
                            {26, 68}}),
               0xf4f1ea, {.dome = 10});
    for (auto [x, lean] : {std::pair{36.f, 3.f}, {43.f, 1.f}})
        f.paintPair(curve({{x, 66}, {x - 2, 76}, {x + lean, 84}, {x + lean * 2, 93}}, 1.0f), 0xb8b4b0, 0.8f);
    f.addSmile({.y = 66.5f, .halfWidth = 5, .depth = 2.2f, .rgb = 0x8a2a26, .lineWidth = 2});
    f.addDetailPair(smoothShape({{50, 59}, {42, 58}, {32, 63}, {29, 70}, {38, 67}, {50, 63.5f}}), 0xffffff,
                    {.dome = 2.4f});
    f.addDetail(ellipse(50, 54.5f, 4, 3.6f), 0xb87a4c, {.dome = 3});
    f.addEyes({.fromMiddle = 9.5f, .y = 47.5f, .radius = 3.3f});
    brows(f, 0xffffff, -1, 3.6f, 41.5f);
    f.addMetal(ring(59.5f, 48, 7.2f, 1.7f), gold, 1);
    f.paint(circle(59.5f, 48, 6.4f), 0xffffff, 0.16f);
    f.paint(curve({{66.5f, 50}, {71, 58}, {71, 70}, {68, 78}}, 0.9f), gold);
    // Draws the turban, with its jewel and a peacock's feather.
    f.addShape(smoothShape({{22, 41}, {16, 26}, {28, 13}, {50, 9}, {72, 13}, {84, 26}, {78, 41}, {50, 28}}),
               0x2456c8, {.dome = 13});
    for (int i = 0; i < 4; ++i) {
        f.paintPair(
            curve(
                {{50, 27 - i * 4.5f}, {40, 24 - i * 4.f}, {28, 28 - i * 4.f}, {19 + i * 1.5f, 34 - i * 5.f}},
                1.1f),
            0x0f2a7a, 0.8f);
    }
    for (auto [at, rx, ry, rgb] : {std::tuple{16.5f, 11.0f, 6.4f, 0x1fa874u},
                                   {19.0f, 6.6f, 4.9f, 0xf0b23au},
                                   {19.8f, 4.4f, 3.4f, 0x24b4e0u},
                                   {20.4f, 2.4f, 2.0f, 0x1c1f8au}})
        f.addDetail(moved(ellipse(at, 0, rx, ry), 51, 24, {.degrees = -46}), rgb, {.dome = 1.6f});
    f.addMetal(ellipse(50, 26, 6.2f, 7.6f), gold, 3);
    f.addDetail(ellipse(50, 26, 4.0f, 5.2f), 0xe01c3c, {.dome = 3, .gloss = 0.95f});
    for (float x : {41.f, 59.f})
        f.addDetail(circle(x, 27.5f, 2.2f), 0xfdf6ee, {.dome = 2.2f, .gloss = 0.95f});
    return f.render();
}

QImage makeMedusa() {
    const uint32_t skin = 0x9fd08a;
    Portrait f(0x8ae0c0, 0x0c3a44);
    rays(f, 11, 0xd8ffe8, 0.18f);
    // Draws the snakes on the head, each with a different shape. The snakes at the back are drawn first.
    struct Snake {
        QPointF from, a, b, to;
        uint32_t rgb;
        float look;
    };
    auto snake = [&](const Snake& s) {
        Path body(s.from);
        body.cubicTo(s.a, s.b, s.to);
        f.addShape(stroked(body, 8.5f), s.rgb, {.dome = 5, .gloss = 0.6f});
        for (float t = 0.1f; t < 0.9f; t += 0.13f) {
            QPointF p = body.pointAtPercent(t);
            f.paint(ellipse(float(p.x()), float(p.y()), 1.5f, 1.5f), 0xe8f070, 0.8f);
        }
        float x = float(s.to.x()), y = float(s.to.y());
        f.addShape(moved(smoothShape({{-6, -4}, {2, -5.5f}, {8.5f, -2.5f}, {8.5f, 2.5f}, {2, 5.5f}, {-6, 4}}),
                         x, y, {.degrees = s.look}),
                   s.rgb, {.dome = 7, .gloss = 0.6f});
        for (float side : {-1.f, 1.f}) {
            f.addDetail(moved(circle(2.5f, side * 2.9f, 1.6f), x, y, {.degrees = s.look}), 0xffe23a,
                        {.dome = 1.2f, .gloss = 0.9f});
            f.paint(moved(circle(2.9f, side * 2.9f, 0.7f), x, y, {.degrees = s.look}), ink);
        }
        f.paint(moved(polyline({{8.5f, 0}, {12, 0}, {13.8f, -1.2f}}, 0.7f)
                          .united(polyline({{12, 0}, {13.8f, 1.2f}}, 0.7f)),
                      x, y, {.degrees = s.look}),
                0xe02838);
    };
    const uint32_t green = 0x2f8a4a, lime = 0x5ab040, teal = 0x1c7a6a;
    for (const Snake& s : {Snake{{30, 60}, {12, 62}, {24, 84}, {12, 82}, teal, 165},
                           {{70, 60}, {88, 62}, {76, 84}, {88, 82}, teal, 15},
                           {{30, 44}, {12, 36}, {26, 58}, {10, 58}, green, 170},
                           {{70, 44}, {88, 36}, {74, 58}, {90, 58}, green, 10}})
        snake(s);
    bust(f, 0x93c47e, 0xf4f0e4);
    f.paintPair(curve({{24, 86}, {32, 88}, {40, 94}, {42, 104}}, 2.2f), gold);
    head(f, skin, true, 0x4ab07a);
    nose(f, skin);
    f.addDetailPair(ellipse(40.5f, 47, 4.9f, 4.6f), 0xffe04a, {.dome = 1.2f});
    f.paintPair(ellipse(40.5f, 47, 1.25f, 4.0f), ink);
    f.paintPair(circle(39, 45.2f, 1.1f), 0xffffff);
    f.paintPair(curve({{34, 46}, {36, 41}, {43, 40.5f}, {46, 45}}, 1.9f), 0x143a24);
    brows(f, 0x1c5a34, 4.5f, 2.2f, 38.5f);
    lips(f, 64.5f, 0x8a1c5a, 6.2f);
    for (float x : {46.6f, 53.4f}) f.paint(polygon({{x - 1, 64.8}, {x + 1, 64.8}, {x, 68}}), 0xffffff);
    for (const Snake& s : {Snake{{33, 32}, {22, 18}, {34, 14}, {18, 20}, lime, 190},
                           {{67, 32}, {78, 18}, {66, 14}, {82, 20}, lime, -10},
                           {{40, 27}, {30, 12}, {44, 18}, {36, 8}, green, 215},
                           {{60, 27}, {70, 12}, {56, 18}, {64, 8}, teal, -35},
                           {{50, 28}, {42, 20}, {58, 18}, {50, 12}, lime, -90}})
        snake(s);
    f.addShape(
        smoothShape(
            {{27, 42}, {26, 31}, {38, 22}, {62, 22}, {74, 31}, {73, 42}, {64, 32}, {50, 29}, {36, 32}}),
        green, {.dome = 5, .gloss = 0.6f});
    f.addMetal(smoothShape({{28, 38},
                            {38, 31},
                            {50, 28.5f},
                            {62, 31},
                            {72, 38},
                            {71, 41.5f},
                            {60, 34.5f},
                            {50, 32.5f},
                            {40, 34.5f},
                            {29, 41.5f}}),
               gold, 2.4f);
    f.addDetail(moved(petal(-4.5f, 4.5f, 3), 50, 30.5f, {.degrees = 90}), 0xe01c5a,
                {.dome = 2.4f, .gloss = 0.95f});
    return f.render();
}

QImage makeAlexander() {
    const uint32_t bronze = 0xe8ac3c;
    Portrait f(0xb050d8, 0x30083a);
    rays(f, 16, 0xffd870, 0.35f);
    // Draws the horsehair crest of the helmet.
    for (int i = 0; i < 15; ++i) {
        float a = (180 + 180.0f * i / 14) * float(M_PI) / 180;
        f.addShape(ellipse(50 + 38 * std::cos(a), 42 + 39 * std::sin(a), 4.6f, 9.5f,
                           {.degrees = 180.0f * i / 14 - 90}),
                   i % 2 ? 0xd81c2c : 0xb01020, {.dome = 4});
    }
    f.addShape(smoothShape({{50, 78}, {76, 80}, {94, 92}, {98, 120}, {2, 120}, {6, 92}, {24, 80}}), 0x9a1c8a,
               {.dome = 11});
    f.addMetal(smoothShape({{32, 84}, {50, 90}, {68, 84}, {76, 110}, {24, 110}}), bronze, 4);
    for (float side : {0.f, 1.f}) {
        f.addMetal(circle(side ? 75 : 25, 87, 6), gold, 3);
        f.addDetail(circle(side ? 75 : 25, 87, 3.3f), 0x1c8ae0, {.dome = 2.4f, .gloss = 0.95f});
    }
    f.addShape(roundedRect(41, 64, 18, 22, 8), 0xe4ac80, {.dome = 5});
    for (auto [x, y] : {std::pair{26.f, 60.f}, {27.f, 69.f}, {31.f, 75.f}})
        f.addShapePair(circle(x, y, 5.5f), 0xb8742a, {.dome = 5}); // curls of hair
    head(f, 0xecb88c, false);
    nose(f, 0xecb88c);
    f.addEyes({.fromMiddle = 9.5f, .y = 48.5f, .radius = 3.5f, .rgb = 0x16305a});
    brows(f, 0x8a5018, 2.5f, 2.8f, 43.5f);
    smirk(f, 64.5f);
    // Draws the helmet, with a brow, cheek pieces and a lion.
    f.addShape(smoothShape({{21, 46},
                            {20, 28},
                            {32, 12},
                            {50, 7},
                            {68, 12},
                            {80, 28},
                            {79, 46},
                            {72, 37},
                            {50, 33},
                            {28, 37}}),
               bronze, {.dome = 14, .gloss = 0.8f});
    f.addMetal(smoothShape({{20, 45},
                            {30, 34},
                            {50, 29.5f},
                            {70, 34},
                            {80, 45},
                            {78, 50},
                            {66, 40},
                            {50, 37},
                            {34, 40},
                            {22, 50}}),
               gold, 3);
    f.addShapePair(smoothShape({{21, 44}, {30, 44}, {34, 56}, {39, 66}, {35, 73}, {26, 66}, {21, 56}}),
                   bronze, {.dome = 6, .gloss = 0.8f});
    f.paintPair(curve({{24.5f, 48}, {25, 58}, {30, 66}, {35, 69.5f}}, 1.0f), 0x9a5c10, 0.8f);
    f.addMetal(rotatedCopies(circle(6.4f, 0, 2.5f), 11).translated(50, 21), 0xc87a1c, 2.5f);
    f.addMetal(ellipse(50, 21.5f, 6, 6.4f), 0xffd470, 4);
    f.paint(circle(47.6f, 20, 0.9f).united(circle(52.4f, 20, 0.9f)), 0x4a2408);
    f.paint(polygon({{48.6f, 22.8f}, {51.4f, 22.8f}, {50, 24.6f}}), 0x4a2408);
    return f.render();
}

QImage makeNick() {
    Portrait f(0xffe45a, 0xf0722a);
    for (int i = 0; i < 5; ++i) f.paint(ring(50, 48, 24 + i * 7.5f, 2.2f), 0xffffff, 0.22f);
    f.addShape(smoothShape({{50, 74}, {72, 78}, {90, 92}, {94, 120}, {6, 120}, {10, 92}, {28, 78}}), 0x2ab0a0,
               {.dome = 10});
    f.addShape(smoothShape({{26, 78}, {50, 92}, {74, 78}, {78, 88}, {50, 102}, {22, 88}}), 0x1f8a80,
               {.dome = 7});
    f.addShape(roundedRect(41, 64, 18, 20, 8), 0xe0a47a, {.dome = 5});
    for (float x : {42.f, 58.f})
        f.addDetail(line({x, 91}, {x + (x < 50 ? -1 : 1), 102}, 1.8f), 0xffffff, {.dome = 1.5f});
    head(f, 0xe8b088);
    nose(f, 0xe8b088);
    f.addEyes({.fromMiddle = 9.5f, .y = 48, .radius = 3.7f});
    brows(f, 0x3a2014, -1, 2.5f, 39.5f);
    laugh(f, 61.5f, 9, 7.5f);
    for (auto [x, y] : {std::pair{34.f, 55.f}, {37.f, 57.f}, {39.5f, 55.f}})
        f.paint(circle(x, y, 0.65f).united(circle(100 - x, y, 0.65f)), 0xa8643c, 0.8f);
    f.addShape(smoothShape({{28, 46},
                            {27, 36},
                            {36, 32},
                            {50, 36},
                            {64, 32},
                            {73, 36},
                            {72, 46},
                            {66, 40},
                            {52, 42},
                            {40, 39},
                            {33, 42}}),
               0x4a2814, {.dome = 4});
    // Draws a knitted cap under large headphones.
    f.addShape(circle(50, 6.5f, 7.5f), 0xffffff, {.dome = 6, .gloss = 0.1f});
    f.addShape(smoothShape({{24, 36}, {25, 20}, {38, 10}, {62, 10}, {75, 20}, {76, 36}, {50, 31}}), 0x5a3ad0,
               {.dome = 12, .gloss = 0.2f});
    for (int i = -4; i <= 4; ++i)
        f.paint(
            curve({{50 + i * 2.f, 11}, {50 + i * 4.f, 16}, {50 + i * 5.4f, 22}, {50 + i * 5.8f, 30}}, 1.0f),
            0x3a2098, 0.7f);
    f.addShape(smoothShape({{23, 32}, {50, 25}, {77, 32}, {77, 40}, {50, 33.5f}, {23, 40}}), 0xffd23a,
               {.dome = 5, .gloss = 0.2f});
    f.addShape(arc(50, 44, 32.5f, {.startAngle = 18, .sweepAngle = 144}, 4.5f), 0x20222e,
               {.dome = 5, .gloss = 0.8f});
    f.addShapePair(roundedRect(13.5f, 38, 13, 23, 6), 0x20222e, {.dome = 9, .gloss = 0.8f});
    f.addDetailPair(ellipse(18, 49.5f, 3.2f, 7), 0xff4a5a, {.dome = 2});
    return f.render();
}

QImage makeAmelia() {
    const uint32_t leather = 0x8a4e26;
    Portrait f(0xa8e4ff, 0x2a78c8);
    for (auto [x, y, s] : {std::tuple{12.f, 34.f, 1.0f}, {88.f, 50.f, 1.1f}, {80.f, 16.f, 0.7f}})
        f.addDetail(joined({ellipse(x, y, 10 * s, 4.5f * s), circle(x - 3 * s, y - 3 * s, 4.5f * s),
                            circle(x + 3.5f * s, y - 2 * s, 4 * s)}),
                    0xffffff, {.dome = 2, .gloss = 0.2f});
    for (auto [x, y, r] : {std::tuple{25.f, 66.f, 8.f}, {23.f, 76.f, 7.f}, {28.f, 57.f, 7.f}})
        f.addShapePair(circle(x, y, r), 0x7a3c18, {.dome = 6});
    f.addShape(smoothShape({{50, 80}, {72, 83}, {90, 93}, {94, 120}, {6, 120}, {10, 93}, {28, 83}}), 0x7a4524,
               {.dome = 10});
    f.addShape(roundedRect(41, 64, 18, 22, 8), 0xf0c4a0, {.dome = 5});
    head(f, 0xf6ceac, false);
    nose(f, 0xf6ceac);
    f.addEyes({.fromMiddle = 9.5f, .y = 49, .radius = 3.7f});
    brows(f, 0x6a3416, -1, 1.9f, 41.5f);
    lashes(f);
    laugh(f, 62.5f, 7.5f, 6);
    f.addShape(smoothShape({{26, 78}, {38, 76}, {50, 82}, {62, 76}, {74, 78}, {76, 88}, {50, 95}, {24, 88}}),
               0xfaf6ee, {.dome = 7, .gloss = 0.3f});
    f.addShape(smoothShape({{60, 86}, {72, 86}, {84, 98}, {78, 108}, {66, 102}}), 0xf0eadf,
               {.dome = 5, .gloss = 0.3f});
    for (float x : {36.f, 46.f, 56.f})
        f.paint(curve({{x, 80}, {x + 3, 84}, {x + 2, 88}, {x + 5, 91}}, 0.9f), 0xc0b8a8, 0.8f);
    // Draws the pilot's cap, and goggles that reflect the sky.
    f.addShape(smoothShape({{50, 8},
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
                            {28, 14}}),
               leather, {.dome = 11});
    f.paint(curve({{50, 8}, {50, 14}, {50, 20}, {50, 30}}, 1.0f), 0x4a2410);
    f.paintPair(curve({{26, 40}, {25, 50}, {27, 58}, {30, 65}}, 0.9f), 0xe0a868, 0.8f);
    f.addDetail(smoothShape({{20, 25}, {50, 18}, {80, 25}, {80, 30}, {50, 24}, {20, 30}}), 0x2a1a14,
                {.dome = 2});
    f.addShapePair(ellipse(37.5f, 25, 11.5f, 8.5f, {.degrees = -6}), 0xf0b848, {.dome = 8, .gloss = 0.8f});
    f.addDetailPair(ellipse(37.5f, 25, 8.6f, 6, {.degrees = -6}), 0x2a86d8, {.dome = 2.2f, .gloss = 0.98f});
    f.paintPair(curve({{32, 25}, {33, 21.5f}, {36, 20.5f}, {39, 20.6f}}, 1.8f), 0xffffff, 0.9f);
    f.addDetail(roundedRect(47, 22, 6, 3.4f, 1.6f), 0xf0b848, {.dome = 1.5f});
    return f.render();
}

} // namespace

Pictures collectionAvatars() {
    return {{"avatars/luke.png", makeLuke},     {"avatars/chloe.png", makeChloe},
            {"avatars/jabbar.png", makeJabbar}, {"avatars/ileana.png", makeIleana},
            {"avatars/eder.png", makeEder},     {"avatars/fred.png", makeFred},
            {"avatars/axel.png", makeAxel},     {"avatars/scarlett.png", makeScarlett},
            {"avatars/luca.png", makeLuca},     {"avatars/aqil.png", makeAqil},
            {"avatars/medusa.png", makeMedusa}, {"avatars/alexander.png", makeAlexander},
            {"avatars/nick.png", makeNick},     {"avatars/amelia.png", makeAmelia}};
}

// Draws the portraits that every player can choose as an avatar.
#include "Art.h"
#include "Portrait.h"

namespace {

// --- People

enum class Hair { Short, Long, Bun, Curly, Turban, Scarf, Cap, Bob, Bald, Braid };
enum Extra { Glasses = 1, Beard = 2, Moustache = 4, Bindi = 8, Earrings = 16, Headset = 32 };

struct Person {
    const char* file;
    uint32_t ground, skin, hair, shirt;
    Hair style;
    int extras;
    uint32_t detail; // colour of the turban, scarf or cap
};

const Person people[] = {
    {"arjun", 0x2f8fd0, 0xc98a5a, 0x20140f, 0xf2b33d, Hair::Short, Moustache, 0},
    {"meera", 0xe7695e, 0xd49a6a, 0x1d1210, 0x2aa68a, Hair::Long, Bindi | Earrings, 0},
    {"kabir", 0x3aa777, 0xb87848, 0x1a1210, 0xf5efe2, Hair::Turban, Beard, 0xf08a24},
    {"aisha", 0x7d6bd6, 0xdba679, 0x2a1a14, 0xf0d9b0, Hair::Scarf, 0, 0x1d8f96},
    {"leo", 0xf2a33c, 0xf3c9a4, 0x9a4f22, 0x2f63b8, Hair::Curly, Glasses, 0},
    {"sofia", 0x26a0a8, 0xf5cfae, 0x6d3a1e, 0xe0485a, Hair::Bun, Earrings, 0},
    {"omar", 0xd8584a, 0x8a5534, 0x140e0c, 0x32b07a, Hair::Cap, Headset, 0x24489a},
    {"mei", 0x5b7fe0, 0xf6d2ae, 0x17120f, 0xf7c548, Hair::Bob, 0, 0},
    {"dada", 0x9b7a54, 0xd6a077, 0xe9e4da, 0x365a86, Hair::Bald, Glasses | Moustache, 0},
    {"zuri", 0xe58fb0, 0x7a4a2e, 0x17100d, 0xf4f0ea, Hair::Braid, Earrings, 0xf0b63c},
};

/// Portraits of the server's test accounts. Players can't choose them as avatars.
const Person testAccounts[] = {
    {"asha", 0xf0a030, 0xc98a5a, 0x1d1210, 0xb0306a, Hair::Braid, Bindi | Earrings, 0xe0485a},
    {"ravi", 0x2aa6a0, 0xb87848, 0x17100d, 0xf5efe2, Hair::Curly, Beard, 0},
    {"lena", 0x8a6be0, 0xf5cfae, 0xc98a3a, 0x2aa68a, Hair::Bob, Glasses, 0},
    {"tomas", 0x4a9a4a, 0xe8b48a, 0x4a2a16, 0xf2b33d, Hair::Cap, 0, 0xc8322e},
    {"noor", 0x3f7fd8, 0xd49a6a, 0x2a1a14, 0xf4f0ea, Hair::Scarf, Glasses, 0xe58fb0},
};

QImage makePerson(const Person& p) {
    Vec3 ground = colour(p.ground);
    auto shade = [&](float f) {
        auto byte = [&](float v) { return uint32_t(linearToSrgb(v * f) * 255); };
        return byte(ground.x) << 16 | byte(ground.y) << 8 | byte(ground.z);
    };
    Portrait face(shade(1.35f), shade(0.45f));
    Path head =
        smoothShape({{50, 22}, {68, 30}, {71.5f, 48}, {66, 66}, {50, 76}, {34, 66}, {28.5f, 48}, {32, 30}});
    Path shoulders = smoothShape({{50, 80}, {70, 84}, {88, 94}, {92, 120}, {8, 120}, {12, 94}, {30, 84}});

    // Draws the parts behind the head, such as long hair.
    if (p.style == Hair::Long)
        face.addShape(
            smoothShape(
                {{50, 12}, {74, 20}, {80, 46}, {80, 80}, {70, 94}, {30, 94}, {20, 80}, {20, 46}, {26, 20}}),
            p.hair, {.dome = 6});
    if (p.style == Hair::Bob)
        face.addShape(
            smoothShape({{50, 12}, {76, 22}, {81, 48}, {78, 70}, {50, 76}, {22, 70}, {19, 48}, {24, 22}}),
            p.hair, {.dome = 6});
    if (p.style == Hair::Bun) face.addShape(circle(50, 12, 12), p.hair, {.dome = 8});
    if (p.style == Hair::Curly)
        for (auto [x, y, r] : {std::tuple{27, 42, 10}, {73, 42, 10}, {27, 27, 11}, {73, 27, 11}})
            face.addShape(circle(x, y, r), p.hair, {.dome = 6});
    if (p.style == Hair::Scarf)
        face.addShape(
            smoothShape(
                {{50, 8}, {76, 20}, {82, 50}, {78, 78}, {92, 104}, {8, 104}, {22, 78}, {18, 50}, {24, 20}}),
            p.detail, {.dome = 8});

    face.addShape(roundedRect(41, 64, 18, 26, 8), p.skin, {.dome = 5});
    face.addShape(shoulders, p.shirt, {.dome = 9});
    face.addDetail(smoothShape({{38, 80}, {50, 92}, {62, 80}, {58, 76}, {42, 76}}), p.skin, {.dome = 2});
    if (p.style == Hair::Scarf)
        face.addShape(smoothShape({{26, 66}, {50, 82}, {74, 66}, {84, 98}, {50, 104}, {16, 98}}), p.detail,
                      {.dome = 7});
    if (p.style == Hair::Braid)
        for (int i = 0; i < 5; ++i)
            face.addShape(ellipse(76 + i * 0.8f, 52 + i * 10, 6.2f, 6.2f), i == 4 ? p.detail : p.hair,
                          {.dome = 5});
    if (p.style != Hair::Scarf) face.addShapePair(ellipse(28, 51, 5.5f, 7.5f), p.skin, {.dome = 4});
    face.addShape(head, p.skin, {.dome = 13});
    face.addBlush(36, 59, 5, 0xe8604a);
    face.addBlush(64, 59, 5, 0xe8604a);

    // Draws the features of the face, such as a beard.
    if (p.extras & Beard)
        face.addDetail(smoothShape({{29.5f, 50},
                                    {34, 58},
                                    {42, 60},
                                    {50, 58},
                                    {58, 60},
                                    {66, 58},
                                    {70.5f, 50},
                                    {69, 68},
                                    {60, 80},
                                    {50, 84},
                                    {40, 80},
                                    {31, 68}}),
                       p.hair, {.dome = 3});
    face.addDetail(ellipse(50, 54, 3.6f, 3.0f), p.skin, {.dome = 2.4f});
    if (p.extras & Beard)
        face.paint(smoothShape({{42, 64}, {50, 66}, {58, 64}, {50, 71}}), 0xf7efe6);
    else
        face.addSmile({.y = 64, .halfWidth = 7.5f, .depth = 3.2f});
    if (p.extras & Moustache) {
        Path half = smoothShape({{50, 59}, {42, 58}, {35, 61.5f}, {41, 64}, {50, 62.5f}});
        face.addDetailPair(half, p.hair, {.dome = 1.6f});
    }
    face.addEyes({.fromMiddle = 9.5f, .y = 47, .radius = 3.5f});
    Path brow(QPointF(35, 40.5f));
    brow.quadTo(40, 37, 45.5f, 39.8f);
    face.paintPair(stroked(brow, 2.2f), p.hair == 0xe9e4da ? 0xd8d0c4 : p.hair);

    // Draws the hair, or the turban, scarf or cap.
    switch (p.style) {
    case Hair::Short:
        face.addShape(smoothShape({{27, 44},
                                   {24, 28},
                                   {34, 14},
                                   {52, 10},
                                   {70, 16},
                                   {77, 30},
                                   {73, 44},
                                   {69, 33},
                                   {56, 28},
                                   {42, 31},
                                   {32, 33}}),
                      p.hair, {.dome = 7});
        break;
    case Hair::Long:
    case Hair::Braid:
        face.addShape(smoothShape({{26, 50},
                                   {24, 28},
                                   {36, 13},
                                   {50, 10},
                                   {66, 14},
                                   {77, 30},
                                   {74, 52},
                                   {69, 36},
                                   {50, 22},
                                   {33, 36}}),
                      p.hair, {.dome = 6});
        break;
    case Hair::Bun:
        face.addShape(smoothShape({{27, 46},
                                   {24, 28},
                                   {36, 15},
                                   {50, 12},
                                   {64, 15},
                                   {76, 28},
                                   {73, 46},
                                   {66, 31},
                                   {44, 27},
                                   {33, 34}}),
                      p.hair, {.dome = 7});
        break;
    case Hair::Bob:
        face.addShape(smoothShape({{25, 50},
                                   {24, 26},
                                   {38, 13},
                                   {62, 13},
                                   {76, 26},
                                   {75, 50},
                                   {70, 36},
                                   {60, 34},
                                   {40, 34},
                                   {30, 36}}),
                      p.hair, {.dome = 7});
        break;
    case Hair::Curly:
        for (auto [x, y, r] : {std::tuple{32, 22, 10},
                               {68, 22, 10},
                               {44, 16, 11},
                               {57, 15, 11},
                               {50, 24, 8},
                               {38, 27, 7},
                               {62, 27, 7}})
            face.addShape(circle(x, y, r), p.hair, {.dome = 8});
        break;
    case Hair::Turban:
        face.addShape(
            smoothShape({{25, 40}, {22, 24}, {36, 8}, {54, 5}, {72, 12}, {79, 28}, {74, 41}, {50, 27}}),
            p.detail, {.dome = 11});
        for (int i = 0; i < 4; ++i) {
            Path fold(QPointF(26 + i * 3, 38 - i * 5));
            fold.quadTo(46 + i * 4, 18 - i * 4, 75 - i * 3, 20 + i * 5);
            face.paint(stroked(fold, 1.1f), 0xa34e0a, 0.7f);
        }
        face.addDetail(ellipse(50, 25, 3.6f, 4.6f), 0xd9263a, {.dome = 3, .gloss = 0.95f});
        break;
    case Hair::Scarf:
        face.addShape(
            head.united(smoothShape(
                            {{50, 10}, {74, 20}, {78, 48}, {72, 70}, {50, 82}, {28, 70}, {22, 48}, {26, 20}}))
                .subtracted(smoothShape({{50, 28},
                                         {65, 35},
                                         {67.5f, 50},
                                         {62, 66},
                                         {50, 72.5f},
                                         {38, 66},
                                         {32.5f, 50},
                                         {35, 35}})),
            p.detail, {.dome = 6});
        break;
    case Hair::Cap:
        face.addShape(smoothShape({{26, 38}, {26, 22}, {38, 11}, {62, 11}, {74, 22}, {74, 38}, {50, 31}}),
                      p.detail, {.dome = 9});
        face.addShape(smoothShape({{24, 37}, {50, 26}, {76, 37}, {66, 41}, {50, 37}, {34, 41}}), 0xf2f4f8,
                      {.dome = 4});
        break;
    case Hair::Bald:
        face.addShapePair(smoothShape({{27, 52}, {24, 40}, {28, 29}, {33, 33}, {31, 44}}), p.hair,
                          {.dome = 5});
        break;
    }
    if (p.extras & Bindi) face.addDetail(circle(50, 36, 1.9f), 0xd01f3c, {.dome = 1, .gloss = 0.9f});
    if (p.extras & Earrings) face.addShapePair(circle(27.5f, 61, 2.8f), 0xf6c344, {.dome = 3});
    if (p.extras & Glasses) {
        Path rims = stroked(circle(40, 47.5f, 7.6f), 1.9f).united(stroked(circle(60, 47.5f, 7.6f), 1.9f));
        face.paint(circle(40, 47.5f, 7.6f).united(circle(60, 47.5f, 7.6f)), 0xffffff, 0.14f);
        face.addDetail(rims.united(line({47, 46}, {53, 46}, 1.8f)), 0x2a1c18, {.dome = 0.6f, .gloss = 0.9f});
    }
    if (p.extras & Headset) {
        face.addShapePair(roundedRect(22, 43, 9, 17, 4), 0x262b3a, {.dome = 6});
        Path boom(QPointF(27, 58));
        boom.quadTo(30, 70, 41, 70);
        face.addDetail(stroked(boom, 1.8f), 0x262b3a, {.dome = 1});
        face.addDetail(ellipse(42, 70, 3, 2.2f), 0xe8523e, {.dome = 1.5f});
    }
    return face.render();
}

// --- Animals

Path head(float wide, float tall, float y = 54) {
    return smoothShape({{50, y - tall},
                        {50 + wide * 0.75f, y - tall * 0.72f},
                        {50 + wide, y},
                        {50 + wide * 0.72f, y + tall * 0.76f},
                        {50, y + tall},
                        {50 - wide * 0.72f, y + tall * 0.76f},
                        {50 - wide, y},
                        {50 - wide * 0.75f, y - tall * 0.72f}});
}

void snout(Portrait& f, float y, uint32_t pale, uint32_t nose = 0x2a1a18) {
    f.addDetailPair(ellipse(43, y + 3, 9.5f, 8), pale, {.dome = 4});
    f.addDetail(smoothShape({{44, y - 5}, {56, y - 5}, {50, y + 1.5f}}), nose, {.dome = 2.4f, .gloss = 0.9f});
    f.addSmile({.y = y + 5.5f, .halfWidth = 6, .depth = 2.2f});
}

QImage makeTiger() {
    Portrait f(0x4cc3a0, 0x0d4a4a);
    f.addShapePair(circle(27, 28, 11), 0xf08a24);
    f.addDetailPair(circle(28, 30, 6), 0xffe3c2);
    f.addShape(head(31, 28), 0xf5952c, {.dome = 14});
    f.addDetailPair(smoothShape({{22, 62}, {34, 56}, {44, 66}, {44, 80}, {30, 78}}), 0xfff1dc, {.dome = 2});
    for (float y : {0.0f, 8.0f})
        f.paintPair(petal(0, 15, 2.6f).translated(19.5f + y * 0.1f, 50 + y), 0x2c1610);
    for (auto [x, turn] : {std::pair{50, 90}, {41, 74}, {59, 106}})
        f.paint(QTransform().translate(x, 27 + std::abs(x - 50) * 0.15f).rotate(turn).map(petal(0, 14, 2.8f)),
                0x2c1610);
    snout(f, 61, 0xfff4e4, 0xd8525c);
    f.addEyes({.fromMiddle = 13, .y = 50, .radius = 4.6f});
    return f.render();
}

QImage makePanda() {
    Portrait f(0xffb7a0, 0xb23a4e);
    f.addShapePair(circle(25, 27, 11), 0x211d22);
    f.addShape(head(32, 28), 0xfbf7f0, {.dome = 14});
    f.addDetailPair(ellipse(36, 51, 8, 10, {.degrees = 24}), 0x211d22, {.dome = 1.5f});
    f.addDetailPair(ellipse(44, 66, 9, 7), 0xffffff, {.dome = 3});
    f.addDetail(ellipse(50, 61, 4.4f, 3.2f), 0x211d22, {.dome = 2.4f, .gloss = 0.9f});
    f.addSmile({.y = 67, .halfWidth = 6, .depth = 2.4f});
    f.addEyes({.fromMiddle = 13, .y = 51, .radius = 4.0f, .rgb = 0x050406});
    return f.render();
}

QImage makeFox() {
    Portrait f(0x7db4ff, 0x223f92);
    f.addShapePair(smoothShape({{22, 14}, {42, 32}, {24, 46}, {17, 32}}), 0xe8642a);
    f.addDetailPair(smoothShape({{24, 22}, {35, 33}, {26, 40}}), 0x3a1d18);
    f.addShape(smoothShape({{50, 26}, {72, 32}, {84, 56}, {66, 70}, {50, 84}, {34, 70}, {16, 56}, {28, 32}}),
               0xf0702e, {.dome = 13});
    f.addDetailPair(smoothShape({{18, 57}, {32, 56}, {45, 66}, {49, 81}, {35, 71}}), 0xfff4e6,
                    {.dome = 2.5f});
    f.addDetail(ellipse(50, 75, 5, 4), 0x241416, {.dome = 3, .gloss = 0.9f});
    f.addEyes({.fromMiddle = 13, .y = 53, .radius = 4.4f});
    return f.render();
}

QImage makeElephant() {
    Portrait f(0xffd27a, 0xb5651c);
    f.addShapePair(smoothShape({{30, 28}, {14, 26}, {4, 46}, {12, 68}, {30, 66}}), 0x8fa3bd, {.dome = 7});
    f.addDetailPair(smoothShape({{27, 36}, {16, 35}, {11, 48}, {17, 60}, {28, 58}}), 0xf0b0b0, {.dome = 2});
    f.addShape(head(24, 27, 48), 0x9db1ca, {.dome = 14});
    f.addShapePair(smoothShape({{38, 68}, {33, 84}, {39, 86}, {43, 70}}), 0xfff6e4, {.dome = 4});
    f.addShape(smoothShape({{41, 54}, {59, 54}, {58, 72}, {60, 88}, {50, 95}, {42, 90}, {43, 72}}), 0xa7bbd3,
               {.dome = 15});
    for (float y : {70.0f, 77.0f, 84.0f}) f.paint(line({46, y}, {55, y}, 1.0f), 0x71859f);
    f.addDetail(smoothShape({{50, 20}, {57, 29}, {50, 40}, {43, 29}}), 0xd6304a, {.dome = 2, .gloss = 0.9f});
    f.addDetail(circle(50, 29, 3), 0xf6c344, {.dome = 2, .gloss = 0.9f});
    f.addEyes({.fromMiddle = 14, .y = 49, .radius = 3.8f});
    return f.render();
}

QImage makeOwl() {
    Portrait f(0x6f6bd0, 0x191746);
    f.addShape(smoothShape({{50, 96},
                            {20, 90},
                            {18, 48},
                            {17, 18},
                            {34, 26},
                            {50, 25},
                            {66, 26},
                            {83, 18},
                            {82, 48},
                            {80, 90}}),
               0x8a5a3a, {.dome = 12});
    f.addDetail(smoothShape({{50, 98}, {34, 88}, {34, 70}, {50, 64}, {66, 70}, {66, 88}}), 0xe6c69a,
                {.dome = 3});
    for (int r = 0; r < 3; ++r)
        for (int i = -1; i <= 1; ++i)
            f.paint(ellipse(50 + i * 9 + (r % 2) * 4.5f - 2, 76 + r * 7, 2.6f, 2.0f), 0x9a6a42);
    f.addDetailPair(circle(36.5f, 46, 14), 0xf3dfbe, {.dome = 3});
    f.addDetailPair(circle(37.5f, 46, 9), 0xf7b52e, {.dome = 2});
    f.addEyes({.fromMiddle = 12, .y = 46, .radius = 6});
    f.addDetail(smoothShape({{45, 53}, {55, 53}, {50, 65}}), 0xf08a2c, {.dome = 5, .gloss = 0.8f});
    return f.render();
}

QImage makeLion() {
    Portrait f(0xff9d7a, 0x8a2430);
    for (int i = 0; i < 14; ++i) {
        float a = i * 2 * float(M_PI) / 14;
        f.addShape(circle(50 + 32 * std::sin(a), 53 - 32 * std::cos(a), 11.5f), i % 2 ? 0xa3501c : 0xb85f22,
                   {.dome = 7});
    }
    f.addShapePair(circle(30, 31, 7.5f), 0xf2b04c);
    f.addShape(head(25, 25, 55), 0xf7ba55, {.dome = 13});
    snout(f, 62, 0xfff0d2, 0x6b2e20);
    f.addEyes({.fromMiddle = 11, .y = 51, .radius = 4.2f});
    return f.render();
}

QImage makeRabbit() {
    Portrait f(0xa5e0b4, 0x2a7a63);
    f.addShapePair(ellipse(37, 22, 8, 21, {.degrees = -8}), 0xf7f0ea, {.dome = 6});
    f.addDetailPair(ellipse(37, 23, 4, 14, {.degrees = -8}), 0xf4a9b4, {.dome = 1.5f});
    f.addShape(head(27, 24, 60), 0xfcf6f0, {.dome = 14});
    f.addDetailPair(ellipse(44, 70, 8, 6), 0xffffff, {.dome = 3});
    f.addDetail(ellipse(50, 65, 3.4f, 2.6f), 0xec7f92, {.dome = 2, .gloss = 0.9f});
    f.addDetail(roundedRect(46, 74, 8, 7, 2), 0xffffff, {.dome = 1.5f, .gloss = 0.9f});
    f.paint(line({50, 75}, {50, 80}, 0.7f), 0xb8b0a8);
    f.addBlush(32, 67, 5, 0xf2798a);
    f.addBlush(68, 67, 5, 0xf2798a);
    f.addEyes({.fromMiddle = 12, .y = 58, .radius = 4.4f});
    return f.render();
}

QImage makeCat() {
    Portrait f(0xf7a6c8, 0x7a2a78);
    f.addShapePair(smoothShape({{21, 16}, {42, 30}, {24, 46}, {18, 32}}), 0x59607a);
    f.addDetailPair(smoothShape({{25, 24}, {35, 31}, {26, 38}}), 0xf0a0a8);
    f.addShape(head(31, 26, 55), 0x666e8a, {.dome = 14});
    f.addDetail(smoothShape({{50, 29}, {56, 44}, {50, 58}, {44, 44}}), 0xf4f0ec, {.dome = 1});
    snout(f, 62, 0xf8f4f0, 0xf0808e);
    f.addDetailPair(ellipse(36, 51, 7.5f, 7), 0x9be06a, {.dome = 1.5f});
    f.addEyes({.fromMiddle = 14, .y = 51, .radius = 4.4f});
    for (float y : {62.0f, 67.0f}) f.paintPair(line({14, y}, {29, y + 1}, 0.9f), 0xf4f0ec, 0.9f);
    return f.render();
}

QImage makeMonkey() {
    Portrait f(0xffe08a, 0xc77a1a);
    f.addShapePair(circle(19, 50, 11), 0x7a4528);
    f.addDetailPair(circle(20, 50, 6.5f), 0xf0c096);
    f.addShape(head(29, 29, 50), 0x85492a, {.dome = 13});
    f.addDetail(circle(40, 47, 12).united(circle(60, 47, 12)).united(ellipse(50, 64, 19, 13)), 0xf4c79e,
                {.dome = 4});
    f.addDetail(ellipse(50, 58, 4, 2.4f), 0x6b3420, {.dome = 1.4f});
    f.addSmile({.y = 66, .halfWidth = 10, .depth = 4, .rgb = 0x6b2a1c, .lineWidth = 2});
    f.addEyes({.fromMiddle = 9.5f, .y = 48, .radius = 4.2f});
    f.addShape(smoothShape({{50, 14}, {56, 20}, {50, 27}, {44, 20}}), 0x85492a, {.dome = 4});
    return f.render();
}

QImage makePenguin() {
    Portrait f(0x9fe3ff, 0x1c6fa8);
    f.addShape(smoothShape({{50, 14}, {74, 24}, {82, 54}, {80, 106}, {20, 106}, {18, 54}, {26, 24}}),
               0x27304a, {.dome = 13});
    f.addDetail(
        smoothShape(
            {{50, 38}, {62, 30}, {72, 42}, {70, 62}, {74, 106}, {26, 106}, {30, 62}, {28, 42}, {38, 30}}),
        0xfdfaf4, {.dome = 4});
    f.addDetail(smoothShape({{41, 56}, {59, 56}, {50, 67}}), 0xf79a2a, {.dome = 6, .gloss = 0.8f});
    f.addBlush(33, 60, 5, 0xff8a70);
    f.addBlush(67, 60, 5, 0xff8a70);
    f.addEyes({.fromMiddle = 11, .y = 48, .radius = 4.4f});
    f.addDetail(smoothShape({{28, 80}, {50, 87}, {72, 80}, {73, 89}, {50, 96}, {27, 89}}), 0xe23c48,
                {.dome = 5});
    return f.render();
}

QImage makeBear() {
    Portrait f(0xc8e07a, 0x2c6a3c);
    f.addShapePair(circle(25, 30, 11), 0x7c4c2c);
    f.addDetailPair(circle(26, 31, 6), 0xd8a47c);
    f.addShape(head(31, 27, 55), 0x8c5834, {.dome = 14});
    f.addDetail(ellipse(50, 67, 15, 11.5f), 0xecc9a2, {.dome = 5});
    f.addDetail(ellipse(50, 61, 5.2f, 3.8f), 0x2a1a18, {.dome = 2.6f, .gloss = 0.9f});
    f.addSmile({.y = 69, .halfWidth = 6, .depth = 2.4f});
    f.addEyes({.fromMiddle = 13.5f, .y = 50, .radius = 4.4f});
    return f.render();
}

QImage makeParrot() {
    Portrait f(0xffd27a, 0xc2502a);
    for (auto [x, turn] : {std::pair{41, -112}, {50, -90}, {59, -68}})
        f.addShape(QTransform().translate(x, 30).rotate(turn).map(petal(0, 26, 7)), 0xf2c230, {.dome = 6});
    f.addShape(smoothShape({{50, 20}, {73, 28}, {82, 54}, {80, 106}, {20, 106}, {18, 54}, {27, 28}}),
               0x27a45a, {.dome = 13});
    f.addDetail(smoothShape({{50, 82}, {68, 88}, {74, 106}, {26, 106}, {32, 88}}), 0x2f7fd8, {.dome = 4});
    f.addDetailPair(circle(35, 50, 12), 0xfbf6ea, {.dome = 2.5f});
    f.addEyes({.fromMiddle = 14, .y = 49, .radius = 4.8f});
    f.addShape(smoothShape({{50, 42}, {61, 50}, {61, 63}, {50, 80}, {39, 63}, {39, 50}}), 0xe8452e,
               {.dome = 9, .gloss = 0.8f});
    f.paint(line({43, 68}, {57, 68}, 1.1f), 0x8a1c14);
    return f.render();
}

} // namespace

Pictures avatarPictures() {
    Pictures all{
        {"avatars/tiger.png", makeTiger},   {"avatars/panda.png", makePanda},
        {"avatars/fox.png", makeFox},       {"avatars/elephant.png", makeElephant},
        {"avatars/owl.png", makeOwl},       {"avatars/lion.png", makeLion},
        {"avatars/rabbit.png", makeRabbit}, {"avatars/cat.png", makeCat},
        {"avatars/monkey.png", makeMonkey}, {"avatars/penguin.png", makePenguin},
        {"avatars/bear.png", makeBear},     {"avatars/parrot.png", makeParrot},
    };
    for (const Person& person : people)
        all.push_back({QString("avatars/%1.png").arg(person.file), [&person] { return makePerson(person); }});
    for (const Person& person : testAccounts)
        all.push_back({QString("server/data/social/%1.png").arg(person.file),
                       [&person] { return makePerson(person); }});
    return all;
}

// Draws the gifts that players send each other across the board, and the traces that some gifts leave. All
// are drawn in a square of 100 x 100.
#include "Art.h"
#include "IconRenderer.h"

namespace {

constexpr int Size = 320;
const Material Ink{.colour = colour(0x2a1410), .gloss = 0.35f},
    Glove{.colour = colour(0xfff3dc), .gloss = 0.55f, .glow = 0.16f}, Leaf = enamel(0x3f9a3a, 0.6f);

Path outlined(const Path& path, float width) { return path.united(stroked(path, width)); }

QImage makeTomato() {
    Path body = smoothShape(
        {{50, 22}, {72, 18}, {92, 34}, {94, 58}, {78, 84}, {50, 90}, {22, 84}, {6, 58}, {8, 34}, {28, 18}});
    Path leaves = moved(rotatedCopies(petal(2, 27, 6.5f, 0.4f), 5, 0.25f), 50, 22);
    return renderIcon({{body, {.dome = 26}, {.colour = colour(0xe8281c), .gloss = 0.85f, .glow = 0.12f}},
                       {leaves, {.thickness = 1.5f, .dome = 3}, Leaf},
                       {polyline({{50, 22}, {53, 10}, {60, 4}}, 6), {.bevel = 3, .bevelHeight = 3}, Leaf}},
                      {.size = Size});
}

// Draws the stain that a tomato leaves on a portrait.
QImage makeSplat() {
    Path mass = smoothShape({{50, 14},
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
    Path drips = joined({line({36, 70}, {35, 92}, 8), circle(35, 94, 5.5f), line({63, 70}, {64, 84}, 6.5f),
                         circle(64, 86, 4.6f)});
    Path drops = joined({circle(8, 24, 4.5f), circle(92, 20, 5.4f), circle(96, 58, 3.6f), circle(8, 88, 3.4f),
                         circle(84, 84, 4.4f)});
    Path seeds;
    for (auto [x, y, turn] :
         {std::tuple{36, 40, 20}, {54, 34, 70}, {66, 46, -30}, {48, 56, 5}, {34, 56, -50}, {62, 62, 40}})
        seeds = seeds.united(ellipse(float(x), float(y), 4, 2.6f, {.degrees = float(turn)}));
    const Material juice{.colour = colour(0xe02a1a), .gloss = 0.95f, .glow = 0.12f};
    return renderIcon({{joined({mass, drips, drops}), {.bevel = 6, .bevelHeight = 4}, juice},
                       {smoothShape({{50, 30}, {66, 36}, {70, 50}, {58, 62}, {42, 64}, {30, 52}, {34, 36}}),
                        {.dome = 5},
                        {.colour = colour(0xf2552e), .gloss = 0.9f, .glow = 0.15f}},
                       {seeds, {.dome = 1.5f}, {.colour = colour(0xffe08a), .gloss = 0.7f, .glow = 0.2f}}},
                      {.size = 400});
}

QImage makeWine() {
    Path bowl(QPointF(24, 4));
    bowl.lineTo(76, 4);
    bowl.cubicTo(82, 34, 74, 58, 50, 60);
    bowl.cubicTo(26, 58, 18, 34, 24, 4);
    Path wine = bowl.intersected(roundedRect(0, 26, 100, 40, 0));
    wine = wine.subtracted(stroked(bowl, 7));
    const Material glass{.colour = colour(0xd4e6f6), .gloss = 0.95f, .glow = 0.25f};
    return renderIcon(
        {{joined({roundedRect(46, 56, 8, 34, 3), ellipse(50, 92, 25, 6)}),
          {.bevel = 3, .bevelHeight = 3},
          glass},
         {bowl, {.thickness = 1, .dome = 12}, glass},
         {wine, {.thickness = 0.5f, .dome = 6}, {.colour = colour(0xa8102e), .gloss = 0.9f, .glow = 0.16f}},
         {ellipse(50, 28, 22.5f, 4), {}, {.colour = colour(0xd83a52), .gloss = 0.8f, .glow = 0.2f}},
         {polyline({{30, 12}, {29, 32}, {34, 46}}, 3.4f),
          {},
          {.colour = {1, 1, 1}, .gloss = 0.6f, .glow = 0.6f}}},
        {.size = Size});
}

// Draws a fist with its thumb up or down.
QImage makeThumb(bool up) {
    auto at = [=](const Path& path) { return up ? path : QTransform(1, 0, 0, -1, 0, 100).map(path); };
    auto raised = [](float by) {
        return Profile{.thickness = by, .bevel = 7, .bevelHeight = 6, .followsSurface = false};
    };
    Path thumb = smoothShape(
        {{36, 48}, {44, 34}, {47, 12}, {55, 4}, {65, 11}, {65, 28}, {61, 44}, {60, 62}, {40, 64}});
    std::vector<Layer> pieces{
        {at(roundedRect(2, 42, 22, 48, 7)), {.bevel = 5, .bevelHeight = 5}, enamel(up ? 0x2f9a4e : 0xd8343a)},
        {at(roundedRect(20, 42, 44, 46, 14)), {.bevel = 9, .bevelHeight = 8}, Glove},
        {at(thumb), raised(6), Glove}};
    for (int i = 0; i < 4; ++i)
        pieces.push_back({at(roundedRect(50 - float(i == 3) * 2, 42 + i * 12.5f, 43 - float(i) * 3, 14, 7)),
                          raised(8 + float(i) * 0.6f), Glove});
    return renderIcon(pieces, {.size = Size});
}

// Draws an alarm clock, which means "time to play".
QImage makeTimer() {
    std::vector<Layer> pieces{
        {joined({line({26, 82}, {16, 96}, 8), line({74, 82}, {84, 96}, 8)}),
         {.bevel = 3, .bevelHeight = 3},
         metal(0xe6a535)},
        {joined({roundedRect(46, 8, 8, 12, 2), arc(50, 18, 15, {.startAngle = 20, .sweepAngle = 140}, 5)}),
         {.bevel = 2, .bevelHeight = 2},
         metal(0xe6a535)}};
    Path bell =
        moved(circle(0, 0, 17).intersected(roundedRect(-20, -20, 40, 20, 0)), 21, 26, {.degrees = -38});
    pieces.push_back({bell.united(mirrored(bell)), {.dome = 9}, metal(0xffc940)});
    pieces.push_back({circle(50, 57, 38),
                      {.thickness = 7, .bevel = 8, .bevelHeight = 7, .followsSurface = false},
                      enamel(0xe8343a)});
    pieces.push_back({circle(50, 57, 29.5f),
                      {.thickness = -2},
                      {.colour = colour(0xfffaf0), .gloss = 0.7f, .glow = 0.2f}});
    pieces.push_back({moved(rotatedCopies(roundedRect(-2, -27, 4, 7, 1.5f), 12), 50, 57), {}, Ink});
    pieces.push_back(
        {joined({line({50, 57}, {50, 37}, 5), line({50, 57}, {63, 63}, 5), circle(50, 57, 4.5f)}),
         {.bevel = 1.5f, .bevelHeight = 1},
         Ink});
    return renderIcon(pieces, {.size = Size});
}

QImage makeHeart() {
    Path shine = moved(ellipse(0, 0, 10, 5.5f), 28, 27, {.degrees = -40});
    return renderIcon({{heart(), {.dome = 26}, enamel(0xf0203c, 0.9f)},
                       {shine, {}, {.colour = colour(0xffc8c8), .gloss = 0.7f, .glow = 0.5f}}},
                      {.size = Size});
}

QImage makeRose() {
    const Material petals[] = {enamel(0xb80e2a, 0.7f), enamel(0xd0142f, 0.7f), enamel(0xe62540, 0.7f),
                               enamel(0xf54058, 0.7f)};
    std::vector<Layer> pieces{
        {polyline({{50, 44}, {53, 70}, {48, 98}}, 6), {.bevel = 3, .bevelHeight = 3}, Leaf},
        {joined({moved(petal(0, 32, 9.5f, 0.45f), 52, 78, {.degrees = -24}),
                 moved(petal(0, 30, 9, 0.45f), 51, 86, {.degrees = 206})}),
         {.thickness = 1, .dome = 5},
         Leaf},
        {moved(rotatedCopies(petal(8, 32, 7, 0.4f), 5, 0.2f), 50, 38), {.dome = 3}, Leaf}};
    // Draws rings of petals. Each ring is turned compared to the ring outside it.
    for (int ring = 0; ring < 3; ++ring) {
        const float far = 18.f - ring * 6.5f, size = 16.5f - ring * 3.6f;
        const int count = 5 - ring;
        for (int i = 0; i < count; ++i) {
            float a = (i + ring * 0.45f) * 2 * float(M_PI) / count - 1.2f;
            pieces.push_back({ellipse(50 + far * std::cos(a), 32 + far * 0.92f * std::sin(a), size,
                                      size * 0.86f, {.degrees = a * 57.3f + 90}),
                              {.thickness = 5.f + ring * 3.5f + i * 0.5f, .dome = 4, .followsSurface = false},
                              petals[ring]});
        }
    }
    pieces.push_back(
        {circle(50, 31, 7.5f), {.thickness = 16, .dome = 4, .followsSurface = false}, petals[3]});
    pieces.push_back({arc(50, 31, 4, {.startAngle = 40, .sweepAngle = 250}, 1.8f), {}, petals[0]});
    return renderIcon(pieces, {.size = Size});
}

QImage makeSkull() {
    const Material bone{.colour = colour(0xf6ecd8), .gloss = 0.55f, .glow = 0.2f};
    Path head = smoothShape(
        {{50, 4}, {78, 12}, {94, 36}, {88, 60}, {76, 68}, {50, 72}, {24, 68}, {12, 60}, {6, 36}, {22, 12}});
    Path jaw = roundedRect(28, 60, 44, 32, 12);
    Path eye = smoothShape({{18, 44}, {26, 34}, {40, 38}, {42, 52}, {32, 60}, {20, 56}});
    return renderIcon({{jaw, {.bevel = 7, .bevelHeight = 6}, bone},
                       {head, {.thickness = 8, .dome = 20, .followsSurface = false}, bone},
                       {eye.united(mirrored(eye)), {.thickness = -2}, Ink},
                       {joined({circle(30, 48, 4), circle(70, 48, 4)}),
                        {},
                        {.colour = colour(0xff5a3a), .gloss = 0.6f, .glow = 0.8f}},
                       {polygon({{50, 56}, {43, 67}, {57, 67}}), {.thickness = -1}, Ink},
                       {joined({line({32, 78}, {68, 78}, 2.4f), line({41, 72}, {41, 88}, 2.4f),
                                line({50, 72}, {50, 90}, 2.4f), line({59, 72}, {59, 88}, 2.4f)}),
                        {},
                        Ink}},
                      {.size = Size});
}

QImage makeCrown() {
    Path body(QPointF(12, 74));
    for (QPointF p : {QPointF{2, 26}, {27, 46}, {50, 8}, {73, 46}, {98, 26}, {88, 74}}) body.lineTo(p);
    body.quadTo(50, 84, 12, 74);
    std::vector<Layer> pieces{
        {outlined(body, 5), {.dome = 15, .bevel = 4, .bevelHeight = 3}, metal(0xf7b832)},
        {roundedRect(10, 70, 80, 20, 7),
         {.thickness = 13, .bevel = 5, .bevelHeight = 5, .followsSurface = false},
         metal(0xffd168)}};
    for (auto [x, y] : {std::pair{2, 24}, {50, 6}, {98, 24}})
        pieces.push_back({circle(float(x), float(y), 7),
                          {.dome = 7},
                          {.colour = colour(0xfff2dc), .gloss = 0.9f, .glow = 0.2f}});
    for (auto [x, rgb] : {std::pair{24, 0x2f7df0u}, {50, 0xe02a3au}, {76, 0x2f7df0u}})
        pieces.push_back(
            {moved(star(4, 8, 8), float(x), 80), {.thickness = 1, .dome = 4}, enamel(rgb, 0.95f)});
    pieces.push_back({ellipse(50, 49, 9, 12), {.dome = 7}, enamel(0xe02a3a, 0.95f)});
    for (float x : {28.f, 72.f}) pieces.push_back({circle(x, 60, 4), {.dome = 3}, enamel(0x35c07c, 0.95f)});
    return renderIcon(pieces, {.size = Size});
}

QImage makeDonkey() {
    const Material coat{.colour = colour(0x8d8794), .gloss = 0.4f, .glow = 0.14f},
        pale{.colour = colour(0xf0e4d8), .gloss = 0.4f, .glow = 0.16f};
    Path ear = smoothShape({{30, 34}, {16, 22}, {8, 2}, {14, -1}, {28, 6}, {42, 24}});
    Path inner = smoothShape({{27, 27}, {19, 18}, {14, 5}, {23, 9}, {33, 22}});
    Path head = smoothShape(
        {{50, 16}, {70, 22}, {76, 42}, {70, 60}, {72, 78}, {50, 84}, {28, 78}, {30, 60}, {24, 42}, {30, 22}});
    Path mouth = ellipse(50, 81, 13, 11).intersected(roundedRect(30, 81, 40, 20, 0));
    return renderIcon(
        {{ear.united(mirrored(ear)), {.dome = 8}, coat},
         {inner.united(mirrored(inner)), {}, {.colour = colour(0xf0a8a0), .gloss = 0.4f, .glow = 0.15f}},
         {head, {.thickness = 8, .dome = 16, .followsSurface = false}, coat},
         {smoothShape({{50, 58}, {72, 60}, {80, 78}, {68, 96}, {50, 99}, {32, 96}, {20, 78}, {28, 60}}),
          {.thickness = 18, .dome = 9, .followsSurface = false},
          pale},
         {joined({ellipse(38, 69, 3.6f, 5, {.degrees = 16}), ellipse(62, 69, 3.6f, 5, {.degrees = -16})}),
          {},
          Ink},
         {outlined(mouth, 3), {}, Ink},
         {roundedRect(41, 80, 18, 6.5f, 1.5f),
          {.thickness = 0.5f},
          {.colour = colour(0xffffff), .gloss = 0.6f, .glow = 0.25f}},
         {joined({circle(37, 42, 8.5f), circle(63, 42, 8.5f)}),
          {.dome = 4},
          {.colour = colour(0xffffff), .gloss = 0.7f, .glow = 0.25f}},
         {joined({circle(40, 44, 4), circle(60, 41, 4)}), {}, Ink},
         {smoothShape({{36, 20}, {42, 2}, {50, 10}, {58, 0}, {64, 20}, {54, 30}, {50, 26}, {44, 31}}),
          {.thickness = 20, .dome = 5, .followsSurface = false},
          {.colour = colour(0x4a4350), .gloss = 0.3f, .glow = 0.1f}}},
        {.size = Size});
}

QImage makeDynamite() {
    std::vector<Layer> pieces{{polyline({{50, 22}, {55, 13}, {66, 13}, {74, 9}}, 4.5f),
                               {.bevel = 2, .bevelHeight = 2},
                               {.colour = colour(0xd8b888), .gloss = 0.3f, .glow = 0.1f}}};
    for (float x : {12.f, 64.f, 38.f}) {
        const float top = x == 38 ? 20.f : 28.f;
        pieces.push_back(
            {roundedRect(x, top, 25, 96 - top, 5), {.thickness = 2, .dome = 10}, enamel(0xd8281f, 0.6f)});
        pieces.push_back({ellipse(x + 12.5f, top + 4, 10, 4),
                          {},
                          {.colour = colour(0xffa08a), .gloss = 0.5f, .glow = 0.2f}});
    }
    pieces.push_back({roundedRect(8, 44, 85, 11, 3), {.thickness = 2, .bevel = 3, .bevelHeight = 2}, Ink});
    pieces.push_back({roundedRect(8, 76, 85, 11, 3), {.thickness = 2, .bevel = 3, .bevelHeight = 2}, Ink});
    const Path flame = moved(star(8, 13, 5), 78, 9);
    pieces.push_back({flame, {}, {.colour = colour(0xffb020), .gloss = 0.3f, .glow = 1}});
    pieces.push_back({moved(star(8, 7, 3, {.degrees = 20}), 78, 9),
                      {},
                      {.colour = colour(0xfff6c0), .gloss = 0.3f, .glow = 1}});
    return renderIcon(pieces, {.size = Size});
}

// Draws a cloud of fire with a jagged edge.
QImage makeBoom() {
    auto burst = [](float outer, float inner, float turn) {
        return moved(star(11, outer, inner, {.degrees = turn}), 50, 50);
    };
    return renderIcon({{burst(52, 34, 0),
                        {.bevel = 3, .bevelHeight = 2},
                        {.colour = colour(0xe8401c), .gloss = 0.3f, .glow = 0.6f}},
                       {burst(42, 28, 8), {}, {.colour = colour(0xff9a1e), .gloss = 0.3f, .glow = 0.8f}},
                       {burst(31, 20, 0), {}, {.colour = colour(0xffdf50), .gloss = 0.3f, .glow = 0.9f}},
                       {burst(19, 13, 8), {}, {.colour = colour(0xfffbe0), .gloss = 0.3f, .glow = 1}}},
                      {.size = 400});
}

QImage makeBeer() {
    const Material glass{.colour = colour(0xd8e8f4), .gloss = 0.9f, .glow = 0.25f},
        foam{.colour = colour(0xfffaf0), .gloss = 0.4f, .glow = 0.28f};
    Path mug = roundedRect(12, 22, 58, 72, 9), beer = roundedRect(18, 30, 46, 58, 6);
    return renderIcon(
        {{arc(68, 56, 18, {.startAngle = -100, .sweepAngle = 200}, 10),
          {.bevel = 5, .bevelHeight = 5},
          glass},
         {mug, {.thickness = 5, .bevel = 7, .bevelHeight = 6, .followsSurface = false}, glass},
         {beer, {.thickness = 0.5f, .dome = 7}, {.colour = colour(0xf5a31a), .gloss = 0.8f, .glow = 0.3f}},
         {joined({line({30, 42}, {30, 80}, 4), line({41, 42}, {41, 80}, 4), line({52, 42}, {52, 80}, 4)}),
          {},
          {.colour = colour(0xffd470), .gloss = 0.6f, .glow = 0.35f}},
         {joined({circle(18, 22, 11), circle(34, 15, 14), circle(52, 14, 13), circle(66, 23, 10),
                  roundedRect(12, 20, 60, 14, 7), line({21, 30}, {21, 44}, 9)}),
          {.thickness = 14, .dome = 8, .bevel = 4, .bevelHeight = 3, .followsSurface = false},
          foam}},
        {.size = Size});
}

} // namespace

Pictures giftPictures() {
    return {{"gifts/tomato.png", makeTomato},
            {"gifts/wine.png", makeWine},
            {"gifts/thumbs-up.png", [] { return makeThumb(true); }},
            {"gifts/timer.png", makeTimer},
            {"gifts/heart.png", makeHeart},
            {"gifts/rose.png", makeRose},
            {"gifts/skull.png", makeSkull},
            {"gifts/thumbs-down.png", [] { return makeThumb(false); }},
            {"gifts/crown.png", makeCrown},
            {"gifts/donkey.png", makeDonkey},
            {"gifts/dynamite.png", makeDynamite},
            {"gifts/beer.png", makeBeer},
            {"gifts/parts/splat.png", makeSplat},
            {"gifts/parts/boom.png", makeBoom}};
}

// Draws the sets of tokens that players can win or buy. A match can show black tokens of one set and white
// tokens of another set. So the tokens of all sets have the same features, which are visible even without
// colours:
//   black: dark, with an unbroken bright ring
//   white: light, with a row of dark marks
//   queen: medium brightness, with a golden rim and a crown
#include "Collection.h"
#include "Disc.h"
#include "board/Tokens.h"

namespace {

enum Kind { Black, White, Queen };

struct Stone {
    uint32_t light, dark, vein;
    float cloud = 2, veins = 0; // number of clouds across the face; strength of the veins
    float gloss = 0.8f;
};

Vec3 at(const Stone& s, float x, float y) {
    float bend = layeredNoise(x * s.cloud + 7, y * s.cloud + 3, 3, 21);
    Vec3 c = mix(colour(s.light), colour(s.dark), smoothstep(0.25f, 0.75f, bend));
    float vein = std::abs(layeredNoise(x * s.cloud * 1.3f + bend * 2, y * s.cloud * 1.3f + 9, 3, 5) - 0.5f);
    return mix(c, colour(s.vein), s.veins * smoothstep(0.045f, 0.0f, vein));
}

enum Stuff { Enamel, Metal, Glow, Gem };

struct Part {
    Path path;
    uint32_t rgb;
    Stuff stuff = Enamel;
};
using Parts = std::vector<Part>;

Layer carved(const Part& p) {
    switch (p.stuff) {
    case Enamel:
        return {p.path,
                {.bevel = 1.5f, .bevelHeight = 0.5f},
                {.colour = colour(p.rgb), .gloss = 0.6f, .glow = 0.16f}};
    case Metal:
        return {p.path,
                {.bevel = 2, .bevelHeight = 1.3f},
                {.colour = colour(p.rgb), .gloss = 0.65f, .metal = 0.4f, .glow = 0.3f}};
    case Glow:
        return {p.path, {}, {.colour = colour(p.rgb), .gloss = 0.3f, .glow = 0.9f}};
    case Gem:
        return {
            p.path, {.thickness = 0.4f, .dome = 3}, {.colour = colour(p.rgb), .gloss = 0.95f, .glow = 0.30f}};
    }
    return {};
}

// Describes the spikes of a queen's crown. `shape` is one spike, with its foot at the origin. If `whole` is
// 0, the crown has three standard spikes, and `shape` is the ornament on their tips.
struct Points {
    Path shape;
    std::vector<uint32_t> colours = {0xffdc7c};
    int whole = 0;                  // number of copies of `shape`; 0 for the standard crown
    float apart = 0.15f, lean = 18; // distance and angle between neighbouring spikes, if `whole` isn't 0
};

struct TokenSet {
    const char* name;
    Stone black, white, queen;
    uint32_t ring;  // colour of the ring on the black token
    uint32_t marks; // colour of the marks on the white token
    Path mark;      // drawn at (0.72, 0), and repeated `count` times round the token
    int count;
    Parts (*emblem)(Kind);
    Points points = {};
    int rays = 0;   // number of engraved rays under the queen's enamel
    float halo = 0; // how strongly the ring and the marks light up their surroundings
    int jewels = 0; // number of jewels in the queen's rim
};

constexpr uint32_t gold = 0xf2c060;

// Returns a breaking wave for the black token, and a starfish for the white token.
Parts sea(Kind kind) {
    if (kind == Black) {
        Path wave(QPointF(-0.50, 0.22));
        wave.cubicTo(-0.40, -0.22, -0.10, -0.52, 0.22, -0.40);
        wave.cubicTo(0.46, -0.30, 0.44, 0.02, 0.20, 0.02);
        wave.cubicTo(0.30, -0.10, 0.22, -0.24, 0.08, -0.20);
        wave.cubicTo(-0.16, -0.12, -0.02, 0.20, 0.50, 0.20);
        wave.cubicTo(0.30, 0.52, -0.30, 0.52, -0.50, 0.22);
        return {{wave, 0x7fe0ff, Metal},
                {circle(0.42f, -0.32f, 0.05f), 0xffffff, Metal},
                {circle(-0.36f, -0.28f, 0.04f), 0xffffff, Metal}};
    }
    Path fish;
    fish.setFillRule(Qt::WindingFill);
    Parts parts;
    for (int i = 0; i < 5; ++i) fish.addPath(rotated(petal(-0.16f, 0.60f, 0.225f, 0.32f), 72 * i - 90));
    parts.push_back({fish, 0x1467c4});
    for (float r : {0.14f, 0.26f, 0.37f})
        parts.push_back({rotatedCopies(circle(r, 0, 0.062f - r * 0.08f), 5, 0.75f), 0xd4efff});
    return parts;
}

Parts violet(Kind kind) {
    uint32_t leaf = kind == Black ? 0xb98af4 : 0x6a22b8, inner = kind == Black ? 0xf0dcff : 0xb07ae6;
    Parts parts;
    if (kind == White) parts.push_back({rotatedCopies(petal(0.25f, 0.60f, 0.10f), 5), 0x2f8a50});
    for (float degrees : {-60.0f, -120.0f, 25.0f, 155.0f, 90.0f}) {
        float size = degrees == 90 ? 1.1f : 1;
        parts.push_back({rotated(ellipse(0.30f * size, 0, 0.27f * size, 0.215f * size), degrees),
                         kind == Black ? 0x1c0a34u : 0xf4ecfau});
        parts.push_back({rotated(ellipse(0.30f * size, 0, 0.24f * size, 0.185f * size), degrees), leaf,
                         kind == Black ? Metal : Enamel});
        parts.push_back({rotated(petal(0.06f, 0.36f, 0.06f), degrees), inner});
    }
    parts.push_back({circle(0, 0, 0.09f), 0xffc832, Gem});
    return parts;
}

Path hexagon(float x, float y, float r) {
    // With this inner radius, the star is a hexagon.
    return QTransform().translate(x, y).map(star(6, r, r * 0.866f));
}

// Returns a honeycomb for the black token, and a bee for the white token.
Parts honey(Kind kind) {
    if (kind == Black) {
        Parts parts;
        for (int i = 0; i < 7; ++i) {
            float a = i * float(M_PI) / 3, r = i < 6 ? 0.365f : 0;
            parts.push_back(
                {hexagon(r * std::cos(a), r * std::sin(a), 0.180f), 0xf0a010, i % 2 || i == 6 ? Metal : Gem});
        }
        return parts;
    }
    Path body = ellipse(0, 0.12f, 0.20f, 0.31f);
    Parts bee{{moved(ellipse(0.27f, 0, 0.28f, 0.15f), 0, -0.04f, {.degrees = -28}), 0x5c83a8},
              {moved(ellipse(-0.27f, 0, 0.28f, 0.15f), 0, -0.04f, {.degrees = 28}), 0x5c83a8},
              {ellipse(0, 0.12f, 0.23f, 0.34f), 0x2a1606},
              {body, 0xf7a80c}};
    for (float y : {0.02f, 0.17f, 0.31f})
        bee.push_back({roundedRect(-0.21f + 0.3f * std::max(0.0f, y - 0.16f), y,
                                   0.42f - 0.6f * std::max(0.0f, y - 0.16f), 0.075f, 0.03f),
                       0x2a1606});
    bee.push_back({circle(0, -0.25f, 0.145f), 0x2a1606});
    for (float x : {-1.0f, 1.0f})
        bee.push_back({polyline({{0.05 * x, -0.35}, {0.15 * x, -0.50}}, 0.035f), 0x2a1606});
    return bee;
}

constexpr uint32_t saffron = 0xff8a1c, leafGreen = 0x12924a;

// Returns a pinwheel with blades in three colours.
Parts pinwheel(Kind kind) {
    Path blade(QPointF(0, 0));
    blade.cubicTo(0.05, -0.30, 0.35, -0.45, 0.56, -0.20);
    blade.cubicTo(0.36, -0.22, 0.22, -0.08, 0, 0);
    Parts parts;
    for (int i = 0; i < 6; ++i)
        parts.push_back({rotated(blade, 60 * i),
                         i % 3 == 0      ? saffron
                         : i % 3 == 2    ? leafGreen
                         : kind == Black ? 0xffffffu
                                         : 0x1c3c8cu,
                         kind == Black ? Metal : Enamel});
    parts.push_back({circle(0, 0, 0.10f), kind == Black ? 0xffffffu : 0x1c3c8cu, Gem});
    return parts;
}

Parts ball(Kind kind) {
    auto five = [](float r) { return star(5, r, r * 0.809f); };
    uint32_t seam = kind == Black ? 0xe8edf4 : 0x17191f;
    Parts parts;
    parts.push_back(
        {rotatedCopies(line({0.28, 0}, {0.60, 0}, 0.045f), 5, 0.75f), seam, kind == Black ? Metal : Enamel});
    parts.push_back({five(0.33f), seam, kind == Black ? Metal : Enamel});
    if (kind == Black) parts.push_back({five(0.25f), 0x20242c});
    return parts;
}

// Returns bent neon tubes. Their glow is hardly visible on white tokens, so the tubes are thicker there.
Parts tubes(Kind kind, const Path& path, uint32_t bright, uint32_t deep) {
    if (kind == Black)
        return {{stroked(path, 0.14f), deep, Glow},
                {stroked(path, 0.070f), bright, Glow},
                {stroked(path, 0.024f), 0xffffff, Glow}};
    return {{stroked(path, 0.150f), deep}, {stroked(path, 0.060f), bright, Glow}};
}
Parts neon(Kind kind) {
    Path bolt =
        polygon({{0.10, -0.50}, {-0.30, 0.08}, {-0.03, 0.08}, {-0.10, 0.50}, {0.30, -0.12}, {0.03, -0.12}});
    return tubes(kind, bolt, kind == Black ? 0x3ce8ff : 0xff7ad8, kind == Black ? 0x0a70a8 : 0xa8148a);
}
Parts neonGreen(Kind kind) {
    Path clover;
    for (int i = 0; i < 4; ++i)
        clover.addPath(
            rotated(QTransform::fromScale(0.0046, 0.0046).translate(-50, -94).map(heart()), 90 * i));
    return tubes(kind, clover, kind == Black ? 0x30e040 : 0x5cff5a, 0x0a6a24);
}
Parts neonRed(Kind kind) {
    return tubes(kind, QTransform::fromScale(0.0092, 0.0092).translate(-50, -47).map(heart()), 0xff5a4a,
                 0xa80c18);
}

// Returns the head of a stag with its antlers.
Parts stag(Kind kind) {
    Path antler;
    antler.setFillRule(Qt::WindingFill);
    Path beam(QPointF(0.07, -0.06));
    beam.cubicTo(0.12, -0.20, 0.46, -0.16, 0.46, -0.52);
    antler.addPath(stroked(beam, 0.075f));
    for (auto [x, y, u, v] : {std::tuple{0.16f, -0.16f, 0.13f, -0.42f},
                              {0.30f, -0.21f, 0.29f, -0.52f},
                              {0.42f, -0.32f, 0.56f, -0.36f}})
        antler.addPath(line({x, y}, {u, v}, 0.062f));
    Path both = antler;
    both.addPath(QTransform::fromScale(-1, 1).map(antler).toReversed());
    Path head = smoothShape({{0, -0.10},
                             {0.15, -0.04},
                             {0.13, 0.16},
                             {0.08, 0.40},
                             {0, 0.47},
                             {-0.08, 0.40},
                             {-0.13, 0.16},
                             {-0.15, -0.04}});
    Path ear = moved(petal(0, 0.28f, 0.085f), 0.12f, 0.0f, {.degrees = 8});
    Path ears = ear;
    ears.addPath(QTransform::fromScale(-1, 1).map(ear));
    uint32_t horn = kind == Black ? 0xffd88a : 0x5c3410, fur = kind == Black ? gold : 0x7a4818;
    Stuff stuff = kind == Black ? Metal : Enamel;
    return {{both, horn, stuff},
            {ears, fur, stuff},
            {head, fur, stuff},
            {circle(-0.075f, 0.08f, 0.032f).united(circle(0.075f, 0.08f, 0.032f)),
             kind == Black ? 0x0c2418u : 0xfff2d8u},
            {ellipse(0, 0.39f, 0.05f, 0.035f), kind == Black ? 0x0c2418u : 0x1c0c04u}};
}

// Returns a flower whose petals are gemstones.
Parts aster(Kind kind) {
    bool dark = kind == Black;
    uint32_t setting = dark ? 0x8490b8 : 0xc0923c;
    Parts parts;
    for (int i = 0; i < 8; ++i)
        parts.push_back({rotated(petal(0.13f, 0.625f, 0.175f, 0.6f), 45 * i + 22.5f), setting, Metal});
    for (int i = 0; i < 8; ++i)
        parts.push_back({rotated(petal(0.18f, 0.575f, 0.120f, 0.6f), 45 * i + 22.5f),
                         dark ? (i % 2 ? 0x2c52b0u : 0x6c9ce4u) : (i % 2 ? 0x4a7ce4u : 0x86b8f6u), Gem});
    parts.push_back({circle(0, 0, 0.185f), setting, Metal});
    parts.push_back({circle(0, 0, 0.130f), dark ? 0xff5aa0u : 0xe01a5au, Gem});
    return parts;
}

// Returns a star with four points.
Parts quarters(Kind kind) {
    uint32_t rgb = kind == Black ? 0xe8e4dc : 0x3a3f48;
    return {{star(4, 0.56f, 0.17f), rgb, kind == Black ? Metal : Enamel},
            {circle(0, 0, 0.07f), kind == Black ? 0x20242cu : 0xf4f0e8u}};
}

Parts lotus(Kind kind) {
    Parts parts;
    uint32_t rgb = kind == Black ? 0xf6b8a0 : 0xb0303c, seam = kind == Black ? 0x3a0c10 : 0xfbeee0;
    for (float lean : {-64.0f, 64.0f, -34.0f, 34.0f, 0.0f}) {
        Path leaf =
            moved(petal(0, 0.74f - std::abs(lean) * 0.002f, 0.20f, 0.55f), 0, 0.34f, {.degrees = -90 + lean});
        parts.push_back({stroked(leaf, 0.06f), seam});
        parts.push_back({leaf, rgb, kind == Black ? Metal : Enamel});
    }
    return parts;
}

Parts knot(Kind kind) {
    uint32_t rgb = kind == Black ? 0xa8f0c4 : 0x0c6a44;
    Parts parts;
    for (int i = 0; i < 2; ++i)
        parts.push_back({stroked(roundedRect(-0.36f, -0.36f, 0.72f, 0.72f, 0.12f), 0.09f), rgb,
                         kind == Black ? Metal : Enamel});
    parts[1].path = rotated(parts[1].path, 45);
    parts.push_back({circle(0, 0, 0.13f), rgb, Gem});
    return parts;
}

Parts diadem(const Points& p, uint32_t stone, Stuff sign) {
    constexpr uint32_t seam = 0x4a0810, metal = 0xffdc7c;
    Parts parts;
    auto lay = [&](const Path& path, uint32_t rgb, Stuff stuff = Metal) {
        parts.push_back({stroked(path, 0.05f), seam});
        parts.push_back({path, rgb, stuff});
    };
    auto colour = [&](int i) { return p.colours[size_t(i) % p.colours.size()]; };
    if (p.whole) {
        const int half = p.whole / 2; // the tallest spike is in the middle, in front of the others
        for (int far = half; far >= 0; --far)
            for (int side = -far; side <= far; side += std::max(1, 2 * far))
                lay(moved(p.shape, side * p.apart, 0.22f - 0.03f * far * far,
                          {.scale = 1.2f - 0.12f * far, .degrees = side * p.lean}),
                    colour(side + half));
    } else {
        lay(polygon({{-0.38, 0.30},
                     {-0.50, -0.16},
                     {-0.20, 0.04},
                     {0, -0.28},
                     {0.20, 0.04},
                     {0.50, -0.16},
                     {0.38, 0.30}}),
            metal);
        for (int i = 0; i < 3; ++i)
            lay(moved(p.shape, (i - 1) * 0.49f, i == 1 ? -0.36f : -0.20f,
                      {.scale = i == 1 ? 1.2f : 1, .degrees = (i - 1) * 16.0f}),
                colour(i), sign);
    }
    Path band(QPointF(-0.44, 0.16));
    band.quadTo(0, 0.33, 0.44, 0.16);
    band.lineTo(0.39, 0.36);
    band.quadTo(0, 0.55, -0.39, 0.36);
    band.closeSubpath();
    lay(band, metal);
    parts.push_back({circle(0, 0.35f, 0.08f), 0xffffff, Gem});
    for (float x : {-0.25f, 0.25f}) parts.push_back({circle(x, 0.31f, 0.062f), stone, Gem});
    return parts;
}

Path risen(const Path& lying) { return rotated(lying, -90); } // turns a leaf along the x axis upright

Path trident() {
    Path bow(QPointF(-0.13, -0.40));
    bow.cubicTo(-0.15, -0.10, 0.15, -0.10, 0.13, -0.40);
    return joined({stroked(bow, 0.07f), line({0, 0}, {0, -0.46}, 0.07f),
                   polygon({{0, -0.56}, {0.065, -0.42}, {-0.065, -0.42}}),
                   polygon({{-0.13, -0.50}, {-0.065, -0.37}, {-0.195, -0.37}}),
                   polygon({{0.13, -0.50}, {0.195, -0.37}, {0.065, -0.37}})});
}
Path antlers() {
    Path beam(QPointF(0.04, 0));
    beam.cubicTo(0.10, -0.22, 0.44, -0.16, 0.42, -0.58);
    Path right = joined({stroked(beam, 0.09f), line({0.17, -0.15}, {0.13, -0.42}, 0.08f),
                         line({0.32, -0.24}, {0.27, -0.54}, 0.08f)});
    return joined({right, QTransform::fromScale(-1, 1).map(right)});
}
Path clover() {
    Path four;
    for (int i = 0; i < 4; ++i)
        four = four.united(
            rotated(QTransform::fromScale(0.0022, 0.0022).translate(-50, -92).map(heart()), 90 * i));
    return four;
}

const Path dot = circle(0.72f, 0, 0.058f), dash = roundedRect(0.665f, -0.085f, 0.11f, 0.17f, 0.03f),
           leaf = ellipse(0.72f, 0, 0.055f, 0.115f),
           tooth = polygon({{0.78, -0.095}, {0.78, 0.095}, {0.65, 0}});

const TokenSet sets[] = {
    {"azure",
     {0x10335e, 0x061a38, 0x2a64a0},
     {0xf2f9ff, 0xcfe4f6, 0xa8cdea, 1.5f, 0.5f},
     {0xe8283c, 0x9c0c20, 0},
     0x58c8f4,
     0x1467c4,
     leaf,
     12,
     sea,
     {trident(), {0xffdc7c}, 3, 0.29f, 18},
     24,
     0,
     8},
    {"viola",
     {0x341250, 0x180628, 0x6a2f98},
     {0xfbf6ff, 0xe6d8f4, 0xc8aee4, 1.5f, 0.5f},
     {0xe01c78, 0x8c0a4a, 0},
     0xc48cf8,
     0x6a22b8,
     dot,
     14,
     violet,
     {rotatedCopies(circle(0.095f, 0, 0.080f), 5, 0.25f), {0xf4dcff, 0xffffff, 0xf4dcff}},
     30,
     0,
     8},
    {"blaine",
     {0x2e2012, 0x140c06, 0x4a3418},
     {0xfff8dc, 0xfae6a8, 0xf0cc70, 2},
     {0xe8401c, 0xa01c08, 0},
     0xffb81c,
     0xc87a08,
     hexagon(0.72f, 0, 0.078f),
     12,
     honey,
     {hexagon(0, 0, 0.165f), {0xffb020, 0xffe08a, 0xffb020}},
     36,
     0,
     8},
    {"tricolor",
     {0x20242e, 0x0c0e14, 0x3a4150},
     {0xffffff, 0xeae8e2, 0xd8d4c8, 2},
     {0xd81c34, 0x8a0818, 0},
     0xffffff,
     0x1c3c8c,
     dash,
     12,
     pinwheel,
     {risen(petal(0, 0.62f, 0.15f, 0.42f)), {saffron, 0xffffff, 0xffdc7c, 0xffffff, 0x1cb45c}, 5},
     18,
     0,
     8},
    {"soccer",
     {0x23272f, 0x101318, 0x3a404c},
     {0xffffff, 0xe8eaee, 0xd0d4da, 2},
     {0xd8182c, 0x8a0818, 0},
     0xe8edf4,
     0x17191f,
     polygon({{0.80, -0.19}, {0.80, 0.19}, {0.68, 0.12}, {0.60, 0}, {0.68, -0.12}}),
     5,
     ball,
     {star(5, 0.21f, 0.095f), {0xffffff}},
     20,
     0,
     8},
    {"neon",
     {0x141824, 0x07090f, 0x28304a, 2, 0, 0.95f},
     {0xfdf6ff, 0xe4dcf2, 0xcfc4e6},
     {0xff2a7a, 0xa00a50, 0},
     0x3ce8ff,
     0xc81ca0,
     dash,
     10,
     neon,
     {moved(
          polygon({{0.10, -0.50}, {-0.30, 0.08}, {-0.03, 0.08}, {-0.10, 0.50}, {0.30, -0.12}, {0.03, -0.12}}),
          0, 0, {.scale = 0.44f}),
      {0x6cf0ff, 0xffffff, 0x6cf0ff}},
     0,
     1,
     10},
    {"hart",
     {0x14382a, 0x061a12, 0x2a6a4c, 2, 0.6f},
     {0xfff6e2, 0xf0dcb4, 0xd8b884, 2, 0.4f},
     {0xc81c2c, 0x78080f, 0xff7a5a, 2, 0.5f},
     0xf6c860,
     0x7a4818,
     moved(petal(-0.13f, 0.13f, 0.07f), 0.72f, 0, {.degrees = 62}),
     12,
     stag,
     {antlers(), {0xffdc7c}, 1},
     24,
     0,
     12},
    {"aster",
     {0x1c1e38, 0x080914, 0x3a4280, 2, 0.6f},
     {0xffffff, 0xe6ecf8, 0xb4c4e4, 2, 0.5f},
     {0xe0186a, 0x8a0a3a, 0xff9ac8, 2, 0.5f},
     0xa8b8dc,
     0x4a7ce0,
     tooth,
     16,
     aster,
     {star(8, 0.21f, 0.085f), {0xc4dcff, 0xffffff, 0xc4dcff}},
     40,
     0,
     16},
    {"neon-green",
     {0x101a14, 0x060a07, 0x1c3a26, 2, 0, 0.95f},
     {0xf4fff2, 0xd4eed0, 0xb0dcac},
     {0xff3a4a, 0xa00a20, 0},
     0x5cff5a,
     0x0c8a2e,
     tooth,
     12,
     neonGreen,
     {clover(), {0x7cff6a, 0xffffff, 0x7cff6a}},
     0,
     1,
     10},
    {"neon-red",
     {0x1c1012, 0x0c0607, 0x3a1c20, 2, 0, 0.95f},
     {0xfff6f4, 0xf2dcd8, 0xe4beb8},
     {0xff2a4a, 0xa00a24, 0},
     0xff5040,
     0xb81420,
     tooth,
     12,
     neonRed,
     {QTransform::fromScale(0.0036, 0.0036).translate(-50, -50).map(heart()), {0xffffff}},
     0,
     1,
     10},
    {"marble",
     {0x2c3038, 0x14161b, 0xb8bcc4, 1.6f, 0.7f, 0.9f},
     {0xffffff, 0xe4e4e6, 0x8c9098, 1.6f, 0.6f, 0.9f},
     {0xb82430, 0x70101a, 0xffc0b0, 1.6f, 0.6f, 0.9f},
     0xd8dce4,
     0x3a3f48,
     dot,
     16,
     quarters},
    {"lotus",
     {0x4a1018, 0x24060a, 0x7a2028},
     {0xfff4ea, 0xf6dccb, 0xe8bca4},
     {0xe8306a, 0x980c3c, 0},
     0xf0a890,
     0xb0303c,
     leaf,
     14,
     lotus,
     {risen(petal(0, 0.62f, 0.17f, 0.45f)), {0xffdc7c, 0xffe6c8}, 5, 0.13f, 24},
     0},
    {"jade",
     {0x0c3a2c, 0x041c14, 0x2a7a58, 1.8f, 0.6f},
     {0xe8faec, 0xbfe6cc, 0x8cccA4, 1.8f, 0.5f},
     {0xd8242c, 0x8a0c14, 0},
     0x7ce0a8,
     0x0c6a44,
     dash,
     12,
     knot,
     {rotated(roundedRect(-0.125f, -0.125f, 0.25f, 0.25f, 0.02f), 45), {0x9cf0c0, 0xffffff, 0x9cf0c0}},
     0},
};

// Draws a token. If `worth` isn't 0, the token shows this number instead of its figure.
QImage makeToken(const TokenSet& set, Kind kind, int worth = 0) {
    const Stone& stone = kind == Black ? set.black : kind == White ? set.white : set.queen;
    TokenDesign token{.bodyColour = [&](float x, float y) { return at(stone, x, y); },
                      .exposure = kind == White ? 1.0f : 0.98f};
    token.faceMaterial = [&](float x, float y, float r) {
        Vec3 c = at(stone, x, y);
        if (kind == Queen) {
            float rim = smoothstep(0.80f, 0.82f, r);
            if (!set.points.shape.isEmpty())
                c = c * mix(0.70f, 1.0f, smoothstep(0.2f, 0.75f, r)); // the face is darker under the crown
            if (set.rays)
                c = c * (1 + 0.22f * smoothstep(0.1f, 0.5f, r) *
                                 std::sin(set.rays * (std::atan2(y, x) + 0.9f * r)));
            return Material{.colour = mix(c, colour(gold), rim),
                            .gloss = stone.gloss,
                            .metal = 0.5f * rim,
                            .glow = 0.2f * rim};
        }
        float lit = set.halo *
                    (kind == Black ? 0.42f * bellCurve(r, 0.72f, 0.11f) : 0.22f * bellCurve(r, 0.72f, 0.10f));
        return Material{.colour = mix(c, colour(kind == Black ? set.ring : set.marks), lit),
                        .gloss = stone.gloss,
                        .glow = 0.5f * lit};
    };
    auto lay = [&](const Part& part) { token.ornaments.push_back(carved(part)); };
    switch (kind) {
    case Black:
        lay({ring(0, 0, 0.72f, set.halo ? 0.070f : 0.088f), set.ring, set.halo ? Glow : Metal});
        if (set.halo) lay({ring(0, 0, 0.72f, 0.022f), 0xffffff, Glow});
        break;
    case White:
        lay({rotatedCopies(set.mark, set.count, set.count % 2 ? 0.25f : 0.5f), set.marks});
        break;
    case Queen:
        lay({ring(0, 0, 0.715f, 0.035f), gold, Metal});
        if (set.jewels) lay({rotatedCopies(circle(0.90f, 0, 0.062f), set.jewels, HalfStep), set.ring, Gem});
        break;
    }
    if (worth) {
        const uint32_t rgb = kind == Black ? set.ring : kind == White ? set.marks : 0xffe28a;
        lay({QTransform::fromScale(0.95, 0.95).map(digits(worth)), rgb,
             set.halo && kind == Black ? Glow : Metal});
    } else if (kind == Queen && !set.points.shape.isEmpty()) {
        for (const Part& part : diadem(set.points, set.ring, set.halo ? Glow : Metal)) lay(part);
    } else if (kind == Queen) {
        lay({crown(), 0xffdc7c, Metal});
        lay({circle(0, 0.17f, 0.085f), 0xffffff, Gem});
        for (float x : {-0.23f, 0.23f}) lay({circle(x, 0.17f, 0.065f), set.ring, Gem});
    } else
        for (const Part& part : set.emblem(kind)) lay(part);
    return renderToken(token);
}

} // namespace

Pictures collectionTokens() {
    Pictures all;
    for (const TokenSet& set : sets)
        for (auto [kind, file, worth] : {std::tuple{Black, "black", Tokens::BLACK_SCORE},
                                         {White, "white", Tokens::WHITE_SCORE},
                                         {Queen, "queen", Tokens::QUEEN_SCORE}}) {
            QString folder = QString("discs/%1/").arg(set.name);
            all.push_back({folder + file + ".png", [&set, kind = kind] { return makeToken(set, kind); }});
            all.push_back({folder + "worth-" + file + ".png", [&set, kind = kind, worth = worth] {
                               return cropToRadius(makeToken(set, kind, worth), 0.68f);
                           }});
        }
    return all;
}

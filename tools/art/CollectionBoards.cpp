// Draws the boards that players can win or buy.
//
// All boards have a medium brightness, so that black and white tokens both stand out. Printed shapes must not
// look like tokens.
#include "BoardMaker.h"
#include "Collection.h"

namespace {

// Draws a field of stained ash wood. The pattern in the middle looks like waves of the sea.
const Wood tealAsh{.lightColour = colour(0x9ccfc4),
                   .darkColour = colour(0x4c8f88),
                   .veinColour = colour(0x6fb3aa),
                   .veinStrength = 0.7f,
                   .fibreStrength = 0.6f,
                   .poreStrength = 0.4f,
                   .gloss = 0.75f};
QImage tealField() {
    BoardField f(woodTexture(tealAsh));
    const uint32_t deep = 0x073238;
    const float r = 0.185f;
    const Path round = circle(0, 0, 900);
    for (int row = -10; row <= 11; ++row)
        for (auto [size, rgb] : {std::pair{1.0f, 0xf3ead6u},
                                 {0.90f, 0x0f7f86u},
                                 {0.70f, 0xf3ead6u},
                                 {0.60f, 0x55b8b0u},
                                 {0.40f, 0xf3ead6u},
                                 {0.29f, 0xd98a58u}}) {
            Path scales;
            scales.setFillRule(Qt::WindingFill);
            for (int i = -6; i <= 6; ++i)
                scales.addPath(circle((i + (row & 1) * 0.5f) * 2000 * r, row * 500 * r, r * size * 1000));
            f.paint(QTransform::fromScale(0.001, 0.001).map(scales.intersected(round)), rgb);
        }
    f.paint(ring(0, 0, 0.915f, 0.055f), deep);
    f.inlay(ring(0, 0, 0.915f, 0.020f), copper);
    f.paint(linesAlongSides(2.38f, 1.98f, 0.014f), deep, 0.75f);
    Path curl(QPointF(-0.17, 0.07));
    curl.cubicTo(-0.08, 0.07, -0.06, -0.10, 0.05, -0.08);
    curl.cubicTo(0.13, -0.06, 0.10, 0.03, 0.04, 0.01);
    f.paint(alongSides(stroked(curl, 0.024f), 12, 2.27f, 1.87f), deep, 0.8f);
    f.paintGameLines(deep, plainColour(0xe2a070), deep);
    return f.render({.litEdge = colour(0xffc79a), .ringWidth = 0.045f});
}
QImage tealFrame() {
    const Wood dark{.lightColour = colour(0x5a3c28),
                    .darkColour = colour(0x20130b),
                    .veinColour = colour(0x35210f),
                    .veinStrength = 0.8f,
                    .fibreStrength = 0.5f,
                    .poreStrength = 0.5f,
                    .gloss = 0.8f};
    auto stone = [](float along, float t) {
        float n = layeredNoise(along * 5, t * 0.5f, 4, 6),
              vein = std::abs(layeredNoise(along * 7, t * 0.7f + 5, 3, 9) - 0.5f);
        return Material{.colour = mix(mix(colour(0x0f757a), colour(0x46cabc), smoothstep(0.3f, 0.7f, n)),
                                      colour(0x3a2416), 0.7f * smoothstep(0.03f, 0, vein)),
                        .gloss = 0.85f,
                        .glow = 0.04f};
    };
    return renderRails({.texture = railWoodTexture(dark),
                        .gloss = 0.55f,
                        .lineColour = copper,
                        .bandFrom = 0.40f,
                        .bandTo = 0.68f,
                        .bandMaterial = stone},
                       {metalPlate(cornerPlates(0.42f, 0.135f), copper),
                        metalOrnament(onCorners(ring(0, 0, 0.085f, 0.03f)), 0xffc79a),
                        gemOrnament(onCorners(circle(0, 0, 0.072f)), 0x1fb0a8)});
}

// Colours of the four sides of a small glass pyramid.
const uint32_t facets[] = {0xf2f7ff, 0xb9cbe4, 0x6f8dbc, 0x93add2};
QImage ainaField() {
    const Wood pale{.lightColour = colour(0xc6cce0),
                    .darkColour = colour(0x9097b4),
                    .veinColour = colour(0xaeb5d0),
                    .veinStrength = 0.5f,
                    .fibreStrength = 0.5f,
                    .poreStrength = 0.2f,
                    .gloss = 0.9f};
    BoardField f(woodTexture(pale));
    const uint32_t lead = 0x2c3a66;
    // Returns the colour of cut glass, with a soft highlight that runs diagonally across the whole board.
    auto glass = [](uint32_t rgb) {
        return [c = colour(rgb)](float x, float y) {
            float gleam = std::abs(std::cos(std::atan2(y, x) - 0.9f));
            return mix(c * 0.90f, {1, 1, 1}, 0.42f * gleam * gleam * gleam * gleam);
        };
    };
    // Draws a star of cut glass. Each of its points has a bright side and a dark side.
    auto cutStar = [&](int points, float turn, float outer, float inner, uint32_t bright, uint32_t dark) {
        float a = float(M_PI) / points;
        for (float side : {-1.0f, 1.0f})
            f.inlay(rotatedCopies(
                        polygon({{0, 0}, {outer, 0}, {inner * std::cos(a), side * inner * std::sin(a)}}),
                        points, turn),
                    glass(side < 0 ? bright : dark));
        f.paint(stroked(star(points, outer, inner, {.degrees = 90 + 360 * turn / points}), 0.011f), lead);
    };
    f.inlay(circle(0, 0, 0.92f), glass(0x8fa9d0));
    f.inlay(circle(0, 0, 0.80f), 0x2f4f92, lead);
    cutStar(8, 0.5f, 0.79f, 0.40f, 0x8aa6d2, 0x5f80ba);
    cutStar(8, 0, 0.79f, 0.30f, 0xeef4ff, 0xa9bfe0);
    cutStar(8, 0.5f, 0.34f, 0.17f, 0xffffff, 0x8fabd4);
    f.inlay(circle(0, 0, 0.105f), glass(0x2c62c8), lead);
    f.paint(rotatedCopies(line({0.80, 0}, {0.92, 0}, 0.010f), 32, HalfStep), lead);
    f.paint(ring(0, 0, 0.925f, 0.030f), lead);
    f.paint(ring(0, 0, 0.925f, 0.010f), 0xdfe8f6);
    for (float off : {2.16f, 2.40f}) f.paint(linesAlongSides(off, 1.98f, 0.014f), lead, 0.8f);
    Path half = polygon({{-0.10, 0}, {0, -0.065}, {0.10, 0}});
    f.inlay(alongSides(half, 15, 2.28f, 1.82f), facets[0]);
    f.inlay(alongSides(rotated(half, 180), 15, 2.28f, 1.82f), facets[2]);
    f.paint(alongSides(stroked(polygon({{-0.10, 0}, {0, -0.065}, {0.10, 0}, {0, 0.065}}), 0.011f), 15, 2.28f,
                       1.82f),
            lead);
    f.paint(alongSides(circle(0, 0, 0.016f), 14, 2.28f, 1.69f), lead, 0.8f);
    f.paintGameLines(lead, plainColour(0x9db8e0), lead);
    return f.render({.litEdge = colour(0xf2f6ff), .netColour = colour(0xc8d0e0), .ringWidth = 0.045f});
}
QImage ainaFrame() {
    auto hammered = [](float along, float across) {
        return colour(0xc4cddb) * (0.72f + 0.5f * layeredNoise(along * 16, across * 6, 2, 5));
    };
    auto mirrors = [](float along, float t) { // a row of equal small glass pyramids
        float u = (along + 50) * 4.6f, x = (u - std::floor(u)) * 2 - 1,
              edge = std::max(std::abs(x), std::abs(t));
        if (edge > 0.90f) return Material{.colour = colour(0x1e3c86), .gloss = 0.9f, .glow = 0.06f};
        int facet = std::abs(t) > std::abs(x) ? (t > 0 ? 0 : 2) : (x > 0 ? 3 : 1);
        if (edge < 0.34f)
            return Material{.colour = colour(0x3f78dc), .gloss = 0.95f, .metal = 0.1f, .glow = 0.14f};
        return Material{.colour = colour(facets[facet]), .gloss = 0.95f, .metal = 0.2f, .glow = 0.10f};
    };
    return renderRails({.texture = hammered,
                        .gloss = 0.7f,
                        .lineColour = silver,
                        .bandFrom = 0.26f,
                        .bandTo = 0.80f,
                        .bandMaterial = mirrors},
                       {metalPlate(onCorners(star(8, 0.235f, 0.165f)), silver),
                        gemOrnament(onCorners(star(8, 0.135f, 0.125f)), 0x3f78dc),
                        gemOrnament(onCorners(rotatedCopies(circle(0.172f, 0, 0.018f), 8)), 0xffffff)});
}

// Draws a field with four she-wolves in front of a moon, one for each side. The wood is weathered to a silver
// colour.
QImage asenaField() {
    const Wood weathered{.lightColour = colour(0xb9c2cb),
                         .darkColour = colour(0x6d7885),
                         .veinColour = colour(0x93a0ad),
                         .veinStrength = 0.8f,
                         .fibreStrength = 0.8f,
                         .poreStrength = 0.6f,
                         .gloss = 0.5f};
    BoardField f(woodTexture(weathered));
    const uint32_t night = 0x1a2434;
    f.inlay(circle(0, 0, 0.90f), [](float x, float y) {
        float sea = layeredNoise(x * 2.2f + 3, y * 2.2f, 4, 14);
        return mix(colour(0xf3eed6), colour(0xc9c8bc), smoothstep(0.45f, 0.62f, sea));
    });
    f.paint(ring(0, 0, 0.905f, 0.040f), night);
    f.paint(ring(0, 0, 0.865f, 0.010f), night, 0.6f);
    struct Facet {
        std::initializer_list<QPointF> corners;
        uint32_t rgb;
    };
    const Facet facets[] = {
        // Facets of the right half of a wolf's head. The left half is its mirror image.
        {{{0.14, -0.44}, {0.46, -0.80}, {0.57, -0.30}, {0.34, -0.26}}, 0x33425a},
        {{{0.25, -0.42}, {0.43, -0.66}, {0.48, -0.34}}, 0xb88f8c},
        {{{0, -0.50}, {0.14, -0.44}, {0.12, -0.10}, {0, -0.16}}, 0x7f90a8},
        {{{0.14, -0.44}, {0.34, -0.26}, {0.36, -0.08}, {0.12, -0.10}}, 0x5d6e88},
        {{{0.34, -0.26}, {0.57, -0.30}, {0.70, 0.02}, {0.36, -0.08}}, 0x46566f},
        {{{0.36, -0.08}, {0.70, 0.02}, {0.57, 0.10}, {0.64, 0.26}, {0.20, 0.10}}, 0x93a2b6},
        {{{0.20, 0.10}, {0.64, 0.26}, {0.47, 0.28}, {0.50, 0.46}, {0.34, 0.40}, {0.18, 0.28}}, 0xcfd8e2},
        {{{0, -0.16}, {0.12, -0.10}, {0.20, 0.10}, {0.18, 0.28}, {0.10, 0.38}, {0, 0.34}}, 0xa6b4c4},
        {{{0.18, 0.28}, {0.34, 0.40}, {0.30, 0.58}, {0.16, 0.54}, {0, 0.76}, {0, 0.52}, {0.10, 0.38}},
         0xf4f7fa},
        {{{0, 0.34}, {0.10, 0.38}, {0.05, 0.49}, {0, 0.52}}, 0x141a26},
        {{{0.13, -0.01}, {0.33, -0.09}, {0.28, 0.035}, {0.18, 0.06}}, 0xf5b32e},
        {{{0.205, -0.035}, {0.255, -0.055}, {0.245, 0.040}, {0.215, 0.045}}, 0x141a26},
    };
    auto place = [](const Path& part) { // draws four heads, with their ears towards the middle
        return rotatedCopies(QTransform().translate(0, 0.535).scale(0.385, 0.385).map(part), 4);
    };
    Path head;
    head.setFillRule(Qt::WindingFill);
    for (const Facet& facet : facets) head.addPath(withMirrorImage(polygon(facet.corners)));
    f.paint(place(stroked(head, 0.060f)), night);
    for (const Facet& facet : facets)
        f.inlay(place(withMirrorImage(polygon(facet.corners))), facet.rgb, night, 0.004f);
    f.paint(star(4, 0.27f, 0.055f), night);
    f.paint(star(4, 0.15f, 0.045f, {.degrees = 45}), 0xb07a20);
    f.paint(rotatedCopies(star(4, 0.060f, 0.018f).translated(0.76, 0), 4, HalfStep), night, 0.7f);
    // Draws the phases of the moon along each side, above fir trees.
    Path phases, firs;
    for (int i = -3; i <= 3; ++i) {
        Path moon = circle(0, 0, 75);
        if (i)
            moon = moon.subtracted(
                circle(i > 0 ? -48 * (4 - i) + 40 : 48 * (4 + i) - 40, 0, 75 + 6 * std::abs(i)));
        phases.addPath(QTransform().translate(i * 0.52, 2.24).scale(0.001, 0.001).map(moon));
    }
    for (int i = 0; i < 40; ++i) {
        float x = (i - 19.5f) * 0.1f, h = 0.10f + 0.10f * randomAt(i, 2);
        firs.addPath(polygon({{x - 0.055, 2.56}, {x, 2.56 - h}, {x + 0.055, 2.56}}));
    }
    f.paint(onFourSides(phases), 0xfaf6e0);
    f.paint(onFourSides(stroked(phases, 0.010f)), night, 0.6f);
    f.paint(onFourSides(firs), night, 0.55f);
    f.paintGameLines(night, plainColour(0x8b9cb4), night);
    return f.render({.litEdge = colour(0xc8d4e2), .netColour = colour(0xa8b4c4), .ringWidth = 0.045f});
}
QImage asenaFrame() {
    const Wood charred{.lightColour = colour(0x4a5262),
                       .darkColour = colour(0x12151c),
                       .veinColour = colour(0x262c38),
                       .veinStrength = 0.9f,
                       .fibreStrength = 0.9f,
                       .poreStrength = 0.8f,
                       .gloss = 0.6f};
    Path strap = roundedRect(-0.11f, -0.165f, 0.22f, 0.33f, 0.03f), rivets;
    Path paw = smoothShape(
        {{0, -0.01}, {0.055, 0.035}, {0.050, 0.085}, {0, 0.075}, {-0.050, 0.085}, {-0.055, 0.035}});
    for (float x : {-0.06f, 0.06f})
        for (float y : {-0.11f, 0.11f}) rivets.addPath(circle(x, y, 0.022f));
    for (auto [x, y, lean] : {std::tuple{-0.082f, -0.010f, -24.0f},
                              {-0.032f, -0.062f, -8.0f},
                              {0.032f, -0.062f, 8.0f},
                              {0.082f, -0.010f, 24.0f}})
        paw.addPath(ellipse(x, y, 0.022f, 0.034f, {.degrees = lean}));
    Path corner = cornerPlates(0.46f, 0.155f), studs;
    for (float x : {-0.33f, -0.10f})
        studs.addPath(circle(x + railMiddle, railMiddle, 0.026f)),
            studs.addPath(circle(railMiddle, x + railMiddle, 0.026f));
    return renderRails({.texture = railWoodTexture(charred), .gloss = 0.4f, .lineColour = silver},
                       {metalPlate(corner, 0x7c8798), metalOrnament(onFourSides(studs), 0xdfe8f2),
                        gemOrnament(onCorners(circle(0.02f, 0, 0.062f)), 0xf5b32e),
                        metalPlate(onRails(strap, 4, 1.50f), 0x7c8798),
                        metalOrnament(onRails(rivets, 4, 1.50f), 0xdfe8f2, 3),
                        metalOrnament(onRails(rotated(paw, 180), 3, 1.0f), 0xb4c2d2, 3)});
}

// Colours of a festive board, as on painted chests.
const uint32_t feast[] = {0xe8407e, 0x18a8b0, 0xf58a1c, 0x5aa83a, 0xf6c628, 0x7a52c8};
QImage coloridoField() {
    const Wood cream{.lightColour = colour(0xf6e3b4),
                     .darkColour = colour(0xcfa868),
                     .veinColour = colour(0xecd194),
                     .veinStrength = 0.5f,
                     .fibreStrength = 0.5f,
                     .poreStrength = 0.3f,
                     .gloss = 0.7f};
    BoardField f(woodTexture(cream));
    const uint32_t ink = 0x3a1c44;
    f.inlay(circle(0, 0, 0.91f), 0xfff4d8);
    const Path outer = petal(0.30f, 0.87f, 0.17f, 0.6f), inner = petal(0.16f, 0.60f, 0.15f, 0.6f);
    for (int i = 0; i < 12; ++i) {
        f.inlay(rotated(outer, 30 * i + 15), feast[i % 6], ink, 0.012f);
        f.paint(rotated(petal(0.46f, 0.80f, 0.075f, 0.6f), 30 * i + 15), 0xfff4d8);
        f.paint(rotated(petal(0.54f, 0.76f, 0.035f, 0.6f), 30 * i + 15), feast[(i + 2) % 6]);
    }
    for (int i = 0; i < 12; ++i) {
        f.inlay(rotated(inner, 30 * i), feast[(i + 3) % 6], ink, 0.012f);
        f.paint(rotated(circle(0.43f, 0, 0.024f), 30 * i), 0xfff4d8);
    }
    f.paint(rotatedCopies(circle(0.855f, 0, 0.024f), 12), ink);
    f.inlay(star(12, 0.26f, 0.19f), 0xf6c628, ink);
    f.inlay(circle(0, 0, 0.13f), 0x18a8b0, ink);
    f.paint(rotatedCopies(circle(0.075f, 0, 0.018f), 8), 0xfff4d8);
    f.paint(ring(0, 0, 0.915f, 0.030f), ink);
    // Draws paper flags on a string.
    Path flag = polygon({{-0.125, -0.13},
                         {0.125, -0.13},
                         {0.125, 0.06},
                         {0.062, 0.13},
                         {0, 0.06},
                         {-0.062, 0.13},
                         {-0.125, 0.06}});
    flag.addPath(circle(0, -0.035f, 0.042f));
    flag.addPath(circle(-0.075f, 0.01f, 0.020f));
    flag.addPath(circle(0.075f, 0.01f, 0.020f));
    flag.addPath(rotatedCopies(petal(0.050f, 0.085f, 0.012f), 6).translated(0, -0.035));
    for (int part = 0; part < 6; ++part) {
        Path some;
        for (int i = part; i < 14; i += 6)
            some.addPath(rotated(flag, 180).translated((i - 6.5f) * 0.285f, 2.30f));
        f.paint(onFourSides(some), feast[part], 0.78f);
    }
    f.paint(linesAlongSides(2.435f, 2.02f, 0.016f), ink);
    f.paintGameLines(ink, plainColour(0x7fd0d0), 0xe8407e);
    return f.render({.litEdge = colour(0xffe08a), .netColour = colour(0xf0d8b0), .ringWidth = 0.045f});
}
QImage coloridoFrame() {
    const Wood blue{.lightColour = colour(0x17a0ac),
                    .darkColour = colour(0x0a5a68),
                    .veinColour = colour(0x11808c),
                    .veinStrength = 0.7f,
                    .fibreStrength = 0.6f,
                    .poreStrength = 0.5f,
                    .gloss = 0.7f};
    auto flags = [](float along, float t) {
        float u = (along + 50) * 4.4f, cell = std::floor(u), v = std::abs(u - cell - 0.5f) * 2;
        bool up = t * 0.5f + 0.5f < v;
        if (std::abs(t * 0.5f + 0.5f - v) < 0.06f)
            return Material{.colour = colour(0xfff4d8), .gloss = 0.5f, .glow = 0.08f};
        int at = int(up ? std::floor(u + 0.5f) : cell);
        return Material{
            .colour = colour(feast[((up ? at * 2 : at * 2 + 3) % 6 + 6) % 6]), .gloss = 0.5f, .glow = 0.08f};
    };
    std::vector<Layer> all;
    for (int i = 0; i < 6; ++i)
        all.push_back(
            paintedOrnament(onCorners(rotated(ellipse(0.115f, 0, 0.070f, 0.052f), 60 * i)), feast[i]));
    all.insert(all.begin(), paintedOrnament(onCorners(circle(0, 0, 0.205f)), 0xfff4d8));
    all.push_back(gemOrnament(onCorners(circle(0, 0, 0.058f)), 0xf6c628));
    return renderRails({.texture = railWoodTexture(blue),
                        .gloss = 0.5f,
                        .lineColour = 0xf6c628,
                        .bandFrom = 0.30f,
                        .bandTo = 0.74f,
                        .bandMaterial = flags},
                       all);
}

// Draws a field with eagles that circle round the sun, inside a braided ring.
QImage arnarField() {
    const Wood ice{.lightColour = colour(0xe4dcc6),
                   .darkColour = colour(0xa8977a),
                   .veinColour = colour(0xcbbfa2),
                   .veinStrength = 0.6f,
                   .fibreStrength = 0.6f,
                   .poreStrength = 0.4f,
                   .gloss = 0.7f};
    BoardField f(woodTexture(ice));
    const uint32_t ink = 0x22201e;
    f.inlay(circle(0, 0, 0.915f), [](float x, float y) { // the braided ring round the sky
        float r = std::hypot(x, y), a = std::atan2(y, x),
              light = braidBrightness(a, (r - 0.835f) / 0.072f, 15);
        if (r > 0.76f) return light > 0 ? colour(0xd8a048) * light : colour(0x2e2a28);
        return mix(colour(0xd8e8ec), colour(0x7fa9c2), smoothstep(0.1f, 0.75f, r)) *
               (0.94f + 0.12f * layeredNoise(x * 2, y * 5, 3, 4));
    });
    f.paint(ring(0, 0, 0.915f, 0.024f), ink);
    f.paint(ring(0, 0, 0.757f, 0.020f), ink);
    // Draws four eagles with spread wings in a circle. Each eagle's head points forwards.
    auto place = [](const Path& part) {
        return rotatedCopies(QTransform().translate(0.452, 0.02).scale(0.425, 0.425).map(part), 4);
    };
    auto feathers = [&](int count, float from, float to, float longest, float shortest, float width,
                        uint32_t rgb) {
        for (int i = 0; i < count; ++i) {
            float t = float(i) / (count - 1), length = mix(longest, shortest, t * t);
            Path one = moved(petal(0, length, width, 0.72f), 0.07f + 0.05f * t, -0.10f + 0.06f * t,
                             {.degrees = mix(from, to, t)});
            f.inlay(place(withMirrorImage(one)), rgb, ink, 0.006f);
        }
    };
    for (float lean : {-24.0f, 24.0f, -12.0f, 12.0f, 0.0f})
        f.inlay(place(moved(petal(0, 0.50f, 0.08f, 0.75f), 0, 0.16f, {.degrees = 90 + lean})), 0xfbf6ea, ink,
                0.006f);
    feathers(7, -34, 52, 0.74f, 0.42f, 0.105f, 0x5c3a22);
    feathers(6, -30, 48, 0.52f, 0.32f, 0.095f, 0x98632f);
    feathers(5, -24, 44, 0.34f, 0.24f, 0.090f, 0xdba456);
    f.inlay(place(smoothShape(
                {{0, -0.30}, {0.14, -0.12}, {0.13, 0.12}, {0, 0.36}, {-0.13, 0.12}, {-0.14, -0.12}})),
            0x5c3a22, ink, 0.006f);
    f.inlay(place(ellipse(0, -0.36f, 0.115f, 0.155f)), 0xfbf6ea, ink, 0.006f);
    f.inlay(place(polygon({{-0.06, -0.47}, {0, -0.64}, {0.06, -0.47}})), 0xf2a820, ink, 0.006f);
    f.inlay(star(16, 0.150f, 0.095f), metalLeafTexture(0xf2b840), ink, 0.008f);
    f.inlay(circle(0, 0, 0.062f), metalLeafTexture(0xffe08a), ink, 0.008f);
    Path weave = polygon({{-0.10, 0}, {0, -0.10}, {0.10, 0}, {0, 0.10}});
    f.paint(alongSides(stroked(weave, 0.022f), 25, 2.28f, 1.92f), ink, 0.75f);
    f.paint(alongSides(stroked(weave, 0.022f), 24, 2.28f, 1.84f), 0x9a6a2c, 0.9f);
    f.paintGameLines(ink, plainColour(0xa8c6d4), ink);
    return f.render({.litEdge = colour(0xe8c078), .ringWidth = 0.045f});
}
QImage arnarFrame() {
    const Wood fumed{.lightColour = colour(0x57483a),
                     .darkColour = colour(0x1a130d),
                     .veinColour = colour(0x33281e),
                     .veinStrength = 0.9f,
                     .fibreStrength = 0.8f,
                     .poreStrength = 0.7f,
                     .gloss = 0.6f};
    auto carved = [](float along, float t) {
        float light = braidBrightness(along, t * 0.95f, 9);
        return light > 0 ? Material{.colour = colour(0xc58c42) * (0.25f + 0.9f * light),
                                    .gloss = 0.6f,
                                    .metal = 0.5f,
                                    .glow = 0.12f}
                         : Material{.colour = colour(0x120e0b), .gloss = 0.3f};
    };
    Path wings;
    for (int i = 0; i < 5; ++i)
        wings.addPath(
            moved(petal(0, 0.32f - 0.035f * i, 0.040f, 0.7f), -0.05f, 0.03f, {.degrees = 100.f + 17 * i}));
    wings.addPath(QTransform::fromScale(1, -1).map(wings).toReversed());
    wings.setFillRule(Qt::WindingFill);
    return renderRails({.texture = railWoodTexture(fumed),
                        .gloss = 0.5f,
                        .lineColour = 0xd8a048,
                        .bandFrom = 0.25f,
                        .bandTo = 0.78f,
                        .bandMaterial = carved},
                       {metalPlate(cornerPlates(0.40f, 0.160f), 0x8a6234),
                        metalOrnament(onCorners(wings), 0xe8b862, 3),
                        gemOrnament(onCorners(ellipse(0.02f, 0, 0.075f, 0.055f)), 0xff9a1c)});
}

// Draws a field of sandalwood, with a lotus of many petals under the sun.
QImage anishField() {
    const Wood sandal{.lightColour = colour(0xf0c27c),
                      .darkColour = colour(0xb87838),
                      .veinColour = colour(0xe0a65c),
                      .veinStrength = 0.6f,
                      .fibreStrength = 0.5f,
                      .poreStrength = 0.3f,
                      .gloss = 0.8f};
    BoardField f(woodTexture(sandal));
    const uint32_t ink = 0x4a1408;
    f.inlay(circle(0, 0, 0.92f), metalLeafTexture(0xf2c468));
    f.paint(rotatedCopies(petal(0.55f, 0.90f, 0.042f, 0.3f), 32), 0x9a4a14, 0.85f);
    auto leaves = [&](int count, float turn, float from, float to, float width, uint32_t rgb, uint32_t tip) {
        for (int half = 0; half < 2; ++half) { // draws every other leaf on top
            Path some, hearts;
            for (int i = half; i < count; i += 2) {
                some.addPath(rotated(petal(from, to, width, 0.62f), 360 * (i + turn) / count));
                hearts.addPath(rotated(petal(mix(from, to, 0.35f), mix(from, to, 0.92f), width * 0.45f, 0.6f),
                                       360 * (i + turn) / count));
            }
            f.inlay(some, rgb, ink, 0.012f);
            f.paint(hearts, tip, 0.8f);
        }
    };
    leaves(16, 0, 0.25f, 0.78f, 0.15f, 0xf7d9c0, 0xe88f7a);
    leaves(16, 0.5f, 0.20f, 0.62f, 0.125f, 0xf0a890, 0xc8586a);
    leaves(12, 0, 0.14f, 0.44f, 0.105f, 0xd9788a, 0x9c3058);
    f.inlay(circle(0, 0, 0.175f), metalLeafTexture(0xffd878), ink);
    f.paint(rotatedCopies(circle(0.115f, 0, 0.014f), 12), ink);
    f.paint(rotatedCopies(circle(0.060f, 0, 0.014f), 6), ink);
    f.paint(ring(0, 0, 0.925f, 0.034f), ink);
    Path lotus;
    lotus.setFillRule(Qt::WindingFill);
    for (float lean : {-58.0f, 58.0f, -28.0f, 28.0f, 0.0f})
        lotus.addPath(moved(petal(0, 0.21f, 0.048f, 0.6f), 0, 0.09f, {.degrees = -90 + lean}));
    f.inlay(alongSides(lotus, 9, 2.30f, 1.80f), metalLeafTexture(0xffe09a), ink, 0.012f);
    f.paint(alongSides(rotatedCopies(circle(0.035f, 0, 0.014f), 4), 8, 2.30f, 1.575f), ink, 0.8f);
    for (float off : {2.13f, 2.43f}) f.paint(linesAlongSides(off, 1.98f, 0.014f), ink, 0.8f);
    f.paintGameLines(ink, plainColour(0xf4c8a4), 0xa8481c);
    return f.render({.litEdge = colour(0xffd070), .ringWidth = 0.05f});
}
QImage anishFrame() {
    const Wood lacquer{.lightColour = colour(0x8a1228),
                       .darkColour = colour(0x3c040e),
                       .veinColour = colour(0x660a1c),
                       .veinStrength = 0.6f,
                       .fibreStrength = 0.4f,
                       .poreStrength = 0.1f,
                       .gloss = 0.95f};
    Path lotus, bud = petal(-0.11f, 0.11f, 0.045f, 0.5f);
    lotus.setFillRule(Qt::WindingFill);
    for (float lean : {-66.0f, 66.0f, -36.0f, 36.0f, 0.0f})
        lotus.addPath(moved(petal(0, 0.20f, 0.047f, 0.6f), 0, 0.085f, {.degrees = -90 + lean}));
    return renderRails(
        {.texture = railWoodTexture(lacquer),
         .gloss = 0.85f,
         .lineColour = gold,
         .linePosition = 0.88f,
         .lineWidth = 0.010f},
        {metalOrnament(onRails(lotus, 9, 2.20f, railMiddle - 0.01f), gold),
         metalOrnament(onRails(bud, 8, 1.925f, railMiddle - 0.01f), 0xffdc90, 3),
         gemOrnament(onRails(circle(0, 0, 0.026f), 8, 1.925f, railMiddle - 0.01f), 0xe01838),
         metalPlate(onCorners(rotatedCopies(petal(0.05f, 0.225f, 0.075f, 0.6f), 8)), gold),
         metalOrnament(onCorners(rotatedCopies(petal(0.05f, 0.15f, 0.04f, 0.6f), 8, HalfStep)), 0xffe6ac, 3),
         gemOrnament(onCorners(circle(0, 0, 0.070f)), 0xe01838)});
}

// Draws a field with one large mandala. The base lines and circles of the board are a part of the mandala.
QImage mandalaField() {
    const Wood sycamore{.lightColour = colour(0xe6cfc4),
                        .darkColour = colour(0xa98a92),
                        .veinColour = colour(0xd2b4b0),
                        .veinStrength = 0.6f,
                        .fibreStrength = 0.5f,
                        .poreStrength = 0.3f,
                        .gloss = 0.8f};
    BoardField f(woodTexture(sycamore));
    const uint32_t ink = 0x2e1248;
    // Draws the outer rings in pale colours, so that they don't distract players from the tokens.
    const Vec3 shade{0.80f, 0.70f, 0.88f};
    f.tint(rotatedCopies(petal(1.00f, 1.56f, 0.19f, 0.5f), 24), shade);
    f.tint(rotatedCopies(stroked(petal(1.00f, 1.56f, 0.19f, 0.5f), 0.014f), 24), {0.55f, 0.42f, 0.70f});
    f.tint(rotatedCopies(petal(1.14f, 1.46f, 0.07f, 0.5f), 24), {0.86f, 0.72f, 0.62f});
    f.tint(rotatedCopies(petal(1.55f, 2.35f, 0.24f, 0.5f), 32, HalfStep), shade);
    f.tint(rotatedCopies(stroked(petal(1.55f, 2.35f, 0.24f, 0.5f), 0.014f), 32, HalfStep),
           {0.55f, 0.42f, 0.70f});
    f.tint(rotatedCopies(circle(2.02f, 0, 0.055f), 32, HalfStep), {0.86f, 0.66f, 0.46f});
    f.tint(rotatedCopies(petal(2.32f, 3.1f, 0.20f, 0.5f), 48), shade);
    f.tint(ring(0, 0, 2.42f, 0.03f), {0.6f, 0.46f, 0.74f});
    f.inlay(circle(0, 0, 0.935f), 0xf4e6d2);
    auto leaves = [&](int count, float turn, float from, float to, float width, uint32_t rgb,
                      uint32_t heart) {
        Path leaf = petal(from, to, width, 0.55f),
             inner = petal(mix(from, to, 0.28f), mix(from, to, 0.86f), width * 0.5f, 0.55f);
        f.inlay(rotatedCopies(leaf, count, turn), rgb);
        f.paint(rotatedCopies(stroked(leaf, 0.010f), count, turn), ink);
        f.inlay(rotatedCopies(inner, count, turn), heart);
        f.paint(rotatedCopies(circle(mix(from, to, 0.62f), 0, width * 0.14f), count, turn), 0xfff2d0);
    };
    leaves(24, 0.5f, 0.60f, 0.90f, 0.090f, 0x5a2a9a, 0x9c6ad8);
    leaves(24, 0, 0.58f, 0.84f, 0.070f, 0x17857e, 0x6cc8bc);
    f.inlay(ring(0, 0, 0.60f, 0.05f), metalLeafTexture(gold), ink, 0.008f);
    f.paint(rotatedCopies(circle(0.60f, 0, 0.013f), 48), ink);
    leaves(16, 0, 0.30f, 0.575f, 0.100f, 0xb84a8a, 0xeaa0c4);
    leaves(16, 0.5f, 0.28f, 0.50f, 0.070f, 0xe8963c, 0xffd08a);
    f.inlay(ring(0, 0, 0.285f, 0.036f), metalLeafTexture(gold), ink, 0.008f);
    leaves(8, 0, 0.05f, 0.262f, 0.085f, 0x5a2a9a, 0xb48ae8);
    leaves(8, 0.5f, 0.05f, 0.20f, 0.050f, 0x17857e, 0x8adccc);
    f.inlay(circle(0, 0, 0.062f), metalLeafTexture(gold), ink, 0.008f);
    f.inlay(ring(0, 0, 0.935f, 0.046f), metalLeafTexture(gold), ink, 0.010f);
    f.paint(rotatedCopies(circle(0.935f, 0, 0.011f), 72), ink);
    f.paintGameLines(ink, plainColour(0xc8a4dc), ink);
    return f.render({.litEdge = colour(0xffd070), .netColour = colour(0xd8c0e8), .ringWidth = 0.05f});
}
QImage mandalaFrame() {
    const Wood indigo{.lightColour = colour(0x3c1c78),
                      .darkColour = colour(0x12062e),
                      .veinColour = colour(0x260f54),
                      .veinStrength = 0.7f,
                      .fibreStrength = 0.4f,
                      .poreStrength = 0.1f,
                      .gloss = 0.95f};
    Path half = rotatedCopies(petal(0.05f, 0.155f, 0.030f, 0.55f), 12), scroll(QPointF(-0.12, 0.08));
    scroll.cubicTo(-0.05, 0.10, -0.07, -0.08, 0.03, -0.07);
    scroll.cubicTo(0.10, -0.06, 0.09, 0.04, 0.03, 0.03);
    return renderRails(
        {.texture = railWoodTexture(indigo),
         .gloss = 0.85f,
         .lineColour = gold,
         .linePosition = 0.09f,
         .lineWidth = 0.010f},
        {metalOrnament(onRails(ring(0, 0, 0.158f, 0.012f), 11, 2.15f), gold, 3),
         metalOrnament(onRails(half, 11, 2.15f), gold, 3),
         gemOrnament(onRails(circle(0, 0, 0.046f), 11, 2.15f), 0xb060f0),
         metalOrnament(
             onRails(withMirrorImage(moved(stroked(scroll, 0.020f), 0, 0, {.scale = 0.62f})), 10, 1.935f),
             0xffdc90, 3),
         metalPlate(onCorners(rotatedCopies(petal(0.06f, 0.235f, 0.062f, 0.6f), 12)), gold),
         gemOrnament(onCorners(rotatedCopies(circle(0.150f, 0, 0.022f), 12)), 0x28b8a8),
         metalOrnament(onCorners(ring(0, 0, 0.088f, 0.026f)), 0xffe6ac),
         gemOrnament(onCorners(circle(0, 0, 0.072f)), 0x9a3cf0)});
}

Path oakLeaf() { // length 1, with the stalk at the origin
    return smoothShape({{0, 0.015},    {0.16, 0.05},  {0.22, 0.16},  {0.32, 0.17},  {0.37, 0.10},
                        {0.45, 0.20},  {0.57, 0.23},  {0.62, 0.13},  {0.72, 0.18},  {0.83, 0.16},
                        {0.86, 0.08},  {1.0, 0.0},    {0.86, -0.08}, {0.83, -0.16}, {0.72, -0.18},
                        {0.62, -0.13}, {0.57, -0.23}, {0.45, -0.20}, {0.37, -0.10}, {0.32, -0.17},
                        {0.22, -0.16}, {0.16, -0.05}, {0, -0.015}});
}
// Draws a field that shows an oak from above, with ivy along the edges.
QImage sherwoodField() {
    const Wood oak{.lightColour = colour(0xe2c690),
                   .darkColour = colour(0x9c7840),
                   .veinColour = colour(0xccaa6c),
                   .veinStrength = 0.8f,
                   .fibreStrength = 0.7f,
                   .poreStrength = 0.7f,
                   .gloss = 0.7f};
    BoardField f(woodTexture(oak));
    const uint32_t ink = 0x1c2410, bark = 0x5a3a1e;
    f.inlay(circle(0, 0, 0.92f), [](float x, float y) {
        return mix(colour(0xf6ecc4), colour(0xbcd0a0), smoothstep(0.1f, 0.9f, std::hypot(x, y))) *
               (0.95f + 0.1f * noise(x * 30, y * 30, 3));
    });
    // Draws a ring of oak leaves.
    auto wreath = [&](int count, float turn, float from, float length, uint32_t rgb) {
        for (int half = 0; half < 2; ++half) {
            Path some;
            for (int i = half; i < count; i += 2)
                some.addPath(rotated(moved(oakLeaf(), from, 0, {.scale = length}), 360 * (i + turn) / count));
            f.inlay(some, rgb, ink, 0.009f);
        }
    };
    wreath(16, 0, 0.46f, 0.40f, 0x2c5a24);
    wreath(16, 0.5f, 0.38f, 0.42f, 0x3f7f2e);
    wreath(12, 0, 0.26f, 0.42f, 0x6aa63a);
    wreath(12, 0.5f, 0.22f, 0.34f, 0xd0aa3c);
    for (int i = 0; i < 4; ++i) {
        auto place = [&](const Path& part) { return rotated(part, 90 * i + 45); };
        f.inlay(place(ellipse(0.43f, 0, 0.075f, 0.052f)), 0xd8984a, ink, 0.010f);
        f.inlay(place(ellipse(0.375f, 0, 0.040f, 0.064f)), 0x7a4a1c, ink, 0.010f);
    }
    f.inlay(
        circle(0, 0, 0.275f),
        [](float x, float y) { // the oak's trunk with its annual rings
            float r = std::hypot(x, y) + 0.02f * layeredNoise(x * 5, y * 5, 2, 6);
            return mix(colour(0xe6bf80), colour(0xa8713a), 0.5f + 0.5f * std::sin(r * 170)) *
                   (r > 0.262f ? 0.42f : 1);
        },
        ink);
    f.paint(ring(0, 0, 0.925f, 0.036f), ink);
    f.inlay(ring(0, 0, 0.875f, 0.014f), 0xb88a2c);
    // Draws the ivy along the sides.
    Path vine(QPointF(-1.98, 2.28)), leaves;
    for (int i = 1; i <= 99; ++i) vine.lineTo(-1.98 + i * 0.04, 2.28 + 0.07 * std::sin(i * 0.04f * 7.93f));
    for (int i = 0; i < 20; ++i) {
        float x = -1.88f + i * 0.198f, y = 2.28f + 0.07f * std::sin((x + 1.98f) * 7.93f);
        leaves.addPath(moved(oakLeaf(), x, y, {.scale = 0.205f, .degrees = i % 2 ? 62.f : -62.f}));
    }
    f.paint(onFourSides(stroked(vine, 0.020f)), bark);
    f.inlay(onFourSides(leaves), 0x5f8f3a, ink, 0.008f);
    f.paintGameLines(ink, plainColour(0xb4c88c), 0x5f8f3a);
    return f.render({.litEdge = colour(0xe8c070), .ringWidth = 0.045f});
}
QImage sherwoodFrame() {
    const Wood oak{.lightColour = colour(0x7c5428),
                   .darkColour = colour(0x28160a),
                   .veinColour = colour(0x4e3216),
                   .veinStrength = 0.9f,
                   .fibreStrength = 0.8f,
                   .poreStrength = 0.8f,
                   .gloss = 0.6f};
    Path vine(QPointF(-2.45, railMiddle)), green, golden, acorns, cups;
    auto wind = [](float x) { return railMiddle + 0.075f * std::sin((x + 2.45f) * 2 * float(M_PI) / 0.98f); };
    for (int i = 1; i <= 196; ++i) vine.lineTo(-2.45 + i * 0.025, wind(-2.45f + i * 0.025f));
    for (int i = 0; i < 20; ++i) { // a leaf in each bend, and a leaf that crosses the vine
        float x = -2.45f + 0.245f * (i + 0.12f), rises = wind(x + 0.05f) - wind(x - 0.05f),
              side = (i / 2) % 2 ? -1 : 1;
        if (i % 2)
            golden.addPath(
                moved(oakLeaf(), x, wind(x), {.scale = 0.27f, .degrees = rises * 300 - side * 42}));
        else
            green.addPath(moved(oakLeaf(), x, wind(x), {.scale = 0.29f, .degrees = rises * 300 + side * 4}));
        if (i % 4 == 1) {
            acorns.addPath(ellipse(x + 0.01f, wind(x) - side * 0.085f, 0.036f, 0.046f));
            cups.addPath(ellipse(x + 0.01f, wind(x) - side * 0.048f, 0.044f, 0.024f));
        }
    }
    Path corner, gilt;
    for (float lean : {-128.0f, 128.0f, -90.0f, 90.0f, 180.0f})
        corner.addPath(moved(oakLeaf(), 0, 0, {.scale = 0.33f, .degrees = lean}));
    gilt.addPath(moved(oakLeaf(), 0, 0, {.scale = 0.20f, .degrees = 0}));
    for (float lean : {-50.0f, 50.0f})
        gilt.addPath(moved(oakLeaf(), 0, 0, {.scale = 0.22f, .degrees = lean}));
    Layer leaf = paintedOrnament(onFourSides(green), 0x3f7a34),
          corners = paintedOrnament(onCorners(corner), 0x3f7a34);
    leaf.profile = corners.profile = {.bevel = 7, .bevelHeight = 5};
    return renderRails(
        {.texture = railWoodTexture(oak), .gloss = 0.5f, .lineColour = gold, .linePosition = 0.93f},
        {metalOrnament(onFourSides(stroked(vine, 0.026f)), 0x9a6a34, 3), leaf,
         metalOrnament(onFourSides(golden), 0xe0a83c), gemOrnament(onFourSides(acorns), 0xc88a3c),
         metalOrnament(onFourSides(cups), 0x7a4a1c, 3), corners, metalOrnament(onCorners(gilt), 0xe8b44a),
         gemOrnament(onCorners(circle(0, 0, 0.058f)), 0x18a050)});
}

// Draws a field in the style of a ballroom: black lacquer, stepped gold and fans of light.
QImage glitzField() {
    BoardField f(
        [](float x, float y) {
            Vec3 c = mix(colour(0xecd9ae), colour(0xd2b782), layeredNoise(x * 0.8f, y * 0.8f, 3, 3));
            float spark = randomAt(int((x + 4) * 120), int((y + 4) * 120), 7);
            return c * (spark > 0.985f ? 1.35f : spark > 0.95f ? 1.12f : 1.0f); // gold dust in the lacquer
        },
        0.9f);
    const uint32_t ink = 0x16131a;
    auto rays = [](float from, float to, int count, float part) {
        float a = float(M_PI) / count * part;
        return polygon({{from * std::cos(a), -from * std::sin(a)},
                        {to * std::cos(a), -to * std::sin(a)},
                        {to * std::cos(a), to * std::sin(a)},
                        {from * std::cos(a), from * std::sin(a)}});
    };
    f.inlay(circle(0, 0, 0.92f), 0xf8efd8);
    f.paint(rotatedCopies(rays(0.30f, 0.875f, 24, 0.55f), 24), 0x7a5c34, 0.8f);
    f.inlay(rotatedCopies(rays(0.32f, 0.865f, 24, 0.30f), 24, HalfStep), metalLeafTexture(gold));
    f.inlay(rotatedCopies(polygon({{0.50, 0}, {0.66, -0.055}, {0.865, 0}, {0.66, 0.055}}), 12),
            metalLeafTexture(0xffdf94), ink, 0.010f);
    for (auto [r, rgb] : {std::pair{0.47f, ink}, {0.445f, gold}, {0.36f, ink}, {0.335f, 0xf8efd8u}})
        f.paint(star(12, r, r * 0.82f), rgb);
    f.inlay(star(6, 0.31f, 0.13f), metalLeafTexture(gold), ink);
    f.paint(star(6, 0.17f, 0.07f, {.degrees = 30}), 0xffffff);
    f.paint(ring(0, 0, 0.92f, 0.050f), ink);
    f.inlay(ring(0, 0, 0.92f, 0.018f), metalLeafTexture(0xffdf94));
    // Draws fans along the sides of the board.
    Path fan, ribs;
    for (int i = -3; i <= 3; ++i)
        ribs.addPath(moved(petal(0.05f, 0.235f, 0.017f, 0.7f), 0, 0.13f, {.degrees = -90.f + i * 24}));
    for (float r : {0.245f, 0.275f}) fan.addPath(arc(0, 0.13f, r, {.sweepAngle = 180}, 0.011f));
    f.inlay(alongSides(ribs, 7, 2.30f, 1.68f), metalLeafTexture(0xb8862c));
    f.paint(alongSides(fan, 7, 2.30f, 1.68f), ink, 0.85f);
    f.paint(linesAlongSides(2.445f, 1.98f, 0.022f), ink);
    f.paint(linesAlongSides(2.475f, 1.98f, 0.008f), ink);
    f.paintGameLines(ink, metalLeafTexture(0xe8c068), ink);
    return f.render({.litEdge = colour(0xffdc8a), .ringWidth = 0.055f});
}
QImage glitzFrame() {
    auto lacquer = [](float along, float across) {
        float spark = randomAt(int((along + 90) * 140), int((across + 9) * 50), 7);
        return spark > 0.985f ? colour(0xb08a3c) : colour(0x16141c);
    };
    Path chevrons;
    for (float x : {-0.10f, 0.0f, 0.10f})
        chevrons.addPath(polyline({{x - 0.06, -0.11}, {x + 0.03, 0}, {x - 0.06, 0.11}}, 0.022f));
    Path fan;
    for (int i = -4; i <= 4; ++i)
        fan.addPath(moved(petal(0.05f, 0.40f - 0.022f * std::abs(i), 0.020f, 0.75f), 0.12f, 0,
                          {.degrees = 180 + i * 13.5f}));
    Path steps;
    for (float across : {0.10f, 0.17f, 0.86f, 0.92f})
        steps.addPath(line({-2.58, boardPlan.fieldHalfWidth + 0.35 * across},
                           {2.58, boardPlan.fieldHalfWidth + 0.35 * across}, 0.011f));
    return renderRails(
        {.texture = lacquer, .gloss = 0.95f, .lineColour = gold, .linePosition = 0.135f, .lineWidth = 0.002f},
        {metalOrnament(onFourSides(steps), gold, 2), metalOrnament(onRails(chevrons, 9, 2.0f), gold, 3),
         metalOrnament(onRails(polygon({{-0.085, 0}, {0, -0.075}, {0.085, 0}, {0, 0.075}}), 8, 1.75f),
                       0xffe6ac, 3),
         gemOrnament(onRails(polygon({{-0.055, 0}, {0, -0.048}, {0.055, 0}, {0, 0.048}}), 8, 1.75f),
                     0xf4fbff),
         metalPlate(onCorners(polygon({{0.20, -0.05},
                                       {0.20, 0.05},
                                       {0.05, 0.20},
                                       {-0.05, 0.20},
                                       {-0.20, 0.05},
                                       {-0.20, -0.05},
                                       {-0.05, -0.20},
                                       {0.05, -0.20}})),
                    0x2a2630),
         metalOrnament(onCorners(fan), gold, 3),
         gemOrnament(onCorners(star(8, 0.070f, 0.066f).translated(0.10, 0)), 0xffffff)});
}

// Draws a field with stars that are inlaid in mother-of-pearl, ebony and turquoise.
QImage aimanField() {
    const Wood honey{.lightColour = colour(0xe0b682),
                     .darkColour = colour(0x9c6a3a),
                     .veinColour = colour(0xc8965c),
                     .veinStrength = 0.7f,
                     .fibreStrength = 0.5f,
                     .poreStrength = 0.4f,
                     .gloss = 0.85f};
    BoardField f(woodTexture(honey));
    const uint32_t ink = 0x2a1408, blue = 0x1a7f96;
    f.inlay(circle(0, 0, 0.925f), woodTexture({.lightColour = colour(0x9a5c34),
                                               .darkColour = colour(0x5a2c14),
                                               .veinColour = colour(0x7c4424),
                                               .veinStrength = 0.7f,
                                               .fibreStrength = 0.5f,
                                               .poreStrength = 0.4f,
                                               .gloss = 0.8f},
                                              0.78f));
    auto tile = [&](const Path& piece, int count, float turn, const Texture& stuff) {
        f.inlay(rotatedCopies(piece, count, turn), stuff, 0);
        f.paint(rotatedCopies(stroked(piece, 0.012f), count, turn), ink);
    };
    tile(polygon({{0.44, 0}, {0.60, -0.105}, {0.80, -0.155}, {0.88, 0}, {0.80, 0.155}, {0.60, 0.105}}), 8,
         0.5f,
         woodTexture({.lightColour = colour(0xf0d0a0),
                      .darkColour = colour(0xc09058),
                      .veinColour = colour(0xe0b880),
                      .veinStrength = 0.5f,
                      .fibreStrength = 0.5f,
                      .poreStrength = 0.2f,
                      .gloss = 0.8f}));
    tile(moved(star(8, 0.115f, 0.062f), 0.715f, 0), 8, 0.5f, pearlTexture());
    tile(polygon({{0.50, 0}, {0.66, -0.085}, {0.86, 0}, {0.66, 0.085}}), 8, 0, plainColour(blue));
    tile(polygon({{0.60, 0}, {0.67, -0.042}, {0.77, 0}, {0.67, 0.042}}), 8, 0, pearlTexture());
    f.inlay(star(8, 0.56f, 0.40f), pearlTexture(), ink);
    f.inlay(star(8, 0.49f, 0.345f), plainColour(blue), ink);
    tile(polygon({{0.15, 0}, {0.27, -0.085}, {0.425, 0}, {0.27, 0.085}}), 8, 0.0f, pearlTexture(0xfdf2e0));
    tile(polygon({{0.17, 0}, {0.23, -0.04}, {0.31, 0}, {0.23, 0.04}}), 8, 0.5f, metalLeafTexture(gold));
    f.inlay(star(8, 0.165f, 0.09f), metalLeafTexture(gold), ink);
    f.inlay(ring(0, 0, 0.925f, 0.040f), pearlTexture(), ink, 0.010f);
    f.paint(rotatedCopies(line({0.906, 0}, {0.944, 0}, 0.012f), 72), ink);
    Path small = star(8, 0.098f, 0.056f), gem = polygon({{-0.042, 0}, {0, -0.042}, {0.042, 0}, {0, 0.042}});
    f.inlay(alongSides(small, 15, 2.29f, 1.88f), pearlTexture(), ink, 0.010f);
    f.inlay(alongSides(gem, 14, 2.29f, 1.746f), plainColour(blue), ink, 0.010f);
    for (float off : {2.155f, 2.425f}) f.paint(linesAlongSides(off, 1.98f, 0.016f), ink);
    f.paintGameLines(ink, plainColour(0xb98a5c), blue);
    return f.render({.litEdge = colour(0xffd898), .ringWidth = 0.045f});
}
QImage aimanFrame() {
    const Wood walnutRoot{.lightColour = colour(0x6a3c20),
                          .darkColour = colour(0x1e0d06),
                          .veinColour = colour(0x3c1e0e),
                          .veinStrength = 1,
                          .fibreStrength = 0.6f,
                          .poreStrength = 0.4f,
                          .gloss = 0.85f};
    auto mosaic = [](float along, float t) {
        // Draws pearl stars between crosses of ebony and turquoise.
        float u = (along + 50) * 5.4f, cell = std::floor(u), x = (u - cell) * 2 - 1, a = std::atan2(t, x),
              r = std::hypot(x, t);
        float edge =
            0.86f * (0.66f + 0.34f * std::abs(1 - 2 * std::abs(a * 4 / float(M_PI) -
                                                               std::floor(a * 4 / float(M_PI)) - 0.5f)));
        if (r < edge * 0.42f) return Material{.colour = colour(0x1a7f96), .gloss = 0.9f, .glow = 0.08f};
        if (r < edge) {
            float band = layeredNoise(along * 9, t * 1.5f, 2, 9) * 14;
            return Material{.colour = Vec3{0.84f + 0.10f * std::sin(band), 0.82f + 0.08f * std::sin(band + 2),
                                           0.80f + 0.12f * std::sin(band + 4)},
                            .gloss = 0.9f,
                            .glow = 0.05f};
        }
        return Material{.colour = std::abs(x) + std::abs(t) > 1.62f ? colour(0xd8a040) : colour(0x140c0a),
                        .gloss = 0.8f};
    };
    return renderRails({.texture = railWoodTexture(walnutRoot),
                        .gloss = 0.7f,
                        .lineColour = 0xe8d8b8,
                        .bandFrom = 0.24f,
                        .bandTo = 0.78f,
                        .bandMaterial = mosaic},
                       {metalPlate(onCorners(star(8, 0.235f, 0.170f)), brass),
                        gemOrnament(onCorners(star(8, 0.170f, 0.112f)), 0xf6eee2),
                        metalOrnament(onCorners(ring(0, 0, 0.078f, 0.022f)), gold, 3),
                        gemOrnament(onCorners(circle(0, 0, 0.066f)), 0x1690ac)});
}

// Returns the colour of marble at a position.
Vec3 marble(uint32_t light, uint32_t dark, uint32_t vein, float x, float y, int seed = 0) {
    float bend = layeredNoise(x * 0.9f, y * 0.9f, 4, 31 + seed);
    float line = std::abs(layeredNoise(x * 0.8f + bend * 2.6f, y * 0.8f + 7, 4, 37 + seed) - 0.5f);
    Vec3 c = mix(colour(light), colour(dark), smoothstep(0.3f, 0.8f, bend));
    return mix(c, colour(vein), 0.65f * smoothstep(0.022f, 0.0f, line));
}
QImage marbleField() {
    BoardField f([](float x, float y) { return marble(0xdccdb0, 0xbba98a, 0x9c8868, x, y); }, 0.9f);
    const uint32_t ink = 0x1c2420;
    auto green = [](float x, float y) { return marble(0x2f7a5c, 0x1a5240, 0x8cc0a0, x * 3, y * 3, 5); };
    auto siena = [](float x, float y) { return marble(0xe0b260, 0xc48c3c, 0x8a5424, x * 3, y * 3, 9); };
    auto grey = [](float x, float y) { return marble(0x9aa4a8, 0x78848a, 0xd8dee0, x * 3, y * 3, 13); };
    f.inlay(circle(0, 0, 0.92f), grey, ink);
    f.inlay(rotatedCopies(polygon({{0.20, 0}, {0.55, -0.20}, {0.87, 0}, {0.55, 0.20}}), 8), siena);
    f.paint(rotatedCopies(stroked(polygon({{0.20, 0}, {0.55, -0.20}, {0.87, 0}, {0.55, 0.20}}), 0.012f), 8),
            ink);
    f.inlay(star(8, 0.60f, 0.27f, {.degrees = 22.5f}), green, ink);
    f.inlay(star(8, 0.32f, 0.20f), siena, ink);
    f.inlay(circle(0, 0, 0.10f), green, ink);
    f.inlay(onFourSides(roundedRect(-1.98f, 2.22f, 3.96f, 0.16f, 0)), green, ink);
    f.inlay(alongSides(polygon({{-0.09, 0}, {0, -0.055}, {0.09, 0}, {0, 0.055}}), 17, 2.30f, 1.84f), siena,
            ink, 0.008f);
    f.paintGameLines(ink, plainColour(0x8fb49c), ink);
    return f.render({.litEdge = colour(0xd8dee0), .netColour = colour(0xb8c0b8)});
}
QImage marbleFrame() {
    auto black = [](float along, float across) {
        return marble(0x2c3432, 0x151a1a, 0xa0aca4, along * 2.6f, across * 0.9f, 3);
    };
    return renderRails({.texture = black, .gloss = 0.9f, .lineColour = silver},
                       {paintedOrnament(onCorners(star(4, 0.17f, 0.075f)), 0x2f7a5c)});
}

// Draws a field of split bamboo, with poles that are tied with cord.
QImage bambooField() {
    BoardField f(
        [](float x, float y) {
            float strip = std::floor(x / 0.155f), t = x / 0.155f - strip,
                  knot = (y + 9) / 1.7f + randomAt(int(strip), 3) * 0.9f;
            float node = std::abs(knot - std::round(knot)) * 1.7f;
            Vec3 c = mix(colour(0xdcc684), colour(0xbfa660), randomAt(int(strip), 5)) *
                     (0.92f + 0.16f * layeredNoise(x * 60, y * 1.5f, 2, 6));
            c = c * mix(0.72f, 1.0f, smoothstep(0, 0.10f, std::min(t, 1 - t)));
            return c * (1 - 0.28f * smoothstep(0.022f, 0.008f, node) +
                        0.08f * smoothstep(0.03f, 0.0f, std::abs(node - 0.035f)));
        },
        0.6f);
    const uint32_t ink = 0x1c2c18;
    f.inlay(circle(0, 0, 0.92f), 0xe8ddb4);
    f.paint(ring(0, 0, 0.915f, 0.045f), ink);
    // Draws four interlaced bamboo stalks. Each stalk runs over one neighbour, and under the other neighbour.
    const float off = 0.235f;
    auto stalk = [&](int from, int to) {
        Path joints;
        for (int i = from; i <= to; ++i)
            joints.addPath(roundedRect(i * off - 0.112f, -off - 0.066f, 0.224f, 0.132f, 0.022f));
        return joints;
    };
    Path leaves, light;
    for (float end : {-0.57f, 0.57f})
        for (float spread : {-34.0f, 34.0f, 0.0f})
            (spread == 0 ? light : leaves)
                .addPath(moved(petal(0, 0.27f, 0.055f, 0.4f), end, -off,
                               {.degrees = spread * 0.9f + (end < 0 ? 196 : -16)}));
    f.inlay(rotatedCopies(leaves, 4), 0x3f7a3a, ink, 0.009f);
    f.inlay(rotatedCopies(light, 4), 0x8ab04a, ink, 0.009f);
    for (Path joints : {stalk(-2, 2), stalk(1, 1)}) { // draws some joints again, on top of the other stalks
        f.inlay(rotatedCopies(joints, 4), 0x74a452, ink, 0.011f);
        f.paint(rotatedCopies(joints.intersected(roundedRect(-1, -off - 0.036f, 2, 0.022f, 0.01f)), 4),
                0xc4dc8c);
    }
    f.paint(rotatedCopies(moved(petal(0.02f, 0.14f, 0.030f, 0.4f), 0, 0), 8), 0x3f7a3a);
    f.paint(linesAlongSides(2.30f, 1.98f, 0.020f), ink, 0.8f);
    f.paint(alongSides(moved(petal(0, 0.20f, 0.040f, 0.35f), 0, 0, {.degrees = -28}), 13, 2.29f, 1.86f),
            0x3f7a3a);
    f.paintGameLines(ink, plainColour(0x9ab86a), ink);
    return f.render({.litEdge = colour(0xe8d8a0)});
}
QImage bambooFrame() {
    auto pole = [](float along, float across) {
        float knot = along / 0.74f + std::floor(across * 2) * 0.4f,
              node = std::abs(knot - std::round(knot)) * 0.74f;
        Vec3 c = mix(colour(0xb8a050), colour(0x7f8a3c), layeredNoise(along * 1.2f, across * 4, 3, 5)) *
                 (0.9f + 0.2f * noise(along * 3, across * 40, 3));
        return c * (1 - 0.55f * smoothstep(0.016f, 0.006f, node));
    };
    Path cords;
    for (int i = -2; i <= 2; ++i)
        cords.addPath(roundedRect(i * 0.036f - 0.015f, -0.17f, 0.030f, 0.34f, 0.012f));
    return renderRails(
        {.texture = pole, .gloss = 0.6f, .lineColour = 0x3a2c14, .linePosition = 0.5f, .lineWidth = 0.012f},
        {paintedOrnament(onRails(cords, 3, 1.4f), 0x5c2a18), paintedOrnament(onCorners(cords), 0x5c2a18)});
}

struct Board {
    const char* name;
    QImage (*field)();
    QImage (*frame)();
    TableCloth cloth;
};

const Board boards[] = {
    {"teal", tealField, tealFrame, {0x03141f, 0x0e4a63, 0x3f93a0}},
    {"aina", ainaField, ainaFrame, {0x14062a, 0x4b2a86, 0x9a7cd0}},
    {"asena", asenaField, asenaFrame, {0x05080f, 0x2a3a55, 0x7a8eac}},
    {"colorido", coloridoField, coloridoFrame, {0x2a0520, 0xa01c66, 0xf08a4a}},
    {"arnar", arnarField, arnarFrame, {0x04120f, 0x1f5a4e, 0x84b09a}},
    {"anish", anishField, anishFrame, {0x240c02, 0x9c4c18, 0xeca44c}},
    {"mandala", mandalaField, mandalaFrame, {0x02181c, 0x0f6a74, 0x6cc0b8}},
    {"sherwood", sherwoodField, sherwoodFrame, {0x08120a, 0x3a5a24, 0x9ab05a}},
    {"glitz", glitzField, glitzFrame, {0x0c0408, 0x52142f, 0xc08a4a}},
    {"aiman", aimanField, aimanFrame, {0x040a24, 0x1a3a8a, 0x7a9ad8}},
    {"walnut", nullptr, nullptr, {0x040b18, 0x1d4064, 0x6c9cc0}}, // `Board.cpp` draws this board
    {"marble", marbleField, marbleFrame, {0x0a0d0c, 0x34423c, 0x84988c}},
    {"bamboo", bambooField, bambooFrame, {0x140d04, 0x6a4a20, 0xc8a460}},
};

} // namespace

Pictures collectionBoards() {
    Pictures all;
    for (const Board& board : boards) {
        QString folder = QString("board/%1/").arg(board.name);
        if (board.field) all.push_back({folder + "field.jpg", board.field});
        if (board.frame) all.push_back({folder + "frame.png", board.frame});
        // The cloth has no sharp details, so a low resolution is enough.
        all.push_back({folder + "table.jpg", [cloth = board.cloth] {
                           return renderTableCloth(cloth).scaledToWidth(600, Qt::SmoothTransformation);
                       }});
    }
    return all;
}

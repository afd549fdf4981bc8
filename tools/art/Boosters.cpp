// Draws the objects that only some levels have: posts on the board, and a glove that grabs tokens.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

constexpr uint32_t shadowColour = 0x140a04;
constexpr int samplesPerPixel = 3; // in each direction

Material brass(uint32_t rgb) {
    return {.colour = colour(rgb), .gloss = 0.75f, .metal = 0.55f, .glow = 0.14f};
}

struct Stud {
    float middle; // x and y
    float radius, topRadius;
};
// Adds a brass stud with eight facets and a flat top. Each facet has its own brightness.
void addFacetedStud(Relief& relief, const Stud& stud) {
    constexpr int facets = 8;
    const float middle = stud.middle;
    auto octagon = [&](float radius) {
        return star(facets / 2, radius, radius, {.degrees = 22.5f}).translated(middle, middle);
    };
    auto corner = [&](int i, float radius) {
        const float angle = (float(i) + 0.5f) * 2 * float(M_PI) / facets;
        return QPointF(middle + radius * std::cos(angle), middle + radius * std::sin(angle));
    };
    relief.addLayer(octagon(stud.radius + 3), {.thickness = 6}, brass(0x4a2c0c)); // a dark outline
    for (int i = 0; i < facets; ++i) {
        const Path facet = polygon({corner(i, stud.radius), corner(i + 1, stud.radius),
                                    corner(i + 1, stud.topRadius), corner(i, stud.topRadius)});
        const float facingLamp = 0.5f - 0.5f * std::cos((float(i) + 0.15f) * 2 * float(M_PI) / facets);
        relief.addLayer(relief.mask(facet), {}, [=](float x, float y) {
            const float height = 1 - std::hypot(x - middle, y - middle) / stud.radius;
            const float brightness = clamp01(facingLamp * facingLamp * 0.85f + height * 0.3f);
            const Vec3 dark = colour(0x6a3c0a), golden = colour(0xf2b63c), light = colour(0xfff4c4);
            return Material{.colour = brightness < 0.6f ? mix(dark, golden, brightness / 0.6f)
                                                        : mix(golden, light, (brightness - 0.6f) / 0.4f),
                            .gloss = 0.5f,
                            .metal = 0.2f,
                            .glow = 0.2f};
        });
    }
    relief.addLayer(octagon(stud.topRadius + 1), {.dome = 5, .bevel = 3, .bevelHeight = 3}, brass(0xffd772));
}

struct PostDesign {
    int rivets;
};
// Draws a post: a brass stud on a steel base. Facets and a long shadow distinguish posts from the flat
// tokens.
QImage makePost(const PostDesign& design) {
    constexpr int size = 400;
    constexpr float middle = size / 2, baseRadius = size / 4;
    Relief relief(size, size, samplesPerPixel);

    // Adds the base: a steel disc with a brass rim and rivets.
    relief.addLayer(circle(middle, middle, baseRadius), {.bevel = 9, .bevelHeight = 8}, brass(0xb9812f));
    relief.addLayer(circle(middle, middle, baseRadius * 0.9f),
                    {.thickness = -3, .bevel = 3, .bevelHeight = 2},
                    {.colour = colour(0x39414f), .gloss = 0.6f, .metal = 0.4f, .glow = 0.1f});
    if (design.rivets) {
        const Path rivet = circle(baseRadius * 0.765f, 0, baseRadius * 0.075f);
        relief.addLayer(rotatedCopies(rivet, design.rivets).translated(middle, middle), {.dome = 6},
                        brass(0xffe2a0));
    }

    const float studRadius = baseRadius * (design.rivets ? 0.68f : 0.8f);
    addFacetedStud(relief, {.middle = middle, .radius = studRadius, .topRadius = studRadius * 0.36f});

    // The shadow is dark near the base, and has a long, soft part on the side away from the lamp.
    const Path longShape =
        line({middle, middle}, {middle + baseRadius * 0.42f, middle + baseRadius * 0.6f}, baseRadius * 1.7f);
    const FloatImage nearShadow =
        relief.mask(circle(middle + 2, middle + 5, baseRadius)).resized(size, size).blurred(5);
    FloatImage shadow = relief.mask(longShape).resized(size, size).blurred(13);
    shadow.replaceEach([&](float longShadow, int x, int y) {
        return std::max(0.55f * longShadow, 0.8f * nearShadow.at(x, y));
    });
    const QImage post =
        relief.render({.shadow = 0.5f, .ambientOcclusion = 0.5f, .reflections = 1.2f, .dithering = false});
    return withShadow(post, shadow, {.rgb = shadowColour});
}

enum class Hand { Open, Closed };

// Draws the back of a gloved hand with the fingers up, in a square of 100 x 100. The hand is open, or closed
// over a token at (50, 30).
QImage makeGlove(Hand state) {
    const bool isClosed = state == Hand::Closed;
    constexpr int size = 288;
    constexpr float scale = size / 112.0f;
    auto toPixels = [](const Path& path) { return moved(path, 6 * scale, 4 * scale, {.scale = scale}); };

    struct Finger {
        QPointF base, openTip, closedTip;
    };
    constexpr Finger fingers[] = {{{70, 52}, {86, 27}, {76, 40}},
                                  {{59, 46}, {68, 13}, {63, 32}},
                                  {{47, 45}, {47, 9}, {48, 30}},
                                  {{36, 48}, {27, 16}, {34, 34}},
                                  {{36, 66}, {12, 49}, {22, 50}}};
    Path hand = roundedRect(28, 38, 50, 42, 19);
    for (const Finger& finger : fingers)
        hand = hand.united(line(finger.base, isClosed ? finger.closedTip : finger.openTip, 15));
    Path seams;
    for (float side : {-1.f, 0.f, 1.f}) seams.addPath(line({53 + side * 11, 52}, {53 + side * 8, 67}, 2.4f));
    const Path cuff = roundedRect(32, 77, 42, 17, 6), cuffBand = roundedRect(32, 81, 42, 9, 1);
    const Path glove = hand.united(cuff), outline = widened(glove, 4);

    Relief relief(size, size, samplesPerPixel);
    auto add = [&](const Path& path, float bevel, const Material& material) {
        relief.addLayer(toPixels(path), {.bevel = bevel * scale, .bevelHeight = bevel * scale * 0.8f},
                        material);
    };
    add(outline, 0.5f, {.colour = colour(0x2a1a30), .gloss = 0.2f});
    add(hand, 8, {.colour = colour(0xfff8ec), .gloss = 0.5f, .glow = 0.22f});
    relief.paint(toPixels(seams), {.colour = colour(0xb9a48c), .gloss = 0.3f, .glow = 0.1f});
    if (isClosed)
        for (int i = 0; i < 3; ++i) { // dark lines between the closed fingers
            const QPointF gap = (fingers[i].closedTip + fingers[i + 1].closedTip) / 2;
            relief.paint(toPixels(line(gap - QPointF(0, 3), gap + QPointF(-0.5, 7), 1.6f)),
                         {.colour = colour(0x8a7868), .gloss = 0.3f});
        }
    add(cuff, 4, brass(0xf0b848));
    add(cuffBand, 1.5f, {.colour = colour(0x2f6fe8), .gloss = 0.8f, .glow = 0.15f});

    return withShadow(relief.render({.shadow = 0.3f, .ambientOcclusion = 0.4f, .dithering = false}),
                      relief.mask(toPixels(outline)).resized(size, size),
                      {.right = 3, .down = 8, .blur = 5, .opacity = 0.5f, .rgb = shadowColour});
}

} // namespace

Pictures boosterPictures() {
    return {{"pieces/post-1.png", [] { return makePost({.rivets = 0}); }},
            {"pieces/post-2.png", [] { return makePost({.rivets = 4}); }},
            {"pieces/post-3.png", [] { return makePost({.rivets = 8}); }},
            {"pieces/glove-open.png", [] { return makeGlove(Hand::Open); }},
            {"pieces/glove-closed.png", [] { return makeGlove(Hand::Closed); }}};
}

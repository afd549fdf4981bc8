// Draws the objects that only some levels have: posts on the board, and a glove that grabs tokens.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

QImage onShadow(const QImage& face, const FloatImage& shadow) {
    QImage result(face.size(), QImage::Format_ARGB32_Premultiplied);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    painter.drawImage(0, 0, singleColourImage(shadow, 0x140a04));
    painter.drawImage(0, 0, face);
    return result;
}

Material brass(uint32_t rgb) {
    return {.colour = colour(rgb), .gloss = 0.75f, .metal = 0.55f, .glow = 0.14f};
}

// Draws a post: a brass stud on a steel base. Facets and a long shadow distinguish posts from the flat
// tokens.
QImage makePost(int rivets) {
    constexpr int size = 400;
    constexpr float c = size / 2, r = size / 4;
    Relief relief(size, size, 3);
    relief.addLayer(circle(c, c, r), {.bevel = 9, .bevelHeight = 8}, brass(0xb9812f));
    relief.addLayer(circle(c, c, r * 0.9f), {.thickness = -3, .bevel = 3, .bevelHeight = 2},
                    {.colour = colour(0x39414f), .gloss = 0.6f, .metal = 0.4f, .glow = 0.1f});
    if (rivets)
        relief.addLayer(rotatedCopies(circle(r * 0.765f, 0, r * 0.075f), rivets).translated(c, c),
                        {.dome = 6}, brass(0xffe2a0));

    // Radius of the faceted stud, and of its flat top.
    const float wide = r * (rivets ? 0.68f : 0.8f), flat = wide * 0.36f;
    constexpr int Facets = 8;
    auto corner = [&](int i, float away) {
        float a = (float(i) + 0.5f) * 2 * float(M_PI) / Facets;
        return QPointF(c + away * std::cos(a), c + away * std::sin(a));
    };
    relief.addLayer(star(4, wide + 3, wide + 3, {.degrees = 22.5f}).translated(c, c), {.thickness = 6},
                    brass(0x4a2c0c));
    for (int i = 0; i < Facets; ++i) {
        Path facet;
        facet.addPolygon(
            QPolygonF({corner(i, wide), corner(i + 1, wide), corner(i + 1, flat), corner(i, flat)}));
        float light = 0.5f - 0.5f * std::cos((float(i) + 0.15f) * 2 * float(M_PI) / Facets);
        relief.addLayer(relief.mask(facet), {}, [=](float x, float y) {
            float up = 1 - std::hypot(x - c, y - c) / wide;
            float t = clamp01(light * light * 0.85f + up * 0.3f);
            Vec3 tone = t < 0.6f ? mix(colour(0x6a3c0a), colour(0xf2b63c), t / 0.6f)
                                 : mix(colour(0xf2b63c), colour(0xfff4c4), (t - 0.6f) / 0.4f);
            return Material{.colour = tone, .gloss = 0.5f, .metal = 0.2f, .glow = 0.2f};
        });
    }
    relief.addLayer(star(4, flat + 1, flat + 1, {.degrees = 22.5f}).translated(c, c),
                    {.dome = 5, .bevel = 3, .bevelHeight = 3}, brass(0xffd772));

    FloatImage foot = relief.mask(circle(c + 2, c + 5, r)).resized(size, size).blurred(5);
    FloatImage cast =
        relief.mask(line({c, c}, {c + r * 0.42f, c + r * 0.6f}, r * 1.7f)).resized(size, size).blurred(13);
    cast.replaceEach([&](float far, int x, int y) { return std::max(0.55f * far, 0.8f * foot.at(x, y)); });
    return onShadow(
        relief.render({.shadow = 0.5f, .ambientOcclusion = 0.5f, .reflections = 1.2f, .dithering = false}),
        cast);
}

// Draws the back of a gloved hand with the fingers up, in a square of 100 x 100. The hand is open, or closed
// over a token at (50, 30).
QImage makeGlove(bool closed) {
    constexpr int size = 288;
    constexpr float scale = size / 112.0f;
    const QTransform place = QTransform().translate(6 * scale, 4 * scale).scale(scale, scale);
    struct Finger {
        QPointF from, spread, bent;
    };
    constexpr Finger fingers[] = {{{70, 52}, {86, 27}, {76, 40}},
                                  {{59, 46}, {68, 13}, {63, 32}},
                                  {{47, 45}, {47, 9}, {48, 30}},
                                  {{36, 48}, {27, 16}, {34, 34}},
                                  {{36, 66}, {12, 49}, {22, 50}}};
    Path hand = roundedRect(28, 38, 50, 42, 19), seams;
    for (auto& finger : fingers)
        hand = hand.united(line(finger.from, closed ? finger.bent : finger.spread, 15));
    for (float side : {-1.f, 0.f, 1.f}) seams.addPath(line({53 + side * 11, 52}, {53 + side * 8, 67}, 2.4f));
    Path cuff = roundedRect(32, 77, 42, 17, 6), all = hand.united(cuff);
    all = all.united(stroked(all, 4));

    Relief relief(size, size, 3);
    auto lay = [&](const Path& path, float bevel, const Material& material) {
        relief.addLayer(place.map(path), {.bevel = bevel * scale, .bevelHeight = bevel * scale * 0.8f},
                        material);
    };
    const Material cloth{.colour = colour(0xfff8ec), .gloss = 0.5f, .glow = 0.22f};
    lay(all, 0.5f, {.colour = colour(0x2a1a30), .gloss = 0.2f});
    lay(hand, 8, cloth);
    relief.paint(place.map(seams), {.colour = colour(0xb9a48c), .gloss = 0.3f, .glow = 0.1f});
    if (closed)
        for (int i = 0; i < 3; ++i) {
            QPointF gap = (fingers[i].bent + fingers[i + 1].bent) / 2;
            relief.paint(place.map(line(gap - QPointF(0, 3), gap + QPointF(-0.5, 7), 1.6f)),
                         {.colour = colour(0x8a7868), .gloss = 0.3f});
        }
    lay(cuff, 4, brass(0xf0b848));
    lay(roundedRect(32, 81, 42, 9, 1), 1.5f, {.colour = colour(0x2f6fe8), .gloss = 0.8f, .glow = 0.15f});

    return withShadow(relief.render({.shadow = 0.3f, .ambientOcclusion = 0.4f, .dithering = false}),
                      relief.mask(place.map(all)).resized(size, size),
                      {.right = 3, .down = 8, .blur = 5, .opacity = 0.5f, .rgb = 0x140a04});
}

} // namespace

Pictures boosterPictures() {
    return {{"pieces/post-1.png", [] { return makePost(0); }},
            {"pieces/post-2.png", [] { return makePost(4); }},
            {"pieces/post-3.png", [] { return makePost(8); }},
            {"pieces/glove-open.png", [] { return makeGlove(false); }},
            {"pieces/glove-closed.png", [] { return makeGlove(true); }}};
}

// Draws the images of the trick shots: the golden token, the three circles in which the token must stop, and
// the icon of the trick shots.
#include "Art.h"
#include "Disc.h"
#include "IconRenderer.h"

namespace {

QImage makeGoldenToken() {
    TokenDesign token{
        .bodyColour = [](float x, float y) { return colour(0xffc93e) * (1.02f - 0.10f * (x + y)); },
        .exposure = 1.06f};
    token.faceMaterial = [&](float x, float y, float r) {
        // The golden token has circular grooves, and is smooth towards its edge.
        float turned = 1 + 0.10f * std::sin(r * 46) * smoothstep(0.70f, 0.55f, r);
        float fan = 0.92f + 0.16f * std::pow(std::abs(std::cos(std::atan2(y, x) + 0.85f)), 4.0f);
        return Material{.colour = mix(colour(0xffd65a), colour(0xf0a21c), smoothstep(0.1f, 0.95f, r)) *
                                  turned * fan,
                        .gloss = 0.7f,
                        .metal = 0.45f,
                        .glow = 0.24f};
    };
    const Material bright{.colour = colour(0xfff0b0), .gloss = 0.8f, .metal = 0.5f, .glow = 0.34f},
        deep{.colour = colour(0xa8600c), .gloss = 0.5f, .metal = 0.4f, .glow = 0.1f};
    token.ornaments = {
        {ring(0, 0, 0.74f, 0.075f), {.thickness = 0.8f, .bevel = 1.6f, .bevelHeight = 1.2f}, bright},
        {star(5, 0.60f, 0.27f), {.bevel = 1, .bevelHeight = 0.4f}, deep},
        {star(5, 0.54f, 0.235f), {.thickness = 1, .bevel = 6, .bevelHeight = 3.2f}, bright}};
    return renderToken(token);
}

struct Target {
    const char* file;
    uint32_t tint, rim;
    int notches;
};

/// Draws a target circle that is inlaid in the board: a metal rim with glass inside. The wood is visible
/// through the glass.
QImage makeTarget(const Target& target) {
    constexpr int size = 512;
    constexpr float c = size / 2, r = c - 10;
    Relief relief(size, size, 2);
    Path rim = circle(c, c, r).subtracted(circle(c, c, r * 0.915f));
    relief.addLayer(rim, {.bevel = 8, .bevelHeight = 7},
                    {.colour = colour(target.rim), .gloss = 0.8f, .metal = 0.6f, .glow = 0.26f});
    relief.addLayer(ring(c, c, r * 0.62f, 7), {.bevel = 3, .bevelHeight = 2},
                    {.colour = colour(target.rim), .gloss = 0.7f, .metal = 0.5f, .glow = 0.3f});
    relief.addLayer(rotatedCopies(roundedRect(r * 0.66f, -3.5f, r * 0.20f, 7, 3), target.notches, HalfStep)
                        .translated(c, c),
                    {.bevel = 3, .bevelHeight = 2},
                    {.colour = colour(target.rim), .gloss = 0.7f, .metal = 0.5f, .glow = 0.3f});
    QImage metalwork = relief.render(
        {.exposure = 1.05f, .shadow = 0.35f, .shadowLength = 10, .reflections = 1.3f, .dithering = false});

    QImage result(size, size, QImage::Format_ARGB32_Premultiplied);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    FloatImage glass(size, size), shine(size, size), dark(size, size);
    auto far = [&](int x, int y) { return std::hypot(float(x) + 0.5f - c, float(y) + 0.5f - c) / r; };
    glass.fill([&](int x, int y) {
        float d = far(x, y);
        float bands = 0.10f * smoothstep(0.60f, 0.62f, d) + 0.14f * smoothstep(0.31f, 0.28f, d);
        return smoothstep(0.93f, 0.92f, d) * (0.50f + bands + 0.22f * smoothstep(0.55f, 0.95f, d));
    });
    // Adds the shadow of the rim on the glass, and the lamp's reflection at the upper left.
    dark.fill([&](int x, int y) {
        float d = std::hypot(float(x) - c - 7, float(y) - c - 9) / r;
        return smoothstep(0.93f, 0.92f, far(x, y)) * 0.5f * smoothstep(0.84f, 0.95f, d);
    });
    shine.fill([&](int x, int y) {
        float window = std::hypot(float(x) - c * 1.32f, float(y) - c * 1.42f) / r;
        return smoothstep(0.90f, 0.88f, far(x, y)) * 0.20f * smoothstep(0.98f, 1.03f, window);
    });
    painter.drawImage(0, 0, singleColourImage(glass, target.tint));
    painter.drawImage(0, 0, singleColourImage(dark, 0x080410));
    painter.drawImage(0, 0, singleColourImage(shine, 0xffffff));
    painter.drawImage(0, 0, metalwork);
    return result;
}

/// Draws three rings with the golden token in their middle.
QImage makeSign() {
    const Path token = circle(50, 48, 15);
    return renderIcon(
        {{circle(50, 50, 47), {.bevel = 5, .bevelHeight = 5}, metal(0xf0ae3a)},
         {circle(50, 50, 40), {.thickness = -3}, enamel(0x1d63d8)},
         {circle(50, 50, 31), {.thickness = 1, .bevel = 2, .bevelHeight = 1.5f}, enamel(0xfff2d8)},
         {circle(50, 50, 22.5f), {.thickness = 1, .bevel = 2, .bevelHeight = 1.5f}, enamel(0xd92a4a)},
         {token, {.thickness = 5, .bevel = 3, .bevelHeight = 3}, metal(0xffc63a)},
         {moved(star(5, 10, 4.5f), 50, 48), {.thickness = 1, .bevel = 3, .bevelHeight = 2}, metal(0xfff0b0)}},
        {.exposure = 1.05f, .size = 224});
}

} // namespace

Pictures trickShotPictures() {
    static constexpr Target targets[] = {{"large", 0x1668e8, 0xcfe0ff, 24},
                                         {"middle", 0x8a2be0, 0xf0d0ff, 16},
                                         {"small", 0xe02a3c, 0xffd25a, 12}};
    Pictures all{{"discs/golden.png", makeGoldenToken}, {"rewards/trickshot.png", makeSign}};
    for (const Target& target : targets)
        all.push_back({QString("tricks/%1.png").arg(target.file), [&target] { return makeTarget(target); }});
    return all;
}

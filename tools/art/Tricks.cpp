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
    token.faceMaterial = [](float x, float y, float radius) {
        const Vec3 gold = mix(colour(0xffd65a), colour(0xf0a21c), smoothstep(0.1f, 0.95f, radius));
        // The face has circular grooves, and is smooth towards its edge.
        const float grooves = 1 + 0.10f * std::sin(radius * 46) * smoothstep(0.70f, 0.55f, radius);
        // Grooved metal reflects the lamp in two opposite directions from the middle.
        const float lampAngle = -0.85f;
        const float reflection = std::pow(std::abs(std::cos(std::atan2(y, x) - lampAngle)), 4.0f);
        return Material{.colour = gold * grooves * (0.92f + 0.16f * reflection),
                        .gloss = 0.7f,
                        .metal = 0.45f,
                        .glow = 0.24f};
    };
    const Material paleGold{.colour = colour(0xfff0b0), .gloss = 0.8f, .metal = 0.5f, .glow = 0.34f};
    const Material darkGold{.colour = colour(0xa8600c), .gloss = 0.5f, .metal = 0.4f, .glow = 0.1f};
    const Path innerRing = ring(0, 0, 0.74f, 0.075f);
    const Path starOutline = star(5, 0.60f, 0.27f), starFace = star(5, 0.54f, 0.235f);
    token.ornaments = {{innerRing, {.thickness = 0.8f, .bevel = 1.6f, .bevelHeight = 1.2f}, paleGold},
                       {starOutline, {.bevel = 1, .bevelHeight = 0.4f}, darkGold},
                       {starFace, {.thickness = 1, .bevel = 6, .bevelHeight = 3.2f}, paleGold}};
    return renderToken(token);
}

struct Target {
    const char* name;
    uint32_t glass, metal;
    int notches; // number of short lines between the two metal rings
};

/// Draws a target circle that is inlaid in the board: a metal rim with glass inside. The wood is visible
/// through the glass.
QImage makeTarget(const Target& target) {
    constexpr int size = 512;
    constexpr float middle = size / 2, radius = middle - 10; // in pixels

    const Path rim = circle(middle, middle, radius).subtracted(circle(middle, middle, radius * 0.915f));
    const Path innerRing = ring(middle, middle, radius * 0.62f, 7);
    const Path notch = roundedRect(radius * 0.66f, -3.5f, radius * 0.20f, 7, 3);
    const Path notches = rotatedCopies(notch, target.notches, HalfStep).translated(middle, middle);
    const Material thinMetal{.colour = colour(target.metal), .gloss = 0.7f, .metal = 0.5f, .glow = 0.3f};
    Relief relief(size, size, 2);
    relief.addLayer(rim, {.bevel = 8, .bevelHeight = 7},
                    {.colour = colour(target.metal), .gloss = 0.8f, .metal = 0.6f, .glow = 0.26f});
    relief.addLayer(innerRing, {.bevel = 3, .bevelHeight = 2}, thinMetal);
    relief.addLayer(notches, {.bevel = 3, .bevelHeight = 2}, thinMetal);
    const QImage metalParts = relief.render(
        {.exposure = 1.05f, .shadow = 0.35f, .shadowLength = 10, .reflections = 1.3f, .dithering = false});

    // The following images are opacities. A distance of 1 from the middle is the edge of the rim.
    auto distanceFromMiddle = [&](int x, int y) {
        return std::hypot(float(x) + 0.5f - middle, float(y) + 0.5f - middle) / radius;
    };
    FloatImage glass(size, size), rimShadow(size, size), reflection(size, size);
    glass.fill([&](int x, int y) {
        const float distance = distanceFromMiddle(x, y);
        const float outerBand = 0.10f * smoothstep(0.60f, 0.62f, distance);
        const float innerCircle = 0.14f * smoothstep(0.31f, 0.28f, distance);
        const float darkEdge = 0.22f * smoothstep(0.55f, 0.95f, distance);
        return smoothstep(0.93f, 0.92f, distance) * (0.50f + (outerBand + innerCircle) + darkEdge);
    });
    rimShadow.fill([&](int x, int y) {
        // The shadow falls to the lower right, so the light area is a circle that is moved there.
        const float distance = std::hypot(float(x) - middle - 7, float(y) - middle - 9) / radius;
        return smoothstep(0.93f, 0.92f, distanceFromMiddle(x, y)) * 0.5f * smoothstep(0.84f, 0.95f, distance);
    });
    reflection.fill([&](int x, int y) {
        // The lamp's reflection is a crescent at the upper left: the part outside a circle at the lower
        // right.
        const float distance = std::hypot(float(x) - middle * 1.32f, float(y) - middle * 1.42f) / radius;
        return smoothstep(0.90f, 0.88f, distanceFromMiddle(x, y)) * 0.20f *
               smoothstep(0.98f, 1.03f, distance);
    });

    QImage result(size, size, QImage::Format_ARGB32_Premultiplied);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    painter.drawImage(0, 0, singleColourImage(glass, target.glass));
    painter.drawImage(0, 0, singleColourImage(rimShadow, 0x080410));
    painter.drawImage(0, 0, singleColourImage(reflection, 0xffffff));
    painter.drawImage(0, 0, metalParts);
    return result;
}

/// Draws three rings with the golden token in their middle.
QImage makeIcon() {
    const Profile ringProfile{.thickness = 1, .bevel = 2, .bevelHeight = 1.5f};
    const Path token = circle(50, 48, 15), starOnToken = moved(star(5, 10, 4.5f), 50, 48);
    return renderIcon({{circle(50, 50, 47), {.bevel = 5, .bevelHeight = 5}, metal(0xf0ae3a)},
                       {circle(50, 50, 40), {.thickness = -3}, enamel(0x1d63d8)},
                       {circle(50, 50, 31), ringProfile, enamel(0xfff2d8)},
                       {circle(50, 50, 22.5f), ringProfile, enamel(0xd92a4a)},
                       {token, {.thickness = 5, .bevel = 3, .bevelHeight = 3}, metal(0xffc63a)},
                       {starOnToken, {.thickness = 1, .bevel = 3, .bevelHeight = 2}, metal(0xfff0b0)}},
                      {.exposure = 1.05f, .size = 224});
}

} // namespace

Pictures trickShotPictures() {
    static constexpr Target targets[] = {
        {.name = "large", .glass = 0x1668e8, .metal = 0xcfe0ff, .notches = 24},
        {.name = "middle", .glass = 0x8a2be0, .metal = 0xf0d0ff, .notches = 16},
        {.name = "small", .glass = 0xe02a3c, .metal = 0xffd25a, .notches = 12}};
    Pictures all{{"discs/golden.png", makeGoldenToken}, {"rewards/trickshot.png", makeIcon}};
    for (const Target& target : targets)
        all.push_back({QString("tricks/%1.png").arg(target.name), [&target] { return makeTarget(target); }});
    return all;
}

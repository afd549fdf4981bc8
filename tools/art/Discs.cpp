// Draws the tokens, the strikers and their shadow.
//
// The app rotates a striker, but not the light on it. So the highlights of strikers are in a separate image,
// `gloss.png`.
#include "Art.h"
#include "Disc.h"
#include "Wood.h"
#include "board/Tokens.h"

#include <QFont>

namespace {

// --- Wooden tokens

struct WoodenToken {
    const char* file;
    Wood wood;
    uint32_t inlayColour, figureColour;
    float inlayMetal; // how metallic the inlay is, 0 to 1
    float exposure;
    int score;
    bool isQueen = false; // has a golden rim and a crown
};

enum class Face { Plain, WithScore };

QImage makeToken(const WoodenToken& design, Face face) {
    const bool hasScore = face == Face::WithScore;
    const Material inlay{.colour = colour(design.inlayColour),
                         .gloss = 0.7f,
                         .metal = design.inlayMetal,
                         .glow = 0.35f * design.inlayMetal};
    auto wood = [&](float x, float y) { return woodColour(design.wood, x * 0.22f + 4, y * 0.22f + 2, 9); };
    // Returns how much of the wood is covered by the inlay: a ring, and a dot in the middle of a plain face.
    auto inlayAt = [&](float radius) {
        if (design.isQueen) return smoothstep(0.80f, 0.82f, radius);
        if (hasScore) return smoothstep(0.745f, 0.755f, radius) * smoothstep(0.81f, 0.80f, radius);
        const float ring = smoothstep(0.665f, 0.675f, radius) * smoothstep(0.775f, 0.765f, radius),
                    dot = smoothstep(0.21f, 0.19f, radius), faintRing = bellCurve(radius, 0.42f, 0.025f);
        return ring + (dot + 0.45f * faintRing);
    };

    TokenDesign token{.bodyColour = wood, .exposure = design.exposure};
    token.faceMaterial = [&](float x, float y, float radius) {
        const float covered = inlayAt(radius);
        return Material{.colour = mix(wood(x, y), inlay.colour, covered),
                        .gloss = design.wood.gloss,
                        .metal = inlay.metal * covered,
                        .glow = inlay.glow * covered};
    };
    if (hasScore || design.isQueen)
        token.ornaments = {{hasScore ? digits(design.score) : crown(),
                            {.bevel = 2, .bevelHeight = 1.2f},
                            {.colour = colour(design.figureColour), .gloss = 0.6f, .glow = 0.25f}}};
    return renderToken(token);
}

// --- The ornaments of the strikers. A striker's face has the radius 1, and its rim begins at 0.80.

struct StrikerColours {
    uint32_t middle, edge; // of the enamel
    uint32_t metal;        // of the rim and of the inlay
    uint32_t accent;
};

struct Wire {
    float width = 0.035f;
};

// An ornament of metal and enamel. Later shapes cover earlier shapes.
class Ornament {
public:
    struct Shape {
        Path path;
        uint32_t rgb;
        bool isMetal;
    };
    explicit Ornament(uint32_t metalColour) : metalColour(metalColour) {}

    void addMetal(const Path& path) { all.push_back({path, metalColour, true}); }
    void addEnamel(const Path& path, uint32_t rgb) { all.push_back({path, rgb, false}); }
    // Adds enamel with a metal wire along its outline.
    void addFramed(const Path& path, uint32_t rgb, const Wire& wire = {}) {
        addMetal(stroked(path, wire.width));
        addEnamel(path, rgb);
        addMetal(stroked(path, wire.width * 0.55f));
    }
    const std::vector<Shape>& shapes() const { return all; }

private:
    uint32_t metalColour;
    std::vector<Shape> all;
};

void addLotus(Ornament& ornament, const StrikerColours& colours) {
    const Path outerPetal = petal(0.12f, 0.70f, 0.26f, 0.5f), innerPetal = petal(0.10f, 0.62f, 0.20f, 0.45f);
    ornament.addFramed(rotatedCopies(outerPetal, 8, HalfStep), 0xe9a7a0);
    ornament.addFramed(rotatedCopies(innerPetal, 8), colours.accent);
    ornament.addFramed(circle(0, 0, 0.17f), colours.metal);
}

void addStar(Ornament& ornament, const StrikerColours& colours) {
    ornament.addMetal(star(8, 0.72f, 0.30f));
    ornament.addEnamel(star(8, 0.62f, 0.26f), colours.edge);
    ornament.addMetal(star(8, 0.50f, 0.17f, {.degrees = 22.5f}));
    ornament.addFramed(circle(0, 0, 0.15f), colours.accent);
}

void addMandala(Ornament& ornament, const StrikerColours& colours) {
    ornament.addFramed(rotatedCopies(circle(0.47f, 0, 0.21f), 8), colours.edge, {.width = 0.03f});
    ornament.addMetal(rotatedCopies(circle(0.47f, 0, 0.075f), 8));
    ornament.addMetal(rotatedCopies(petal(0.20f, 0.72f, 0.07f), 8, HalfStep));
    ornament.addFramed(circle(0, 0, 0.22f), colours.edge);
    ornament.addMetal(star(8, 0.17f, 0.08f));
}

void addSun(Ornament& ornament, const StrikerColours& colours) {
    const Path longRay = petal(0.30f, 0.74f, 0.085f, 0.3f), shortRay = petal(0.30f, 0.60f, 0.06f, 0.3f);
    ornament.addMetal(rotatedCopies(longRay, 16));
    ornament.addMetal(rotatedCopies(shortRay, 16, HalfStep));
    ornament.addFramed(circle(0, 0, 0.30f), colours.edge, {.width = 0.05f});
    ornament.addMetal(ring(0, 0, 0.19f, 0.025f));
    ornament.addFramed(circle(0, 0, 0.09f), colours.accent);
}

void addCompass(Ornament& ornament, const StrikerColours& colours) {
    ornament.addMetal(ring(0, 0, 0.56f, 0.02f));
    ornament.addMetal(star(4, 0.52f, 0.13f, {.degrees = 45}));
    ornament.addMetal(star(4, 0.76f, 0.15f));
    const Path halfOfPoint = polygon({{0, 0}, {0, -0.72f}, {0.098f, -0.098f}});
    Path colouredHalves;
    for (int i = 0; i < 4; ++i) colouredHalves.addPath(rotated(halfOfPoint, 90 * i));
    ornament.addEnamel(colouredHalves, colours.accent);
    ornament.addFramed(circle(0, 0, 0.07f), colours.metal);
}

void addPearlFlower(Ornament& ornament, const StrikerColours& colours) {
    const Path outerPetal = petal(0.0f, 0.64f, 0.20f, 0.6f), innerPetal = petal(0.0f, 0.46f, 0.13f, 0.6f);
    ornament.addMetal(ring(0, 0, 0.70f, 0.02f));
    ornament.addFramed(rotatedCopies(outerPetal, 5, 0.75f), 0xf4c9c4, {.width = 0.03f});
    ornament.addFramed(rotatedCopies(innerPetal, 5, 0.25f), colours.accent, {.width = 0.03f});
    ornament.addFramed(circle(0, 0, 0.12f), 0xffffff);
}

void addMoon(Ornament& ornament, const StrikerColours& colours) {
    // The moon is cut out at a large size and then made smaller, because Qt's path operations are too
    // imprecise for small shapes.
    const Path largeMoon = circle(-30, 0, 500).subtracted(circle(170, -100, 420));
    ornament.addFramed(QTransform::fromScale(0.001, 0.001).map(largeMoon), colours.accent, {.width = 0.03f});
    struct Star {
        float x, y, radius;
    };
    for (auto [x, y, radius] : {Star{0.25f, -0.16f, 0.17f},
                                {0.50f, 0.20f, 0.09f},
                                {0.12f, 0.22f, 0.07f},
                                {0.42f, -0.46f, 0.08f},
                                {-0.50f, -0.46f, 0.08f},
                                {-0.28f, 0.62f, 0.07f}})
        ornament.addMetal(moved(star(4, radius, radius * 0.32f), x, y));
}

void addPeacockFeathers(Ornament& ornament, const StrikerColours& colours) {
    struct FeatherRing {
        float radius, size, offset;
    };
    constexpr int feathers = 9;
    for (auto [radius, size, offset] : {FeatherRing{0.55f, 0.19f, 0}, {0.34f, 0.15f, HalfStep}}) {
        const Path feather = ellipse(radius, 0, size * 1.15f, size),
                   yellowSpot = ellipse(radius + 0.03f, 0, size * 0.68f, size * 0.62f),
                   blueSpot = ellipse(radius + 0.045f, 0, size * 0.44f, size * 0.42f);
        ornament.addFramed(rotatedCopies(feather, feathers, offset), 0x0d7f6a, {.width = 0.028f});
        ornament.addEnamel(rotatedCopies(yellowSpot, feathers, offset), 0xe7a62c);
        ornament.addEnamel(rotatedCopies(blueSpot, feathers, offset), colours.accent);
    }
    ornament.addFramed(circle(0, 0, 0.17f), colours.accent);
}

void addKnot(Ornament& ornament, const StrikerColours& colours) {
    for (float degrees : {0.f, 60.f, 120.f})
        ornament.addMetal(stroked(ellipse(0, 0, 0.70f, 0.26f, {.degrees = degrees}), 0.05f));
    ornament.addMetal(ring(0, 0, 0.46f, 0.03f));
    ornament.addFramed(star(6, 0.20f, 0.12f), colours.accent);
}

void addRose(Ornament& ornament, const StrikerColours& colours) {
    struct PetalRing {
        float radius;
        int petals;
        float offset;
        uint32_t rgb;
    };
    for (auto [radius, petals, offset, rgb] :
         {PetalRing{0.46f, 7, 0, colours.edge}, {0.32f, 6, 0.3f, 0xe9675f}, {0.19f, 5, 0.1f, colours.accent}})
        ornament.addFramed(rotatedCopies(circle(radius, 0, radius * 0.52f), petals, offset), rgb,
                           {.width = 0.026f});
    ornament.addFramed(circle(0, 0, 0.10f), colours.metal);
}

// Adds a wheel with 24 spokes.
void addWheel(Ornament& ornament, const StrikerColours& colours) {
    constexpr int spokes = 24;
    ornament.addFramed(ring(0, 0, 0.62f, 0.07f), colours.accent, {.width = 0.02f});
    ornament.addEnamel(rotatedCopies(petal(0.10f, 0.60f, 0.035f), spokes), colours.accent);
    ornament.addMetal(rotatedCopies(circle(0.53f, 0, 0.020f), spokes, HalfStep));
    ornament.addFramed(circle(0, 0, 0.13f), colours.accent);
}

// Adds a cut diamond, seen from above: a flat octagon with two triangular facets at each side.
void addDiamond(Ornament& ornament, const StrikerColours&) {
    constexpr float innerRadius = 0.30f, outerRadius = 0.66f;
    // Distance from the middle of an octagon to its sides, divided by the distance to its corners.
    constexpr float octagonRatio = 0.924f;
    ornament.addMetal(stroked(star(8, 0.70f, 0.70f * octagonRatio), 0.02f));
    const uint32_t facetColours[] = {0xffffff, 0xa9dcf2, 0x5aa6d2, 0xd8f2fc,
                                     0x3c84b8, 0xbfe8f8, 0x7cc2e4, 0xf4fcff};
    auto point = [](float radius, float radians) {
        return QPointF(radius * std::cos(radians), radius * std::sin(radians));
    };
    constexpr float sixteenth = 0.3927f, eighth = 0.7854f; // parts of a full turn, in radians
    const Path outerFacet = polygon(
                   {point(innerRadius, 0), point(outerRadius, -sixteenth), point(outerRadius, sixteenth)}),
               innerFacet = polygon(
                   {point(innerRadius, 0), point(outerRadius, sixteenth), point(innerRadius, eighth)});
    for (int i = 0; i < 8; ++i) {
        ornament.addEnamel(rotated(outerFacet, 45 * i), facetColours[i]);
        ornament.addEnamel(rotated(innerFacet, 45 * i), facetColours[(i + 3) % 8]);
    }
    ornament.addFramed(star(8, innerRadius, innerRadius * octagonRatio), 0xeefaff, {.width = 0.02f});
}

// --- Strikers

struct StrikerDesign {
    const char* file;
    void (*addOrnament)(Ornament&, const StrikerColours&);
    StrikerColours colours;
    int rays;    // number of engraved rays under the enamel
    float twist; // how much the rays are curved
};

constexpr uint32_t gold = 0xf2c060, silver = 0xdfe6ee, rose = 0xeeb08e;

const StrikerDesign strikers[] = {
    {"ivory", addLotus, {0xfff6e4, 0xf0dcb8, gold, 0xb3202a}, 36, 0.0f},
    {"sapphire", addStar, {0x2f74e6, 0x071f6b, gold, 0xbfe0ff}, 48, 1.6f},
    {"emerald", addMandala, {0x19b277, 0x03402c, gold, 0xd6ffe6}, 40, -1.2f},
    {"ruby", addSun, {0xe8303c, 0x5c0512, gold, 0xffd9a0}, 56, 0.8f},
    {"onyx", addCompass, {0x3a3f4b, 0x0b0d12, silver, 0xe04848}, 60, 0.0f},
    {"pearl", addPearlFlower, {0xfdf6f7, 0xc9d6ea, rose, 0x30466e}, 24, 2.4f},
    {"midnight", addMoon, {0x2b3f86, 0x0a0f33, silver, 0xffe9a8}, 32, 3.0f},
    {"peacock", addPeacockFeathers, {0x14b8b4, 0x043a55, gold, 0x2a2f9e}, 44, -2.0f},
    {"amethyst", addKnot, {0xa760e8, 0x2f0c63, silver, 0xf1d8ff}, 50, 1.0f},
    {"coral", addRose, {0xffa087, 0xc23a3f, rose, 0xfff0e2}, 36, -1.0f},
    {"saffron", addWheel, {0xffc04a, 0xc85a06, silver, 0x16245c}, 48, 0.0f},
    {"ice", addDiamond, {0xeaf9ff, 0x5fb0d8, silver, 0x0e4f86}, 30, 0.0f},
};

// A position on a striker's face. The middle is at (0, 0), and the edge has the radius 1.
struct FacePoint {
    float x, y, radius, angle;
};
constexpr float strikerRadius = strikerSize / 2.0f; // in pixels
constexpr int strikerSamples = 4, tokenSamples = 5; // for each pixel, in each direction
FacePoint facePointAt(float pixelX, float pixelY) {
    const float x = (pixelX - strikerRadius) / strikerRadius, y = (pixelY - strikerRadius) / strikerRadius;
    return {x, y, std::sqrt(x * x + y * y), std::atan2(y, x)};
}

QImage makeStriker(const StrikerDesign& design) {
    const StrikerColours& colours = design.colours;
    Relief relief(strikerSize, strikerSize, strikerSamples);
    const FloatImage disc = relief.mask(circle(strikerRadius, strikerRadius, strikerRadius - 0.5f));
    relief.addLayer(disc, {}, [&](float pixelX, float pixelY) {
        const auto [x, y, radius, angle] = facePointAt(pixelX, pixelY);
        // Draws fine rays and waves that are engraved in the metal, and visible through the enamel.
        const float engraving =
            std::sin(angle * design.rays + design.twist * 6 * radius + 2.5f * std::sin(radius * 42));
        const float shimmer = 0.86f + 0.20f * engraving * smoothstep(0.05f, 0.3f, radius);
        const Vec3 enamel =
            mix(colour(colours.middle), colour(colours.edge), smoothstep(0.10f, 0.82f, radius)) * shimmer;

        const float rimMask = smoothstep(0.805f, 0.815f, radius);
        const float notches = 0.90f + 0.10f * std::sin(angle * 90) * smoothstep(0.83f, 0.85f, radius) *
                                          smoothstep(0.93f, 0.91f, radius);
        return Material{.colour = mix(enamel, colour(colours.metal) * notches, rimMask),
                        .gloss = 0.6f,
                        .metal = 0.35f * rimMask,
                        .glow = 0.12f * rimMask};
    });
    relief.setHeights([](float pixelX, float pixelY) {
        const float radius =
            std::min(1.0f, std::hypot(pixelX - strikerRadius, pixelY - strikerRadius) / strikerRadius);
        const float rim = 0.030f * smoothstep(0.79f, 0.83f, radius),
                    groove = 0.012f * bellCurve(radius, 0.88f, 0.035f);
        return (rim - groove) * strikerRadius;
    });

    Ornament ornament(colours.metal);
    design.addOrnament(ornament, colours);
    for (const Ornament::Shape& shape : ornament.shapes()) {
        const Path path = moved(shape.path, strikerRadius, strikerRadius, {.scale = strikerRadius});
        if (shape.isMetal)
            relief.addLayer(path, {.bevel = 2.2f, .bevelHeight = 0.7f},
                            {.colour = colour(shape.rgb), .gloss = 0.6f, .metal = 0.35f, .glow = 0.12f});
        else
            relief.addLayer(path, {.bevel = 2.2f, .bevelHeight = -0.5f},
                            {.colour = colour(shape.rgb), .gloss = 0.6f});
    }
    return relief.render({.exposure = 0.80f,
                          .shadow = 0,
                          .ambientOcclusion = 0.6f,
                          .occlusionWidth = 3,
                          .reflections = 0.8f,
                          .lightFromAllSides = true});
}

// --- The light on strikers

// Darkness and brightness that are added to a striker's image, from 0 to 1.
struct Shading {
    float dark, light;
};
Shading strongest(const Shading& a, const Shading& b) {
    return {std::max(a.dark, b.dark), std::max(a.light, b.light)};
}

// Returns an image of a domed disc in the light of the lamp.
QImage litDisc(const Material& material, const Lighting& lighting) {
    Relief relief(strikerSize, strikerSize, strikerSamples);
    relief.addLayer(circle(strikerRadius, strikerRadius, strikerRadius - 0.5f), {}, material);
    relief.setHeights([](float pixelX, float pixelY) {
        const float radius =
            std::min(1.0f, std::hypot(pixelX - strikerRadius, pixelY - strikerRadius) / strikerRadius);
        const float t = 1 - clamp01((1 - radius) / 0.16f); // 0 on the dome, and 1 at the edge
        const float roundedEdge = std::sqrt(1 - t * t) * 0.15f, dome = 0.10f * (1 - radius * radius),
                    rim = 0.02f * smoothstep(0.78f, 0.83f, radius);
        return (roundedEdge + dome + rim) * strikerRadius;
    });
    return relief.render(lighting);
}

// Metal from a lathe has two fan-shaped highlights: towards the lamp, and on the opposite side.
Shading rimShading(float radius, float angleFromLamp) {
    const float rimMask = smoothstep(0.80f, 0.82f, radius) * smoothstep(1.0f, 0.96f, radius);
    const float towardsLamp = std::cos(angleFromLamp), sideways = std::abs(std::sin(angleFromLamp));
    const float fan = std::pow(std::abs(towardsLamp), 6.0f);
    return {.dark = rimMask * 0.42f * std::pow(sideways, 3.0f),
            .light = rimMask * fan * (towardsLamp > 0 ? 0.62f : 0.34f)};
}

// Returns the reflection of a window in the glass over the face, and the shadow of the rim on the glass.
Shading glassShading(const FacePoint& point, float angleFromLamp) {
    const float radius = point.radius;
    const float windowMask = smoothstep(0.785f, 0.765f, radius) *
                             smoothstep(0.02f, -0.02f, 0.93f - std::hypot(point.x - 0.42f, point.y - 0.55f));
    const float besideRimMask = smoothstep(0.74f, 0.81f, radius) * smoothstep(0.82f, 0.805f, radius);
    return {.dark = besideRimMask * mix(0.35f, 0.75f, 0.5f + 0.5f * std::cos(angleFromLamp)),
            .light = windowMask * mix(0.04f, 0.24f, smoothstep(0.25f, 0.78f, radius))};
}

// Draws the lamp's light on a striker as a translucent layer: black in the shade, and white in the
// highlights.
QImage makeGloss() {
    const QImage matt = litDisc({.colour = {0.4f, 0.4f, 0.4f}, .gloss = 0},
                                {.shadow = 0, .ambientOcclusion = 0, .reflections = 0}),
                 reflections = litDisc({.colour = {0, 0, 0}, .gloss = 0.92f},
                                       {.shadow = 0, .ambientOcclusion = 0, .reflections = 5});
    constexpr float lampAngle = -2.22f; // towards the top left, in radians
    auto perceived = [](float light) { return std::pow(light, 1 / 2.2f); }; // the eye exaggerates dark tones
    const float middleBrightness = colour(matt.pixel(strikerSize / 2, strikerSize / 2)).x;
    QImage image(strikerSize, strikerSize, QImage::Format_ARGB32);
    for (int y = 0; y < strikerSize; ++y)
        for (int x = 0; x < strikerSize; ++x) {
            const float brightness = colour(matt.pixel(x, y)).x / middleBrightness;
            const float reflection = perceived(colour(reflections.pixel(x, y)).x);
            Shading shading{.dark = clamp01(1 - perceived(brightness)) * 0.9f,
                            .light = clamp01((brightness - 1) * 0.25f + reflection * 0.85f - 0.24f)};
            const FacePoint point = facePointAt(x + 0.5f, y + 0.5f);
            const float angleFromLamp = point.angle - lampAngle;
            shading = strongest(shading, rimShading(point.radius, angleFromLamp));
            shading = strongest(shading, glassShading(point, angleFromLamp));

            const float opacity = 1 - (1 - shading.dark) * (1 - shading.light);
            const int grey = opacity > 0 ? int(255 * shading.light / opacity) : 0;
            const float discMask = qAlpha(matt.pixel(x, y)) / 255.0f;
            image.setPixel(x, y, qRgba(grey, grey, grey, int(opacity * discMask * 255 + 0.5f)));
        }
    return image;
}

// Draws the shading of a striker's side. The app draws the side as a second, slightly lower copy of the
// striker's face.
QImage makeSide() {
    constexpr int size = strikerSize / 2;
    constexpr float middle = size / 2.0f;
    FloatImage darkness(size, size);
    darkness.fill([](int pixelX, int pixelY) {
        const float x = (pixelX + 0.5f - middle) / middle, y = (pixelY + 0.5f - middle) / middle;
        const float radius = std::hypot(x, y), discMask = smoothstep(1.01f, 0.99f, radius);
        const float highlight = 0.42f * bellCurve(x, -0.45f, 0.25f);
        return discMask * (0.62f - highlight + 0.25f * smoothstep(0.90f, 1, radius));
    });
    return singleColourImage(darkness, 0x241002);
}

// Draws the shadow of a disc whose diameter is 5/8 of the image's width. The shadow is dark at the disc, and
// soft on the side away from the lamp.
QImage makeShadow() {
    constexpr int size = 192;
    constexpr float discRadius = size * 5 / 16.0f, middle = size / 2.0f;
    auto disc = [](float shift, float radius) { // moved away from the lamp
        return FloatImage(size, size).fill([=](int x, int y) {
            const float distance = std::hypot(x + 0.5f - middle - shift * 0.75f, y + 0.5f - middle - shift);
            return smoothstep(0.5f, -0.5f, distance - radius);
        });
    };
    const FloatImage contactShadow = disc(discRadius * 0.09f, discRadius).blurred(discRadius * 0.05f);
    FloatImage shadow = disc(discRadius * 0.26f, discRadius * 0.97f).blurred(discRadius * 0.15f);
    shadow.replaceEach([&](float softShadow, int x, int y) {
        return 1 - (1 - 0.50f * softShadow) * (1 - 0.55f * contactShadow.at(x, y));
    });
    return singleColourImage(shadow, 0x1a0b04);
}

} // namespace

// --- Parts for tokens of all designs

Path digits(int number) {
    QFont font(QStringList{"Noto Sans", "DejaVu Sans"});
    font.setPixelSize(200);
    font.setWeight(QFont::Bold);
    Path text;
    text.addText(0, 0, font, QString::number(number));
    const QRectF bounds = text.boundingRect();
    return QTransform::fromScale(1.06 / bounds.width(), 0.84 / bounds.height())
        .translate(-bounds.center().x(), -bounds.center().y())
        .map(text);
}

Path crown() {
    Path crown = polygon({{-0.38, 0.36},
                          {-0.50, -0.22},
                          {-0.21, 0.03},
                          {0, -0.40},
                          {0.21, 0.03},
                          {0.50, -0.22},
                          {0.38, 0.36}});
    crown.setFillRule(Qt::WindingFill);
    constexpr float ballRadius = 0.09f;
    crown.addPath(circle(-0.50f, -0.25f, ballRadius));
    crown.addPath(circle(0, -0.43f, ballRadius));
    crown.addPath(circle(0.50f, -0.25f, ballRadius));
    return crown;
}

namespace {

// A token is seen slightly from the front, so its face is an ellipse above the middle of the image.
// `faceHeight` is the ellipse's height divided by its width. `faceOffset` is how far the ellipse is above the
// middle, as a fraction of the token's radius. The sum must be 1, so that the token fills the image.
constexpr float faceHeight = 0.86f, faceOffset = 0.14f;
constexpr float tokenRadius = tokenSize / 2.0f; // in pixels

// A position on a token. The middle of the face is at (0, 0), and the edge of the face has the radius 1.
struct TokenPoint {
    float x, y, radius;
    float down; // position on the token's side: 0 at the face, and 1 at the foot
};
TokenPoint tokenPointAt(float pixelX, float pixelY) {
    const float x = (pixelX - tokenRadius) / tokenRadius,
                y = ((pixelY - tokenRadius) / tokenRadius + faceOffset) / faceHeight;
    const float belowFace = y - std::sqrt(std::max(0.0f, 1 - x * x));
    return {.x = x,
            .y = y,
            .radius = std::min(1.0f, std::hypot(x, y)),
            .down = clamp01(belowFace * faceHeight / (2 * faceOffset))};
}

// Returns the height of a token's face. All lengths are fractions of the token's radius.
float tokenHeight(float radius) {
    const float t = 1 - clamp01((1 - radius) / 0.20f); // 0 on the flat part, and 1 at the edge
    const float roundedEdge = std::sqrt(1 - t * t * 0.97f) * 0.15f, dome = 0.05f * (1 - radius * radius);
    const float outerGroove = 0.022f * bellCurve(radius, 0.78f, 0.025f),
                innerGroove = 0.022f * bellCurve(radius, 0.66f, 0.025f);
    return roundedEdge + dome - outerGroove - innerGroove;
}

// Returns the material of a token's side. It reflects the bright wood of the board, and is dark where it
// touches the board.
Material sideMaterial(const TokenPoint& point, Vec3 bodyColour) {
    const float x = point.x;
    const float reflection = bellCurve(x, -0.50f, 0.20f) + 0.35f * bellCurve(x, 0.62f, 0.14f);
    const Vec3 c = bodyColour * mix(0.56f, 0.20f, smoothstep(-0.7f, 0.9f, x)) +
                   colour(0xffd9a0) * (0.012f + 0.075f * reflection);
    const float contactShadow = mix(1.0f, 0.15f, smoothstep(0.55f, 1, point.down));
    return {.colour = c * contactShadow, .gloss = 0.2f, .glow = 0.25f};
}

// Returns the brightness of the reflections in the lacquer of a token's face.
float lacquerReflection(const TokenPoint& point) {
    const auto [x, y, radius, down] = point;
    const float windowMask = smoothstep(0.98f, 1.06f, std::hypot(x - 0.45f, y - 0.62f));
    const float window =
        smoothstep(0.93f, 0.88f, radius) * windowMask * mix(0.05f, 0.20f, smoothstep(0.3f, 0.9f, radius));
    // The rounded edge reflects the lamp on one side, and the board on the opposite side.
    const float facingLamp = -(x * 0.6f + y * 0.8f) / std::max(radius, 1e-3f);
    const float lamp = 0.85f * bellCurve(radius, 0.885f, 0.045f) * smoothstep(0.72f, 0.98f, facingLamp);
    const float board = 0.26f * bellCurve(radius, 0.94f, 0.035f) * smoothstep(-0.35f, 0.9f, y);
    return std::max({lamp, board, window});
}

} // namespace

QImage renderToken(const TokenDesign& token) {
    const QTransform faceToPixels = QTransform()
                                        .translate(tokenRadius, tokenRadius - faceOffset * tokenRadius)
                                        .scale(tokenRadius - 0.5, (tokenRadius - 0.5) * faceHeight);
    Relief relief(tokenSize, tokenSize, tokenSamples);
    // The shape of the whole token consists of copies of the face, from the face down to the foot.
    const FloatImage body = relief.mask([&](QPainter& painter) {
        constexpr int copies = 24;
        for (int i = 0; i <= copies; ++i)
            painter.drawPath(faceToPixels.map(circle(0, 2 * faceOffset / faceHeight * i / copies, 1)));
    });
    relief.addLayer(body, {}, [&](float pixelX, float pixelY) {
        const TokenPoint point = tokenPointAt(pixelX, pixelY);
        const bool isFace = point.down <= 0;
        return isFace ? token.faceMaterial(point.x, point.y, point.radius)
                      : sideMaterial(point, token.bodyColour(point.x, point.y));
    });
    relief.setHeights([](float pixelX, float pixelY) {
        const TokenPoint point = tokenPointAt(pixelX, pixelY);
        return (tokenHeight(point.radius) - 0.1f * point.down) * tokenRadius;
    });
    for (const Layer& ornament : token.ornaments)
        relief.addLayer(faceToPixels.map(ornament.path), ornament.profile, ornament.material);
    QImage image = relief
                       .render({.exposure = token.exposure,
                                .shadow = 0,
                                .ambientOcclusion = 0.35f,
                                .occlusionWidth = 4,
                                .reflections = 1.2f})
                       .convertToFormat(QImage::Format_ARGB32_Premultiplied);

    FloatImage reflections(tokenSize, tokenSize);
    reflections.fill([](int x, int y) { return lacquerReflection(tokenPointAt(x + 0.5f, y + 0.5f)); });
    QPainter(&image).drawImage(0, 0, singleColourImage(reflections, 0xfff8ec));
    return image;
}

QImage cropToRadius(QImage token, float radius) {
    FloatImage opacity(tokenSize, tokenSize);
    opacity.fill([&](int pixelX, int pixelY) {
        const float x = pixelX + 0.5f - tokenRadius,
                    y = (pixelY + 0.5f - tokenRadius + faceOffset * tokenRadius) / faceHeight;
        return smoothstep(radius, radius - 0.03f, std::hypot(x, y) / tokenRadius);
    });
    QPainter painter(&token);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn); // multiplies the opacities
    painter.drawImage(0, 0, singleColourImage(opacity, 0));
    painter.end();
    return token;
}

Pictures discPictures() {
    const WoodenToken tokens[] = {
        {.file = "white",
         .wood = boxwood,
         .inlayColour = 0xb07a36,
         .figureColour = 0x4a2408,
         .inlayMetal = 0,
         .exposure = 1.02f,
         .score = Tokens::WHITE_SCORE},
        {.file = "black",
         .wood = ebony,
         .inlayColour = 0xd9aa5e,
         .figureColour = 0xeec474,
         .inlayMetal = 0.5f,
         .exposure = 0.95f,
         .score = Tokens::BLACK_SCORE},
        {.file = "queen",
         .wood = {.lightColour = colour(0xe00c1c),
                  .darkColour = colour(0x8a040e),
                  .veinColour = colour(0xbc0a18),
                  .veinStrength = 0.5f,
                  .fibreStrength = 0.4f,
                  .poreStrength = 0.1f,
                  .gloss = 0.9f},
         .inlayColour = 0xffc84e,
         .figureColour = 0xffd870,
         .inlayMetal = 0.5f,
         .exposure = 1,
         .score = Tokens::QUEEN_SCORE,
         .isQueen = true},
    };
    Pictures all{
        {"discs/shadow.png", makeShadow}, {"strikers/gloss.png", makeGloss}, {"strikers/side.png", makeSide}};
    for (const WoodenToken& token : tokens) {
        all.push_back(
            {QString("discs/%1.png").arg(token.file), [token] { return makeToken(token, Face::Plain); }});
        all.push_back({QString("discs/worth-%1.png").arg(token.file),
                       [token] { return cropToRadius(makeToken(token, Face::WithScore), 0.85f); }});
    }
    for (const StrikerDesign& striker : strikers)
        all.push_back(
            {QString("strikers/%1.png").arg(striker.file), [&striker] { return makeStriker(striker); }});
    return all;
}

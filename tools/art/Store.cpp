// Draws the cards of the store. Each card has a lit niche for the item, with the text below the niche. The
// card's material shows how rare the item is.
#include "Art.h"
#include "Gem.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

constexpr float designPixel = 2; // a pixel of the app's design, in pixels of the image
constexpr float cardWidth = 332, cardHeight = 464, rimWidth = 5, cornerRadius = 30; // in design pixels

struct CardLook {
    uint32_t top, bottom; // colours of the card's face
    uint32_t niche, lamp; // colours of the niche's floor, and of the light on the floor
    uint32_t metal;
    uint32_t jewel = 0; // colour of a jewel on the upper edge; 0 for no jewel
    // Returns a factor for the card's brightness at a position. The middle of the niche is (0, 0), and `x` is
    // 1 at the card's right edge.
    float (*pattern)(float x, float y) = nullptr;
};

// Returns the brightness of woven cloth.
float linen(float x, float y) {
    const float horizontalThreads = layeredNoise(x * 6, y * 70, 2, 8);
    const float verticalThreads = layeredNoise(x * 70, y * 6, 2, 3);
    return 0.94f + 0.12f * verticalThreads * horizontalThreads;
}
// Returns the brightness of rings of waves, as engraved in metal under enamel.
float guilloche(float x, float y) {
    const float distance = std::hypot(x, y), angle = std::atan2(y, x);
    const float waves = std::sin(distance * 46 + 2.2f * std::sin(angle * 12));
    return 0.86f + 0.30f * smoothstep(-1, 1, waves);
}
// Returns the brightness of a pattern of rays.
float rays(float x, float y) {
    // The middle of each of the 20 rays is at a whole number.
    const float angle = std::atan2(y, x) / (2 * float(M_PI)) * 20;
    const float besideRay = std::abs(angle - std::round(angle)) * 2;
    return 0.72f + 0.62f * smoothstep(0.62f, 0.42f, besideRay);
}

QImage makeCard(const CardLook& look) {
    const int width = int(cardWidth * designPixel), height = int(cardHeight * designPixel);
    const float middleX = width / 2.0f;
    Relief relief(width, height, 2);
    const int samples = relief.samplesPerPixel();
    // Returns a value of `distanceToEdge` at a pixel of the image, in pixels.
    auto distanceAt = [=](const FloatImage& distances, float x, float y) {
        return distances.clampedAt(int(x * samples), int(y * samples)) / samples;
    };

    // Metal rim and the card's face
    auto cardOutline = [&](float inset) {
        return roundedRect((6 + inset) * designPixel, (14 + inset) * designPixel,
                           (cardWidth - 12 - 2 * inset) * designPixel,
                           (cardHeight - 26 - 2 * inset) * designPixel, (cornerRadius - inset) * designPixel);
    };
    relief.addLayer(cardOutline(0),
                    {.bevel = rimWidth * designPixel, .bevelHeight = rimWidth * designPixel * 0.9f},
                    {.colour = colour(look.metal), .gloss = 0.75f, .metal = 0.7f, .glow = 0.2f});
    const FloatImage face = relief.mask(cardOutline(rimWidth)), distancesToRim = distanceToEdge(face);
    relief.addLayer(face, {.thickness = -2}, [&](float x, float y) {
        const float middleOfNiche = 160 * designPixel;
        const float pattern = look.pattern((x - middleX) / middleX, (y - middleOfNiche) / middleX);
        const float rimDistance = distanceAt(distancesToRim, x, y);
        const float shadowOfRim = mix(0.5f, 1.0f, smoothstep(0, 7 * designPixel, rimDistance));
        const Vec3 enamel = mix(colour(look.top), colour(look.bottom), smoothstep(0.1f, 1, y / height));
        return Material{.colour = enamel * (shadowOfRim * pattern), .gloss = 0.55f};
    });

    // Niche with a thin metal frame. Its floor is lit by a lamp.
    const float nicheTop = 30 * designPixel, nicheHeight = 260 * designPixel;
    const Path niche = roundedRect(22 * designPixel, nicheTop, (cardWidth - 44) * designPixel, nicheHeight,
                                   22 * designPixel);
    relief.addLayer(stroked(niche, 3 * designPixel), {.thickness = 1, .bevel = 3, .bevelHeight = 3},
                    {.colour = colour(look.metal) * 0.8f, .gloss = 0.7f, .metal = 0.7f, .glow = 0.15f});
    const FloatImage floor = relief.mask(niche), distancesToFrame = distanceToEdge(floor);
    relief.addLayer(floor, {.thickness = -4}, [&](float x, float y) {
        // Horizontal position: about -1 to 1. Vertical position: 0 at the top, 1 at the bottom.
        const float u = (x - middleX) / (140 * designPixel), v = (y - nicheTop) / nicheHeight;
        const float lamp = std::exp(-(u * u * 1.5f + std::pow((v - 0.46f) * 1.9f, 2.0f)) * 1.5f);
        const float pattern = 0.85f + 0.15f * look.pattern(u, (v - 0.5f) * 1.6f);
        // The frame's shadow falls down.
        const float shadowDistance = distanceAt(distancesToFrame, x, y - 5 * designPixel);
        const float shadowOfFrame =
            mix(0.4f, 1.0f, smoothstep(-2 * designPixel, 16 * designPixel, shadowDistance));
        return Material{.colour = mix(colour(look.niche), colour(look.lamp), lamp) * shadowOfFrame * pattern,
                        .gloss = 0.3f};
    });

    if (look.jewel) {
        const float jewelY = 19 * designPixel, radius = 14 * designPixel;
        const Path setting = circle(middleX, jewelY, radius + 4 * designPixel);
        relief.addLayer(setting, {.bevel = 8, .bevelHeight = 8, .followsSurface = false},
                        {.colour = colour(look.metal), .gloss = 0.8f, .metal = 0.7f, .glow = 0.2f});
        relief.addLayer(relief.mask(circle(middleX, jewelY, radius)), {.dome = 6}, [&](float x, float y) {
            return Material{.colour =
                                gemColour((x - middleX) / radius, (y - jewelY) / radius, colour(look.jewel)),
                            .gloss = 0.9f,
                            .glow = 0.35f};
        });
    }

    const QImage card =
        relief.render({.shadow = 0.3f, .ambientOcclusion = 0.3f, .reflections = 0.7f, .dithering = false});
    return withShadow(card, relief.mask(cardOutline(0)).resized(width, height),
                      {.down = 5 * designPixel, .blur = 5 * designPixel, .opacity = 0.6f, .rgb = 0x02040c});
}

} // namespace

Pictures storePictures() {
    static constexpr uint32_t steel = 0x7f97c8, silver = 0xcfdcf2, gold = 0xffcf70;
    static constexpr CardLook standard{.top = 0x2b4280,
                                       .bottom = 0x1a2a58,
                                       .niche = 0x10193a,
                                       .lamp = 0x5a78bc,
                                       .metal = steel,
                                       .pattern = linen};
    static constexpr CardLook rare{.top = 0x0f8fa6,
                                   .bottom = 0x0a4668,
                                   .niche = 0x05283e,
                                   .lamp = 0x4fd0d8,
                                   .metal = silver,
                                   .jewel = 0x2fc4ff,
                                   .pattern = guilloche};
    static constexpr CardLook epic{.top = 0x8a34c4,
                                   .bottom = 0x431a78,
                                   .niche = 0x220a44,
                                   .lamp = 0xc878f0,
                                   .metal = gold,
                                   .jewel = 0xff4fa8,
                                   .pattern = rays};
    // For the item that the player uses now
    static constexpr CardLook worn{.top = 0x1f9a5e,
                                   .bottom = 0x0a5238,
                                   .niche = 0x05301f,
                                   .lamp = 0x7fe0a0,
                                   .metal = gold,
                                   .pattern = linen};
    return {{"store/standard.png", [] { return makeCard(standard); }},
            {"store/rare.png", [] { return makeCard(rare); }},
            {"store/epic.png", [] { return makeCard(epic); }},
            {"store/worn.png", [] { return makeCard(worn); }}};
}

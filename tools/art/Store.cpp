// Draws the cards of the store. Each card has a lit niche for the item, with the text below the niche. The
// card's material shows how rare the item is.
#include "Art.h"
#include "Gem.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

constexpr float fine = 2; // image pixels for each design pixel
constexpr float wide = 332, tall = 464, rim = 5, radius = 30;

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
    return 0.94f + 0.12f * layeredNoise(x * 70, y * 6, 2, 3) * layeredNoise(x * 6, y * 70, 2, 8);
}
// Returns the brightness of rings of waves, as engraved in metal under enamel.
float guilloche(float x, float y) {
    float d = std::hypot(x, y), a = std::atan2(y, x);
    return 0.86f + 0.30f * smoothstep(-1, 1, std::sin(d * 46 + 2.2f * std::sin(a * 12)));
}
// Returns the brightness of a pattern of rays.
float rays(float x, float y) {
    float a = std::atan2(y, x) / (2 * float(M_PI)) * 20, beam = std::abs(a - std::round(a)) * 2;
    return 0.72f + 0.62f * smoothstep(0.62f, 0.42f, beam);
}

QImage makeCard(const CardLook& look) {
    const int w = int(wide * fine), h = int(tall * fine);
    Relief relief(w, h, 2);
    auto plate = [&](float inset) {
        return roundedRect((6 + inset) * fine, (14 + inset) * fine, (wide - 12 - 2 * inset) * fine,
                           (tall - 26 - 2 * inset) * fine, (radius - inset) * fine);
    };
    relief.addLayer(plate(0), {.bevel = rim * fine, .bevelHeight = rim * fine * 0.9f},
                    {.colour = colour(look.metal), .gloss = 0.75f, .metal = 0.7f, .glow = 0.2f});

    const float middle = w / 2.0f, heart = 160 * fine;
    FloatImage face = relief.mask(plate(rim)), depth = distanceToEdge(face);
    const int s = relief.samplesPerPixel();
    relief.addLayer(face, {.thickness = -2}, [&](float x, float y) {
        float u = (x - middle) / middle, v = (y - heart) / middle;
        float shade = mix(0.5f, 1.0f, smoothstep(0, 7 * fine, depth.at(int(x * s), int(y * s)) / s));
        Vec3 c = mix(colour(look.top), colour(look.bottom), smoothstep(0.1f, 1, y / h));
        return Material{.colour = c * (shade * look.pattern(u, v)), .gloss = 0.55f};
    });

    // Draws the niche, with a lamp at its top.
    const Path hollow = roundedRect(22 * fine, 30 * fine, (wide - 44) * fine, 260 * fine, 22 * fine);
    relief.addLayer(relief.mask(stroked(hollow, 3 * fine)), {.thickness = 1, .bevel = 3, .bevelHeight = 3},
                    {.colour = colour(look.metal) * 0.8f, .gloss = 0.7f, .metal = 0.7f, .glow = 0.15f});
    FloatImage floor = relief.mask(hollow), deep = distanceToEdge(floor);
    relief.addLayer(floor, {.thickness = -4}, [&](float x, float y) {
        float u = (x - middle) / (140 * fine), v = (y - 30 * fine) / (260 * fine);
        float lamp = std::exp(-(u * u * 1.5f + std::pow((v - 0.46f) * 1.9f, 2.0f)) * 1.5f);
        float shade =
            smoothstep(-2 * fine, 16 * fine, deep.clampedAt(int(x * s), int((y - 5 * fine) * s)) / s);
        Vec3 c = mix(colour(look.niche), colour(look.lamp), lamp);
        return Material{.colour =
                            c * mix(0.4f, 1.0f, shade) * (0.85f + 0.15f * look.pattern(u, (v - 0.5f) * 1.6f)),
                        .gloss = 0.3f};
    });

    if (look.jewel) {
        const float x = middle, y = 19 * fine, r = 14 * fine;
        relief.addLayer(circle(x, y, r + 4 * fine), {.bevel = 8, .bevelHeight = 8, .followsSurface = false},
                        {.colour = colour(look.metal), .gloss = 0.8f, .metal = 0.7f, .glow = 0.2f});
        relief.addLayer(relief.mask(circle(x, y, r)), {.dome = 6}, [&](float px, float py) {
            return Material{.colour = gemColour((px - x) / r, (py - y) / r, colour(look.jewel)),
                            .gloss = 0.9f,
                            .glow = 0.35f};
        });
    }

    QImage picture =
        relief.render({.shadow = 0.3f, .ambientOcclusion = 0.3f, .reflections = 0.7f, .dithering = false});
    return withShadow(picture, relief.mask(plate(0)).resized(w, h),
                      {.down = 5 * fine, .blur = 5 * fine, .opacity = 0.6f, .rgb = 0x02040c});
}

} // namespace

Pictures storePictures() {
    constexpr uint32_t steel = 0x7f97c8, silver = 0xcfdcf2, gold = 0xffcf70;
    return {
        {"store/standard.png",
         [=] {
             return makeCard({0x2b4280, 0x1a2a58, 0x10193a, 0x5a78bc, steel, 0, linen});
         }},
        {"store/rare.png",
         [=] {
             return makeCard({0x0f8fa6, 0x0a4668, 0x05283e, 0x4fd0d8, silver, 0x2fc4ff, guilloche});
         }},
        {"store/epic.png",
         [=] {
             return makeCard({0x8a34c4, 0x431a78, 0x220a44, 0xc878f0, gold, 0xff4fa8, rays});
         }},
        {"store/worn.png",
         [=] {
             return makeCard({0x1f9a5e, 0x0a5238, 0x05301f, 0x7fe0a0, gold, 0, linen});
         }},
    };
}

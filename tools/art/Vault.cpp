// Draws the background of the chests: a niche in a wooden wall, with a lamp at its top and a step for the
// chest.
#include "Art.h"
#include "Shapes.h"
#include "Wood.h"

namespace {

constexpr float designPixel = 2;                       // a pixel of the app's design, in pixels of the image
constexpr float designWidth = 348, designHeight = 640; // of the whole image, in design pixels

// Edges of the niche and of the step in it, in pixels of the image
constexpr float nicheTop = 30 * designPixel, nicheBottom = 440 * designPixel;
constexpr float stepTop = 372 * designPixel;

/// Returns the outline of the niche, whose top is rounded. `inset` is the distance from the edge of the
/// niche, in design pixels.
Path nicheOutline(float inset) {
    const float left = (26 + inset) * designPixel, right = (designWidth - 26 - inset) * designPixel;
    const float top = nicheTop + inset * designPixel, bottom = nicheBottom - inset * designPixel;
    const float radius = (right - left) / 2;
    Path path(QPointF(left, bottom));
    path.lineTo(left, top + radius);
    path.arcTo(left, top, 2 * radius, 2 * radius, 180, -180);
    path.lineTo(right, bottom);
    path.closeSubpath();
    return path;
}

/// Returns the brightness of a wall of stone blocks. `x` and `y` are pixels of the image.
float stoneWall(float x, float y) {
    const float blockWidth = 96, blockHeight = 46; // in design pixels
    const float row = y / (blockHeight * designPixel);
    const float shift = int(row) % 2 ? 0.5f : 0; // every second row is shifted by half a block
    const float column = x / (blockWidth * designPixel) + shift;
    const float jointDistance = std::min(std::abs(row - std::round(row)) * blockHeight,
                                         std::abs(column - std::round(column)) * blockWidth);
    return mix(0.72f, 1.0f, smoothstep(0, 2.6f, jointDistance));
}

struct Lamp {
    float brightness;
};
/// Draws the niche, with a lamp at its top.
QImage makeNiche(const Lamp& lamp) {
    const int width = int(designWidth * designPixel), height = int(designHeight * designPixel);
    const float middle = width / 2.0f;
    Relief relief(width, height, 2);

    // Wooden wall in a brass frame
    auto wallOutline = [&](float inset) {
        const float margin = 6 * designPixel + inset;
        return roundedRect(margin, margin, width - 2 * margin, height - 2 * margin - 8 * designPixel,
                           34 * designPixel - inset);
    };
    const float frameWidth = 5 * designPixel;
    const Material brass{.colour = colour(0xe8b25a), .gloss = 0.75f, .metal = 0.7f, .glow = 0.2f};
    relief.addLayer(wallOutline(0), {.bevel = frameWidth, .bevelHeight = frameWidth}, brass);
    relief.addLayer(relief.mask(wallOutline(frameWidth)), {.thickness = -2}, [&](float x, float y) {
        // x and y are exchanged, because the grain is vertical.
        const Vec3 wood = woodColour(rosewood, y / width * 1.6f, x / width * 1.6f, 4);
        return Material{.colour = wood * mix(1.5f, 0.8f, y / height), .gloss = 0.6f};
    });

    // Niche with walls of stone
    const Profile brassEdge{.thickness = 2, .bevel = 4 * designPixel, .bevelHeight = 4 * designPixel};
    relief.addLayer(nicheOutline(-7), brassEdge, brass);
    const FloatImage niche = relief.mask(nicheOutline(0)), edgeDistances = distanceToEdge(niche);
    auto distanceToNicheEdge = [&, samples = relief.samplesPerPixel()](float x, float y) { // in pixels
        return edgeDistances.clampedAt(int(x * samples), int(y * samples)) / samples;
    };
    relief.addLayer(niche, {.thickness = -8}, [&](float x, float y) {
        // Horizontal position: about -1 to 1. Vertical position: 1 at the bottom of the niche.
        const float u = (x - middle) / (150 * designPixel), v = y / nicheBottom;
        // The light is a cone from the top of the niche. The edges stay dark, most of all the upper edge.
        const float cone =
            std::exp(-std::pow(u / mix(0.45f, 1.0f, v), 2.0f) * 1.5f) * mix(1.0f, 0.7f, v) * lamp.brightness;
        const float edgeLight = smoothstep(0, 34 * designPixel, distanceToNicheEdge(x, y - 8 * designPixel));

        if (y > stepTop) {
            const float light = std::exp(-u * u * 1.3f) * lamp.brightness;
            const float depth = (y - stepTop) / (nicheBottom - stepTop); // 0 at the back, 1 at the front
            const float grain = 0.9f + 0.2f * layeredNoise(x * 0.01f, y * 0.06f, 3, 8);
            const Vec3 step = mix(colour(0x4a3020), colour(0xf0cf98), light) *
                              mix(0.45f, 1.0f, smoothstep(0, 0.6f, depth)) * grain;
            return Material{
                .colour = step * mix(0.25f, 1.0f, mix(edgeLight, 1, 0.7f)), .gloss = 0.35f, .glow = 0.2f};
        }
        const Vec3 stone = mix(colour(0x2c1a12) * mix(0.6f, 1.0f, lamp.brightness), colour(0xd79a4c), cone);
        const float grain = 0.86f + 0.28f * layeredNoise(x * 0.02f, y * 0.03f, 4, 5);
        return Material{.colour = stone * stoneWall(x - middle, y) * grain * mix(0.25f, 1.0f, edgeLight),
                        .gloss = 0.35f,
                        .glow = 0.2f};
    });

    const Path edgeOfStep = roundedRect(30 * designPixel, 430 * designPixel, (designWidth - 60) * designPixel,
                                        22 * designPixel, 7 * designPixel);
    relief.addLayer(
        edgeOfStep,
        {.thickness = 3, .bevel = 4 * designPixel, .bevelHeight = 4 * designPixel, .followsSurface = false},
        brass);

    const QImage wall =
        relief.render({.shadow = 0.4f, .ambientOcclusion = 0.4f, .reflections = 0.7f, .dithering = false});
    return withShadow(wall, relief.mask(wallOutline(0)).resized(width, height),
                      {.down = 6 * designPixel, .blur = 5 * designPixel, .opacity = 0.6f, .rgb = 0x02040c});
}

} // namespace

Pictures chestNichePictures() {
    return {{"chests/niche.png", [] { return makeNiche({.brightness = 1}); }},
            {"chests/niche-dark.png", [] { return makeNiche({.brightness = 0.16f}); }}};
}

// Draws the background of the chests: a niche in a wooden wall, with a lamp at its top and a step for the
// chest.
#include "Art.h"
#include "Shapes.h"
#include "Wood.h"

namespace {

constexpr float fine = 2; // image pixels for each design pixel
constexpr float wide = 348, tall = 640;

/// Returns an opening with a rounded top. `inset` is the distance from the edge of the niche.
Path vault(float inset) {
    const float left = (26 + inset) * fine, right = (wide - 26 - inset) * fine, r = (right - left) / 2;
    const float top = (30 + inset) * fine, foot = (440 - inset) * fine;
    Path path(QPointF(left, foot));
    path.lineTo(left, top + r);
    path.arcTo(left, top, 2 * r, 2 * r, 180, -180);
    path.lineTo(right, foot);
    path.closeSubpath();
    return path;
}

/// Draws the niche. `lamp` is the brightness of its lamp.
QImage makeNiche(float lamp) {
    const int w = int(wide * fine), h = int(tall * fine);
    const float middle = w / 2.0f, edge = 6 * fine;
    Relief relief(w, h, 2);
    auto plate = [&](float inset) {
        return roundedRect(edge + inset, edge + inset, w - 2 * (edge + inset),
                           h - 2 * (edge + inset) - 8 * fine, 34 * fine - inset);
    };
    const Material brass{.colour = colour(0xe8b25a), .gloss = 0.75f, .metal = 0.7f, .glow = 0.2f};
    relief.addLayer(plate(0), {.bevel = 5 * fine, .bevelHeight = 5 * fine}, brass);
    relief.addLayer(relief.mask(plate(5 * fine)), {.thickness = -2}, [&](float x, float y) {
        Vec3 c = woodColour(rosewood, y / w * 1.6f, x / w * 1.6f, 4);
        return Material{.colour = c * mix(1.5f, 0.8f, y / h), .gloss = 0.6f};
    });

    relief.addLayer(vault(-7), {.thickness = 2, .bevel = 4 * fine, .bevelHeight = 4 * fine}, brass);
    const FloatImage hollow = relief.mask(vault(0)), deep = distanceToEdge(hollow);
    const int s = relief.samplesPerPixel();
    const float floor = 372 * fine;
    relief.addLayer(hollow, {.thickness = -8}, [&](float x, float y) {
        float u = (x - middle) / (150 * fine), v = y / (440 * fine);
        // Adds a cone of light from the top of the niche. The walls of the niche stay dark.
        float cone = std::exp(-std::pow(u / mix(0.45f, 1.0f, v), 2.0f) * 1.5f) * mix(1.0f, 0.7f, v) * lamp;
        float wall = smoothstep(0, 34 * fine, deep.clampedAt(int(x * s), int((y - 8 * fine) * s)) / s);
        Vec3 c = mix(colour(0x2c1a12) * mix(0.6f, 1.0f, lamp), colour(0xd79a4c), cone);
        // Draws rows of stone blocks with staggered joints.
        float course = y / (46 * fine), shift = int(course) % 2 ? 0.5f : 0;
        float joint = std::min(
            std::abs(course - std::round(course)) * 46,
            std::abs((x - middle) / (96 * fine) + shift - std::round((x - middle) / (96 * fine) + shift)) *
                96);
        c = c * mix(0.72f, 1.0f, smoothstep(0, 2.6f, joint)) *
            (0.86f + 0.28f * layeredNoise(x * 0.02f, y * 0.03f, 4, 5));
        if (y > floor) { // the step that the chest stands on
            float lit = std::exp(-u * u * 1.3f) * lamp, depth = (y - floor) / (440 * fine - floor);
            c = mix(colour(0x4a3020), colour(0xf0cf98), lit) * mix(0.45f, 1.0f, smoothstep(0, 0.6f, depth)) *
                (0.9f + 0.2f * layeredNoise(x * 0.01f, y * 0.06f, 3, 8));
            wall = mix(wall, 1, 0.7f);
        }
        return Material{.colour = c * mix(0.25f, 1.0f, wall), .gloss = 0.35f, .glow = 0.2f};
    });
    const Path step = roundedRect(30 * fine, 430 * fine, (wide - 60) * fine, 22 * fine, 7 * fine);
    relief.addLayer(
        step, {.thickness = 3, .bevel = 4 * fine, .bevelHeight = 4 * fine, .followsSurface = false}, brass);

    QImage picture =
        relief.render({.shadow = 0.4f, .ambientOcclusion = 0.4f, .reflections = 0.7f, .dithering = false});
    return withShadow(picture, relief.mask(plate(0)).resized(w, h),
                      {.down = 6 * fine, .blur = 5 * fine, .opacity = 0.6f, .rgb = 0x02040c});
}

} // namespace

Pictures chestNichePictures() {
    return {{"chests/niche.png", [] { return makeNiche(1); }},
            {"chests/niche-dark.png", [] { return makeNiche(0.16f); }}};
}

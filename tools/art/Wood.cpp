#include "Wood.h"

Vec3 woodColour(const Wood& wood, float x, float y, int seed) {
    // Annual rings of wood that is cut lengthwise: a slow wave with irregular bends. `ring` is 1 inside a
    // ring, and 0 between two rings.
    float bend = layeredNoise(x * 0.35f, y * 1.1f, 3, seed) * 2.2f +
                 layeredNoise(x * 1.6f, y * 5, 2, seed + 3) * 0.25f;
    float inRing = std::fmod((y * 1.5f + bend) * 3.1f + 40, 1.0f); // 0 at its begin, 1 at its end
    float ring = smoothstep(0, 0.62f, inRing) * (1 - smoothstep(0.70f, 1.0f, inRing));

    // Noise that is stretched along the grain: from wide streaks to thin fibres and short pores.
    float streaks = layeredNoise(x * 0.5f, y * 2.2f, 3, seed + 11);
    float fibres = layeredNoise(x * 3.5f, y * 95, 3, seed + 23);
    float thinFibres = noise(x * 9, y * 260, seed + 31);
    float pores =
        smoothstep(0.80f, 0.95f, noise(x * 11, y * 170, seed + 41)) * noise(x * 2, y * 8, seed + 43);

    float vein = wood.veinStrength * (0.65f * ring + 0.9f * (streaks - 0.35f));
    float fibre = wood.fibreStrength * (0.55f * (fibres - 0.35f) + 0.34f * (thinFibres - 0.4f));
    Vec3 c = mix(wood.lightColour, wood.veinColour, clamp01(vein));
    c = mix(c, wood.darkColour, clamp01(fibre));
    return mix(c, wood.darkColour, wood.poreStrength * pores * 0.7f);
}

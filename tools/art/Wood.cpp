#include "Wood.h"

Vec3 woodColour(const Wood& wood, float x, float y, int seed) {
    // Annual rings of wood that is cut lengthwise: a slow wave with irregular bends.
    float bend = layeredNoise(x * 0.35f, y * 1.1f, 3, seed) * 2.2f +
                 layeredNoise(x * 1.6f, y * 5, 2, seed + 3) * 0.25f;
    float ring = std::fmod((y * 1.5f + bend) * 3.1f + 40, 1.0f);
    ring = smoothstep(0, 0.62f, ring) * (1 - smoothstep(0.70f, 1.0f, ring));
    float cloud = layeredNoise(x * 0.5f, y * 2.2f, 3, seed + 11);
    float fibre = layeredNoise(x * 3.5f, y * 95, 3, seed + 23);
    float hair = noise(x * 9, y * 260, seed + 31);
    float pore = smoothstep(0.80f, 0.95f, noise(x * 11, y * 170, seed + 41)) * noise(x * 2, y * 8, seed + 43);

    Vec3 c = mix(wood.lightColour, wood.veinColour,
                 clamp01(wood.veinStrength * (0.65f * ring + 0.9f * (cloud - 0.35f))));
    c = mix(c, wood.darkColour,
            clamp01(wood.fibreStrength * (0.55f * (fibre - 0.35f) + 0.34f * (hair - 0.4f))));
    return mix(c, wood.darkColour, wood.poreStrength * pore * 0.7f);
}

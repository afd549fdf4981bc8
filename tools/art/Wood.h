// Woods and other materials for the images.
#pragma once

#include "Relief.h"

struct Wood {
    Vec3 light, dark; // colours between the pores, and in the pores
    Vec3 vein;        // colour of wide, slow streaks
    float veins = 0.3f;
    float fibres = 0.5f;
    float pores = 0.5f;
    float gloss = 0.7f;
};

inline const Wood birch{.light = colour(0xf0cd95),
                        .dark = colour(0xb98143),
                        .vein = colour(0xe0ac68),
                        .veins = 0.55f,
                        .fibres = 0.55f,
                        .pores = 0.42f,
                        .gloss = 0.75f};
inline const Wood rosewood{.light = colour(0x64290f),
                           .dark = colour(0x120503),
                           .vein = colour(0x1f0905),
                           .veins = 0.95f,
                           .fibres = 0.75f,
                           .pores = 0.6f,
                           .gloss = 0.9f};
inline const Wood walnut{.light = colour(0x7a5233),
                         .dark = colour(0x2c190d),
                         .vein = colour(0x4b2f1b),
                         .veins = 0.8f,
                         .fibres = 0.55f,
                         .pores = 0.6f,
                         .gloss = 0.6f};
inline const Wood boxwood{.light = colour(0xfbecca),
                          .dark = colour(0xd9b47a),
                          .vein = colour(0xf0d7a6),
                          .veins = 0.5f,
                          .fibres = 0.4f,
                          .pores = 0.1f,
                          .gloss = 0.8f};
inline const Wood ebony{.light = colour(0x2b2522),
                        .dark = colour(0x0b0908),
                        .vein = colour(0x1a1412),
                        .veins = 0.5f,
                        .fibres = 0.4f,
                        .pores = 0.2f,
                        .gloss = 0.85f};

// Returns the colour of wood at a position. The grain runs along `x`.
Vec3 grain(const Wood& wood, float x, float y, int seed = 0);

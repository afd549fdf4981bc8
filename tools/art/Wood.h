// Woods and other materials for the images.
#pragma once

#include "Relief.h"

// Describes a wood as three colours and the strengths that blend them, so one noise pattern can
// serve several woods. `woodColour` starts from `lightColour`, mixes in `veinColour`, then mixes
// in `darkColour` twice, for fibres and for pores, so later layers cover earlier ones.
struct Wood {
    Vec3 lightColour, darkColour; // colours between the pores, and in the pores
    Vec3 veinColour;              // colour of wide, slow streaks
    // Scales rings and streaks together before clamping to 0..1. With `ring` at 1 and `streaks` at
    // 0.35, the default gives 0.3 * 0.65 = 0.195 of `veinColour`.
    float veinStrength = 0.3f;
    // Scales the fibre noise, which shifts the colour towards `darkColour`, not `veinColour`;
    // negative results are clamped to 0.
    float fibreStrength = 0.5f;
    // Multiplied by 0.7 and, unlike the other strengths, not clamped before the mix.
    float poreStrength = 0.5f;
    // `woodColour` does not read this.
    float gloss = 0.7f;
};

// The initializers must keep the order of the fields in `Wood`, or this does not compile.
inline const Wood birch{.lightColour = colour(0xf0cd95),
                        .darkColour = colour(0xb98143),
                        .veinColour = colour(0xe0ac68),
                        .veinStrength = 0.55f,
                        .fibreStrength = 0.55f,
                        .poreStrength = 0.42f,
                        .gloss = 0.75f};
inline const Wood rosewood{.lightColour = colour(0x64290f),
                           .darkColour = colour(0x120503),
                           .veinColour = colour(0x1f0905),
                           .veinStrength = 0.95f,
                           .fibreStrength = 0.75f,
                           .poreStrength = 0.6f,
                           .gloss = 0.9f};
inline const Wood walnut{.lightColour = colour(0x7a5233),
                         .darkColour = colour(0x2c190d),
                         .veinColour = colour(0x4b2f1b),
                         .veinStrength = 0.8f,
                         .fibreStrength = 0.55f,
                         .poreStrength = 0.6f,
                         .gloss = 0.6f};
inline const Wood boxwood{.lightColour = colour(0xfbecca),
                          .darkColour = colour(0xd9b47a),
                          .veinColour = colour(0xf0d7a6),
                          .veinStrength = 0.5f,
                          .fibreStrength = 0.4f,
                          .poreStrength = 0.1f,
                          .gloss = 0.8f};
inline const Wood ebony{.lightColour = colour(0x2b2522),
                        .darkColour = colour(0x0b0908),
                        .veinColour = colour(0x1a1412),
                        .veinStrength = 0.5f,
                        .fibreStrength = 0.4f,
                        .poreStrength = 0.2f,
                        .gloss = 0.85f};

// Returns the colour of wood at a position. The grain runs along `x`.
Vec3 woodColour(const Wood& wood, float x, float y, int seed = 0);

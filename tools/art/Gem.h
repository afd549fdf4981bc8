// Draws cut gemstones.
#pragma once

#include "Maths.h"

// Returns the colour of a round cut gemstone at a point of its face, whose radius is 1. Eight facets surround
// the flat middle, and each facet reflects a different part of the room.
inline Vec3 gemColour(float x, float y, Vec3 stone) {
    float d = std::hypot(x, y), a = std::atan2(y, x) / (2 * float(M_PI)) + 1;
    float table = 0.48f / std::cos((a * 8 - std::floor(a * 8) - 0.5f) * float(M_PI) / 4);
    int facet = int(a * 16) % 16;
    float light = d < table ? (y < -0.1f ? 1.15f : 0.80f) : 0.30f + 0.95f * randomAt(facet, 3, 5);
    float glint = d < table ? 0.05f : facet % 4 == 1 ? 0.40f : 0;
    return mix(stone * light, {1, 1, 1}, glint);
}

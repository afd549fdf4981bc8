// Draws cut gemstones.
#pragma once

#include "Maths.h"

// Returns the colour of a round cut gemstone at a point of its face, whose radius is 1. Eight facets surround
// the flat middle, and each facet reflects a different part of the room.
inline Vec3 gemColour(float x, float y, Vec3 stoneColour) {
    const float turns = std::atan2(y, x) / (2 * float(M_PI)) + 1; // angle of the point, in whole turns
    const float inEighth = turns * 8 - std::floor(turns * 8) - 0.5f;
    // The flat middle is an octagon.
    const bool isMiddle = std::hypot(x, y) < 0.48f / std::cos(inEighth * float(M_PI) / 4);
    if (isMiddle) return mix(stoneColour * (y < -0.1f ? 1.15f : 0.80f), {1, 1, 1}, 0.05f);
    const int facet = int(turns * 16) % 16;
    const float brightness = 0.30f + 0.95f * randomAt(facet, 3, 5);
    const bool isGlinting = facet % 4 == 1;
    return mix(stoneColour * brightness, {1, 1, 1}, isGlinting ? 0.40f : 0);
}

// Draws the cities in which matches are played. Each image shows a landmark at a different time of day. The
// lowest third of an image has little detail, because the app shows the prize of a match there.
#pragma once

#include "BoardParts.h"
#include "Scenery.h"

namespace city {

inline constexpr int imageWidth = 720, imageHeight = 960;

/// A colour at a height `y`, for vertical gradients. `gradientColour` expects the stops in order, from the
/// top down.
struct GradientStop {
    float y;
    uint32_t rgb;
};
inline Vec3 gradientColour(std::initializer_list<GradientStop> stops, float y) {
    const GradientStop* above = stops.begin();
    for (const GradientStop& stop : stops) {
        if (y < stop.y) return mix(colour(above->rgb), colour(stop.rgb), smoothstep(above->y, stop.y, y));
        above = &stop;
    }
    return colour(above->rgb);
}

/// Returns the density of streaky clouds, 0 to 1. `cover` is the cloudy part of the sky, 0 to 1.
inline float cloudDensity(float x, float y, float size, float cover, int seed) {
    float bend = layeredNoise(x / size * 0.5f, y / size, 3, seed + 9) * 1.5f;
    float density = layeredNoise(x / size * 0.42f + bend, y / size * 1.5f + bend * 0.3f, 5, seed);
    return smoothstep(1 - cover, 1 - cover * 0.35f, density);
}

/// Describes the images of a city: its landmark, and the scenery behind and in front of the landmark.
struct CityDesign {
    Scenery::Light light;
    void (*drawBackground)(Scenery&);
    void (*drawLandmark)(Scenery&);
    void (*drawForeground)(Scenery&);
    float landmarkX, landmarkTop, landmarkBottom; ///< section of the landmark that is burnt into the board
    TableCloth cloth;
};
extern const CityDesign india, singapore, france, london, usa;

} // namespace city

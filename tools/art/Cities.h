// Draws the cities in which matches are played. Each image shows a landmark at a different time of day. The
// lowest third of an image has little detail, because the app shows the prize of a match there.
#pragma once

#include "Scenery.h"

namespace city {

using Path = QPainterPath;
inline constexpr int imageWidth = 720, imageHeight = 960;

inline Path put(const Path& path, float x, float y, float across = 1, float down = 0) {
    return QTransform().translate(x, y).scale(across, down ? down : across).map(path);
}

inline Path rect(float x, float y, float w, float h) {
    Path path;
    path.addRect(x, y, w, h);
    return path;
}

/// A colour at a height `y`, for vertical gradients. `gradientColour` expects the stops in order, from the
/// top down.
struct GradientStop {
    float y;
    uint32_t rgb;
};
inline Vec3 gradientColour(std::initializer_list<GradientStop> stops, float y) {
    const GradientStop* last = stops.begin();
    for (const GradientStop& next : stops) {
        if (y < next.y) return mix(colour(last->rgb), colour(next.rgb), smoothstep(last->y, next.y, y));
        last = &next;
    }
    return colour(last->rgb);
}

/// Returns the density of streaky clouds, 0 to 1.
inline float cloudDensity(float x, float y, float size, float cover, int seed) {
    float warp = layeredNoise(x / size * 0.5f, y / size, 3, seed + 9) * 1.5f;
    return smoothstep(1 - cover, 1 - cover * 0.35f,
                      layeredNoise(x / size * 0.42f + warp, y / size * 1.5f + warp * 0.3f, 5, seed));
}

/// Describes the images of a city: its landmark, and the scenery behind and in front of the landmark.
struct CityDesign {
    Scenery::Light light;
    void (*drawBackground)(Scenery&);
    void (*drawLandmark)(Scenery&);
    void (*drawForeground)(Scenery&);
    float landmarkX, landmarkTop, landmarkBottom; ///< section of the landmark that is burnt into the board
    struct {
        uint32_t shade, ground, pattern;
    } cloth; ///< colours of the table cloth in this city
};
extern const CityDesign india, singapore, france, london, usa;

} // namespace city

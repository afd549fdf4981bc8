// The cities that matches are played in: each as its landmark at an hour of its own. The lowest third of a
// picture is quiet, for the figures that stand there.
#pragma once

#include "Scenery.h"

namespace city {

using Path = QPainterPath;
inline constexpr int wide = 720, tall = 960;

inline Path put(const Path& path, float x, float y, float across = 1, float down = 0) {
    return QTransform().translate(x, y).scale(across, down ? down : across).map(path);
}

inline Path rect(float x, float y, float w, float h) {
    Path path;
    path.addRect(x, y, w, h);
    return path;
}

/// From the top down, between colours at heights.
struct Stop {
    float y;
    uint32_t rgb;
};
inline Vec3 blend(std::initializer_list<Stop> stops, float y) {
    const Stop* last = stops.begin();
    for (const Stop& next : stops) {
        if (y < next.y) return mix(colour(last->rgb), colour(next.rgb), smoothstep(last->y, next.y, y));
        last = &next;
    }
    return colour(last->rgb);
}

/// Streaks of cloud, 0 to 1.
inline float clouds(float x, float y, float size, float cover, int seed) {
    float warp = layeredNoise(x / size * 0.5f, y / size, 3, seed + 9) * 1.5f;
    return smoothstep(1 - cover, 1 - cover * 0.35f,
                      layeredNoise(x / size * 0.42f + warp, y / size * 1.5f + warp * 0.3f, 5, seed));
}

/// What a city's pictures show: its landmark, and what lies behind and before it.
struct Sight {
    Scenery::Light light;
    void (*behind)(Scenery&);
    void (*landmark)(Scenery&);
    void (*before)(Scenery&);
    float x, top, foot; ///< the part of it that a board shows
    struct {
        uint32_t shade, ground, pattern;
    } cloth; ///< of the table there
};
extern const Sight india, singapore, france, london, usa;

} // namespace city

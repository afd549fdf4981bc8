// Renders small images by ray tracing. Rays go from a lens to things on a table under a lamp. x points right,
// y away from the viewer, and z up.
#pragma once

#include "Relief.h"

inline Vec3 cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

/// Random numbers for one sample of a pixel. The numbers of all samples of a pixel are spread evenly. So 100
/// samples look as smooth as thousands of independent random samples.
struct Dice {
    uint32_t pixel, sample;
    uint32_t choice = 0;

    float next();
};

struct Lens {
    Vec3 eye, target;
    float view; ///< width of the visible area at a distance of 1 from the lens
    float wide; ///< radius of the lens; a larger lens has a shallower focus
    int samples = 100;
};

class Photograph {
public:
    virtual ~Photograph() = default;
    QImage taken(int width, int height, const Lens& lens) const;

protected:
    struct Hit {
        float t = 1e9f; ///< distance to the hit; the default means that the ray hits nothing
        Vec3 at, normal;
        Material matter;
    };
    virtual Hit meet(Vec3 from, Vec3 way, float far = 1e9f) const = 0;
    /// Returns how much of the lamp's light reaches this point, 0 to 1.
    virtual float hood(Vec3 at) const = 0;
    /// Returns the darkness of the shadow on the transparent background, or a negative value if the ray hits
    /// an object. Only called if `isCutOut` returns true.
    virtual float shadowOnly(const Hit&) const { return -1; }
    virtual bool isCutOut() const { return false; }
    virtual Vec3 seen(Vec3 from, Vec3 way, Dice& dice) const;

    Vec3 lit(const Hit& hit, Dice& dice) const;
    static Vec3 around(Vec3 n, float wide, Dice& dice);
};

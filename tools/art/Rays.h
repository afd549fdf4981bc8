// Renders small images by ray tracing. Rays go from a lens to things on a table under a lamp. x points right,
// y away from the viewer, and z up.
#pragma once

#include "Relief.h"

inline Vec3 cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

/// Random numbers for one sample of a pixel. The numbers of all samples of a pixel are spread evenly. So 100
/// samples look as smooth as thousands of independent random samples.
struct RandomSequence {
    uint32_t pixel, sample;
    uint32_t index = 0;

    float next();
};

struct Camera {
    Vec3 eye, target;
    float viewWidth;  ///< width of the visible area at a distance of 1 from the lens
    float lensRadius; ///< radius of the lens; a larger lens has a shallower focus
    int samplesPerPixel = 100;
};

class RayTracer {
public:
    virtual ~RayTracer() = default;
    QImage render(int width, int height, const Camera& lens) const;

protected:
    struct Hit {
        float distance = 1e9f; ///< distance to the hit; the default means that the ray hits nothing
        Vec3 position, normal;
        Material material;
    };
    virtual Hit intersect(Vec3 from, Vec3 way, float far = 1e9f) const = 0;
    /// Returns how much of the lamp's light reaches this point, 0 to 1.
    virtual float lampBrightness(Vec3 at) const = 0;
    /// Returns the darkness of the shadow on the transparent background, or a negative value if the ray hits
    /// an object. Only called if `hasTransparentBackground` returns true.
    virtual float backgroundShadow(const Hit&) const { return -1; }
    virtual bool hasTransparentBackground() const { return false; }
    virtual Vec3 traceRay(Vec3 from, Vec3 way, RandomSequence& dice) const;

    Vec3 diffuseLight(const Hit& hit, RandomSequence& dice) const;
    static Vec3 randomDirectionNear(Vec3 n, float wide, RandomSequence& dice);
};

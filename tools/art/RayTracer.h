// Renders small images by ray tracing. Rays go from a camera to objects on a table under a lamp. x points
// right, y away from the viewer, and z up.
#pragma once

#include "Relief.h"

/// Random numbers for one sample of a pixel. The numbers of all samples of a pixel are spread evenly. So 100
/// samples look as smooth as thousands of independent random samples.
struct RandomSequence {
    uint32_t pixel, sample;
    uint32_t index = 0; ///< index of the next number

    float next();
};

struct Camera {
    Vec3 eye, target;
    float viewWidth;  ///< width of the visible area at a distance of 1 from the camera
    float lensRadius; ///< a larger lens has a shallower focus
    int samplesPerPixel = 100;
};

class RayTracer {
public:
    virtual ~RayTracer() = default;
    QImage render(int width, int height, const Camera& camera) const;

protected:
    static constexpr float Infinity = 1e9f;

    struct Hit {
        float distance = Infinity; ///< `Infinity` if the ray hits nothing
        Vec3 position = {}, normal = {};
        Material material = {};
    };
    /// Returns the first hit of a ray that is nearer than `maxDistance`.
    virtual Hit intersect(Vec3 origin, Vec3 direction, float maxDistance = Infinity) const = 0;
    /// Returns how much of the lamp's light reaches this point, 0 to 1.
    virtual float lampBrightness(Vec3 position) const = 0;
    /// Returns the darkness of the shadow on the transparent background, or a negative value if the ray hits
    /// an object. Only called if `hasTransparentBackground` returns true.
    virtual float backgroundShadow(const Hit&) const { return -1; }
    virtual bool hasTransparentBackground() const { return false; }
    /// Returns the light that arrives at `origin` from a direction.
    virtual Vec3 traceRay(Vec3 origin, Vec3 direction, RandomSequence& random) const;

    /// Returns the light that a surface reflects evenly to all sides.
    Vec3 diffuseLight(const Hit& hit, RandomSequence& random) const;
    /// Returns a random direction near `direction`. A higher `spread` allows a larger angle between them.
    static Vec3 randomDirectionNear(Vec3 direction, float spread, RandomSequence& random);
};

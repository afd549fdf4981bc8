// Small photographs: rays are followed from a lens to things on a table under a lamp. x points right, y away
// and z up.
#pragma once

#include "Relief.h"

inline Vec3 cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

/// Numbers for one sample of one pixel. A pixel's samples are spread evenly over all that is chosen for them,
/// so that a hundred are as smooth as thousands thrown by chance.
struct Dice {
    uint32_t pixel, sample;
    uint32_t choice = 0;

    float next();
};

struct Lens {
    Vec3 eye, target;
    float view; ///< width of the picture, at a distance of one
    float wide; ///< the wider, the shallower its focus
    int samples = 100;
};

class Photograph {
public:
    virtual ~Photograph() = default;
    QImage taken(int width, int height, const Lens& lens) const;

protected:
    struct Hit {
        float t = 1e9f; ///< as far as a ray goes that meets nothing
        Vec3 at, normal;
        Material matter;
    };
    virtual Hit meet(Vec3 from, Vec3 way, float far = 1e9f) const = 0;
    /// How much of the lamp's light reaches so far.
    virtual float hood(Vec3 at) const = 0;
    /// Of a picture that is cut out, how dark the shadow is on what isn't part of it; below 0 where all is.
    virtual float shadowOnly(const Hit&) const { return -1; }
    virtual bool isCutOut() const { return false; }
    virtual Vec3 seen(Vec3 from, Vec3 way, Dice& dice) const;

    Vec3 lit(const Hit& hit, Dice& dice) const;
    static Vec3 around(Vec3 n, float wide, Dice& dice);
};

// Renders images of treasure by ray marching. All shapes are distance functions. A coin has the radius 1.
#pragma once

#include "Rays.h"

inline float length(float x, float y) { return std::sqrt(x * x + y * y); }
/// Returns the distance from `p` to a box with rounded edges. The middle of the box is at the origin, and
/// `half` is half the size of the box.
float distanceToBox(Vec3 p, Vec3 half, float round);

inline const Material gold{.colour = colour(0xffb432), .gloss = 0.8f, .metal = 0.5f},
    brass{.colour = colour(0xe2a545), .gloss = 0.78f, .metal = 0.75f};

/// A shape in its own coordinates, with the origin in its middle.
struct Solid {
    virtual ~Solid() = default;
    /// Returns a distance that is never longer than the real distance to the surface. Otherwise, rays could
    /// pass through the shape.
    virtual float signedDistance(Vec3 p) const = 0;
    virtual Material material(Vec3 p, Vec3 normal) const = 0;
    virtual Vec3 normal(Vec3 p) const;
    float boundingRadius = 1; ///< radius of a sphere that contains the shape
};

struct Coin : Solid {
    static constexpr float halfThickness = 0.095f, edgeRadius = 0.05f;

    Coin();
    float signedDistance(Vec3 p) const override;
    Vec3 normal(Vec3 p) const override;
    Material material(Vec3 p, Vec3) const override;

private:
    FloatImage faceRelief;
};

/// A cut gemstone, described by the planes of its facets.
struct Gem : Solid {
    std::vector<std::pair<Vec3, float>> facets;

    Gem();
    size_t nearestFacet(Vec3 p) const;
    float signedDistance(Vec3 p) const override;
    Vec3 normal(Vec3 p) const override { return facets[nearestFacet(p)].first; }
    Material material(Vec3, Vec3) const override {
        return {.colour = colour(0x2a9df4), .gloss = 0.95f, .glow = 0.2f};
    }
};

/// The inside of a heap, which is visible between the things on its surface.
struct Ellipsoid : Solid {
    const Material surface;
    const Vec3 halfSize;
    Ellipsoid(Material stuff, Vec3 half);
    float signedDistance(Vec3 p) const override;
    Material material(Vec3, Vec3) const override { return surface; }
};

/// Renders an image of things on green cloth.
class TreasureScene : public RayTracer {
public:
    void add(const Solid& thing, Vec3 at, float turn = 0, Vec3 up = {0, 0, 1}, float size = 1);
    /// Adds copies of a thing, scattered over a dome with its middle at `at`. The higher copies lie flatter.
    void addHeap(const Solid& thing, Vec3 at, float wide, float deep, float tall, int count, float size,
                 int seed, float lie = 0.5f);

protected:
    Hit intersect(Vec3 from, Vec3 way, float far) const override;
    float lampBrightness(Vec3 at) const override { return std::exp(-(at.x * at.x + at.y * at.y) / 190); }
    /// Returns the colour that a ray sees. For a gemstone, this is the light that its facets reflect from
    /// inside.
    Vec3 traceRay(Vec3 from, Vec3 way, RandomSequence& dice) const override;

private:
    struct Placed {
        const Solid* thing;
        Vec3 at, u, v, up;
        float size;

        Vec3 turned(Vec3 d) const { return {dot(d, u), dot(d, v), dot(d, up)}; }
        Vec3 inside(Vec3 p) const { return turned(p - at) * (1 / size); }
        Vec3 outside(Vec3 d) const { return u * d.x + v * d.y + up * d.z; }
    };
    std::vector<Placed> things;
};

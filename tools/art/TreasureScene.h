// Renders images of treasure by ray marching. All shapes are distance functions. A coin has the radius 1.
#pragma once

#include "RayTracer.h"

/// Returns the distance from `p` to a box with rounded edges. The middle of the box is at the origin.
float distanceToBox(Vec3 p, Vec3 halfSize, float edgeRadius);

inline const Material gold{.colour = colour(0xffb432), .gloss = 0.8f, .metal = 0.5f},
    brass{.colour = colour(0xe2a545), .gloss = 0.78f, .metal = 0.75f};

/// A shape in its own coordinates, with the origin in its middle.
struct Solid {
    virtual ~Solid() = default;
    /// Returns a distance that is never longer than the real distance to the surface. Otherwise, rays could
    /// pass through the shape. The distance is negative inside the shape.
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
    FloatImage faceRelief; ///< heights of the figure on the coin's face
};

/// A cut gemstone, described by the planes of its facets.
struct Gem : Solid {
    struct Facet {
        Vec3 normal;
        float distance; ///< from the middle of the gemstone
    };
    std::vector<Facet> facets;

    Gem();
    const Facet& nearestFacet(Vec3 p) const;
    float signedDistance(Vec3 p) const override;
    Vec3 normal(Vec3 p) const override { return nearestFacet(p).normal; }
    Material material(Vec3, Vec3) const override {
        return {.colour = colour(0x2a9df4), .gloss = 0.95f, .glow = 0.2f};
    }
};

/// Fills the inside of a heap. It is visible between the objects on the heap's surface.
struct Ellipsoid : Solid {
    const Material surface;
    const Vec3 halfSize;
    Ellipsoid(Material surface, Vec3 halfSize);
    float signedDistance(Vec3 p) const override;
    Material material(Vec3, Vec3) const override { return surface; }
};

/// Describes how an object lies in a scene.
struct Pose {
    float rotation = 0; ///< about the object's own upward direction, in radians
    Vec3 up{0, 0, 1};
    float size = 1;
};

/// Describes copies of an object that are scattered over a dome.
struct Heap {
    Vec3 halfSize; ///< of the dome; `z` is its height
    int count;
    float objectSize = 1;
    int seed;
    float tilt = 0.5f; ///< how much the objects at the heap's edge lean outwards
};

/// Renders an image of objects on green cloth.
class TreasureScene : public RayTracer {
public:
    void add(const Solid& solid, Vec3 position, const Pose& pose = {});
    void addHeap(const Solid& solid, Vec3 position, const Heap& heap);

protected:
    Hit intersect(Vec3 origin, Vec3 direction, float maxDistance) const override;
    float lampBrightness(Vec3 p) const override { return std::exp(-(p.x * p.x + p.y * p.y) / 190); }
    Vec3 traceRay(Vec3 origin, Vec3 direction, RandomSequence& random) const override;

private:
    struct Object {
        const Solid* solid;
        Vec3 position, right, forward, up; ///< the last three are the directions of the solid's own axes
        float size;

        Vec3 toLocalDirection(Vec3 d) const { return {dot(d, right), dot(d, forward), dot(d, up)}; }
        Vec3 toLocal(Vec3 p) const { return toLocalDirection(p - position) * (1 / size); }
        Vec3 toSceneDirection(Vec3 d) const { return right * d.x + forward * d.y + up * d.z; }
    };
    /// Returns the gemstone at a position, or null.
    const Object* findGem(Vec3 position) const;
    /// Returns the light that a gemstone sends back along a ray: reflected by its surface, or by its facets
    /// from inside.
    static Vec3 traceGem(const Object& object, const Hit& hit, Vec3 direction);

    std::vector<Object> objects;
};

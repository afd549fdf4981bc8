/*
 * Finds what a ray hits in the scene, and works out the light that gemstones send back. `add` and
 * `addHeap` fill the list of objects before rendering; an object only points to its solid, so one
 * solid can serve many objects and must outlive the scene. `intersect` turns points of the ray
 * into the solid's own coordinates, steps along by its signed distance, and turns the normal back.
 * `traceRay` passes hits on a gemstone to `traceGem` and leaves the others to the base class.
 */
#include "TreasureScene.h"

#include "Disc.h"

// Measures to a box that is smaller by `edgeRadius`, then subtracts the radius, which rounds the
// edges without growing the box. For half sizes of 1 and a radius of 0.2, the point (2, 0, 0)
// gives 1.2 - 0.2 = 1, and the middle gives -0.8 - 0.2 = -1.
float distanceToBox(Vec3 p, Vec3 halfSize, float edgeRadius) {
    float x = std::abs(p.x) - halfSize.x + edgeRadius, y = std::abs(p.y) - halfSize.y + edgeRadius,
          z = std::abs(p.z) - halfSize.z + edgeRadius;
    float outside = length({std::max(x, 0.0f), std::max(y, 0.0f), std::max(z, 0.0f)});
    float inside = std::min(std::max({x, y, z}), 0.0f);
    return outside + inside - edgeRadius;
}

// The normal is the direction in which the distance grows fastest.
Vec3 Solid::normal(Vec3 p) const {
    constexpr float step = 0.004f;
    auto growth = [&](Vec3 axis) {
        return signedDistance(p + axis * step) - signedDistance(p - axis * step);
    };
    return normalized({growth({1, 0, 0}), growth({0, 1, 0}), growth({0, 0, 1})});
}

// --- Coins

Coin::Coin() {
    // The farthest points lie on the rounded edge, about 1.001 from the middle.
    boundingRadius = 1.02f;
    constexpr int size = 160;
    QImage image(size, size, QImage::Format_Grayscale8);
    image.fill(Qt::black);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(size / 2.0, size / 2.0);
    painter.scale(size / 2.0, size / 2.0);
    painter.fillPath(crown(), Qt::white);
    const Path dot = circle(0.72f, 0, 0.035f);
    painter.fillPath(rotatedCopies(dot, 30), Qt::white);
    painter.end();
    // The blur turns sharp outlines into slopes, which `normal` reads as differences between
    // pixels.
    faceRelief = FloatImage(size, size)
                     .fill([&](int x, int y) { return image.constScanLine(y)[x] / 255.0f; })
                     .blurred(1.2f);
}

// Works in the plane of radius and height, where the coin is a rectangle with rounded corners. The
// figure, the ring and the grooves aren't part of this distance: they only bend the normal.
float Coin::signedDistance(Vec3 p) const {
    float beyondRim = length(p.x, p.y) - (1 - edgeRadius);
    float aboveFace = std::abs(p.z) - (halfThickness - edgeRadius);
    return length(std::max(beyondRim, 0.0f), std::max(aboveFace, 0.0f)) +
           std::min(std::max(beyondRim, aboveFace), 0.0f) - edgeRadius;
}

Vec3 Coin::normal(Vec3 p) const {
    const float r = length(p.x, p.y);
    const float beyondRim = r - (1 - edgeRadius), aboveFace = std::abs(p.z) - (halfThickness - edgeRadius);
    // The lower limit avoids a division by zero on the coin's axis.
    const Vec3 outwards{p.x / std::max(r, 1e-5f), p.y / std::max(r, 1e-5f), 0};
    const Vec3 up{0, 0, std::copysign(1.0f, p.z)}; // away from the nearer face
    if (aboveFace <= 0) {                          // the coin's edge has grooves
        // Since 60 is a whole number, the sine has no jump where the angle wraps from pi to -pi.
        float groove = std::sin(std::atan2(p.y, p.x) * 60) * 0.35f;
        return normalized(outwards + Vec3{-outwards.y, outwards.x, 0} * groove);
    }
    if (beyondRim > 0) return normalized(outwards * beyondRim + up * aboveFace); // the rounded edge
    // The face has a raised ring at the radius 0.84, and the figure of `faceRelief`.
    float ringSlope = (r - 0.84f) / 0.035f * std::exp(-(r - 0.84f) * (r - 0.84f) / 0.0012f);
    // The image `faceRelief` is 160 pixels wide.
    float x = (p.x + 1) * 80, y = (1 - p.y * up.z) * 80;
    // The normal leans away from rising heights. Rows of the image run downwards, so on the front
    // `slopeY` has the opposite sign to `slopeX`. On the back, `up.z` is -1 and flips both the row
    // and the sign: p.y = 0.5 reads row 40 on the front and row 120 on the back.
    float slopeX = faceRelief.interpolatedAt(x + 1, y) - faceRelief.interpolatedAt(x - 1, y),
          slopeY = faceRelief.interpolatedAt(x, y + 1) - faceRelief.interpolatedAt(x, y - 1);
    return normalized(up + outwards * (1.1f * ringSlope) + Vec3{-slopeX * 1.5f, slopeY * 1.5f * up.z, 0});
}

Material Coin::material(Vec3 p, Vec3) const {
    bool isInsideRim = std::abs(p.z) > halfThickness - edgeRadius && length(p.x, p.y) < 0.82f;
    return {.colour = colour(isInsideRim ? 0xf0a024 : 0xffbe40), .gloss = 0.8f, .metal = 0.5f};
}

// --- Gems

Gem::Gem() {
    boundingRadius = 1.05f;
    facets.push_back({.normal = {0, 0, 1}, .distance = 0.36f}); // the flat top
    // Rings of facets, from the top to the bottom. `up` is the slope of the facets, and `offset` rotates the
    // ring by a part of a facet.
    struct Ring {
        int count;
        float offset, up, distance;
    };
    for (const Ring& ring : {Ring{.count = 8, .offset = 0, .up = 1.35f, .distance = 0.58f},
                             Ring{.count = 8, .offset = 0.5f, .up = 0.85f, .distance = 0.74f},
                             Ring{.count = 16, .offset = 0.25f, .up = 0, .distance = 0.97f},
                             Ring{.count = 8, .offset = 0, .up = -1.05f, .distance = 0.66f},
                             Ring{.count = 8, .offset = 0.5f, .up = -0.80f, .distance = 0.76f}})
        for (int i = 0; i < ring.count; ++i) {
            float angle = (i + ring.offset) * 2 * float(M_PI) / ring.count;
            // An `up` of 0 makes an upright facet, and a negative one faces downwards. The normal
            // needs the length 1, or the dot products wouldn't be distances.
            facets.push_back({normalized({std::cos(angle), std::sin(angle), ring.up}), ring.distance});
        }
}

// Inside the gemstone all distances are negative, and the largest belongs to the nearest facet.
// The list must not be empty, because the result of the search is dereferenced.
const Gem::Facet& Gem::nearestFacet(Vec3 p) const {
    auto distance = [&](const Facet& facet) { return dot(facet.normal, p) - facet.distance; };
    return *std::max_element(facets.begin(), facets.end(),
                             [&](const Facet& a, const Facet& b) { return distance(a) < distance(b); });
}

// Beyond an edge this is shorter than the real distance, which `Solid` permits: a point 3 and 4 in
// front of two facets at right angles gives 4 instead of 5.
float Gem::signedDistance(Vec3 p) const {
    const Facet& facet = nearestFacet(p);
    return dot(facet.normal, p) - facet.distance;
}

Ellipsoid::Ellipsoid(Material surface, Vec3 halfSize) : surface(surface), halfSize(halfSize) {
    boundingRadius = std::max({halfSize.x, halfSize.y, halfSize.z});
}

// Scaling by the shortest half axis keeps the result from being too long outside. For half sizes
// of (2, 2, 1), the point (4, 0, 0) gives (2 - 1) * 1 = 1, while the surface is 2 away.
float Ellipsoid::signedDistance(Vec3 p) const {
    Vec3 onUnitSphere{p.x / halfSize.x, p.y / halfSize.y, p.z / halfSize.z};
    return (length(onUnitSphere) - 1) * std::min({halfSize.x, halfSize.y, halfSize.z});
}

// --- The scene

void TreasureScene::add(const Solid& solid, Vec3 position, const Pose& pose) {
    const Vec3 up = normalized(pose.up);
    const bool isUpright = std::abs(up.z) > 0.95f; // `up` and the z axis are too similar for a cross product
    // With the default pose, these are the x and y axes of the scene, so the solid isn't turned.
    const Vec3 side = normalized(cross(isUpright ? Vec3{0, 1, 0} : Vec3{0, 0, 1}, up)),
               front = cross(up, side);
    const float c = std::cos(pose.rotation), s = std::sin(pose.rotation);
    objects.push_back({.solid = &solid,
                       .position = position,
                       .right = side * c + front * s,
                       .forward = front * c - side * s,
                       .up = up,
                       .size = pose.size});
}

void TreasureScene::addHeap(const Solid& solid, Vec3 position, const Heap& heap) {
    for (int i = 0; i < heap.count; ++i) {
        // The square root spreads the objects evenly over the area; without it they would crowd in
        // the middle. Four objects get the radii 0.35, 0.61, 0.79 and 0.94.
        float radius = std::sqrt((i + 0.5f) / heap.count), angle = i * goldenAngle + heap.seed;
        float x = radius * std::cos(angle), y = radius * std::sin(angle),
              z = std::sqrt(std::max(0.0f, 1 - radius * radius));
        auto random = [&](int number) { return randomAt(i, number, heap.seed) - 0.5f; };
        // The fixed z keeps the vector from becoming zero and makes the objects point upwards.
        const Vec3 up{x * heap.tilt + random(1) * 0.9f, y * heap.tilt + random(2) * 0.9f, 0.9f};
        const Vec3 onDome{x * heap.halfSize.x, y * heap.halfSize.y, z * heap.halfSize.z + random(3) * 0.12f};
        add(solid, position + onDome, {.rotation = random(4) * 6, .up = up, .size = heap.objectSize});
    }
}

RayTracer::Hit TreasureScene::intersect(Vec3 origin, Vec3 direction, float maxDistance) const {
    // If nothing is nearer, the result keeps `maxDistance` as its distance. A hit shortens the
    // limit for the objects after it, so the nearest one remains.
    Hit hit{.distance = maxDistance};
    if (direction.z < 0)
        if (float t = -origin.z / direction.z; t < hit.distance) { // the cloth
            Vec3 p = origin + direction * t;
            float weave = layeredNoise(p.x * 26, p.y * 26, 2, 3) - 0.5f;
            hit = {.distance = t,
                   .position = p,
                   .normal = normalized({weave * 0.25f, weave * 0.2f, 1}),
                   .material = {.colour = colour(0x148a68) * (1 + weave * 0.35f), .gloss = 0.05f}};
        }
    for (const Object& object : objects) {
        // Finds the part of the ray inside the object's bounding sphere.
        const Vec3 toOrigin = origin - object.position;
        // `b` is negative if the ray approaches the middle. From 5 in front of a sphere with
        // radius 1, `b` is -5, the discriminant is 25 - 25 + 1 = 1, and the ray is inside from 4
        // to 6. This needs a direction of length 1.
        const float radius = object.solid->boundingRadius * object.size, b = dot(toOrigin, direction);
        const float discriminant = b * b - dot(toOrigin, toOrigin) + radius * radius;
        if (discriminant <= 0) continue; // the ray misses the sphere
        const float halfLength = std::sqrt(discriminant);
        // A ray that starts inside the sphere begins at 0. If the sphere is behind it, `end` is
        // negative and the loop doesn't run.
        float t = std::max(0.0f, -b - halfLength);
        const float end = std::min(-b + halfLength, hit.distance);
        // Follows the ray. Each step is as long as the distance to the surface, so it can't pass the surface.
        for (int step = 0; t < end && step < 160; ++step) {
            const Vec3 p = object.toLocal(origin + direction * t);
            // The solid measures in its own units, so the size converts the distance to those of
            // the scene.
            const float distance = object.solid->signedDistance(p) * object.size;
            if (distance > 0.0012f) {
                t += distance;
                continue;
            }
            const Vec3 normal = object.solid->normal(p);
            hit = {.distance = t,
                   .position = origin + direction * t,
                   .normal = object.toSceneDirection(normal),
                   .material = object.solid->material(p, normal)};
            break;
        }
    }
    return hit;
}

// `intersect` doesn't record which object was hit, so this looks for a gemstone whose surface is
// at the position. The tolerance must exceed the 0.0012 scene units at which `intersect` accepts a
// hit.
const TreasureScene::Object* TreasureScene::findGem(Vec3 position) const {
    const Object* gem = nullptr;
    for (const Object& object : objects) {
        bool isGem = dynamic_cast<const Gem*>(object.solid);
        if (isGem && std::abs(object.solid->signedDistance(object.toLocal(position))) < 0.01f) gem = &object;
    }
    return gem;
}

Vec3 TreasureScene::traceRay(Vec3 origin, Vec3 direction, RandomSequence& random) const {
    const Hit hit = intersect(origin, direction, Infinity);
    // This relies on the glow in `Gem::material`; without it, gemstones would be shaded like other
    // solids.
    const bool canBeGem = hit.material.glow > 0; // saves the search for most hits
    const Object* gem = canBeGem ? findGem(hit.position) : nullptr;
    return gem ? traceGem(*gem, hit, direction) : RayTracer::traceRay(origin, direction, random);
}

Vec3 TreasureScene::traceGem(const Object& object, const Hit& hit, Vec3 direction) {
    const Gem& gem = static_cast<const Gem&>(*object.solid);
    const Vec3 normal = hit.normal;
    const float facing = std::max(0.0f, -dot(direction, normal));
    // Schlick's approximation: 0.08 if seen head-on, about 0.11 at a facing of 0.5, and 1 at a
    // grazing angle.
    const float reflectance = 0.08f + 0.92f * std::pow(1 - facing, 5.0f);
    const Vec3 reflected = direction + normal * (2 * facing);
    const Vec3 reflection = environmentLight({reflected.x, -reflected.y, reflected.z}, 0.95f);

    // Follows the refracted ray inside the gemstone, until it leaves through a facet.
    constexpr float refraction = 1 / 1.9f; // refractive index of air, divided by that of the gemstone
    // Snell's law in vector form. The root can't become negative, because `refraction` is below 1.
    const Vec3 refracted = normalized(
        direction * refraction +
        normal * (refraction * facing - std::sqrt(1 - refraction * refraction * (1 - facing * facing))));
    // The path is measured in the gemstone's own units, so its size doesn't change how deep the
    // colour is.
    Vec3 p = object.toLocal(hit.position), ray = object.toLocalDirection(refracted), light{0, 0, 0};
    float pathLength = 0;
    // If the ray is still inside after five facets, `light` stays black and only the reflection
    // and the tint remain.
    for (int bounce = 0; bounce < 5; ++bounce) {
        float distance = Infinity;
        Vec3 wall; // normal of the facet that the ray hits next
        // From inside, the ray can only hit facets that it moves towards. The shape is convex, so
        // the nearest of their planes is the wall.
        for (const Gem::Facet& facet : gem.facets)
            if (float approach = dot(facet.normal, ray); approach > 1e-4f)
                if (float t = (facet.distance - dot(facet.normal, p)) / approach; t < distance)
                    distance = t, wall = facet.normal;
        // Stopping just before the wall keeps the point inside for the next bounce.
        p = p + ray * (distance * 0.999f), pathLength += distance;

        const float c = dot(ray, wall);
        // This is the square of the cosine outside. With c = 0.9 it is 1 - 0.19 * 3.61 = 0.31, and
        // the ray can leave; with c = 0.8 it is -0.30, and the ray is reflected.
        const float exit = 1 - (1 - c * c) / (refraction * refraction); // negative if all light is reflected
        // On its first hit, the ray can only leave through an upper facet.
        const bool leaves = exit > 0 && (bounce > 0 || wall.z > 0);
        if (leaves) {
            Vec3 outside = object.toSceneDirection(
                normalized(ray * (1 / refraction) + wall * (std::sqrt(exit) - c / refraction)));
            bool seesSky = outside.z > 0;
            light = seesSky ? environmentLight({outside.x, -outside.y, outside.z}, 0.85f) * 2.2f +
                                  Vec3{0.12f, 0.14f, 0.18f}
                            : Vec3{0.05f, 0.10f, 0.12f};
            break;
        }
        ray = ray - wall * (2 * c);
    }
    // The blue stone absorbs mostly red light, and more of it on a longer path.
    const Vec3 absorption{std::exp(-pathLength * 1.5f), std::exp(-pathLength * 0.42f),
                          std::exp(-pathLength * 0.05f)};
    // A path of 2 keeps about 5% of the red, 43% of the green and 90% of the blue light. The share
    // that the surface reflects is missing from the light inside, so the two weights add up to 1.
    return light * absorption * (1 - reflectance) + reflection * reflectance + hit.material.colour * 0.10f;
}

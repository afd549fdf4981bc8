/*
 * Renders heaps of treasure by stepping along rays through distance functions. `TreasureScene`
 * keeps a list of placed solids; `intersect` turns points on a ray into a solid's own coordinates,
 * asks the solid for a distance, and turns the normal it finds back into the scene. `traceRay`
 * calls `intersect` first and follows the light through the stone itself if the hit is on a gem,
 * but leaves other hits to `RayTracer`. The list holds pointers, so the solids have to outlive the
 * scene.
 */
#include "Hoard.h"

#include "Disc.h"

float distanceToBox(Vec3 p, Vec3 half, float round) {
    float x = std::abs(p.x) - half.x + round, y = std::abs(p.y) - half.y + round,
          z = std::abs(p.z) - half.z + round;
    float ax = std::max(x, 0.0f), ay = std::max(y, 0.0f), az = std::max(z, 0.0f);
    // The first term counts outside the inner box, the second inside it. With half = 1 on each
    // axis, round = 0.2 and p = (2, 0, 0), x is 1.2 and the result is 1.2 + 0 - 0.2 = 1.
    return std::sqrt(ax * ax + ay * ay + az * az) + std::min(std::max({x, y, z}), 0.0f) - round;
}

Vec3 Solid::normal(Vec3 p) const {
    constexpr float e = 0.004f;
    // Differences across `p` give the gradient. Dividing by 2e is unnecessary, because the result
    // is normalized.
    auto along = [&](Vec3 d) { return signedDistance(p + d * e) - signedDistance(p - d * e); };
    return normalized({along({1, 0, 0}), along({0, 1, 0}), along({0, 0, 1})});
}

// --- Coins

Coin::Coin() {
    boundingRadius = 1.02f;
    constexpr int size = 160;
    QImage image(size, size, QImage::Format_Grayscale8);
    image.fill(Qt::black);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    // After these two calls, one unit is the radius of the coin, or 80 pixels. `normal` uses the
    // same factor to look up the relief.
    painter.translate(size / 2.0, size / 2.0);
    painter.scale(size / 2.0, size / 2.0);
    painter.fillPath(crown(), Qt::white);
    painter.fillPath(rotatedCopies(circle(0.72f, 0, 0.035f), 30), Qt::white);
    painter.end();
    faceRelief = FloatImage(size, size);
    faceRelief.replaceEach([&](float, int x, int y) { return image.constScanLine(y)[x] / 255.0f; });
    faceRelief = faceRelief.blurred(1.2f);
}

float Coin::signedDistance(Vec3 p) const {
    float dx = length(p.x, p.y) - (1 - edgeRadius), dz = std::abs(p.z) - (halfThickness - edgeRadius);
    return length(std::max(dx, 0.0f), std::max(dz, 0.0f)) + std::min(std::max(dx, dz), 0.0f) - edgeRadius;
}

Vec3 Coin::normal(Vec3 p) const {
    float r = length(p.x, p.y), dx = r - (1 - edgeRadius), dz = std::abs(p.z) - (halfThickness - edgeRadius);
    Vec3 out{p.x / std::max(r, 1e-5f), p.y / std::max(r, 1e-5f), 0}, up{0, 0, std::copysign(1.0f, p.z)};
    if (dz <= 0) { // the coin's edge has grooves
        float milling = std::sin(std::atan2(p.y, p.x) * 60) * 0.35f;
        return normalized(out + Vec3{-out.y, out.x, 0} * milling);
    }
    if (dx > 0) return normalized(out * dx + up * dz);
    // Only the normal shows a raised ring at radius 0.84; the distance function stays flat there.
    // The slope is 0 on the crest, so the normal leans inwards before it and outwards after it.
    float slope = (r - 0.84f) / 0.035f * std::exp(-(r - 0.84f) * (r - 0.84f) / 0.0012f);
    Vec3 n = up - out * (1.1f * slope * -1);
    float x = (p.x + 1) * 80, y = (1 - p.y * up.z) * 80;
    float u = faceRelief.interpolatedAt(x + 1, y) - faceRelief.interpolatedAt(x - 1, y),
          v = faceRelief.interpolatedAt(x, y + 1) - faceRelief.interpolatedAt(x, y - 1);
    return normalized(n + Vec3{-u * 1.5f, v * 1.5f * up.z, 0});
}

Material Coin::material(Vec3 p, Vec3) const {
    float r = length(p.x, p.y);
    bool isField = std::abs(p.z) > halfThickness - edgeRadius && r < 0.82f;
    return {.colour = colour(isField ? 0xf0a024 : 0xffbe40), .gloss = 0.8f, .metal = 0.5f};
}

// --- Gems

Gem::Gem() {
    boundingRadius = 1.05f;
    auto ring = [&](int count, float turn, float up, float at) {
        for (int i = 0; i < count; ++i) {
            // `turn` is a part of a step: with 8 facets and 0.5, the first one is at 22.5 degrees.
            float a = (i + turn) * 2 * float(M_PI) / count;
            facets.push_back({normalized({std::cos(a), std::sin(a), up}), at});
        }
    };
    facets.push_back({{0, 0, 1}, 0.36f});
    ring(8, 0, 1.35f, 0.58f);
    ring(8, 0.5f, 0.85f, 0.74f);
    ring(16, 0.25f, 0, 0.97f);
    ring(8, 0, -1.05f, 0.66f);
    ring(8, 0.5f, -0.80f, 0.76f);
}

// The stone is the space behind all its planes, so the plane with the largest signed distance
// decides. Outside an edge, that value is shorter than the real distance, which only costs extra
// steps.
size_t Gem::nearestFacet(Vec3 p) const {
    size_t best = 0;
    for (size_t i = 1; i < facets.size(); ++i)
        if (dot(facets[i].first, p) - facets[i].second > dot(facets[best].first, p) - facets[best].second)
            best = i;
    return best;
}

float Gem::signedDistance(Vec3 p) const {
    auto& plane = facets[nearestFacet(p)];
    return dot(plane.first, p) - plane.second;
}

Ellipsoid::Ellipsoid(Material stuff, Vec3 half) : surface(stuff), halfSize(half) {
    boundingRadius = std::max({half.x, half.y, half.z});
}

float Ellipsoid::signedDistance(Vec3 p) const {
    Vec3 q{p.x / halfSize.x, p.y / halfSize.y, p.z / halfSize.z};
    // Scaling by the shortest axis keeps the result from being too long: with half axes (2, 1, 1)
    // and p = (4, 0, 0) it is 1, while the real distance is 2.
    return (std::sqrt(dot(q, q)) - 1) * std::min({halfSize.x, halfSize.y, halfSize.z});
}

// --- The image

void TreasureScene::add(const Solid& thing, Vec3 at, float turn, Vec3 up, float size) {
    up = normalized(up);
    // The cross product with a nearly parallel axis would almost vanish, so a steep `up` uses the
    // y axis instead.
    Vec3 side = normalized(std::abs(up.z) > 0.95f ? cross({0, 1, 0}, up) : cross({0, 0, 1}, up));
    Vec3 other = cross(up, side);
    float c = std::cos(turn), s = std::sin(turn);
    things.push_back({&thing, at, side * c + other * s, other * c - side * s, up, size});
}

void TreasureScene::addHeap(const Solid& thing, Vec3 at, float wide, float deep, float tall, int count,
                            float size, int seed, float lie) {
    for (int i = 0; i < count; ++i) {
        // The square root spreads the copies evenly over the area, and the golden angle keeps
        // neighbours from lining up.
        float r = std::sqrt((i + 0.5f) / count), a = i * 2.39996f + seed;
        float x = r * std::cos(a), y = r * std::sin(a), z = std::sqrt(std::max(0.0f, 1 - r * r));
        auto jitter = [&](int k) { return randomAt(i, k, seed) - 0.5f; };
        Vec3 up{x * lie + jitter(1) * 0.9f, y * lie + jitter(2) * 0.9f, 0.9f};
        add(thing, at + Vec3{x * wide, y * deep, z * tall + jitter(3) * 0.12f}, jitter(4) * 6, up, size);
    }
}

RayTracer::Hit TreasureScene::intersect(Vec3 from, Vec3 way, float far) const {
    Hit hit{.distance = far, .position = {}, .normal = {}, .material = {}};
    if (way.z < 0)
        if (float t = -from.z / way.z; t < hit.distance) {
            Vec3 p = from + way * t;
            float weave = layeredNoise(p.x * 26, p.y * 26, 2, 3) - 0.5f;
            hit = {.distance = t,
                   .position = p,
                   .normal = normalized({weave * 0.25f, weave * 0.2f, 1}),
                   .material = {.colour = colour(0x148a68) * (1 + weave * 0.35f), .gloss = 0.05f}};
        }
    for (auto& placed : things) {
        Vec3 o = from - placed.at;
        float R = placed.thing->boundingRadius * placed.size, b = dot(o, way),
              under = b * b - dot(o, o) + R * R;
        if (under <= 0) continue;
        under = std::sqrt(under);
        // The ray is only followed inside the bounding sphere. Ending at the nearest hit so far
        // lets a closer thing replace it, whatever the order of the list.
        float t = std::max(0.0f, -b - under), end = std::min(-b + under, hit.distance);
        for (int step = 0; t < end && step < 160; ++step) {
            Vec3 p = placed.inside(from + way * t);
            float d = placed.thing->signedDistance(p) * placed.size;
            if (d > 0.0012f) {
                t += d;
                continue;
            }
            Vec3 n = placed.thing->normal(p);
            hit = {.distance = t,
                   .position = from + way * t,
                   .normal = placed.outside(n),
                   .material = placed.thing->material(p, n)};
            break;
        }
    }
    return hit;
}

Vec3 TreasureScene::traceRay(Vec3 from, Vec3 way, RandomSequence& dice) const {
    Hit hit = intersect(from, way, 1e9f);
    const Placed* stone = nullptr;
    if (hit.material.glow > 0)
        for (auto& placed : things)
            if (dynamic_cast<const Gem*>(placed.thing) &&
                std::abs(placed.thing->signedDistance(placed.inside(hit.position))) < 0.01f)
                stone = &placed;
    if (!stone) return RayTracer::traceRay(from, way, dice);
    auto& gem = static_cast<const Gem&>(*stone->thing);
    Vec3 n = hit.normal;
    // Schlick's approximation: 8% of the light is mirrored when the ray meets the facet head-on,
    // and all of it at a grazing angle.
    float facing = std::max(0.0f, -dot(way, n)), mirrored = 0.08f + 0.92f * std::pow(1 - facing, 5.0f);
    Vec3 r = way + n * (2 * facing), shine = environmentLight({r.x, -r.y, r.z}, 0.95f);
    constexpr float bend = 1 / 1.9f;
    Vec3 in =
        normalized(way * bend + n * (bend * facing - std::sqrt(1 - bend * bend * (1 - facing * facing))));
    Vec3 p = stone->inside(hit.position), w = stone->turned(in), light{0, 0, 0};
    float inside = 0;
    for (int bounce = 0; bounce < 5; ++bounce) {
        float t = 1e9f;
        Vec3 wall;
        for (auto& [normal, at] : gem.facets)
            if (float to = dot(normal, w); to > 1e-4f)
                if (float s = (at - dot(normal, p)) / to; s < t) t = s, wall = normal;
        // Stopping just before the wall keeps the point inside the stone for the next bounce.
        p = p + w * (t * 0.999f), inside += t;
        // By Snell's law, `out` is the squared cosine outside the stone. For c = 0.8 it is 1 -
        // 0.36 * 3.61 = -0.3, so the light cannot leave and is reflected.
        float c = dot(w, wall), out = 1 - (1 - c * c) / (bend * bend);
        if (out > 0 && (bounce > 0 || wall.z > 0)) {
            Vec3 e = stone->outside(normalized(w * (1 / bend) + wall * (std::sqrt(out) - c / bend)));
            light = e.z > 0 ? environmentLight({e.x, -e.y, e.z}, 0.85f) * 2.2f + Vec3{0.12f, 0.14f, 0.18f}
                            : Vec3{0.05f, 0.10f, 0.12f};
            break;
        }
        w = w - wall * (2 * c);
    }
    // Red fades fastest: after a length of 1, about 22% of red, 66% of green and 95% of blue are
    // left.
    Vec3 tint{std::exp(-inside * 1.5f), std::exp(-inside * 0.42f), std::exp(-inside * 0.05f)};
    return light * tint * (1 - mirrored) + shine * mirrored + hit.material.colour * 0.10f;
}

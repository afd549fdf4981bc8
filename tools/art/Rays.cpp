/*
 * Averages many random rays per pixel. For each sample, `render` starts a new sequence, sends a
 * ray from a point on the lens and hands it to `traceRay`, which adds one mirrored ray to the
 * light from `diffuseLight`. The sequence is passed on by reference, so the order of calls decides
 * which number each step gets. Rows run in parallel, so overrides of the virtual methods must
 * allow simultaneous calls.
 */
#include "Rays.h"

float RandomSequence::next() {
    // The steps between samples: fractional parts of the square roots of primes. They spread the samples
    // evenly.
    static constexpr double steps[] = {0.41421356, 0.73205081, 0.23606798, 0.64575131, 0.31662479, 0.60555128,
                                       0.12310563, 0.35889894, 0.79583152, 0.38516481, 0.56776436, 0.08276253,
                                       0.40312424, 0.55743852, 0.85565460, 0.28010989};
    // Leaves out `sample`, so the samples of a pixel share one start per index and differ only by
    // their steps. A pixel has 16 indices, and the longest path here takes 14: 4 in `render`, 2
    // for the mirrored ray and 4 in each of two `diffuseLight` calls.
    uint32_t v = pixel * 16 + index;
    v = (v ^ v >> 16) * 0x7feb352du;
    v = (v ^ v >> 15) * 0x846ca68bu;
    v ^= v >> 16;
    double at = v / 4294967296.0 + sample * steps[index % 16];
    ++index;
    return float(at - std::floor(at));
}

QImage RayTracer::render(int w, int h, const Camera& lens) const {
    Vec3 ahead = lens.target - lens.eye;
    float focus = std::sqrt(dot(ahead, ahead));
    ahead = normalized(ahead);
    Vec3 right = normalized(cross(ahead, {0, 0, 1})), up = cross(right, ahead);
    QImage picture(w, h, hasTransparentBackground() ? QImage::Format_ARGB32 : QImage::Format_RGB32);
    parallelFor(h, [&](int y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < w; ++x) {
            Vec3 sum;
            float solid = 0, shadow = 0;
            for (int i = 0; i < lens.samplesPerPixel; ++i) {
                RandomSequence dice{.pixel = uint32_t(y * w + x), .sample = uint32_t(i)};
                // Both axes are divided by the width, which keeps pixels square: 200 x 100 pixels
                // with a `viewWidth` of 1 span 1 across and 0.5 down.
                float px = (x + dice.next() - w / 2.0f) / w * lens.viewWidth;
                float py = (h / 2.0f - y - dice.next()) / w * lens.viewWidth;
                Vec3 to = lens.eye + (ahead + right * px + up * py) * focus;
                // Without the square root, the points would crowd in the middle of the lens.
                float a = dice.next() * 2 * float(M_PI), r = std::sqrt(dice.next()) * lens.lensRadius;
                Vec3 from = lens.eye + right * (r * std::cos(a)) + up * (r * std::sin(a));
                Vec3 way = normalized(to - from);
                if (hasTransparentBackground())
                    if (float dark = backgroundShadow(intersect(from, way)); dark >= 0) {
                        // The shadow fades out before the image's edge.
                        float inside = float(std::min({x, y, w - 1 - x, h - 1 - y})) / w;
                        shadow += dark * smoothstep(0, 0.05f, inside);
                        continue;
                    }
                ++solid;
                Vec3 c = traceRay(from, way, dice);
                // Dims each sample before the average, so that one very bright ray can't dominate
                // the pixel: 1.0 becomes about 0.89.
                auto tame = [](float v) {
                    return v < 0.7f ? v : 0.7f + 0.3f * (1 - std::exp(-(v - 0.7f) / 0.3f));
                };
                sum = sum + Vec3{tame(c.x), tame(c.y), tame(c.z)};
            }
            // Shadow samples add weight but no light, so they count as black. With 50 hits and 50
            // shadow samples of 0.5, the divisor is 75 and the opacity 0.75. The lower limit
            // prevents a division by zero if nothing was counted.
            sum = sum * (1 / std::max(solid + shadow, 1e-3f));
            auto byte = [](float v) { return int(clamp01(linearToSrgb(v)) * 255 + 0.5f); };
            line[x] = qRgba(byte(sum.x), byte(sum.y), byte(sum.z),
                            int((solid + shadow) / lens.samplesPerPixel * 255 + 0.5f));
        }
    });
    return picture;
}

Vec3 RayTracer::randomDirectionNear(Vec3 n, float wide, RandomSequence& dice) {
    float a = dice.next() * 2 * float(M_PI), z = 2 * dice.next() - 1, r = std::sqrt(1 - z * z);
    return normalized(n + Vec3{r * std::cos(a), r * std::sin(a), z} * wide);
}

Vec3 RayTracer::diffuseLight(const Hit& hit, RandomSequence& dice) const {
    Vec3 n = hit.normal, from = hit.position + n * 0.002f, lamp = lampDirection();
    // The sign of y changes because `lampDirection` is for images, in which y points down. The
    // random spread softens the edges of shadows.
    Vec3 to = randomDirectionNear(normalized({lamp.x, -lamp.y, lamp.z}), 0.17f, dice);
    float direct = std::max(0.0f, dot(n, to));
    if (direct > 0 && intersect(from, to, 4).distance < 4) direct = 0;
    Vec3 sky{0.30f, 0.31f, 0.37f};
    Vec3 open = randomDirectionNear(n, 0.98f, dice);
    // A close object replaces the sky with a little of its own colour, which darkens corners.
    if (Hit near = intersect(from, open, 0.8f); near.distance < 0.8f) sky = near.material.colour * 0.16f;
    float light = lampBrightness(hit.position);
    return hit.material.colour *
           (sky * mix(0.45f, 0.85f, light) + Vec3{1.10f, 0.97f, 0.78f} * (direct * 1.35f * light));
}

Vec3 RayTracer::traceRay(Vec3 from, Vec3 way, RandomSequence& dice) const {
    Hit hit = intersect(from, way);
    if (hit.distance >= 1e9f) return colour(0x070d1e);
    const Material& m = hit.material;
    Vec3 n = hit.normal;
    float facing = std::max(0.0f, -dot(way, n));
    Vec3 mirror = mix(Vec3{0.045f, 0.045f, 0.045f}, m.colour, m.metal);
    mirror = mirror + (Vec3{1, 1, 1} - mirror) * (std::pow(1 - facing, 5.0f) * m.gloss);
    // The spread falls from 0.22 at gloss 0 to 0.02 at gloss 1, so glossy surfaces reflect more
    // sharply.
    Vec3 r = randomDirectionNear(way + n * (2 * facing), 0.20f * (1 - m.gloss) + 0.02f, dice);
    Vec3 shine;
    if (m.gloss > 0.1f) {
        Hit other = intersect(hit.position + n * 0.003f, r, 6);
        // Calls `diffuseLight` instead of `traceRay`, so reflections contain no further
        // reflections and the recursion can't grow.
        shine = other.distance < 6 ? diffuseLight(other, dice) : environmentLight({r.x, -r.y, r.z}, m.gloss);
        shine = shine * mirror * mix(0.4f, 1.0f, m.gloss);
    }
    return diffuseLight(hit, dice) * (1 - 0.8f * m.metal) + shine;
}

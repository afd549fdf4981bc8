#include "RayTracer.h"

float RandomSequence::next() {
    // The steps between samples: fractional parts of the square roots of primes. They spread the samples
    // evenly.
    static constexpr double steps[] = {0.41421356, 0.73205081, 0.23606798, 0.64575131, 0.31662479, 0.60555128,
                                       0.12310563, 0.35889894, 0.79583152, 0.38516481, 0.56776436, 0.08276253,
                                       0.40312424, 0.55743852, 0.85565460, 0.28010989};
    // The first sample begins at a random number, which is a hash of the pixel and the index.
    uint32_t hash = pixel * 16 + index;
    hash = (hash ^ hash >> 16) * 0x7feb352du;
    hash = (hash ^ hash >> 15) * 0x846ca68bu;
    hash ^= hash >> 16;
    double value = hash / 4294967296.0 + sample * steps[index % 16];
    ++index;
    return float(value - std::floor(value));
}

QImage RayTracer::render(int width, int height, const Camera& camera) const {
    const Vec3 toTarget = camera.target - camera.eye;
    const float focusDistance = length(toTarget);
    const Vec3 forward = normalized(toTarget), right = normalized(cross(forward, {0, 0, 1})),
               up = cross(right, forward);
    // Returns the origin and the direction of a random ray through a pixel. The ray starts on the lens, and
    // goes through the pixel in the plane of focus.
    auto startRay = [&](int x, int y, RandomSequence& random) {
        float pixelX = (x + random.next() - width / 2.0f) / width * camera.viewWidth;
        float pixelY = (height / 2.0f - y - random.next()) / width * camera.viewWidth;
        Vec3 inFocus = camera.eye + (forward + right * pixelX + up * pixelY) * focusDistance;
        float angle = random.next() * 2 * float(M_PI);
        float radius = std::sqrt(random.next()) * camera.lensRadius;
        Vec3 origin = camera.eye + right * (radius * std::cos(angle)) + up * (radius * std::sin(angle));
        return std::pair(origin, normalized(inFocus - origin));
    };

    QImage image(width, height, hasTransparentBackground() ? QImage::Format_ARGB32 : QImage::Format_RGB32);
    parallelFor(height, [&](int y) {
        auto* line = reinterpret_cast<QRgb*>(image.scanLine(y));
        for (int x = 0; x < width; ++x) {
            Vec3 light;
            float objects = 0, shadow = 0; // number of rays that hit an object, or the background's shadow
            for (int sample = 0; sample < camera.samplesPerPixel; ++sample) {
                RandomSequence random{.pixel = uint32_t(y * width + x), .sample = uint32_t(sample)};
                auto [origin, direction] = startRay(x, y, random);
                if (hasTransparentBackground()) {
                    float darkness = backgroundShadow(intersect(origin, direction));
                    if (darkness >= 0) {
                        // The shadow fades out before the image's edge.
                        float edgeDistance = float(std::min({x, y, width - 1 - x, height - 1 - y})) / width;
                        shadow += darkness * smoothstep(0, 0.05f, edgeDistance);
                        continue;
                    }
                }
                ++objects;
                light = light + compressHighlights(traceRay(origin, direction, random));
            }
            Vec3 c = light * (1 / std::max(objects + shadow, 1e-3f));
            line[x] = qRgba(toByte(c.x), toByte(c.y), toByte(c.z),
                            int((objects + shadow) / camera.samplesPerPixel * 255 + 0.5f));
        }
    });
    return image;
}

Vec3 RayTracer::randomDirectionNear(Vec3 direction, float spread, RandomSequence& random) {
    // A random point on a sphere with the radius `spread` round the end of `direction`.
    float angle = random.next() * 2 * float(M_PI), z = 2 * random.next() - 1, r = std::sqrt(1 - z * z);
    return normalized(direction + Vec3{r * std::cos(angle), r * std::sin(angle), z} * spread);
}

Vec3 RayTracer::diffuseLight(const Hit& hit, RandomSequence& random) const {
    const Vec3 normal = hit.normal;
    const Vec3 origin = hit.position + normal * 0.002f; // so that the new rays don't hit the same surface
    // The sign of y changes, because `lampDirection` is for images, in which y points down.
    const Vec3 lamp = lampDirection();
    const Vec3 toLamp = randomDirectionNear(normalized({lamp.x, -lamp.y, lamp.z}), 0.17f, random);
    constexpr float longestShadow = 4;
    float direct = std::max(0.0f, dot(normal, toLamp));
    if (direct > 0 && intersect(origin, toLamp, longestShadow).distance < longestShadow) direct = 0;

    // Objects near the surface hide a part of the sky, and reflect some of their own colour.
    constexpr float nearby = 0.8f;
    Vec3 sky{0.30f, 0.31f, 0.37f};
    Hit neighbour = intersect(origin, randomDirectionNear(normal, 0.98f, random), nearby);
    if (neighbour.distance < nearby) sky = neighbour.material.colour * 0.16f;

    float brightness = lampBrightness(hit.position);
    return hit.material.colour *
           (sky * mix(0.45f, 0.85f, brightness) + Vec3{1.10f, 0.97f, 0.78f} * (direct * 1.35f * brightness));
}

Vec3 RayTracer::traceRay(Vec3 origin, Vec3 direction, RandomSequence& random) const {
    const Hit hit = intersect(origin, direction);
    if (hit.distance >= Infinity) return colour(0x070d1e);
    const Material& m = hit.material;
    const float facing = std::max(0.0f, -dot(direction, hit.normal)); // 1 if the surface faces the viewer
    Vec3 reflectance = mix(Vec3{0.045f, 0.045f, 0.045f}, m.colour, m.metal);
    reflectance = reflectance + (Vec3{1, 1, 1} - reflectance) * (std::pow(1 - facing, 5.0f) * m.gloss);
    const Vec3 reflected =
        randomDirectionNear(direction + hit.normal * (2 * facing), 0.20f * (1 - m.gloss) + 0.02f, random);
    Vec3 reflection;
    if (m.gloss > 0.1f) {
        constexpr float maxDistance = 6;
        Hit other = intersect(hit.position + hit.normal * 0.003f, reflected, maxDistance);
        reflection = other.distance < maxDistance
                         ? diffuseLight(other, random)
                         : environmentLight({reflected.x, -reflected.y, reflected.z}, m.gloss);
        reflection = reflection * reflectance * mix(0.4f, 1.0f, m.gloss);
    }
    return diffuseLight(hit, random) * (1 - 0.8f * m.metal) + reflection;
}

// Vector and noise functions for the images. Colours are in linear light, 0 to 1.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

struct Vec3 {
    float x = 0, y = 0, z = 0;
};

inline Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
inline Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
inline Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
inline Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
inline float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float length(float x, float y) { return std::sqrt(x * x + y * y); }
inline float length(Vec3 a) { return std::sqrt(dot(a, a)); }
inline Vec3 normalized(Vec3 a) { return a * (1 / std::sqrt(std::max(dot(a, a), 1e-12f))); }

inline float mix(float a, float b, float t) { return a + (b - a) * t; }
inline Vec3 mix(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
inline float clamp01(float v) { return std::clamp(v, 0.0f, 1.0f); }
inline float smoothstep(float from, float to, float v) {
    float t = clamp01((v - from) / (to - from));
    return t * t * (3 - 2 * t);
}
// Returns a value on a bell curve: 1 if `v` equals `centre`, and less with a greater distance.
inline float bellCurve(float v, float centre, float width) {
    float t = (v - centre) / width;
    return std::exp(-t * t);
}

inline float toRadians(float degrees) { return degrees * float(M_PI) / 180; }
// Angle in radians. Objects on a spiral are spread evenly if each object is turned by this angle from the one
// before.
constexpr float goldenAngle = 2.39996f;

inline float srgbToLinear(float v) {
    return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f);
}
inline float linearToSrgb(float v) {
    v = clamp01(v);
    return v <= 0.0031308f ? v * 12.92f : 1.055f * std::pow(v, 1 / 2.4f) - 0.055f;
}
// Converts linear light to an sRGB value from 0 to 255. `dither` is noise that hides steps in wide gradients.
inline int toByte(float linear, float dither = 0) {
    return int(clamp01(linearToSrgb(linear) + dither) * 255 + 0.5f);
}

// Converts a colour from 0xRRGGBB to linear light.
inline Vec3 colour(uint32_t rgb) {
    return {srgbToLinear(float(rgb >> 16 & 255) / 255), srgbToLinear(float(rgb >> 8 & 255) / 255),
            srgbToLinear(float(rgb & 255) / 255)};
}

// Dims light above `threshold` smoothly, so that the result is never brighter than `threshold` + `range`.
inline float compressHighlights(float v, float threshold = 0.7f, float range = 0.3f) {
    return v < threshold ? v : threshold + range * (1 - std::exp(-(v - threshold) / range));
}
inline Vec3 compressHighlights(Vec3 c) {
    return {compressHighlights(c.x), compressHighlights(c.y), compressHighlights(c.z)};
}

// Returns a random number, 0 to 1, that is always the same for the same position and seed.
inline float randomAt(int x, int y, int seed = 0) {
    uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    h ^= h >> 16;
    return float(h & 0xffffff) / float(0xffffff);
}

// Returns smooth noise, 0 to 1, with about one feature per unit.
inline float noise(float x, float y, int seed = 0) {
    float left = std::floor(x), top = std::floor(y);
    int ix = int(left), iy = int(top);
    auto smooth = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    float tx = smooth(x - left), ty = smooth(y - top);
    return mix(mix(randomAt(ix, iy, seed), randomAt(ix + 1, iy, seed), tx),
               mix(randomAt(ix, iy + 1, seed), randomAt(ix + 1, iy + 1, seed), tx), ty);
}

// Returns noise, 0 to 1, with several layers of finer and finer detail.
inline float layeredNoise(float x, float y, int octaves, int seed = 0) {
    float sum = 0, weight = 0.5f, totalWeight = 0;
    for (int i = 0; i < octaves; ++i) {
        sum += weight * noise(x, y, seed + i);
        totalWeight += weight;
        weight *= 0.5f;
        // The offsets keep the layers from lining up at the origin.
        x = x * 2.03f + 17.1f;
        y = y * 2.03f + 9.7f;
    }
    return sum / totalWeight;
}

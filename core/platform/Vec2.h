#pragma once

#include <algorithm>
#include <cmath>

/// A position or direction on the board. Seen from seat 0, x points to the right, and z away from the player.
struct Vec2 {
    float x = 0, z = 0;

    constexpr Vec2 operator+(Vec2 v) const { return {x + v.x, z + v.z}; }
    constexpr Vec2 operator-(Vec2 v) const { return {x - v.x, z - v.z}; }
    constexpr Vec2 operator-() const { return {-x, -z}; }
    constexpr Vec2 operator*(float by) const { return {x * by, z * by}; }
    constexpr Vec2 operator/(float by) const { return {x / by, z / by}; }
    constexpr Vec2& operator+=(Vec2 v) { return *this = *this + v; }
    constexpr Vec2& operator-=(Vec2 v) { return *this = *this - v; }
    constexpr bool operator==(const Vec2&) const = default;

    constexpr float lengthSquared() const { return x * x + z * z; }
    float length() const { return std::sqrt(lengthSquared()); }
    /// Returns the vector with length 1, or a zero vector if its length is 0.
    Vec2 unit() const {
        float l = length();
        return l > 0 ? *this / l : Vec2{};
    }
};

constexpr float dot(Vec2 a, Vec2 b) { return a.x * b.x + a.z * b.z; }
inline float distance(Vec2 a, Vec2 b) { return (a - b).length(); }
/// Returns the distance between `point` and the nearest point of the line segment from `from` to `to`.
inline float distanceToSegment(Vec2 point, Vec2 from, Vec2 to) {
    Vec2 segment = to - from;
    float squaredLength = segment.lengthSquared();
    float part = squaredLength > 0 ? std::clamp(dot(point - from, segment) / squaredLength, 0.f, 1.f) : 0;
    return distance(point, from + segment * part);
}

/// Returns the direction for a yaw in degrees: 0 is +z, 90 is +x.
inline Vec2 directionOf(float yaw) {
    float a = yaw * 0.017453293f;
    return {std::sin(a), std::cos(a)};
}
/// Returns the yaw of `direction` in degrees, or 0 for a zero vector.
inline float yawOf(Vec2 direction) { return std::atan2(direction.x, direction.z) * 57.29578f; }

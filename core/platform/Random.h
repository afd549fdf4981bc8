#pragma once

#include <cstdint>

/// The app's random numbers. The same seed always gives the same numbers. The algorithm is splitmix64, which
/// is small, and good enough for a game.
class Random {
public:
    explicit Random(uint64_t seed = 1) : state(seed) {}

    uint64_t next() {
        uint64_t z = (state += 0x9e3779b97f4a7c15u);
        z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
        z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
        return z ^ (z >> 31);
    }

    /// Returns a uniformly distributed number in [0, 1).
    double uniform() { return double(next() >> 11) * 0x1p-53; }
    /// Returns a whole number from `min` to `max - 1`, or `min` if the range is empty.
    int range(int min, int max) { return max <= min ? min : min + int(next() % uint64_t(max - min)); }
    /// Returns a number between `min` and `max`.
    double between(double min, double max) { return min + (max - min) * uniform(); }

private:
    uint64_t state;
};

#pragma once

#include "platform/Crypto.h"

#include <cstdint>
#include <cstring>

/// A hash function for tables whose keys come from clients. It is seeded with a secret, so that no client can
/// create many keys with the same hash. The text is read as a polynomial over a prime field, and the hash is
/// its value at the secret point.
class SecretHash {
public:
    SecretHash() : SecretHash(ofProcess()) {}
    /// Uses a hash point derived from the given number instead of a secret one, for reproducible runs.
    explicit SecretHash(uint64_t random) : point(random >> 4) {}

    size_t operator()(std::string_view text) const {
        uint64_t value = text.size(), word = 0;
        auto add = [&](uint64_t bytes) { value = product(value + bytes); }; // at most seven bytes
        for (; text.size() > sizeof word; text.remove_prefix(7)) {
            std::memcpy(&word, text.data(), sizeof word);
            add(word << 8 >> 8); // without the eighth byte, which belongs to the next word
        }
        word = 0;
        std::memcpy(&word, text.data(), text.size());
        add(word >> 32);
        add(word & UINT32_MAX);
        return value;
    }

private:
    /// Returns `value` times `point`, modulo 2^61 - 1. The factors are split into halves, because 32-bit
    /// compilers have no 128-bit integers.
    uint64_t product(uint64_t value) const {
        // Modulo 2^61 - 1, the bits above the lowest 61 can be added to the lowest ones.
        auto folded = [](uint64_t sum) { return (sum & ((1ull << 61) - 1)) + (sum >> 61); };
        uint64_t high = value >> 32, low = value & UINT32_MAX;
        uint64_t middle = high * (point & UINT32_MAX) + low * (point >> 32);
        return folded(8 * high * (point >> 32) + (middle >> 29) + (middle << 35 >> 3) +
                      folded(low * (point & UINT32_MAX)));
    }

    static uint64_t ofProcess() {
        static const auto bytes = strongRandomBytes(sizeof(uint64_t));
        uint64_t random = 0;
        std::memcpy(&random, bytes.data(), sizeof random);
        return random;
    }

    uint64_t point;
};

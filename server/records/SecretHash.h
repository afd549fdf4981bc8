#pragma once

#include "platform/Crypto.h"

#include <cstdint>
#include <cstring>

/// For tables whose keys come from outside: nobody can make many that fall together. A text stands for a
/// polynomial over a prime field, and its hash is the value at a point that nobody else knows.
class SecretHash {
public:
    SecretHash() : SecretHash(ofProcess()) {}
    /// With a point of one's own, a run can be repeated.
    explicit SecretHash(uint64_t chance) : point(chance >> 4) {}

    size_t operator()(std::string_view text) const {
        constexpr uint64_t Prime = (1ull << 61) - 1;
        uint64_t value = text.size(), word = 0;
        auto add = [&](uint64_t bytes) { // seven at most
            auto product = static_cast<unsigned __int128>(value + bytes) * point;
            value = uint64_t(product & Prime) + uint64_t(product >> 61);
        };
        for (; text.size() > sizeof word; text.remove_prefix(7)) {
            std::memcpy(&word, text.data(), sizeof word);
            add(word << 8 >> 8);
        }
        word = 0;
        std::memcpy(&word, text.data(), text.size());
        add(word >> 32);
        add(word & UINT32_MAX);
        return value;
    }

private:
    static uint64_t ofProcess() {
        static const auto bytes = strongRandomBytes(sizeof(uint64_t));
        uint64_t chance = 0;
        std::memcpy(&chance, bytes.data(), sizeof chance);
        return chance;
    }

    uint64_t point;
};

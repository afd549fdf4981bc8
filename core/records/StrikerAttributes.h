#pragma once

#include "platform/Record.h"

#include <algorithm>

/// Properties of a striker in the catalogue, such as its mass and its friction.
struct StrikerAttributes {
    int i = 0; ///< striker id
    std::string n;
    float m = 0; ///< mass
    int img = 0;
    float p = 0; ///< force factor of a shot
    float f = 0; ///< friction
    float b = 0; ///< bounciness
    float a = 0; ///< length of the aim line; 0 or less: default length
    float t = 0; ///< turn time in seconds

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"i", &Me::i}, {"n", &Me::n}, {"m", &Me::m}, {"img", &Me::img}, {"p", &Me::p},
        {"f", &Me::f}, {"b", &Me::b}, {"a", &Me::a}, {"t", &Me::t},
    };
};

/// The striker catalogue, stored as a JSON array.
using Strikers = std::vector<StrikerAttributes>;

/// Returns the striker with this id. Returns the first striker if the id is unknown, and null if the
/// catalogue is empty.
inline const StrikerAttributes* findStriker(const Strikers& catalogue, int id) {
    if (catalogue.empty()) return nullptr;
    auto it = std::ranges::find(catalogue, id, &StrikerAttributes::i);
    return it == catalogue.end() ? &catalogue.front() : &*it;
}

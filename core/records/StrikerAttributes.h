#pragma once

#include "platform/Record.h"

#include <algorithm>

/// Properties of a striker in the catalogue, such as its mass and its friction.
struct StrikerAttributes {
    int id = 0; ///< striker id
    std::string name;
    float mass = 0; ///< mass
    int img = 0;
    float forceFactor = 0; ///< force factor of a shot
    float friction = 0;    ///< friction
    float bounciness = 0;  ///< bounciness
    float aimLength = 0;   ///< length of the aim line; 0 or less: default length
    float turnSeconds = 0; ///< turn time in seconds

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"i", &Me::id},         {"n", &Me::name},        {"m", &Me::mass},
        {"img", &Me::img},      {"p", &Me::forceFactor}, {"f", &Me::friction},
        {"b", &Me::bounciness}, {"a", &Me::aimLength},   {"t", &Me::turnSeconds},
    };
};

/// The striker catalogue, stored as a JSON array.
using Strikers = std::vector<StrikerAttributes>;

/// Returns the striker with this id. Returns the first striker if the id is unknown, and null if the
/// catalogue is empty.
inline const StrikerAttributes* findStriker(const Strikers& catalogue, int id) {
    if (catalogue.empty()) return nullptr;
    auto it = std::ranges::find(catalogue, id, &StrikerAttributes::id);
    return it == catalogue.end() ? &catalogue.front() : &*it;
}

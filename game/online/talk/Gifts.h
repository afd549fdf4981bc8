#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// A gift that players send each other in a match, "c1" to "c12".
struct Gift {
    std::string_view id;
    std::string_view look; ///< its picture in `assets/art/gifts`, and how it moves
    double soundAt;        ///< seconds from its arrival to its sound, which may begin before

    static const Gift all[12];
    /// Null for one that this game doesn't know.
    static const Gift* find(std::string_view id);

    std::string picture() const { return "gifts/" + std::string(look) + ".png"; }
    /// In coins.
    int64_t price() const;
};

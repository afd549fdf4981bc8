#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// A gift that players can send each other in a match. The ids are "c1" to "c12".
struct Gift {
    std::string_view id;
    std::string_view look; ///< name of its picture in `assets/art/gifts`, and of its animation
    double soundDelay;     ///< seconds from arrival to sound; negative if the sound is first

    static const Gift all[12];
    /// Returns null for a gift that this version of the app doesn't know.
    static const Gift* find(std::string_view id);

    std::string picture() const { return "gifts/" + std::string(look) + ".png"; }
    /// Returns the price in coins.
    int64_t price() const;
};

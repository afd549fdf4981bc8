#pragma once

#include <array>
#include <string>

/// Who sits at a seat, as screens show them.
struct SeatedPlayer {
    std::string name;
    std::string avatar; ///< a file of assets/art
    std::string frame = "brass";
    // Of players from elsewhere.
    std::string country; ///< two letters
    int level = 0;
};
using Seating = std::array<SeatedPlayer, 4>;

/// The players of the offline match that is chosen. No two have the same face.
Seating seatOfflinePlayers();

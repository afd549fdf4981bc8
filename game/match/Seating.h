#pragma once

#include "shared/services/PlayerCards.h"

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
    /// Nobody's where it has no name: the computer has none, and no friend at the same device.
    CardSubject card;
};
using Seating = std::array<SeatedPlayer, 4>;

/// The players of the offline match that is chosen. No two have the same face.
Seating seatOfflinePlayers();

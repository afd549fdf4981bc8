#pragma once

#include "shared/services/PlayerCards.h"

#include <array>
#include <string>

/// A player at a seat, as shown on screens.
struct SeatedPlayer {
    std::string name;
    std::string avatar; ///< image in assets/art
    std::string frame = "brass";
    // Set for online players only.
    std::string country; ///< two-letter code
    int level = 0;
    /// The profile card that opens after a tap on the player. The computer and friends at the same device
    /// have none: the card's name is empty.
    CardSubject card;
};
using Seating = std::array<SeatedPlayer, 4>;

/// Returns the players of the chosen offline match. No two of them have the same avatar.
Seating seatOfflinePlayers();

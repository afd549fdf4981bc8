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
    /// The data of the player's profile card. The name is empty for players without a card, such as the
    /// computer.
    CardSubject card;
};
using Seating = std::array<SeatedPlayer, 4>;

/// Returns the players of the chosen offline match. No two of them have the same avatar.
Seating seatOfflinePlayers();

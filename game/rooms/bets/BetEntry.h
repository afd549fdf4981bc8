#pragma once

#include "records/BetRoom.h"

/// Functions that leave the bet rooms for a match or for the home screen. Each returns false if the scene
/// doesn't change.
namespace BetEntry {

/// Continues the player's unfinished match, or starts the search for a new match with this bet. Returns false
/// if the player stays here, for example because they can't pay the fee.
bool startMatch(const BetRoom& bet);
bool goHome();

} // namespace BetEntry

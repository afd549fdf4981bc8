#pragma once

#include "records/BetRoom.h"

/// Leaves the bet rooms for a match or for the home screen. Both functions return whether the scene changes.
namespace BetEntry {

/// Returns to a match that the player hasn't finished. If there is none, starts the search for a match with
/// this bet, if the player can pay the fee.
bool enter(const BetRoom& bet);
bool leaveHome();

} // namespace BetEntry

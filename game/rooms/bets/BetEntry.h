#pragma once

#include "records/BetRoom.h"

/// The ways out of the bet rooms. Each says whether the player is on his way.
namespace BetEntry {

/// To the table: back to a match that he hasn't ended, else to the search for one, if he has the fee.
bool enter(const BetRoom& bet);
bool leaveHome();

} // namespace BetEntry

#pragma once

#include "match/Seating.h"
#include "records/PlayerStatus.h"

/// Returns the names, avatars and levels of the players of an online match. `match` is known from the start.
/// The levels come from the match's record of its players, which arrives later.
Seating seatOnlinePlayers(const PlayerStatus& match);

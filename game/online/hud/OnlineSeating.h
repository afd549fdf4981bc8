#pragma once

#include "match/Seating.h"
#include "records/PlayerStatus.h"

/// Returns the names, avatars and levels of an online match's players, from `match` and the stored
/// `Users_Node` record.
Seating seatOnlinePlayers(const PlayerStatus& match);

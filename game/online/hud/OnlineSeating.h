#pragma once

#include "match/Seating.h"
#include "records/PlayerStatus.h"

/// Returns the names, avatars and levels of the players of an online match. They come from the player status,
/// which is there from the start, and from the match's users record, which has the levels and arrives later.
Seating seatOnlinePlayers(const PlayerStatus& match);

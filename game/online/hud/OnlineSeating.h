#pragma once

#include "match/Seating.h"
#include "records/PlayerStatus.h"

/// The players of an online match as its records have them: the player status from the start, and the users
/// record, which knows the levels, as soon as it has come.
Seating seatOnlinePlayers(const PlayerStatus& match);

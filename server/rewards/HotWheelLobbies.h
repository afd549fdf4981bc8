#pragma once

#include "records/HotWheel.h"
#include "server/records/Function.h"
#include "server/records/Written.h"

/// The hot wheel, which turns for all at once.
///
/// Which lobby it is follows from the clock, and its colour from that and a secret. So all servers turn the
/// same wheel without a word between them, and nothing of it is stored but the players' bets. Each of these
/// is settled by itself when its lobby ends.
namespace HotWheelLobbies {

/// Lets read what is the same for all. The wheel turns from the first look on.
bool look(Change& change, const Caller& caller, const Path& place);
/// Tells how far the wheel has come.
void turn(Change& change, const Path& record);
/// Pays a bet whose lobby is over.
void settle(Change& change, const Path& record);
/// The server has stood still for so long, and the wheel with it.
void standStill(Change& change, const Path& record, int64_t pause);

/// The id of a lobby that is over, in place of the player's bet in it: he has been told, and it goes. Another
/// device may have brought a newer one meanwhile.
void dismiss(const Written& asked);

/// The colour of a lobby. Nobody else may know it before the wheel has turned.
ColorCodeEnum colorOf(Change& change, int64_t lobby);

} // namespace HotWheelLobbies

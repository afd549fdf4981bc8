#pragma once

#include "server/records/Function.h"

struct SuperShotCircle;

/// Once a day a free trick shot, and more for money. The server plays each shot itself: what the game says of
/// it beyond the striker's place, angle and force counts for nothing.
namespace TrickShots {

/// Shots that the player has bought.
inline Path boughtBy(const Caller& caller) { return {"system", "trickShots", caller.uid}; }

void pay(Change& change, const Caller& caller, const SuperShotCircle& prize);

} // namespace TrickShots

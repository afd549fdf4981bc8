#pragma once

#include "server/records/Function.h"

struct SuperShotCircle;

/// Trick shots: each player has a free one every day, and can buy more. The server simulates each shot
/// itself. It uses only the striker's position, angle and force from the request, so a manipulated client
/// can't claim a prize.
namespace TrickShots {

/// Returns the path of the number of shots that the player has bought.
inline Path boughtBy(const Caller& caller) { return {"system", "trickShots", caller.uid}; }

void pay(Change& change, const Caller& caller, const SuperShotCircle& prize);

} // namespace TrickShots

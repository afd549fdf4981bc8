#pragma once

#include "server/records/WriteRequest.h"

/// Values that players write to agree on a voice call, under "O/U/vc" of their match. A call connects two
/// players: the opponents of a match, or the two partners of a side in a match of four. A player can write
/// only under their own name.
///
///     v, vA, vB    the calls between two players: {a: number of calls, r: {r1: {i: 1, j: 1}, ...}}
///     v1 to v4     how ready a player's device is; 4 is ready
///     nr/<seat>    how often the player of this seat was rung
///     tA, tB       1 while the two players of that side talk
namespace CallMarks {

/// Returns whether the player may add their answer to an existing call.
bool answer(const WriteRequest& request);
/// Returns whether the player may add a new call. A new call has only the caller's own mark.
bool attempt(const WriteRequest& request);
/// Returns whether the player may write the number of calls. Each new call adds 1.
bool attempts(const WriteRequest& request);
/// Stores how often the partner was rung. The count can only grow, and has a limit, so nobody can ring
/// forever.
void ring(const WriteRequest& request);
/// Returns whether the player may write a status: "v1" to "v4", "tA" or "tB".
bool status(const WriteRequest& request);

} // namespace CallMarks

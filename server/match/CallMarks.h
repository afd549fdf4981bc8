#pragma once

#include "server/records/WriteRequest.h"

/// Values that players write to agree on a voice call, under "O/U/vc" of their match. A call connects two
/// players: the opponents of a match, or the two partners of a side in a match of four. Players can write
/// only in their own name.
///
///     v, vA, vB    the calls between two players: {a: number of calls, r: {r1: {i: 1, j: 1}, ...}}
///                  r1 is the first call; i and j are the seats of the players who have agreed to it
///     v1 to v4     whether the device of player 1 to 4 is ready; 4: ready, lower values: not ready
///     nr/<seat>    how often the player of this seat was rung
///     tA, tB       1 while the two players of that side talk
namespace CallMarks {

/// Returns whether the player may add their answer to an existing voice call.
bool answer(const WriteRequest& request);
/// Returns whether the player may start a new voice call. Its record must contain only the player's own mark.
bool attempt(const WriteRequest& request);
/// Returns whether the player may write the number of voice calls. Each new call adds 1.
bool attempts(const WriteRequest& request);
/// Stores how often the player has rung the other player of a voice call. The count can only grow, and has a
/// limit, so nobody can ring forever.
void ring(const WriteRequest& request);
/// Returns whether the player may write this status of a voice call: "v1" to "v4", "tA" or "tB".
bool status(const WriteRequest& request);

} // namespace CallMarks

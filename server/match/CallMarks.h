#pragma once

#include "server/records/WriteRequest.h"

/// Values that players write to agree on a voice call, under "O/U/vc" of their match.
///
///     v            calls between two opponents: {a: number of calls, r: {r1: {i: 1, j: 1}, ...}}
///                  r1 is the first call; i and j are the seat letters of the players who have agreed to it
///     vA, vB       the same for the two partners of a side in a match of four
///     v1 to v4     a value for each player: 4 means that their device is ready for a call
///     nr/<seat>    how often the player with this seat letter was rung
///     tA, tB       1 while the two players of that side talk
namespace CallMarks {

/// Returns whether the player may add their answer to an existing voice call.
bool canAnswer(const WriteRequest& request);
/// Returns whether the player may start this voice call. The value must be {<seat letter>: 1}, with the
/// player's own seat letter.
bool canStartCall(const WriteRequest& request);
/// Returns whether the player may store this value as the number of voice calls. It must be the number of
/// calls under "r".
bool canSetCallCount(const WriteRequest& request);
/// Stores how often the player has rung the other player of a voice call. The count can only grow, and has a
/// limit, so nobody can ring forever.
void ring(const WriteRequest& request);
/// Returns whether the player may write this status of a voice call: "v1" to "v4", "tA" or "tB".
bool canSetStatus(const WriteRequest& request);

} // namespace CallMarks

#pragma once

#include "server/records/Function.h"
#include "server/rewards/Days.h"

/// What the server keeps of a player's rewards, in one record. A feature has its own part.
namespace Rewards {

inline Path bookOf(const Caller& caller) { return {"system", "rewards", caller.uid}; }

/// How many he has; they don't go by days.
inline Path bumperSpinsOf(const Caller& caller) { return {"economy", "S", caller.uid, "b", "ba"}; }
/// Spins of the daily or the lucky wheel that he has won beside those that time brings.
inline Path wonSpinsOf(const Caller& caller, const char* wheel) {
    return bookOf(caller) / "wonSpins" / wheel;
}

/// The zone that the game tells, under either name.
const Json& zoneIn(const Json& arguments);

/// Does a function once for each claim that a game names, and gives who asks again the same answer.
Json once(Function& pay, Change& change, const Caller& caller, const Json& arguments);

/// The reply for what has been done before, with what the player has instead.
Json doneBefore(Json with = Json::object());

} // namespace Rewards

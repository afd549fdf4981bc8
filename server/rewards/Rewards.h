#pragma once

#include "server/account/Accounts.h"
#include "server/records/Function.h"
#include "server/rewards/Days.h"

/// The server's data about a player's rewards. All features share one record, and each has its own part
/// there.
namespace Rewards {

inline Path pathOf(const Caller& caller) { return {"system", "rewards", caller.uid}; }

using Accounts::balancesOf;
/// Key of the player's free power aims in the record of their balances.
inline constexpr const char* PowerAims = "pa";

/// Returns the path of the number of bumper spins that the player has. Unused bumper spins stay available on
/// later days.
inline Path bumperSpinsOf(const Caller& caller) { return {"economy", "S", caller.uid, "b", "ba"}; }
/// Returns the path of the spins that the player has won, in addition to the regular free ones. `wheel` is
/// "daily" or "lucky".
inline Path wonSpinsOf(const Caller& caller, const char* wheel) {
    return pathOf(caller) / "wonSpins" / wheel;
}

/// Returns the time zone that the client has sent in the member "tz" or "z".
const Json& zoneIn(const Json& arguments);

/// Runs `pay`, a function that pays a reward, only once for each claim id. If the client repeats the claim,
/// returns the same answer again.
Json payOnce(Function& pay, Change& change, const Caller& caller, const Json& arguments);

/// Returns the answer for a reward that the player already has. `extraFields` has further fields, such as the
/// current count.
Json alreadyClaimed(Json extraFields = Json::object());

} // namespace Rewards

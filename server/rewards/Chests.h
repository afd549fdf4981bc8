#pragma once

#include "server/numbers/MatchKind.h"
#include "server/records/Change.h"

/// The chests that players win in matches. Each player has three slots, and can unlock only one chest at a
/// time.
namespace Chests {

/// Puts a chest of the match's city into a free slot of the winner. Returns the kind of the chest: "p", "e",
/// "m" or "gm". Returns an empty text if the city has no chests, or if no slot is free.
std::string win(Change& change, const std::string& uid, const MatchKind& match);

} // namespace Chests

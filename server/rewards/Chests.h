#pragma once

#include "server/numbers/MatchKind.h"
#include "server/records/Change.h"

/// The chests that players win in matches: three slots each, of which one is being unlocked at a time.
namespace Chests {

/// Puts a chest of the match's city into a free slot of who has won there. Gives its kind: "p", "e", "m" or
/// "gm"; empty where there is none to win, or no room for it.
std::string win(Change& change, const std::string& uid, const MatchKind& match);

} // namespace Chests

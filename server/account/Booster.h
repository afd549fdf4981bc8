#pragma once

#include "server/records/Change.h"

/// The booster doubles all experience from matches, for the number of days that the player has bought.
namespace Booster {

void add(Change& change, const Caller& caller, int64_t days);
bool isOn(Change& change, const std::string& uid);
/// Marks the booster as ended, which notifies the player's clients. The server calls this at the deadline of
/// the `stats` record, which `add` has set to the booster's end.
void end(Change& change, const Path& stats);

} // namespace Booster

#pragma once

#include "server/records/Change.h"

/// The booster doubles all experience from matches, for the number of days that the player has bought.
namespace Booster {

void add(Change& change, const Caller& caller, int64_t days);
bool isOn(Change& change, const std::string& uid);
/// Runs when the booster's time is up, and notifies the player's clients.
void end(Change& change, const Path& stats);

} // namespace Booster

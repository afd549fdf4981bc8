#pragma once

#include "server/records/Change.h"

/// It doubles all experience from matches, for the days it was bought for.
namespace Booster {

void add(Change& change, const Caller& caller, int64_t days);
bool isOn(Change& change, const std::string& uid);
/// When a stats record is due: games are told that it has run out.
void end(Change& change, const Path& stats);

} // namespace Booster

#pragma once

#include "server/records/Change.h"

/// How often each level of the campaign is begun and won, by all players.
namespace Levels {

/// Servers that share their records would all write the counts all the time. So each counts by itself, and
/// adds that to them once a minute.
void addUp(Change& change, const Path& own);

} // namespace Levels

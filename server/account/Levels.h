#pragma once

#include "server/records/Change.h"

/// How often each level of the campaign is begun and won, by all players.
namespace Levels {

/// That a campaign may have.
inline constexpr size_t Most = 2000;

/// Servers that share their records would all write the counts all the time. So each counts by itself, and
/// adds that to them once a minute.
void addUp(Change& change, const Path& own);

} // namespace Levels

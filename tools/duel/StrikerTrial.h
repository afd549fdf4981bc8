#pragma once

#include "records/GameTypes.h"
#include "records/StrikerAttributes.h"

/// Measures how often a striker wins, to check that it has no unfair advantage.
namespace StrikerTrial {

/// Returns the share of matches that the striker wins against the standard striker. A draw counts as half a
/// win. The computer plays both sides equally well, in all variants and from both seats. The matches run on
/// all cores.
double winRate(const StrikerAttributes& striker, AITier tier, int matches, int seed);

} // namespace StrikerTrial

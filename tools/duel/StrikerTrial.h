#pragma once

#include "records/GameTypes.h"
#include "records/StrikerAttributes.h"

/// Measures whether a striker is fair.
namespace StrikerTrial {

/// The share that it wins of matches against the usual one, in all variants, from both seats, and between
/// computer players of one strength. They run on all cores.
double wins(const StrikerAttributes& striker, AITier tier, int matches, int seed);

} // namespace StrikerTrial

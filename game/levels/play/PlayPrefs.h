#pragma once

#include "shared/prefs/Pref.h"

// The levels whose first start and first end were already reported to the developers' log, so that they
// aren't reported as the first again.
namespace Prefs {

extern const Pref<int> levelPlayedFirst; // position of the level whose first start was logged last
extern const Pref<int>
    levelCompletedFirst; // position of the level whose first end, won or lost, was logged last

extern const PrefTable playRows;

} // namespace Prefs

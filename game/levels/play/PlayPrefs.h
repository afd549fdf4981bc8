#pragma once

#include "shared/prefs/Pref.h"

// What the makers' log has been told of the newest level.
namespace Prefs {

extern const Pref<int> levelPlayedFirst;    // position of the level whose first start was logged last
extern const Pref<int> levelCompletedFirst; // the same for its first end, won or lost

extern const PrefTable playRows;

} // namespace Prefs

#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<int> levelPlayedFirst; // position of the level whose first start was logged last
extern const Pref<int>
    levelCompletedFirst; // position of the level whose first end, won or lost, was logged last

extern const PrefTable playRows;

} // namespace Prefs

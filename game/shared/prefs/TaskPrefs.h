#pragma once

#include "shared/prefs/Pref.h"

// The daily tasks.
namespace Prefs {

extern const Pref<bool> IsDailyTaskActive;
extern const Pref<int> DTLevelLock; // the lowest level that gets any

extern const PrefTable taskRows;

} // namespace Prefs

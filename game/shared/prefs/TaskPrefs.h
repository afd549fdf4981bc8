#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the daily tasks.
namespace Prefs {

extern const Pref<bool> IsDailyTaskActive;
extern const Pref<int> DTLevelLock; // lowest player level that gets daily tasks

extern const PrefTable taskRows;

} // namespace Prefs

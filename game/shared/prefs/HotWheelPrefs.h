#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the "hot wheel", a game of chance in which players bet coins on a colour.
namespace Prefs {

extern const Pref<bool> IsHotWheelActive;
extern const Pref<int> HotWheelFileVersion; // version of the schedule that this device has stored

extern const PrefTable hotWheelRows;

} // namespace Prefs

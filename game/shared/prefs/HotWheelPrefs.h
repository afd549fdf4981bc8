#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the hot wheel.
namespace Prefs {

extern const Pref<bool> IsHotWheelActive;
extern const Pref<int> HotWheelFileVersion; // version of the schedule that this device has stored

extern const PrefTable hotWheelRows;

} // namespace Prefs

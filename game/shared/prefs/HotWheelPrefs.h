#pragma once

#include "shared/prefs/Pref.h"

// The hot wheel.
namespace Prefs {

extern const Pref<bool> IsHotWheelActive;
extern const Pref<int> HotWheelFileVersion; // of its hours, as this device has them

extern const PrefTable hotWheelRows;

} // namespace Prefs

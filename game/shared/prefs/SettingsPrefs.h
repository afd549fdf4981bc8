#pragma once

#include "shared/prefs/Pref.h"

// Preferences that the player or a developer switches on and off.
namespace Prefs {

extern const Pref<bool> IsMusicOn;
extern const Pref<bool> IsSfxOn;
extern const Pref<bool> IsChatOn;
extern const Pref<bool> IsCoinsNumeralValueOn; // true to show all digits of an amount instead of K, M, B
extern const Pref<bool> IsHighPerformanceOn;

// --- Switches on the developer screen

extern const Pref<bool> DevModeOn;
extern const Pref<int> ToggleUnlockAssets; // 1 to show developers all cosmetic items as unlocked

extern const PrefTable settingsRows;

} // namespace Prefs

#pragma once

#include "shared/prefs/Pref.h"

// The switches of the player and of developers.
namespace Prefs {

extern const Pref<bool> IsMusicOn;
extern const Pref<bool> IsSfxOn;
extern const Pref<bool> IsChatOn;
extern const Pref<bool> IsCoinsNumeralValueOn; // all digits instead of K, M, B
extern const Pref<bool> IsHighPerformanceOn;

// --- Developer screen

extern const Pref<bool> DevModeOn;
extern const Pref<int> ToggleUnlockAssets; // developers see all assets unlocked

extern const PrefTable settingsRows;

} // namespace Prefs

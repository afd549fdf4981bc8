#pragma once

#include "shared/prefs/PrefsRow.h"

// The switches of the player and of developers.
// clang-format off
PREF_TABLE(Prefs, settingsRows,
    (bool, IsMusicOn, "SOUND_KEY", true)
    (bool, IsSfxOn, "SFX_KEY", true)
    (bool, IsChatOn, "chat", true)
    (bool, IsCoinsNumeralValueOn, "IsCoinsNumeralValueOn", false) // all digits instead of K, M, B
    (bool, IsHighPerformanceOn, "IsHighPerformanceOn", true)

    // --- Developer screen

    (bool, DevModeOn, "dev_mode", false)
    (int, ToggleUnlockAssets, "ToggleUnlockAssets", 0) // developers see all assets unlocked
)
// clang-format on

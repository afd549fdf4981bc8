#include "shared/prefs/SettingsPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, settingsRows,
    (bool, IsMusicOn, "SOUND_KEY", true)
    (bool, IsSfxOn, "SFX_KEY", true)
    (bool, IsChatOn, "chat", true)
    (bool, IsCoinsNumeralValueOn, "IsCoinsNumeralValueOn", false)
    (bool, IsHighPerformanceOn, "IsHighPerformanceOn", true)

    (bool, DevModeOn, "dev_mode", false)
    (int, ToggleUnlockAssets, "ToggleUnlockAssets", 0)
)
// clang-format on

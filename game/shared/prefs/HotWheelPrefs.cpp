#include "shared/prefs/HotWheelPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, hotWheelRows,
    (bool, IsHotWheelActive, "active_hotwheel", false)
    (int, HotWheelFileVersion, "hw_fv", 0)
)
// clang-format on

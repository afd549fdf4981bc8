#include "shared/prefs/TaskPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, taskRows,
    (bool, IsDailyTaskActive, "isDailyTaskActive", false)
    (int, DTLevelLock, "DTLevelLock", 2)
)
// clang-format on

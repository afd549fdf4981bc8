#pragma once

#include "shared/prefs/PrefsRow.h"

// The daily tasks.
// clang-format off
PREF_TABLE(Prefs, taskRows,
    (bool, IsDailyTaskActive, "isDailyTaskActive", false)
    (int, DTLevelLock, "DTLevelLock", 2) // the lowest level that gets any
)
// clang-format on

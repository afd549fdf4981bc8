#pragma once

#include "shared/prefs/PrefsRow.h"

// What one result leaves for the next.
// clang-format off
PREF_TABLE(Prefs, resultRows,
    (int, ConfettiIndex, "confettiIndex", -1) // of the last game over
)
// clang-format on

#include "matchui/result/ResultPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, resultRows,
    (int, ConfettiIndex, "confettiIndex", -1)
)
// clang-format on

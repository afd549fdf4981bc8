#include "levels/play/PlayPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, playRows,
    (int, levelPlayedFirst, "levelPlayedFirst", -1)
    (int, levelCompletedFirst, "levelCompletedFirst", -1)
)
// clang-format on

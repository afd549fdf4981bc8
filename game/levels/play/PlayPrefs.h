#pragma once

#include "shared/prefs/PrefsRow.h"

// What the makers' log has been told of the newest level.
// clang-format off
PREF_TABLE(Prefs, playRows,
    (int, levelPlayedFirst, "levelPlayedFirst", -1) // position of the level whose first start was logged last
    (int, levelCompletedFirst, "levelCompletedFirst", -1) // the same for its first end, won or lost
)
// clang-format on

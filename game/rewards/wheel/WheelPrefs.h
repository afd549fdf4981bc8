#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, wheelRows,
    (bool, IsLuckySpinPaid, "paid_lucky_spin", false, {.perUser = true}) // by a video, and yet to be taken
)
// clang-format on

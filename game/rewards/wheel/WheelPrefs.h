#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, wheelRows,
    (bool, IsLuckySpinPaid, "paid_lucky_spin", false, {.perUser = true}) // by a video, and yet to be taken
    (std::string, LuckySpinClaim, "lucky_spin_claim", "", {.perUser = true}) // the id under which that is paid
)
// clang-format on

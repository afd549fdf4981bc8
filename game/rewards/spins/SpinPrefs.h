#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, spinRows,
    (std::string, DailyBonusClaimDate, "DBDate") // server days on which a wheel was shown
    (std::string, LuckyBonusClaimDate, "LBDate")
)
// clang-format on

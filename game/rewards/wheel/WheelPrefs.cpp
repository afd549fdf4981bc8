#include "rewards/wheel/WheelPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, wheelRows,
    (bool, IsLuckySpinPaid, "paid_lucky_spin", false, {.perUser = true})
    (std::string, LuckySpinClaim, "lucky_spin_claim", "", {.perUser = true})
)
// clang-format on

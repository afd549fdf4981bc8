#include "rewards/spins/SpinPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, spinRows,
    (std::string, DailyBonusClaimDate, "DBDate")
    (std::string, LuckyBonusClaimDate, "LBDate")
    (std::string, WheelState, "wheelState", "", {.perServer = true, .lifetime = Until::SignOut})
)
// clang-format on

#include "backend/claims/ClaimPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, claimRows,
    (std::string, OwedRewards, "owed_rewards", "[]", {.perUser = true})
    (std::string, ClaimingDevice, "claiming_device", "")
    (std::string, StepClaim, "timeline_claim", "", {.perUser = true})
    (std::string, OwedStep, "owed_timeline_step", "", {.perUser = true})
    (bool, IsLuckySpinPaid, "paid_lucky_spin", false, {.perUser = true})
    (std::string, LuckySpinClaim, "lucky_spin_claim", "", {.perUser = true})
)
// clang-format on

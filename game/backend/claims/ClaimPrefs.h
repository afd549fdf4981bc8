#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, claimRows,
    (std::string, OwedRewards, "owed_rewards", "[]", {.perUser = true}) // a list of RewardClaims::Owed
    (std::string, StepClaim, "timeline_claim", "", {.perUser = true}) // the id under which the step that is owed is paid
)
// clang-format on

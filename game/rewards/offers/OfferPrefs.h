#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, offerRows,
    (std::string, OwedRewards, "owed_rewards", "[]", {.perUser = true}) // a list of RewardClaims::Owed
)
// clang-format on

#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> OwedRewards;    // a list of RewardClaims::Owed
extern const Pref<std::string> ClaimingDevice; // prefix of the ids of this device's claims

// Preferences in which an older version of the game stored its claims. `RewardClaims` moves them to
// `OwedRewards`.
extern const Pref<std::string> OwedStep, StepClaim; // a video of the reward timeline
extern const Pref<bool> IsLuckySpinPaid;            // a claim for a lucky spin
extern const Pref<std::string> LuckySpinClaim;

extern const PrefTable claimRows;

} // namespace Prefs

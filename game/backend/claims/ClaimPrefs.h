#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> OwedRewards;    // a list of RewardClaims::Owed
extern const Pref<std::string> ClaimingDevice; // what the ids of its claims begin with

// What the version before this one kept for itself, each beside the id of its claim. It is only taken over.
extern const Pref<std::string> OwedStep, StepClaim; // a video of the timeline
extern const Pref<bool> IsLuckySpinPaid;            // one for a lucky spin
extern const Pref<std::string> LuckySpinClaim;

extern const PrefTable claimRows;

} // namespace Prefs

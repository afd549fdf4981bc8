#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> OwedRewards; // a list of RewardClaims::Owed
extern const Pref<std::string> StepClaim;   // the id under which the step that is owed is paid

extern const PrefTable claimRows;

} // namespace Prefs

#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> DailyBonusClaimDate; // server days on which a wheel was shown
extern const Pref<std::string> LuckyBonusClaimDate;

extern const PrefTable spinRows;

} // namespace Prefs

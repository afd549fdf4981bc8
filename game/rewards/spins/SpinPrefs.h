#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> DailyBonusClaimDate; // server day on which the daily wheel was last shown
extern const Pref<std::string> LuckyBonusClaimDate;
extern const Pref<std::string> WheelState; // `DailySpinStats` record

extern const PrefTable spinRows;

} // namespace Prefs

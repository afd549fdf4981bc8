#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<bool> IsLuckySpinPaid;       // by a video, and yet to be taken
extern const Pref<std::string> LuckySpinClaim; // the id under which that is paid

extern const PrefTable wheelRows;

} // namespace Prefs

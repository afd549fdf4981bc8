#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> OwedStep; // TimelineClaims::Owed, empty for none

extern const PrefTable timelineRows;

} // namespace Prefs

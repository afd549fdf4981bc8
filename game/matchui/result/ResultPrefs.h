#pragma once

#include "shared/prefs/Pref.h"

// Preferences that one result screen stores for the next.
namespace Prefs {

extern const Pref<int> ConfettiIndex; // celebration on the last result screen

extern const PrefTable resultRows;

} // namespace Prefs

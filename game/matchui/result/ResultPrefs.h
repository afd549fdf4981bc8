#pragma once

#include "shared/prefs/Pref.h"

// What one result leaves for the next.
namespace Prefs {

extern const Pref<int> ConfettiIndex; // of the last game over

extern const PrefTable resultRows;

} // namespace Prefs

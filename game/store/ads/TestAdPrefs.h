#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

// What the test adverts do: "" they work; "none" there is none; "slow" each takes 8 s to load; "broken" they
// load, and then don't open
extern const Pref<std::string> TestAdverts;

extern const PrefTable testAdRows;

} // namespace Prefs

#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

// Behaviour of the test adverts. Empty: they work. "none": no advert is available. "slow": each advert takes
// 8 s to load. "broken": adverts are loaded, but can't be shown.
extern const Pref<std::string> TestAdverts;

extern const PrefTable testAdRows;

} // namespace Prefs

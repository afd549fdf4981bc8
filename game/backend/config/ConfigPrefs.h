#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> ConfiguredBy; // the server whose values the preferences mirror

extern const PrefTable configRows;

} // namespace Prefs

#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> ConfiguredBy; // the server that sent the stored settings

extern const PrefTable configRows;

} // namespace Prefs

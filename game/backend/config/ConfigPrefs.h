#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, configRows,
    (std::string, ConfiguredBy, "configuredBy") // the server whose values the preferences mirror
)
// clang-format on

#include "backend/config/ConfigPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, configRows,
    (std::string, ConfiguredBy, "configuredBy")
)
// clang-format on

#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, assetRows,
    (int, Bundle_AssetStore_version, "AssetStore_v", 0) // of the catalogue that was fetched last
)
// clang-format on

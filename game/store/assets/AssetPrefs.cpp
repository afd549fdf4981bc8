#include "store/assets/AssetPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, assetRows,
    (int, Bundle_AssetStore_version, "AssetStore_v", 0)
    (std::string, CityChests, "cityChests", "", {.perServer = true})
)
// clang-format on

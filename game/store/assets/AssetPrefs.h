#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<int> Bundle_AssetStore_version; // version of the item catalogue that was loaded last
extern const Pref<std::string> CityChests;        // `BetDataClass` record

extern const PrefTable assetRows;

} // namespace Prefs

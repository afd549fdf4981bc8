#pragma once

#include "records/AssetConfig.h"
#include "records/BetDataClass.h"

/// assets.json: all items that a player can own. They are the catalogue that is built into the app, and later
/// changes.
struct AssetsData {
    Assets catalogue;
    BetDataClass chests; ///< the chests that can be won in each city
    int videosADay = 0;  ///< limit for videos a day, because the server can't verify that they were watched
};

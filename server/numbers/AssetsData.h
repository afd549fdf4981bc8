#pragma once

#include "records/AssetConfig.h"
#include "records/BetDataClass.h"

/// assets.json: everything that a player can own. It consists of the game's built-in catalogue and later
/// changes.
struct AssetsData {
    Assets catalogue;
    BetDataClass chests; ///< the chests that can be won in each city
    int videosADay = 0;  ///< limit for videos a day, because the server can't verify that they were watched
};

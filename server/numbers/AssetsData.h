#pragma once

#include "records/AssetConfig.h"
#include "records/BetDataClass.h"

/// assets.json: changes to the items that players can own. The items themselves are built into the app.
struct AssetsData {
    Assets catalogue;
    BetDataClass chests; ///< the chests that can be won in each city
    int videosADay = 0;  ///< limit for videos a day, because the server can't verify that they were watched
};

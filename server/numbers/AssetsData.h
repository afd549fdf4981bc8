#pragma once

#include "records/AssetConfig.h"
#include "records/BetDataClass.h"

/// assets.json: what can be owned. The game's own catalogue, with what has changed since.
struct AssetsData {
    Assets catalogue;
    BetDataClass chests; ///< that a win in each city can bring
    int videosADay = 0;  ///< that count for a player's assets; nobody can tell whether one was watched
};

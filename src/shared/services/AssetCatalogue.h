#pragma once

#include "platform/Reply.h"
#include "shared/records/BetDataClass.h"

/// What there is to own, and what of it the player has. An online match can't be drawn without it.
class AssetCatalogue {
public:
    virtual ~AssetCatalogue() = default;
    virtual bool isLoaded() const = 0;
    /// Asks the server anew. Answers when that has ended, well or not.
    virtual void GetAssetStoreData(Reply<> done = {}) = 0;
    /// The chests of the bet cities, which come with it.
    virtual BetDataClass BetCityData() const { return {}; }
};

#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/ChestSlotConfig.h"
#include "shared/services/ShopRedirection.h"

/// One thing that was in a chest: pieces of an asset, coins, or gems.
class ChestCard : public Row {
public:
    enum class Place {
        InChest,
        Dealt, ///< large, before the player
        Taken, ///< it has gone to what the player owns
    };

    ChestCard(int asset, const RewardAssets& reward);
    ChestCard(ShopRedirection::Currency currency, int amount);
    /// How glad a player is of this asset, beside others.
    int worth() const { return 2 * int(category.get()) + 3 * (reward.lockedStatus == AssetConfig::ForSale); }

    /// Of coins and gems; empty for an asset.
    Prop<std::string> icon{*this, "icon"};
    Text Name{*this, "Name"};
    /// So many coins, gems or pieces.
    Text assetPieces{*this, "assetPieces"};
    /// The asset's `AssetSight`.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Prop<AssetCategory> category{*this, "category"};
    Text rarity{*this, "rarity"};
    /// The parts of its pieces that the player had, and has now.
    Prop<double> before{*this, "before"}, now{*this, "now"};
    /// Its last piece was in this chest: it can be bought now.
    Prop<bool> complete{*this, "complete", false};
    /// That, or how many are still missing.
    Text standing{*this, "standing"};

    /// The finest asset in its chest.
    Prop<bool> isBest{*this, "isBest"};

    Prop<Place> place{*this, "place", Place::InChest};

private:
    void showPieces();

    const int id = -1;
    const RewardAssets reward;
};

#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/ChestSlotConfig.h"
#include "shared/services/ShopRedirection.h"

/// A card for one item from a chest: pieces of an asset, coins, or gems.
class ChestCard : public Row {
public:
    enum class Place {
        InChest,
        Dealt, ///< shown large, in front of the player
        Taken, ///< added to what the player owns
    };

    ChestCard(int asset, const RewardAssets& reward);
    ChestCard(ShopRedirection::Currency currency, int amount);
    /// Ranks the assets of a chest: rare and newly completed assets are worth more.
    int worth() const { return 2 * int(category.get()) + 3 * (reward.lockedStatus == AssetConfig::ForSale); }

    /// Picture of coins or gems. Empty for an asset.
    Prop<std::string> icon{*this, "icon"};
    Text Name{*this, "Name"};
    /// Number of coins, gems or pieces.
    Text assetPieces{*this, "assetPieces"};
    /// The pictures of the asset, from its `AssetSight`.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Prop<AssetCategory> category{*this, "category"};
    Text rarity{*this, "rarity"};
    /// Share of the asset's pieces that the player had before and has now, from 0 to 1.
    Prop<double> before{*this, "before"}, now{*this, "now"};
    /// True if the chest contained the last missing piece. The asset can then be bought.
    Prop<bool> complete{*this, "complete", false};
    /// Says that the asset is complete, or how many pieces are missing.
    Text standing{*this, "standing"};

    /// True for the most valuable asset of the chest.
    Prop<bool> isBest{*this, "isBest"};

    Prop<Place> place{*this, "place", Place::InChest};

private:
    void showPieces();

    const int id = -1;
    const RewardAssets reward;
};

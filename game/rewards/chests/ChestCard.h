#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/ChestSlotConfig.h"
#include "shared/services/ShopRedirection.h"

/// A card for one part of a chest's contents: pieces of an item, coins, or gems.
class ChestCard : public Row {
public:
    enum class Place {
        InChest,
        Dealt, ///< shown large, in front of the player
        Taken, ///< added to what the player owns
    };

    ChestCard(int assetId, const RewardAssets& reward);
    ChestCard(ShopRedirection::Currency currency, int amount);
    /// Returns a score that decides which item is the best one in a chest. Rare and newly completed items
    /// score higher.
    int score() const {
        // A complete item is better than an incomplete one that is rarer by one category.
        constexpr int CategoryScore = 2, CompleteScore = 3;
        bool isComplete = reward.lockedStatus == AssetConfig::ForSale;
        return CategoryScore * int(category.get()) + (isComplete ? CompleteScore : 0);
    }

    /// The picture of coins or gems. Empty if the card shows an item.
    Prop<std::string> icon{*this, "icon"};
    Text Name{*this, "Name"};
    /// Number of coins, gems or pieces.
    Text assetPieces{*this, "assetPieces"};
    /// The item's image. If the item is a frame or an avatar, `look` is the frame and `portrait` is the image
    /// inside.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Prop<AssetCategory> category{*this, "category"};
    Text rarity{*this, "rarity"};
    /// The collected fraction of the item's pieces, before and after the chest was opened.
    Prop<double> before{*this, "before"}, now{*this, "now"};
    /// True if the chest contained the last missing piece. The player can then buy the item.
    Prop<bool> complete{*this, "complete", false};
    /// Says that the item is complete, or how many pieces are missing.
    Text standing{*this, "standing"};

    /// True for the most valuable item of the chest.
    Prop<bool> isBest{*this, "isBest"};

    Prop<Place> place{*this, "place", Place::InChest};

private:
    void showPieces();

    const int assetId = -1;
    const RewardAssets reward;
};

#include "rewards/chests/ChestCard.h"

#include "store/assets/AssetsManager.h"
#include "store/page/AssetOffer.h"

#include <algorithm>

ChestCard::ChestCard(int assetId, const RewardAssets& reward) : assetId(assetId), reward(reward) {
    auto* asset = assetsManager().GetAssetByID(assetId);
    AssetImages images(assetId, asset ? asset->type : AssetType::STRIKER);
    look = images.look;
    portrait = images.portrait; // the picture inside a frame
    if (asset) {
        Name = AssetsManager::displayName(*asset);
        category = asset->category;
    }
    rarity.term(category == AssetCategory::EPIC ? "asset_epic" : "asset_rare");
    rarity.show(category == AssetCategory::EPIC || category == AssetCategory::RARE);
    assetPieces = "+" + std::to_string(reward.gainedPieces);
    assetsManager().onChanged.connect(this, [this] { showPieces(); });
    showPieces();
}

ChestCard::ChestCard(ShopRedirection::Currency currency, int amount) {
    bool isGems = currency == ShopRedirection::Currency::Gems;
    icon = isGems ? "icons/gem.png" : "icons/coin.png";
    Name.term(isGems ? "account_gems" : "account_coins");
    assetPieces = "+" + std::to_string(amount);
    rarity.hide();
    standing.hide();
}

void ChestCard::showPieces() {
    auto* asset = assetsManager().GetAssetByID(assetId);
    int requiredPieces = asset ? asset->pieces : 0, ownedPieces = asset ? asset->ownedPieces : 0;
    auto fraction = [requiredPieces](int pieces) {
        return requiredPieces > 0 ? std::clamp(double(pieces) / requiredPieces, 0.0, 1.0) : 0;
    };
    before = fraction(ownedPieces - reward.gainedPieces); // before the chest was opened
    // An item whose pieces are all collected is for sale, but the player doesn't own it yet.
    bool hasAllPieces = reward.lockedStatus == AssetConfig::ForSale;
    complete = hasAllPieces && before < 1;
    now = complete ? 1 : fraction(ownedPieces);
    // Shows no text if the item was already complete before this chest was opened.
    bool isPartlyCollected = reward.lockedStatus == AssetConfig::Locked && requiredPieces > 0;
    standing.show(complete || isPartlyCollected);
    if (complete)
        standing.term("chest_asset_complete");
    else
        standing.term("chest_pieces_missing",
                      {{"X", std::to_string(std::max(0, requiredPieces - ownedPieces))}});
}

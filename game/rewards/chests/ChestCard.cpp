#include "rewards/chests/ChestCard.h"

#include "store/assets/AssetsManager.h"
#include "store/page/AssetOffer.h"

#include <algorithm>

ChestCard::ChestCard(int id, const RewardAssets& reward) : id(id), reward(reward) {
    auto* known = assetsManager().GetAssetByID(id);
    AssetSight sight(id, known ? known->type : AssetType::STRIKER);
    look = sight.look;
    portrait = sight.portrait;
    if (known) {
        Name = AssetsManager::shownName(*known);
        category = known->category;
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
    auto* known = assetsManager().GetAssetByID(id);
    int all = known ? known->pieces : 0, owned = known ? known->ownedPieces : 0;
    auto part = [all](int pieces) { return all > 0 ? std::clamp(double(pieces) / all, 0.0, 1.0) : 0; };
    before = part(owned - reward.gainedPieces);
    complete = reward.lockedStatus == AssetConfig::ForSale && before < 1;
    now = complete ? 1 : part(owned);
    // Shows no text if the item was already complete before this chest was opened.
    standing.show(complete || (reward.lockedStatus == AssetConfig::Locked && all > 0));
    if (complete)
        standing.term("chest_asset_complete");
    else
        standing.term("chest_pieces_missing", {{"X", std::to_string(std::max(0, all - owned))}});
}

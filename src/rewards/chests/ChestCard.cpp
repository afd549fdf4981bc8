/*
 * Fills a card with either the pieces of an asset or an amount of currency. An asset's card
 * listens to the assets manager and recomputes its progress in showPieces() at each change; a
 * currency card has no progress and doesn't listen.
 */
#include "rewards/chests/ChestCard.h"

#include "shared/Formatter.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetOffer.h"

#include <algorithm>

ChestCard::ChestCard(int id, const RewardAssets& reward) : id(id), gained(reward.gainedPieces) {
    auto* known = assetsManager().GetAssetByID(id);
    // An id that isn't known is pictured as a striker, and its name stays unset.
    AssetSight sight(id, known ? known->type : AssetType::STRIKER);
    look = sight.look;
    portrait = sight.portrait;
    if (known) {
        Name = known->AssetName;
        category = known->category;
    }
    rarity.term(category == AssetCategory::EPIC ? "asset_epic" : "asset_rare");
    rarity.show(category == AssetCategory::EPIC || category == AssetCategory::RARE);
    assetPieces = "+" + std::to_string(gained);
    complete = reward.lockedStatus == AssetConfig::ForSale;
    assetsManager().onChanged.connect(this, [this] { showPieces(); });
    showPieces();
}

ChestCard::ChestCard(ShopRedirection::Currency currency, int amount) {
    bool isGems = currency == ShopRedirection::Currency::Gems;
    icon = isGems ? "icons/gem.png" : "icons/coin.png";
    Name.term(isGems ? "account_gems" : "account_coins");
    assetPieces = "+" + Formatter::AbbreviateNumber(amount);
    rarity.hide();
    standing.hide();
}

void ChestCard::showPieces() {
    auto* known = assetsManager().GetAssetByID(id);
    // Also keeps `part` from dividing by zero.
    bool isCounted = known && known->pieces > 0;
    standing.show(isCounted);
    if (!isCounted) return;
    auto part = [&](int pieces) { return std::clamp(double(pieces) / known->pieces, 0.0, 1.0); };
    // The owned count is taken to include this chest's pieces already. With 10 needed, 7 owned and
    // 3 gained, the bar runs from 0.4 to 0.7; a count still below the gain is clamped to 0.
    before = part(known->ownedPieces - gained);
    // A completed asset shows a full bar whatever the count says.
    now = complete ? 1 : part(known->ownedPieces);
    if (complete)
        standing.term("chest_asset_complete");
    else
        standing.term("chest_pieces_missing",
                      {{"X", std::to_string(std::max(0, known->pieces - known->ownedPieces))}});
}

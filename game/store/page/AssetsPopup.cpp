#include "store/page/AssetsPopup.h"

#include "shared/AssetsList.h"
#include "shared/session/PlayerStats.h"

namespace {

/// Returns the name of the equipped item's pictures.
std::string equippedImage(AssetType type) {
    constexpr int DefaultItem = -1; // `GetAssets` returns the default item for an unknown id
    auto* id = equippedAssets().find(equippedKey(type));
    return assetsList().GetAssets(id ? *id : DefaultItem, type).imageName;
}

const char* categoryTerm(AssetCategory category) {
    static constexpr const char* terms[] = {"asset_standard", "asset_rare", "asset_epic",
                                            "asset_welcome_reward", "asset_in_app_purchase"};
    return terms[size_t(category)];
}

} // namespace

AssetsPopup::AssetsPopup(int id, AssetType type, AssetOffer::Seller seller)
    : PopupAnimation("AssetsPopup"), offer(*this, seller) {
    offer.Init(id, type);
    qualities.showFor(id, type);
    txtCategory.term(categoryTerm(offer.category));
    // The picture shows the item together with the player's other items.
    board = equippedImage(AssetType::THEME);
    tokens = equippedImage(AssetType::PUCK);
    striker = equippedImage(AssetType::STRIKER);
    offer.onUsed = [this] { HideAnim(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

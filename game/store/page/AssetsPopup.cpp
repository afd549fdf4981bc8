#include "store/page/AssetsPopup.h"

#include "shared/AssetsList.h"
#include "shared/session/PlayerStats.h"

namespace {

/// Returns the name of the equipped item's pictures.
std::string wornLook(AssetType type) {
    auto* id = equippedAssets().find(equippedKey(type));
    return assetsList().GetAssets(id ? *id : -1, type).look;
}

const char* categoryTerm(AssetCategory category) {
    static constexpr const char* terms[] = {"asset_standard", "asset_rare", "asset_epic",
                                            "asset_welcome_reward", "asset_in_app_purchase"};
    return terms[size_t(category)];
}

} // namespace

AssetsPopup::AssetsPopup(int id, AssetType type, AssetOffer::Place place)
    : PopupAnimation("AssetsPopup"), offer(*this, place) {
    offer.Init(id, type);
    qualities.tellOf(id, type);
    txtCategory.term(categoryTerm(offer.category));
    board = wornLook(AssetType::THEME);
    tokens = wornLook(AssetType::PUCK);
    striker = wornLook(AssetType::STRIKER);
    offer.onUsed = [this] { HideAnim(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

#include "store/looks/AssetSetter.h"

#include "backend/hub/StatsSync.h"
#include "platform/Numbers.h"
#include "records/BuiltInAssets.h"
#include "shared/AssetsList.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "store/assets/AssetsManager.h"

namespace {

/// Returns the name of an item's pictures. Empty for standard items, and for items that this version has no
/// pictures of.
std::string imageNameOf(int id, AssetType type) {
    bool isSpecial = !isDefaultAsset(id) && assetsList().IsAssetAvailable(id, type);
    return isSpecial ? assetsList().GetAssets(id, type).imageName : "";
}

} // namespace

AssetSetter::AssetSetter() {
    provide<Cosmetics>(*this);
    provide(*this);
}

void AssetSetter::started() {
    for (auto* event : {&statsSync().onStatsLoaded, &assetsManager().onChanged})
        event->connect(this, [this] { onChanged(); });
}

/// Returns the player's status in the current match, or in the last one. The stored text is parsed only if it
/// has changed.
const PlayerStatus& AssetSetter::match() const {
    auto text = localStorage().getPsNodeData();
    if (!text.empty() && text != matchText) {
        lastMatch = readRecordText<PlayerStatus>(text).value_or(PlayerStatus());
        matchText = std::move(text);
    }
    return lastMatch;
}

UsedAssets AssetSetter::usedAssets() const {
    if (!Prefs::ActiveAssetStore) return {};
    return SetAsset_Ingame(equippedAssets(), match());
}

// --- In a match

std::string AssetSetter::blackToken() const { return imageNameOf(usedAssets().BlackToken, AssetType::PUCK); }
std::string AssetSetter::whiteToken() const { return imageNameOf(usedAssets().WhiteToken, AssetType::PUCK); }
std::string AssetSetter::queenToken() const { return imageNameOf(usedAssets().QueenToken, AssetType::PUCK); }

std::string AssetSetter::board() const {
    int theme = usedAssets().Theme;
    int chosen = Prefs::ThemeCardSelectedTheme; // an index in `themes`; 0 is the player's own design
    if (chosen > 0) {
        auto all = themes();
        if (size_t(chosen) < all.size()) theme = all[size_t(chosen)].theme;
    }
    return imageNameOf(theme, AssetType::THEME);
}

// Empty for the standard strikers. They keep the default colour of their seat.
std::string AssetSetter::striker(int seat) const {
    return imageNameOf(usedAssets().striker[size_t(seat)], AssetType::STRIKER);
}

std::vector<UserTheme> AssetSetter::themes() const {
    if (!Prefs::ActiveAssetStore) return {};
    return allUsersThemes({.avatarId = PlayerIdentity::PlayerAvatarId(),
                           .name = PlayerIdentity::PlayerName(),
                           .equippedAssets = equippedAssets()},
                          match());
}

void AssetSetter::UpdateUserTheme(int index) {
    Prefs::ThemeCardSelectedTheme = index;
    onChanged();
}

// --- Portraits

std::string AssetSetter::avatar(const std::string& id) const {
    int assetId = numberOf<int>(id).value_or(0);
    // For the standard avatar, `imageName` is empty. The caller then shows the portrait of the player's
    // profile.
    auto imageName = imageNameOf(assetId, AssetType::AVATAR);
    return imageName.empty() ? "" : assetsList().GetAssets(assetId, AssetType::AVATAR).GetDisplay();
}

std::string AssetSetter::frame(int id) const { return imageNameOf(id, AssetType::FRAME); }

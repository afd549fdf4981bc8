#include "online/hud/ThemePopup.h"

#include "records/BuiltInAssets.h"
#include "shared/AssetsList.h"
#include "shared/Formatter.h"
#include "shared/Portrait.h"
#include "shared/prefs/ShopPrefs.h"
#include "store/assets/AssetsManager.h"
#include "store/looks/AssetSetter.h"

#include <algorithm>

/// Shows a player of the match and the board design (theme) that this player owns.
ThemePopup::ThemeDataCard::ThemeDataCard(const UserTheme& theme) {
    // An older version of the app lacks the pictures of newer boards, so they can't be chosen there.
    isKnown = assetsList().IsAssetAvailable(theme.theme, AssetType::THEME);
    button.interactable = isKnown.get();
    board = assetsList().GetAssets(theme.theme, AssetType::THEME).imageName;
    auto* asset = assetsManager().GetAssetByID(theme.theme);
    if (!asset) // the server's catalogue lacks this board
        asset = builtInAssets().find(std::to_string(theme.theme));
    if (isDefaultAsset(theme.theme))
        themeNameTxt.term("OLD"); // the players read "Classic"
    else if (asset)
        themeNameTxt = AssetsManager::displayName(*asset);
    userNameTxt = Formatter::FormatName(theme.player.name);
    auto portrait = portraitOf(theme.player);
    profileImg.source = portrait.avatar;
    frame.source = portrait.frame;
}

ThemePopup::ThemePopup(AssetSetter& assetSetter) : TalkPanel("ThemePopup"), assetSetter(assetSetter) {
    for (auto& theme : assetSetter.themes()) {
        int index = int(cards.size());
        cards.add(theme).button.onClick = [this, index] { UpdateTick(index); };
    }
    useBtn.onClick = [this] { OnClickUseBtn(); };
}

void ThemePopup::show() {
    UpdateTick(std::clamp(int(Prefs::ThemeCardSelectedTheme), 0, int(cards.size()) - 1));
    Node::show();
}

void ThemePopup::UpdateTick(int index) {
    cards[size_t(tempSelectedThemeCard)].tick = false;
    tempSelectedThemeCard = index;
    cards[size_t(index)].tick = true;
}

void ThemePopup::OnClickUseBtn() {
    hide();
    assetSetter.UpdateUserTheme(tempSelectedThemeCard);
}

#include "shared/Portrait.h"

#include "platform/Characters.h"
#include "platform/CleanLine.h"
#include "records/AssetConfig.h"
#include "shared/AvatarsList.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Cosmetics.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

Portrait portraitOf(const UserInPs& player) {
    Portrait shown{.avatar = AvatarsList::getImage(player.avatarId)};
    auto* looks = Prefs::ActiveAssetStore ? find<Cosmetics>() : nullptr;
    if (!looks) return shown;
    if (auto* id = player.equippedAssets.find(equippedKey(AssetType::AVATAR)))
        if (auto picture = looks->avatar(std::to_string(*id)); !picture.empty())
            shown.avatar = picture, shown.isOfProfile = false;
    if (auto* id = player.equippedAssets.find(equippedKey(AssetType::FRAME)))
        if (auto look = looks->frame(*id); !look.empty()) shown.frame = look;
    return shown;
}

Portrait ownPortrait() {
    return portraitOf({.avatarId = PlayerIdentity::PlayerAvatarId(), .equippedAssets = equippedAssets()});
}

std::string shortName(const std::string& name) {
    constexpr int Longest = 12;
    if (characterCount(name) <= Longest) return name;
    return cleanLine(firstCharacters(name, Longest - 1)); // removes a joiner character at the cut
}

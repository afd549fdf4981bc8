/*
 * Builds a portrait in layers: the profile avatar and default frame come first, and an equipped
 * item replaces each one only when `Cosmetics` supplies a picture for it. `ownPortrait` puts this
 * device's player into the same kind of record, so that one function decides how everyone looks.
 */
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
    Portrait portrait{.avatar = AvatarsList::getImage(player.avatarId)};
    // With the asset store off or no `Cosmetics` service, equipped items are ignored.
    auto* cosmetics = Prefs::ActiveAssetStore ? find<Cosmetics>() : nullptr;
    if (!cosmetics) return portrait;
    // An empty picture leaves both the profile avatar and `isProfileAvatar` as they were.
    if (auto* id = player.equippedAssets.find(equippedKey(AssetType::AVATAR)))
        if (auto picture = cosmetics->avatar(std::to_string(*id)); !picture.empty()) {
            portrait.avatar = picture;
            portrait.isProfileAvatar = false; // the avatar is an equipped item
        }
    if (auto* id = player.equippedAssets.find(equippedKey(AssetType::FRAME)))
        if (auto frame = cosmetics->frame(*id); !frame.empty()) portrait.frame = frame;
    return portrait;
}

Portrait ownPortrait() {
    return portraitOf({.avatarId = PlayerIdentity::PlayerAvatarId(), .equippedAssets = equippedAssets()});
}

std::string shortName(const std::string& name) {
    constexpr int MaxLength = 12;
    if (characterCount(name) <= MaxLength) return name;
    return cleanLine(firstCharacters(name, MaxLength - 1)); // removes a joiner character at the cut
}

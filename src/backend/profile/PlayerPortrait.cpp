/*
 * Shows the player's picture, frame and name, and redraws all three whenever coins, pass,
 * statistics, avatar or cosmetics change. The constructor only subscribes; it fills in nothing
 * itself.
 */
#include "backend/profile/PlayerPortrait.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/social/FacebookHandler.h"
#include "shared/AvatarsList.h"
#include "shared/Formatter.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Cosmetics.h"
#include "shared/session/UserPrefs.h"

PlayerPortrait::PlayerPortrait(Node& parent) : Node(parent, "player") {
    auto follow = [this] { refresh(); };
    for (auto* news : {&hub().set_Coin_Event, &hub().pass_Event, &hub().onStatsLoaded, &facebook().onAvatar})
        news->connect(this, follow);
    if (auto* looks = find<Cosmetics>()) looks->onChanged.connect(this, follow);
}

void PlayerPortrait::refresh() {
    constexpr int LongestName = 12;
    // Null when the asset store is off or there is no Cosmetics service. The plain avatar is used
    // then, and no frame is looked up.
    auto* looks = Prefs::ActiveAssetStore ? find<Cosmetics>() : nullptr;
    portrait.source = AvatarsList::getImage(looks ? UserPrefs::getUserAvatar() : UserPrefs::PlayerAvatarId());
    frameImg.source = looks ? looks->frame(UserPrefs::getUserFrameId()) : "";
    // Who has never had a line has no name yet.
    if (auto name = UserPrefs::MyName(); name.empty())
        userName.term("YOU");
    else
        userName = Formatter::FormatName(name, LongestName, true);
    // Comes last, so whoever acts on it finds the picture, frame and name already renewed.
    onRefresh();
}

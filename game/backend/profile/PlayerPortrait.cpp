#include "backend/profile/PlayerPortrait.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/social/FacebookHandler.h"
#include "shared/Formatter.h"
#include "shared/Portrait.h"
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
    auto shown = ownPortrait();
    portrait.source = shown.avatar;
    frameImg.source = shown.frame;
    // Who has never had a line has no name yet.
    if (auto name = UserPrefs::MyName(); name.empty())
        userName.term("YOU");
    else
        userName = Formatter::FormatName(name, LongestName, true);
    onRefresh();
}

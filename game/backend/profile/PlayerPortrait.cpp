#include "backend/profile/PlayerPortrait.h"

#include "backend/hub/StatsSync.h"
#include "backend/social/FacebookHandler.h"
#include "shared/Formatter.h"
#include "shared/Portrait.h"
#include "shared/services/Cosmetics.h"
#include "shared/session/PlayerIdentity.h"

PlayerPortrait::PlayerPortrait(Node& parent) : Node(parent, "player") {
    auto follow = [this] { refresh(); };
    for (auto* news : {&statsSync().set_Coin_Event, &statsSync().pass_Event, &statsSync().onStatsLoaded,
                       &facebook().onAvatar})
        news->connect(this, follow);
    if (auto* looks = find<Cosmetics>()) looks->onChanged.connect(this, follow);
}

void PlayerPortrait::refresh() {
    constexpr int LongestName = 12;
    auto shown = ownPortrait();
    portrait.source = shown.avatar;
    frameImg.source = shown.frame;
    // Who has never had a line has no name yet.
    if (auto name = PlayerIdentity::MyName(); name.empty())
        userName.term("YOU");
    else
        userName = Formatter::FormatName(name, LongestName, true);
    onRefresh();
}

#include "backend/profile/PlayerPortrait.h"

#include "backend/hub/StatsSync.h"
#include "backend/social/FacebookHandler.h"
#include "shared/Portrait.h"
#include "shared/services/Cosmetics.h"
#include "shared/session/PlayerIdentity.h"

void followAccount(Object& listener, std::function<void()> follow) {
    for (auto* news : {&statsSync().set_Coin_Event, &statsSync().pass_Event, &statsSync().onStatsLoaded,
                       &facebook().onAvatar})
        news->connect(&listener, follow);
    if (auto* looks = find<Cosmetics>()) looks->onChanged.connect(&listener, follow);
}

PlayerPortrait::PlayerPortrait(Node& parent) : Node(parent, "player") {
    followAccount(*this, [this] { refresh(); });
}

void PlayerPortrait::refresh() {
    auto shown = ownPortrait();
    portrait.source = shown.avatar;
    frameImg.source = shown.frame;
    // Shows "You" if the player has no name yet, because the device was never online.
    if (auto name = PlayerIdentity::PlayerName(); name.empty())
        userName.term("YOU");
    else
        userName = name;
    onRefresh();
}

#include "backend/profile/PlayerPortrait.h"

#include "backend/hub/StatsSync.h"
#include "backend/social/FacebookHandler.h"
#include "shared/Portrait.h"
#include "shared/services/Cosmetics.h"
#include "shared/session/PlayerIdentity.h"

void listenToAccount(Object& listener, std::function<void()> onChange) {
    for (auto* event : {&statsSync().set_Coin_Event, &statsSync().pass_Event, &statsSync().onStatsLoaded,
                        &statsSync().onProfileChanged, &facebook().onAvatar})
        event->connect(&listener, onChange);
    if (auto* cosmetics = find<Cosmetics>()) cosmetics->onChanged.connect(&listener, onChange);
}

PlayerPortrait::PlayerPortrait(Node& parent) : Node(parent, "player") {
    listenToAccount(*this, [this] { refresh(); });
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

#include "rooms/hours/HandleGameModeCard.h"
#include "rooms/hours/LiveMatchTimer.h"
#include "shared/Ranks.h"
#include "shell/SceneManager.h"

/// Adds the opening hours of the online variants, and the gold room, which is open only at some hours.
void installHours(App& app) {
    app.make<LiveMatchTimer>();
    homeBuild().add(HomeBuild::GoldMode, [](HomeScreen& home) {
        auto room = GoldRoom::find();
        bool hasOnlineMatches = ::app().scenes().has(SceneManager::onlineMatchSceneName1);
        if (room && hasOnlineMatches) home.lifetimeOwner().make<HandleGameModeCard>(home, *room);
    });
    startPopups().add(StartPopup::GoldMode, [](HomeScreen&) {
        if (auto* card = find<HandleGameModeCard>()) card->queueInvitation();
    });
}

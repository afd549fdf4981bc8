#include "rooms/hours/HandleGameModeCard.h"
#include "rooms/hours/LiveMatchTimer.h"
#include "shared/Ranks.h"
#include "shell/SceneManager.h"

void installHours(App& app) {
    app.make<LiveMatchTimer>();
    homeBuild().add(HomeBuild::GoldMode, [](HomeScreen& home) {
        auto room = GoldRoom::find();
        if (room && ::app().scenes().has(SceneManager::onlineMatchSceneName1))
            home.lifetimeOwner().make<HandleGameModeCard>(home, *room);
    });
    startPopups().add(StartPopup::GoldMode, [](HomeScreen&) {
        if (auto* card = find<HandleGameModeCard>()) card->queueInvitation();
    });
}

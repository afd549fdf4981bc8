#include "online/search/MatchmakingHandler.h"
#include "platform/Scenes.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"

void installSearch(App& app) {
    auto add = [&](const char* scene, bool fourSeats) {
        app.scenes().add(
            scene, [](Object& root) { root.make<MatchmakingHandler>(); },
            [fourSeats] { return chosenMatch().IsOnlineMode() && chosenMatch().IsGame2VS2() == fourSeats; });
    };
    add(SceneManager::onlineMatchSceneName1, false);
    add(SceneManager::onlineMatchSceneName2, true);
}

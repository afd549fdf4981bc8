#include "online/search/MatchmakingHandler.h"
#include "platform/Scenes.h"
#include "shell/SceneManager.h"

void installSearch(App& app) {
    for (auto* scene : {SceneManager::onlineMatchSceneName1, SceneManager::onlineMatchSceneName2})
        app.scenes().add(
            scene, [](Object& root) { root.make<MatchmakingHandler>(); },
            SceneManager::playsCurrentMatch(scene));
}

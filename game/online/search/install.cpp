#include "online/search/MatchmakingHandler.h"
#include "platform/Scenes.h"
#include "shell/SceneManager.h"

void installSearch(App& app) {
    auto makeScene = [](Object& root) { root.make<MatchmakingHandler>(); };
    for (auto* scene : {SceneManager::onlineMatchSceneName1, SceneManager::onlineMatchSceneName2}) {
        auto canOpen = SceneManager::playsCurrentMatch(scene);
        app.scenes().add(scene, makeScene, canOpen);
    }
}

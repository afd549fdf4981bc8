#include "online/search/MatchmakingHandler.h"
#include "platform/Scenes.h"
#include "shell/SceneManager.h"

/// Adds the two scenes of online matches, for two and for four players.
void installSearch(App& app) {
    auto makeScene = [](Object& root) { root.make<MatchmakingHandler>(); };
    for (auto* scene : {SceneManager::onlineMatchSceneName1, SceneManager::onlineMatchSceneName2}) {
        auto canOpen = SceneManager::playsCurrentMatch(scene);
        app.scenes().add(scene, makeScene, canOpen);
    }
}

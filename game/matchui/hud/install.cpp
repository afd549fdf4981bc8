#include "match/MatchScene.h"
#include "matchui/hud/GameUI_Local.h"
#include "matchui/hud/GameUI_TeamUpOffline.h"
#include "matchui/livecall/OfflineToOnlineNotificationManager.h"
#include "shell/SceneManager.h"

namespace {

void createTwoPlayerScene(Object& scene) {
    auto& match = scene.make<MatchScene>().match;
    scene.make<GameUI_Local>(match);
    scene.make<OfflineToOnlineNotificationManager>(match);
}

void createTeamUpScene(Object& scene) {
    scene.make<MatchScene>();
    scene.make<GameUI_TeamUpOffline>(*find<TeamUpHandler>());
}

} // namespace

void installHud(App& app) {
    auto add = [&](const char* scene, void (*make)(Object&)) {
        app.scenes().add(scene, make, SceneManager::playsCurrentMatch(scene));
    };
    add(SceneManager::localMatchSceneName, createTwoPlayerScene);
    add(SceneManager::teamUpSceneName, createTeamUpScene);
}

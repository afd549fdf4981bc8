/*
 * Registers the scenes of the local and the team match. In both the MatchScene is made first,
 * since the local HUD takes a reference to its match and the team HUD needs a TeamUpHandler to be
 * found by then.
 */
#include "match/MatchScene.h"
#include "matchui/hud/GameUI_Local.h"
#include "matchui/hud/GameUI_TeamUpOffline.h"
#include "matchui/livecall/OfflineToOnlineNotificationManager.h"
#include "shell/SceneManager.h"

void installHud(App& app) {
    app.scenes().add(SceneManager::localMatchSceneName, [](Object& scene) {
        auto& match = scene.make<MatchScene>();
        scene.make<GameUI_Local>(match.match);
        scene.make<OfflineToOnlineNotificationManager>(match.match);
    });
    app.scenes().add(SceneManager::teamUpSceneName, [](Object& scene) {
        scene.make<MatchScene>();
        scene.make<GameUI_TeamUpOffline>(*find<TeamUpHandler>());
    });
}

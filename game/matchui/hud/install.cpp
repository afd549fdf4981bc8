#include "match/MatchScene.h"
#include "matchui/hud/GameUI_Local.h"
#include "matchui/hud/GameUI_TeamUpOffline.h"
#include "matchui/livecall/OfflineToOnlineNotificationManager.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"

namespace {

void twoSeats(Object& scene) {
    auto& match = scene.make<MatchScene>().match;
    scene.make<GameUI_Local>(match);
    scene.make<OfflineToOnlineNotificationManager>(match);
}

void twoTeams(Object& scene) {
    scene.make<MatchScene>();
    scene.make<GameUI_TeamUpOffline>(*find<TeamUpHandler>());
}

} // namespace

void installHud(App& app) {
    app.scenes().add(SceneManager::localMatchSceneName, twoSeats,
                     [] { return chosenMatch().IsComputerType() || chosenMatch().IsLocalType(); });
    app.scenes().add(SceneManager::teamUpSceneName, twoTeams, [] { return chosenMatch().IsTeamUpMode(); });
}

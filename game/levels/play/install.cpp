#include "levels/catalogue/LevelManager.h"
#include "levels/play/GameUI_Level.h"
#include "levels/play/PlayPrefs.h"
#include "match/MatchScene.h"
#include "matchui/livecall/OfflineToOnlineNotificationManager.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"

namespace {

bool hasSelectedLevel() {
    auto& levels = levelManager();
    levels.finishParsing();
    return levels.SelectedLevel >= 0 && levels.SelectedLevel < int(levels.LevelList.size());
}

void level(Object& scene) {
    auto& chosen = chosenMatch();
    chosen.GameType = GameTypeEnum::CHALLENGE;
    chosen.GameMode = GameModeEnum::BW;
    chosen.GameVsType = GameVSTypeEnum::VS1;
    auto& levels = levelManager();
    auto& match = scene.make<MatchScene>().match;
    scene.make<GameUI_Level>(match, levels.SelectedLevel, levels.LevelList.at(size_t(levels.SelectedLevel)));
    scene.make<OfflineToOnlineNotificationManager>(match);
}

} // namespace

void installPlay(App& app) {
    app.the<PrefsTables>().add(Prefs::playRows);
    app.scenes().add(SceneManager::Game_Level, level, hasSelectedLevel);
}

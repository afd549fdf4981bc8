/*
 * Adds levels to the app: a table of saved settings, and a scene with its builder and the check
 * that the chosen level exists. Both functions read the position from `chosenMatch()`. The builder
 * indexes the level list with it, so it relies on that check having passed.
 */
#include "levels/catalogue/LevelManager.h"
#include "levels/play/GameUI_Level.h"
#include "levels/play/PlayPrefs.h"
#include "match/MatchScene.h"
#include "matchui/livecall/OfflineToOnlineNotificationManager.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"

namespace {

bool isLevelDefined() {
    auto& levels = levelManager();
    levels.loadLevels(); // needed if the scene opens before the game's first frame
    int position = chosenMatch().SelectedLevel;
    auto isLevelMatch = SceneManager::playsCurrentMatch(SceneManager::Game_Level);
    return isLevelMatch() && position >= 0 && position < int(levels.LevelList.size());
}

void createLevelScene(Object& scene) {
    auto& levels = levelManager();
    int position = chosenMatch().SelectedLevel;
    levels.SelectedLevel = position;
    // `MatchScene` comes first because the two objects below take its match.
    auto& match = scene.make<MatchScene>().match;
    scene.make<GameUI_Level>(match, position, levels.LevelList.at(size_t(position)));
    scene.make<OfflineToOnlineNotificationManager>(match);
}

} // namespace

void installPlay(App& app) {
    app.singleton<PrefsTables>().add(Prefs::playRows);
    app.scenes().add(SceneManager::Game_Level, createLevelScene, isLevelDefined);
}

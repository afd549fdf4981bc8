#include "shell/SceneManager.h"

#include "records/PlayerStatus.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/LocalStorage.h"
#include "shell/waiting/LoadingOverlay.h"

using enum GameTypeEnum;

const char* SceneManager::sceneOf(const ChosenMatch& match) {
    switch (match.GameType) {
    case TUTORIAL:
        return TutorialSceneName;
    case CHALLENGE:
        return Game_Level;
    case COMPUTER:
    case LOCAL:
        return localMatchSceneName;
    case TEAM_UP:
        return teamUpSceneName;
    case SUPERSHOT:
        return SuperShotSceneName;
    default:
        return match.IsGame2VS2() ? onlineMatchSceneName2 : onlineMatchSceneName1;
    }
}

bool SceneManager::isAtOnlineMatch() {
    auto& scenes = app().scenes();
    auto& scene = scenes.next().empty() ? scenes.active() : scenes.next();
    return scene == onlineMatchSceneName1 || scene == onlineMatchSceneName2;
}

// --- Starting a match

bool SceneManager::begin(ChosenMatch match) {
    const std::string scene = sceneOf(match);
    bool isLarge = scene == Game_Level || scene == localMatchSceneName || scene == teamUpSceneName;
    // A scene only opens if it can play the current match. So `match` temporarily becomes the current match.
    auto& chosen = app().the<ChosenMatch>();
    std::swap(chosen, match);
    bool isComing = isLarge ? GoToSceneAsync(scene) : LoadScene(scene);
    std::swap(chosen, match);
    if (isComing) setCurrentMatch(std::move(match));
    return isComing;
}

bool SceneManager::rejoin(const PlayerStatus& running) {
    // Stores the match. If its scene can't be opened now, the player can still return to the match later.
    localStorage().setPsNodeData(recordText(running));
    if (!begin(ChosenMatch{.Selected_BetID = Prefs::Selected_BetID}.toldBy(running))) return false;
    localStorage().takeMatch(running);
    return true;
}

bool SceneManager::GoToBetScene(ChosenMatch match) {
    if (!LoadScene(cityBetSceneName)) return false;
    matchToBetOn = std::move(match);
    return true;
}

bool SceneManager::LoadSceneMain(const std::string& scene) {
    return GoToSceneAsync(scene, GetCurrentSceneName() == loginSceneName);
}

bool SceneManager::LoadScene(const std::string& scene) {
    if (!isLoading) return app().scenes().load(scene);
    logLine("scene " + scene + " not opened: another scene is being loaded");
    return false;
}

// Loads the scene one frame later, so that the loading overlay is drawn before a large scene is built.
bool SceneManager::GoToSceneAsync(const std::string& scene, bool showLoading) {
    auto& scenes = app().scenes();
    if (isLoading || !scenes.refusal(scene).empty()) return LoadScene(scene);
    isLoading = true;
    if (auto* overlay = find<LoadingOverlay>(); overlay && showLoading) overlay->Show();
    hidesOverlay = showLoading;
    scenes.onLoaded = [this] {
        auto* overlay = find<LoadingOverlay>();
        if (std::exchange(hidesOverlay, false) && overlay) overlay->Hide();
    };
    auto& wait = app().make<Object>();
    wait.later("load", 0, [this, &wait, scene] {
        isLoading = false;
        app().scenes().load(scene);
        wait.destroy();
    });
    return true;
}

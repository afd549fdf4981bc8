#include "shell/SceneManager.h"

#include "records/PlayerStatus.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/LocalStorage.h"
#include "shell/waiting/LoadingOverlay.h"

using enum GameTypeEnum;

namespace {

/// Returns the name of the scene that is being loaded, or else of the current one.
const std::string& latestScene() {
    auto& scenes = app().scenes();
    return scenes.next().empty() ? scenes.active() : scenes.next();
}

} // namespace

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
    default: // online matches
        return match.IsGame2VS2() ? onlineMatchSceneName2 : onlineMatchSceneName1;
    }
}

bool SceneManager::isAtMatch() { return latestScene() == sceneOf(chosenMatch()); }

bool SceneManager::isAtOnlineMatch() {
    auto& scene = latestScene();
    return scene == onlineMatchSceneName1 || scene == onlineMatchSceneName2;
}

// --- Starting a match

bool SceneManager::startMatch(ChosenMatch match) {
    const std::string scene = sceneOf(match);
    // Large scenes take a moment to build, and open behind the loading overlay.
    bool isLarge = scene == Game_Level || scene == localMatchSceneName || scene == teamUpSceneName;
    // A scene only opens if it can play the current match. So `match` temporarily becomes the current match.
    auto& currentMatch = app().singleton<ChosenMatch>();
    std::swap(currentMatch, match);
    bool isOpening = isLarge ? GoToSceneAsync(scene) : LoadScene(scene);
    std::swap(currentMatch, match);
    if (isOpening) setCurrentMatch(std::move(match));
    return isOpening;
}

bool SceneManager::rejoin(const PlayerStatus& status) {
    // Stores the match. If its scene can't be opened now, the player can still return to the match later.
    localStorage().setPsNodeData(recordText(status));
    if (!startMatch(ChosenMatch{.Selected_BetID = Prefs::Selected_BetID}.withServerSettings(status)))
        return false;
    localStorage().setMatch(status);
    return true;
}

bool SceneManager::GoToBetScene(ChosenMatch match) {
    if (!LoadScene(cityBetSceneName)) return false;
    matchToBetOn = std::move(match);
    return true;
}

bool SceneManager::LoadSceneMain(const std::string& scene) {
    bool showLoading = GetCurrentSceneName() == loginSceneName;
    return GoToSceneAsync(scene, showLoading);
}

bool SceneManager::LoadScene(const std::string& scene) {
    if (!isLoading) return app().scenes().load(scene);
    logLine("scene " + scene + " not opened: another scene is being loaded");
    return false;
}

// Loads the scene one frame later, so that the loading overlay is drawn before a large scene is built.
bool SceneManager::GoToSceneAsync(const std::string& scene, bool showLoading) {
    auto& scenes = app().scenes();
    bool canLoad = !isLoading && scenes.refusal(scene).empty();
    if (!canLoad) return LoadScene(scene); // logs the reason and returns false
    isLoading = true;
    if (auto* overlay = find<LoadingOverlay>(); overlay && showLoading) overlay->Show();
    mustHideOverlay = showLoading;
    scenes.onLoaded = [this] {
        auto* overlay = find<LoadingOverlay>();
        if (mustHideOverlay && overlay) overlay->Hide();
        mustHideOverlay = false;
    };
    auto& timer = app().make<Object>(); // owned by the app, because the current scene will be destroyed
    timer.later("load", 0, [this, &timer, scene] {
        isLoading = false;
        app().scenes().load(scene);
        timer.destroy();
    });
    return true;
}

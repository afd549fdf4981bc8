/*
 * Picks the scene for a match or a menu and loads it, at once or one frame later. The delayed way
 * shares two flags between calls: one refuses a second request while the first waits, the other
 * remembers whether the overlay must be hidden after loading.
 */
#include "shell/SceneManager.h"

#include "shared/UserPrefs.h"

const char* SceneManager::onlineMatchSceneName() {
    return userPrefs().IsGame2VS2() ? onlineMatchSceneName2 : onlineMatchSceneName1;
}

bool SceneManager::StartBotMatch() {
    return userPrefs().IsTeamUpMode() ? StartTeamUpMatch() : GoToSceneAsync(localMatchSceneName);
}

bool SceneManager::LoadSceneMain(const std::string& scene) {
    return GoToSceneAsync(scene, GetCurrentSceneName() == loginSceneName);
}

bool SceneManager::GoToOnlineMatch() {
    // The gold flag is a stored setting, so it would otherwise carry over from an earlier gold
    // match.
    if (userPrefs().GameType != GameTypeEnum::GOLD) Prefs::IsGold = false;
    return LoadScene(onlineMatchSceneName());
}

bool SceneManager::GoToPreGameScene() {
    // Unlike GoToOnlineMatch, this also turns every type but GOLD into MULTIPLAYER.
    if (userPrefs().GameType != GameTypeEnum::GOLD) {
        Prefs::IsGold = false;
        userPrefs().GameType = GameTypeEnum::MULTIPLAYER;
    }
    return LoadScene(onlineMatchSceneName());
}

// The scene comes one frame later, so that the overlay is seen while a large one is built.
bool SceneManager::GoToSceneAsync(const std::string& scene, bool showLoading) {
    auto& scenes = app().scenes();
    // An unknown scene, or a request while another scene is due, goes straight to the loader for
    // its answer; neither flag nor overlay is touched.
    if (!scenes.has(scene) || !scenes.next().empty()) return scenes.load(scene);
    if (std::exchange(isLoading, true)) {
        logLine("scene " + scene + " refused: another one is on its way");
        return false;
    }
    if (auto* overlay = find<LoadingOverlay>(); overlay && showLoading) overlay->Show();
    hidesOverlay = showLoading;
    scenes.onLoaded = [this] {
        auto* overlay = find<LoadingOverlay>();
        // The flag is cleared as it is read, so later loads leave the overlay alone.
        if (std::exchange(hidesOverlay, false) && overlay) overlay->Hide();
    };
    // A throwaway object carries the timer and destroys itself once the load is asked for.
    auto& wait = app().make<Object>();
    wait.later("load", 0, [this, &wait, scene] {
        isLoading = false;
        app().scenes().load(scene);
        wait.destroy();
    });
    return true;
}

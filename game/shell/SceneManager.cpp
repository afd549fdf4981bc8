#include "shell/SceneManager.h"

#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shell/waiting/LoadingOverlay.h"

const char* SceneManager::onlineMatchSceneName() {
    return chosenMatch().IsGame2VS2() ? onlineMatchSceneName2 : onlineMatchSceneName1;
}

bool SceneManager::StartBotMatch() {
    return chosenMatch().IsTeamUpMode() ? StartTeamUpMatch() : GoToSceneAsync(localMatchSceneName);
}

bool SceneManager::LoadSceneMain(const std::string& scene) {
    return GoToSceneAsync(scene, GetCurrentSceneName() == loginSceneName);
}

bool SceneManager::GoToOnlineMatch() {
    if (!LoadScene(onlineMatchSceneName())) return false;
    if (chosenMatch().GameType != GameTypeEnum::GOLD) Prefs::IsGold = false;
    return true;
}

bool SceneManager::GoToPreGameScene() {
    auto& type = chosenMatch().GameType;
    auto before = type;
    if (type != GameTypeEnum::GOLD) type = GameTypeEnum::MULTIPLAYER;
    if (GoToOnlineMatch()) return true;
    type = before;
    return false;
}

bool SceneManager::GoToDefaultMatch() {
    Prefs::Selected_BetID = Prefs::Default_Bet.get();
    auto& chosen = chosenMatch();
    chosen.GameType = GameTypeEnum::MULTIPLAYER;
    chosen.GameMode = GameModeEnum::BW;
    chosen.GameVsType = GameVSTypeEnum::VS1;
    return GoToPreGameScene();
}

bool SceneManager::LoadScene(const std::string& scene) {
    if (!isLoading) return app().scenes().load(scene);
    logLine("scene " + scene + " refused: another one is on its way");
    return false;
}

// The scene comes one frame later, so that the overlay is seen while a large one is built.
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

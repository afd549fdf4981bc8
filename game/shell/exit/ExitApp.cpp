#include "shell/exit/ExitApp.h"

#include "platform/Device.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/waiting/LoadingOverlay.h"

ExitApp::ExitApp() : Screen("ExitApp", Layer::Scene) {
    NoBtn.onClick = [this] { back(); };
    YesBtn.onClick = [this] { closeApp(); };
}

void ExitApp::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Exit App");
    if (auto* overlay = find<LoadingOverlay>()) overlay->Hide();
    if (auto* ads = find<Ads>()) {
        ads->showPanel(AdPanel::Banner, false);
        ads->showPanel(AdPanel::ExitScene, true);
        ads->show(InterstitialAd::Exit);
    }
}

void ExitApp::destroyed() {
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::ExitScene, false);
}

/// The player stays in the app, and returns to the scene from which they came. The result is true because
/// this screen handles the back key.
bool ExitApp::back() {
    auto& scenes = sceneManager();
    if (scenes.Prev_Scene == SceneManager::loginSceneName) {
        scenes.GoToLoginScene();
        return true;
    }
    bool wasAtHome = scenes.Prev_Scene.find(SceneManager::mainMenuSceneName) != std::string::npos;
    if (!wasAtHome) return true; // only the login and home scenes lead to this screen
    userPrefs().TabNumber = TabNumber::Home;
    if (scenes.GoToMainMenu())
        if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::Banner, true);
    return true;
}

void ExitApp::closeApp() {
    if (auto* device = find<DeviceActions>()) device->quit();
}

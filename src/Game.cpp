/*
 * Builds up a game and opens its first scene. installGame creates the shared managers and then
 * lets the install functions add what their own folders need, all on one app. startGame enters the
 * same app and loads a single scene by name, so installGame has to come first.
 */
#include "Game.h"

#include "match/aim/PendingPowerUps.h"
#include "match/aim/PowerAimVideo.h"
#include "matchui/ChooserHome.h"
#include "matchui/GameUI_Local.h"
#include "matchui/GameUI_TeamUpOffline.h"
#include "matchui/GameUI_Tutorial.h"
#include "matchui/ToastManager.h"
#include "platform/App.h"
#include "platform/Scenes.h"
#include "shared/UserPrefs.h"
#include "shell/ExitApp.h"
#include "shell/PopupManager.h"
#include "shell/ProgressBar.h"
#include "shell/SceneManager.h"
#include "shell/SoundManager.h"

// The one place that knows every folder. Managers come to life in this order.
void installGame(App& app) {
    App::Enter in(app);
    app.make<SoundManager>();
    app.make<ToastManager>();
    app.make<ProgressBar>();
    app.make<PopupManager>();
    installExitScene(app);
    app.make<PendingPowerUps>();
    app.make<PowerAimVideo>();
    installMatchUi(app);
    installChooserHome(app);
    installTeamUp(app);
    installTutorial(app);
}

void startGame(App& app, const std::string& scene) {
    App::Enter in(app);
    // Who has never played learns it first.
    auto* usual =
        userPrefs().Tutorial() ? SceneManager::TutorialSceneName : SceneManager::maineMenuSceneName2;
    // A given name wins even when the tutorial is due; an empty one falls back to the usual scene.
    app.scenes().load(scene.empty() ? usual : scene);
}

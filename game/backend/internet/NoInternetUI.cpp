#include "backend/internet/NoInternetUI.h"

#include "matchui/chooser/ChooseModePopUp.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Backend.h"
#include "shared/services/Campaign.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"
#include "shell/home/WaysToPlay.h"

namespace {

bool isTrickShot() { return SceneManager::GetCurrentSceneName() == SceneManager::SuperShotSceneName; }

} // namespace

NoInternetUI::NoInternetUI(Node* loginPanel)
    : Screen("NoInternetUI", Layer::Scene), isLoginScene(loginPanel), loginPanel(loginPanel) {
    modal = true;
    practiceMode.onClick = [this] { OnClick_PracticeMOde(); };
    levelMode.onClick = [this] { Onclick_LevelMode(); };
    backBtn.onClick = [this] { back(); };
    backBtn.show(!isLoginScene);
    hide();

    auto* check = find<InternetCheck>();
    if (!check) return;
    check->onChange.connect(this, [this](bool connected) { ToogleOfflineCanvas(connected); });
    // The first picture is right already; the rest waits until the scene is whole and can listen.
    showFor(check->IsConnected());
    later("RefreshPanel", 0, [this] { RefreshPanel(); });
}

void NoInternetUI::RefreshPanel() {
    if (auto* check = find<InternetCheck>()) ToogleOfflineCanvas(check->IsConnected());
}

void NoInternetUI::ToogleOfflineCanvas(bool connected) {
    cancel("RefreshPanel");
    showFor(connected);
    if (connected) return;
    if (isLoginScene)
        onShowOfflineView();
    else if (isTrickShot())
        sceneManager().GoToMainMenu();
}

void NoInternetUI::showFor(bool connected) {
    if (loginPanel) loginPanel->show(connected);
    if (connected) return hide();
    if (isLoginScene ? Prefs::FirstInstall == 0 : !isTrickShot()) ShowOfflineCanvas();
}

void NoInternetUI::ShowOfflineCanvas() {
    // Asking `Tutorial` would change it.
    bool isLessonDue = tutorials().isNewPlayer() && Prefs::canShowTutorial;
    levelMode.show(isLessonDue || find<Campaign>());
    levelText.term(isLessonDue ? "Tutorial" : "offline_levels");
    show();
}

// Nothing lies before the login: there the key is the scene's own.
bool NoInternetUI::back() {
    if (!isLoginScene) sceneManager().GoToMainMenu();
    return !isLoginScene;
}

void NoInternetUI::OnClick_PracticeMOde() {
    adBreaks().CanShowInterstitial = true;
    FireAnalytics("practice");
    // It is the scene's, so that a connection that returns doesn't take it from under the player's finger.
    if (!chooserPopup) chooserPopup = &parent()->make<ChooseModePopUp>();
    chooserPopup->ShowPopup(ChooseModePopUp::Usual);
}

void NoInternetUI::Onclick_LevelMode() {
    // Each of these questions may change the next one's answer.
    if ((tutorials().Tutorial() || tutorials().Tutorial2()) && tutorials().Tutorial()) {
        sceneManager().begin({.GameType = GameTypeEnum::TUTORIAL});
        return;
    }
    FireAnalytics("level");
    openLevelMap(this);
}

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
    // Shows or hides the offline panel already in the first frame. The rest of `RefreshPanel` is done later,
    // when the scene is complete and its listeners are connected.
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
    // Doesn't use `Tutorial()` to find out whether a lesson is due, because each call of that function can
    // change the result of the next one.
    bool isLessonDue = tutorials().isNewPlayer() && Prefs::canShowTutorial;
    levelMode.show(isLessonDue || find<Campaign>());
    levelText.term(isLessonDue ? "Tutorial" : "offline_levels");
    show();
}

// Opens the home screen, except from the login scene: that scene handles the back key itself.
bool NoInternetUI::back() {
    if (!isLoginScene) sceneManager().GoToMainMenu();
    return !isLoginScene;
}

void NoInternetUI::OnClick_PracticeMOde() {
    adBreaks().CanShowInterstitial = true;
    FireAnalytics("practice");
    // The popup belongs to the scene, not to this panel, so that it stays open when the connection is back
    // and the panel is hidden.
    if (!chooserPopup) chooserPopup = &parent()->make<ChooseModePopUp>();
    chooserPopup->ShowPopup(ChooseModePopUp::Usual);
}

void NoInternetUI::Onclick_LevelMode() {
    // `Tutorial` is called twice on purpose. If the player has already played, the first call can return
    // true, but the second returns false. So only new players get the tutorial here.
    if ((tutorials().Tutorial() || tutorials().Tutorial2()) && tutorials().Tutorial()) {
        sceneManager().begin({.GameType = GameTypeEnum::TUTORIAL});
        return;
    }
    FireAnalytics("level");
    openLevelMap(this);
}

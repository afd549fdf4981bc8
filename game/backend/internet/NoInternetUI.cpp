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

bool isTrickShotScene() { return SceneManager::GetCurrentSceneName() == SceneManager::SuperShotSceneName; }

} // namespace

// Only the login scene passes a `loginPanel`.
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
    // Shows or hides the panel before the first frame. `RefreshPanel` must wait until the scene is created,
    // because it may open the home screen.
    updatePanels(check->IsConnected());
    later("RefreshPanel", 0, [this] { RefreshPanel(); });
}

void NoInternetUI::RefreshPanel() {
    if (auto* check = find<InternetCheck>()) ToogleOfflineCanvas(check->IsConnected());
}

/// Shows or hides the offline panel when the device's connection changes.
void NoInternetUI::ToogleOfflineCanvas(bool connected) {
    cancel("RefreshPanel"); // the first check, which is no longer needed
    updatePanels(connected);
    if (connected) return;
    if (isLoginScene)
        onShowOfflineView();
    else if (isTrickShotScene())
        sceneManager().GoToMainMenu();
}

void NoInternetUI::updatePanels(bool connected) {
    if (loginPanel) loginPanel->show(connected);
    if (connected) return hide();
    // In the login scene, new players choose a language before they see the offline panel. The trick-shot
    // scene shows no panel, because `ToogleOfflineCanvas` leaves it.
    bool hasChosenLanguage = Prefs::FirstInstall == 0;
    bool needsPanel = isLoginScene ? hasChosenLanguage : !isTrickShotScene();
    if (needsPanel) ShowOfflineCanvas();
}

void NoInternetUI::ShowOfflineCanvas() {
    // Doesn't call `Tutorial()`, because each call can change the result of the next one.
    bool isTutorialDue = tutorials().isNewPlayer() && Prefs::canShowTutorial;
    levelMode.show(isTutorialDue || find<Campaign>());
    levelText.term(isTutorialDue ? "Tutorial" : "offline_levels");
    show();
}

// Opens the home screen. Returns false in the login scene, which handles the back key itself.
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
    // Only new players get the tutorial here. A developer can also enable it for players who have already
    // played. For them, the first call of `Tutorial` returns true and marks the tutorial as shown, so the
    // second call returns false.
    if ((tutorials().Tutorial() || tutorials().Tutorial2()) && tutorials().Tutorial()) {
        sceneManager().startMatch({.GameType = GameTypeEnum::TUTORIAL});
        return;
    }
    FireAnalytics("level");
    sceneManager().GoToLevel();
}

#include "matchui/hud/MatchUI.h"

#include "match/GameAudioHolder.h"
#include "match/striker/StrikerDragger.h"
#include "matchui/result/GameOverUIManager.h"
#include "shared/services/Sound.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/popups/ExitPopup.h"

#include <algorithm>

MatchUI::MatchUI(const char* name, GameManager& match) : Screen(name, Layer::Scene), gameManager(match) {
    provide<MatchHud>(*this);
    ExitBtn.onClick = [this] { ShowPauseUi(); };
    powerUpBtn.onClick.connect(this, [this] { localInfo.enable_MenuCallout(false); });
}

// --- Leaving

void MatchUI::hideExit() {
    ExitBtn.hide();
    // Close the popup that asks whether to leave. The player can have opened it in the same frame in which
    // the match was decided.
    if (leavePopup) leavePopup->destroy();
    localInfo.enable_MenuCallout(false);
}

bool MatchUI::back() {
    if (ExitBtn.shown()) ShowPauseUi();
    return true;
}

void MatchUI::ShowPauseUi() {
    localInfo.enable_MenuCallout(false); // closes the menu
    auto& popup = parent()->make<ExitPopup>();
    leavePopup = &popup;
    setLeaveTexts(popup);
    popup.ShowPopup({this, [this](int isConfirmed) {
                         if (isConfirmed) leaveMatch();
                     }});
    handlePopup(popup); // pauses an offline match
}

bool MatchUI::isAiming() const {
    return std::ranges::any_of(gameManager.draggers, [](auto* dragger) {
        return dragger && (dragger->isMouseDown() || dragger->strikerBaseMover.baseMoverSlider.held);
    });
}

void MatchUI::handlePopup(PopupAnimation& popup) {
    if (!gameManager.isGameOver) app().pauseTime(&popup);
}

void MatchUI::setLeaveTexts(ExitPopup& popup) const {
    // Leaving a match against the computer counts as a loss, and the popup says so.
    popup.SetMessages2("Leave_match",
                       chosenMatch().IsComputerType() ? "Leave_match_lost" : "Leave_match_message",
                       "Leave_match_no", "Leave_match_yes");
}

void MatchUI::leaveMatch() {
    if (!sceneManager().GoToMainMenu()) return;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    gameManager.reports.reportLeft();
    userPrefs().TabNumber = TabNumber::Home;
}

// --- The end

void MatchUI::showEnd(End end, bool hasBanner) {
    if (end == Won && hasBanner)
        later("showYouWinPanel", 0.5, [this] { showYouWinPanel(); });
    else if (end == Won)
        later("PlayLevelCompleted", 0.5, [] {
            if (auto* sounds = find<GameAudioHolder>()) sounds->PlayLevelComplete();
        });
    else if (end == Lost && hasBanner)
        gameManager.showYouLosePanel();

    later("ShowGameOver", end == Won ? 5 : 1.5, [this] {
        showResult();
        // Hide the match once the result screen covers it.
        later("DisableUnusedGameObjectOnGameover", 0.2, [this] {
            gameManager.board.hide();
            hide();
        });
    });
}

void MatchUI::showResult() { parent()->make<GameOverUIManager>(gameManager); }

#include "matchui/tutorial/GameUI_Tutorial.h"

#include "match/striker/StrikerDragger.h"
#include "matchui/tutorial/TutorialPopup.h"
#include "platform/Scenes.h"
#include "rules/TutorialRules.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Campaign.h"
#include "shared/services/Clips.h"
#include "shared/services/Sound.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"
#include "shell/language/LanguageTerms.h"
#include "shell/waiting/LoadingOverlay.h"

#include <algorithm>

namespace {

/// Distance from the token to the pocket. It is short enough to pot the token with a rough aim, and long
/// enough to see the token roll.
constexpr float TokenToPocket = 0.85f;

/// Returns the position for the tutorial's token: on the straight line from the striker to a far pocket. This
/// makes the first shot easy.
Vec2 tokenPositionFor(Vec2 striker) {
    Vec2 pocket = BoardSheet::PocketPositions[striker.x > 0 ? 0 : 1];
    return pocket - (pocket - striker).unit() * TokenToPocket;
}

/// Returns the pocket into which the player should shoot the token.
Vec2 pocketOf(Vec2 token) { return BoardSheet::PocketPositions[token.x < 0 ? 0 : 1]; }

} // namespace

GameUI_Tutorial::GameUI_Tutorial(GameManager& match)
    : Screen("GameUI_Tutorial", Layer::Scene), match(match), isVersionA(Prefs::TutorialAB == "A") {
    provide<TutorialHud>(*this);
    newWelcomeBox.hide();
    text2.hide();
    skipBtn.hide();
    skipBtn.onClick = [this] { SkipBtn_OnClick(); };
    // The first step is to slide the striker, and the second one to aim and shoot. Despite their names,
    // `enableStep2ForTutorial` only makes the striker visible, and `showStriker` begins the second step.
    slider.onDown.connect(this, [this] { enableStep2ForTutorial(); });
    slider.onUp.connect(this, [this] { showStriker(); });
    auto& dragger = *match.dragger(0);
    dragger.onAimStart.connect(this, [this] { hideViews(); });
    dragger.onAimCancelled.connect(this, [this] { setViewForStep2(); });
}

void GameUI_Tutorial::started() {
    // Until the next start of the app, the home screen shows no daily popups to the new player.
    if (auto* account = find<Account>()) account->beginFirstSession();
    logStep("begin");
    Prefs::FTU_2_Gameplay = 0; // none of the steps of the first match is logged yet
    slider.hide();
    if (auto* sound = find<Sound>()) {
        sound->StopHomeMusic();
        sound->PlayGameMusic();
    }
    greet();
    later("showTutorialPopup", 3.5, [this] { showTutorialPopup(Welcome); });
}

void GameUI_Tutorial::greet() {
    if (isVersionA)
        welcomeBox.StartWelcomeAnim();
    else
        newWelcomeBox.show();
    later("delayWelcomeSound", 1, [] { playClip(Clip::WelcomeTutorial); });
}

// --- Messages at the start and the end

void GameUI_Tutorial::showTutorialPopup(Message message) {
    currentMessage = message;
    // The tutorial has two versions, which are compared in a test. Only version "A" has popups.
    if (!isVersionA) { // the lesson continues by itself
        double delay = message == Welcome ? 4.5 : 0;
        later("ContinueBtn_OnClick", delay, [this] { ContinueBtn_OnClick(); });
        return;
    }
    auto& popup = parent()->make<TutorialPopup>();
    if (message == Welcome)
        popup.setText("Welcome_Before_your_first_Game_GameUI_Tutorial", "Continue", "Tutorial");
    else
        popup.setText("You_are_ready_for_the_first_Challange_GameUI_Tutorial", "Continue", "Congratulations");
    popup.isReward = message == Complete;
    popup.onClosed = {this, [this] { ContinueBtn_OnClick(); }};
}

void GameUI_Tutorial::ContinueBtn_OnClick() {
    if (currentMessage == Complete) return completeTutorial();
    newWelcomeBox.hide();
    enableStep1ForTutorial();
    later("showSkipBtn", 1, [this] { skipBtn.show(); });
}

// --- The steps: slide, aim, shoot

void GameUI_Tutorial::enableStep1ForTutorial() {
    run("clearTable", clearTable());
    text2.show();
    gesture = Gesture::Slide;
    slider.show();
    match.dragger(0)->strikerBaseMover.showSliderBaseMoverTutorial();
}

/// Fades out all tokens that were visible during the greeting, because the lesson needs only one token.
Routine GameUI_Tutorial::clearTable() {
    constexpr double Seconds = 0.35;
    for (double opacity = 1; opacity > 0;) {
        co_await nextFrame();
        opacity = std::max(0.0, opacity - app().frameTime() / Seconds);
        for (auto& coin : board.coins) coin.opacity = opacity;
    }
    for (auto& coin : board.coins) {
        coin.disappearCoin();
        coin.opacity = 1;
    }
}

void GameUI_Tutorial::enableStep2ForTutorial() {
    gesture = Gesture::None;
    striker.show();
}

/// Begins the second step when the player has slid the striker: places the token and explains how to shoot.
void GameUI_Tutorial::showStriker() {
    stop("clearTable");
    for (auto& coin : board.coins) coin.opacity = 1;
    match.dragger(0)->strikerBaseMover.finishSlide();
    match.dragger(0)->strikerBaseMover.hideSliderBaseMover(); // locks the slider
    slider.hide();
    match.startTutorial(tokenPositionFor(striker.position()));
    setViewForStep2();
}

void GameUI_Tutorial::setViewForStep2() {
    Vec2 start = striker.position(), token = board.coins[TutorialRules::Token].coinPos;
    Vec2 pocket = pocketOf(token);
    Vec2 contactPoint =
        token - (pocket - token).unit() * (BoardSheet::TokenRadius + BoardSheet::StrikerRadius);
    // An animated hand shows these paths: of the striker to the token, and of the token to the pocket.
    shot = {start.x, start.z, contactPoint.x, contactPoint.z, token.x, token.z, pocket.x, pocket.z};
    gesture = Gesture::Shoot;
    board.tokenController.Start_Token_Shine(CoinController::COIN_BLACK, /*hintsAtQueen=*/false);
    text2.term(LanguageTerms::Drag_the_striker_to_aim_and_adjust_power_GameUI_Tutorial);
    topic = Gesture::Shoot; // selects the icon beside the text
    text2.show();
}

void GameUI_Tutorial::hideViews() {
    gesture = Gesture::None;
    text2.hide();
}

/// Release the slider when the app resumes, because the system can have ended the touch without an event.
void GameUI_Tutorial::paused(bool on) {
    if (!on && slider.held) slider.letGo();
}

// --- The end

void GameUI_Tutorial::finish() {
    // Mark the lesson as finished now, so that the player needn't repeat it, whichever screen comes next.
    tutorials().SetTutorial(false);
    hideViews();
    cancel("showSkipBtn");
    skipBtn.hide();
    confetti += 1; // each increase starts a burst of confetti
    run("ShowTutorialCompletDialog", ShowTutorialCompletDialog());
}

Routine GameUI_Tutorial::ShowTutorialCompletDialog() {
    if (isVersionA) {
        playClip(Clip::BullsEye);
        co_await seconds(4);
    } else {
        playClip(Clip::TutorialBCheer);
        playClip(Clip::TutorialBConfetti);
        co_await seconds(1);
        playClip(Clip::TutorialBConfetti);
        if (auto* overlay = find<LoadingOverlay>()) overlay->Show();
        co_await seconds(1);
    }
    showTutorialPopup(Complete);
}

void GameUI_Tutorial::completeTutorial() {
    if (openNextScreen()) logStep("complete");
}

void GameUI_Tutorial::SkipBtn_OnClick() {
    tutorials().SetTutorial(false); // the lesson isn't shown again
    if (openNextScreen()) logStep("skip");
}

/// Leaves the lesson. Version "A" of the tutorial leads to the levels, and version "B" to the home screen.
bool GameUI_Tutorial::openNextScreen() {
    auto* campaign = find<Campaign>();
    bool toLevels = isVersionA && campaign && campaign->hasLevels();
    if (!isVersionA) tutorials().SetTutorial2(false); // skips the second tutorial, which is the first level
    bool isOpening = toLevels ? sceneManager().GoToLevel() : sceneManager().GoToMainMenu();
    if (!isOpening) return false;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    return true;
}

void GameUI_Tutorial::logStep(const char* event) const {
    logEvent(std::string(isVersionA ? "tutorial_" : "tutorial_2_") + event);
}

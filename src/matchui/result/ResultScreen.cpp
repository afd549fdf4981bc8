/*
 * Fills in what each side has pocketed, brings the result on in timed steps and leaves for the
 * main menu. StartAnim raises `entrance` from 1 to 3 and, for a cheerful result, starts the
 * confetti as a routine of its own, without waiting for it. The home button and back() both end in
 * goHome(), where `isLeaving` lets one successful departure through.
 */
#include "matchui/result/ResultScreen.h"

#include "match/GameAudioHolder.h"
#include "matchui/result/ResultPrefs.h"
#include "shared/services/Clips.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

ResultScreen::ResultScreen(const char* name) : Screen(name, Layer::Scene) {
    modal = true;
    hasQueen = !userPrefs().IsDiscPool();
    HomeBtn.onClick = [this] { goHome(); };
}

void ResultScreen::showPotted(Side& side, const Outcome::Side& with) {
    side.token = with.colour == Tokens::Black ? "black" : with.colour == Tokens::White ? "white" : "";
    side.count = std::to_string(with.count());
    side.black.times = with.black;
    side.white.times = with.white;
    side.queen.times = with.queen && hasQueen;
}

Routine ResultScreen::StartAnim() {
    playClip(Clip::Swoosh);
    co_await seconds(0.2);
    entrance = 1;
    if (isCheerful) run("PlayGameOverNewConfetti", PlayGameOverNewConfetti());
    co_await seconds(0.15);
    entrance = 2;
    auto* sounds = find<GameAudioHolder>();
    if (sounds && isCheerful) sounds->GameWin();
    co_await seconds(0.25);
    entrance = 3;
    // Looked up again, since the holder found before the wait may be gone by now.
    if ((sounds = find<GameAudioHolder>())) sounds->ProfileShine();
}

/// The celebrations take turns, from match to match.
Routine ResultScreen::PlayGameOverNewConfetti() {
    constexpr int Celebrations = 4;
    // Anything below -1 is lifted to -1, so that the first index is 0. After 3 comes 0 again: (3 +
    // 1) % 4.
    Prefs::ConfettiIndex = (std::max<int>(Prefs::ConfettiIndex, -1) + 1) % Celebrations;
    if (auto* sound = find<Sound>()) sound->PlayConfettiSound();
    co_await seconds(0.1);
    int index = Prefs::ConfettiIndex;
    confetti = index;
    if (auto* sound = find<Sound>()) {
        sound->PlayConfettiSound(index);
        sound->PlayConfettiCheerSound(index == 1 || index == 2);
    }
}

bool ResultScreen::back() {
    goHome();
    return true;
}

void ResultScreen::goHome() {
    if (isLeaving) return;
    // Stays false when the change of scene is refused, so that the button can be pressed again.
    isLeaving = sceneManager().GoToMainMenu();
    if (!isLeaving) return;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    userPrefs().TabNumber = TabNumber::Home;
}

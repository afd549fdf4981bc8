#include "matchui/result/ResultScreen.h"

#include "match/GameAudioHolder.h"
#include "matchui/result/ResultPrefs.h"
#include "shared/AvatarsList.h"
#include "shared/Formatter.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Clips.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

ResultScreen::ResultScreen(const char* name) : Screen(name, Layer::Scene) {
    modal = true;
    hasQueen = !chosenMatch().IsDiscPool();
    HomeBtn.onClick = [this] { goHome(); };
    confettiBtn.show(Prefs::DevModeOn);
    confettiBtn.onClick = [this] { run("PlayGameOverNewConfetti", PlayGameOverNewConfetti()); };
}

void ResultScreen::fill(Side& side, const Outcome::Side& outcome, const Seating& players) {
    auto fillPlayer = [&](Player& panel, int seat) {
        auto& player = players[size_t(seat)];
        panel.name = chosenMatch().IsOnlineMode() ? Formatter::FormatName(player.name) : player.name;
        panel.avatar.source = player.avatar;
        panel.frame.source = player.frame;
        panel.ProfileBtn.setPlayer(player.card);
        if (!player.country.empty()) panel.flag = FlagList::GetFlag(player.country);
        if (player.level > 0) panel.level = player.level;
    };
    fillPlayer(side, outcome.seats.front());
    side.partner.show(outcome.seats.size() > 1);
    if (side.partner.shown()) fillPlayer(side.partner, outcome.seats.back());
    side.token = outcome.colour == Tokens::Black ? "black" : outcome.colour == Tokens::White ? "white" : "";
    side.count = std::to_string(outcome.decidingScore());
    side.tokens = outcome.tokensAtStart;
    side.black.times = outcome.black;
    side.white.times = outcome.white;
    side.queen.times = outcome.queen && !chosenMatch().IsDiscPool(); // the queen doesn't count in disc pool
}

Routine ResultScreen::StartAnim() {
    playClip(Clip::Swoosh);
    co_await seconds(0.2);
    startPhase(Phase::Sides);
    co_await seconds(0.15);
    startPhase(Phase::Flash);
    co_await seconds(0.25);
    startPhase(Phase::Names);
    isCrowned = true; // a crown falls onto the winner
    shine();
}

void ResultScreen::startPhase(Phase phase) {
    entrance = phase;
    if (phase == Phase::Sides && isCheerful) run("PlayGameOverNewConfetti", PlayGameOverNewConfetti());
    if (auto* sounds = find<GameAudioHolder>(); sounds && phase == Phase::Flash) sounds->GameWin();
}

void ResultScreen::shine() {
    isShining = true;
    if (auto* sounds = find<GameAudioHolder>()) sounds->ProfileShine();
}

/// Plays the next one of four celebrations. The order continues from match to match.
Routine ResultScreen::PlayGameOverNewConfetti() {
    constexpr int Celebrations = 4;
    int lastIndex = std::max<int>(Prefs::ConfettiIndex, -1); // -1 before the first result
    Prefs::ConfettiIndex = (lastIndex + 1) % Celebrations;
    if (auto* sound = find<Sound>()) sound->PlayConfettiSound(); // the same for all celebrations
    co_await seconds(0.1);
    int index = Prefs::ConfettiIndex;
    confetti = Celebration(index);
    if (auto* sound = find<Sound>()) {
        sound->PlayConfettiSound(index);
        int cheer = index == 1 || index == 2 ? 1 : 0; // there are only two sounds of cheering
        sound->PlayConfettiCheerSound(cheer);
    }
}

bool ResultScreen::back() {
    goHome();
    return true;
}

void ResultScreen::goHome() {
    if (isLeaving) return;
    isLeaving = sceneManager().GoToMainMenu();
    if (!isLeaving) return;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    userPrefs().TabNumber = TabNumber::Home;
}

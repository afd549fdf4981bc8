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

void ResultScreen::fill(Side& side, const Outcome::Side& with, const Seating& players) {
    auto show = [&](Player& shown, int seat) {
        auto& player = players[size_t(seat)];
        shown.name = chosenMatch().IsOnlineMode() ? Formatter::FormatName(player.name) : player.name;
        shown.avatar.source = player.avatar;
        shown.frame.source = player.frame;
        shown.ProfileBtn.leadTo(player.card);
        if (!player.country.empty()) shown.flag = FlagList::GetFlag(player.country);
        if (player.level > 0) shown.level = player.level;
    };
    show(side, with.seats.front());
    side.partner.show(with.seats.size() > 1);
    if (side.partner.shown()) show(side.partner, with.seats.back());
    side.token = with.colour == Tokens::Black ? "black" : with.colour == Tokens::White ? "white" : "";
    side.count = std::to_string(with.count());
    side.tokens = with.tokens;
    side.black.times = with.black;
    side.white.times = with.white;
    side.queen.times = with.queen && !chosenMatch().IsDiscPool();
}

Routine ResultScreen::StartAnim() {
    playClip(Clip::Swoosh);
    co_await seconds(0.2);
    enter(Beat::Sides);
    co_await seconds(0.15);
    enter(Beat::Blow);
    co_await seconds(0.25);
    enter(Beat::Names);
    isCrowned = true;
    shine();
}

void ResultScreen::enter(Beat beat) {
    entrance = beat;
    if (beat == Beat::Sides && isCheerful) run("PlayGameOverNewConfetti", PlayGameOverNewConfetti());
    if (auto* sounds = find<GameAudioHolder>(); sounds && beat == Beat::Blow) sounds->GameWin();
}

void ResultScreen::shine() {
    isShining = true;
    if (auto* sounds = find<GameAudioHolder>()) sounds->ProfileShine();
}

/// Plays the next one of four celebrations. The order continues from match to match.
Routine ResultScreen::PlayGameOverNewConfetti() {
    constexpr int Celebrations = 4;
    Prefs::ConfettiIndex = (std::max<int>(Prefs::ConfettiIndex, -1) + 1) % Celebrations;
    if (auto* sound = find<Sound>()) sound->PlayConfettiSound();
    co_await seconds(0.1);
    int index = Prefs::ConfettiIndex;
    confetti = Celebration(index);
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
    isLeaving = sceneManager().GoToMainMenu();
    if (!isLeaving) return;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    userPrefs().TabNumber = TabNumber::Home;
}

/*
 * Shows how an offline match ended and leads on from there. The constructor fills in the sides,
 * the verdict and the record from the match's outcome and the stored statistics; started() then
 * plays the entrance and sets the timer for the ad. Home, back and replay share isLeaving, which
 * lets one way out run at a time and keeps the delayed ad from opening over it. It is released
 * when the scene change reports false.
 */
#include "matchui/result/GameOverUIManager.h"

#include "match/GameAudioHolder.h"
#include "match/teamup/Player.h"
#include "matchui/offer/PowerAimOffer.h"
#include "matchui/result/ResultPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Clips.h"
#include "shared/services/RatingPrompt.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

GameOverUIManager::GameOverUIManager(const GameManager& match, const char* name)
    : Screen(name, Layer::Scene), match(match), outcome(match.outcome()) {
    modal = true;
    HomeBtn.onClick = [this] { goHome(); };
    ReplayBtn.onClick = [this] { OnClickReplay(); };
    // The next steps build on each other: fill() reads hasQueen, announce() reads the names and
    // the partner that fill() set, and fillRecord() reads hasWinner from announce().
    hasQueen = !userPrefs().IsDiscPool();
    // Index of the side to show first: 1 if side 1 won, otherwise 0, which covers a draw with its
    // negative winner.
    size_t first = outcome.winner == 1;
    fill(golProfileI, outcome.sides[first]);
    fill(golProfileJ, outcome.sides[1 - first]);
    announce();
    fillRecord();
    if (userPrefs().IsComputerType()) later("ShowLeadingToast", 2, [this] { ShowLeadingToast(); });
}

/// Says who won. Against the computer the first side speaks for the people at the device.
void GameOverUIManager::announce() {
    auto& chosen = userPrefs();
    bool againstComputer = chosen.IsTeamUpMode() ? noRotation(chosen.TeamUpType) : chosen.IsComputerType();
    int winner = outcome.winner;
    auto& first = golProfileI;
    hasWinner = winner >= 0;
    if (winner < 0)
        WinnerTxt.term("Draw");
    else if (againstComputer)
        WinnerTxt.term(winner == 0 ? "You_Win" : "You_Lose");
    else if (first.partner.shown())
        WinnerTxt.term("X_and_Y_win", {{"X_Name", first.name.text()}, {"Y_Name", first.partner.name.text()}});
    else
        WinnerTxt.term("X_Name_wins", {{"X_Name", first.name.text()}});

    // A draw counts as cheerful. With winner 1 it depends: a loss against the computer is quiet,
    // but among friends somebody here has won.
    isCheerful = winner <= 0 || !againstComputer;
    if (isCheerful) sharing.offer(againstComputer ? "Computer_Generic_msg" : "Friend_Generic_msg");
    if (isCheerful && userPrefs().IsAgainstComputer())
        later("ShowRatingPopup", 2, [] {
            if (auto* prompt = find<RatingPrompt>()) prompt->ShowReviewPopup();
        });
}

void GameOverUIManager::fill(Side& side, const Outcome::Side& with) {
    auto show = [this](Player& shown, int seat) {
        auto& player = match.players[size_t(seat)];
        shown.name = player.name;
        shown.avatar.source = player.avatar;
        shown.frame.source = player.frame;
    };
    show(side, with.seats.front());
    side.partner.show(with.seats.size() > 1);
    if (side.partner.shown()) show(side.partner, with.seats.back());
    side.token = with.colour == Tokens::Black ? "black" : with.colour == Tokens::White ? "white" : "";
    side.count = std::to_string(with.count());
    side.black.times = with.black;
    side.white.times = with.white;
    side.queen.times = with.queen && hasQueen;
}

void GameOverUIManager::fillRecord() {
    auto& solo = userPrefs().PlayerStats().soloStats;
    record.wins = solo.total_win;
    // Of 12 matches with 7 won, 5 are losses; the lower bound keeps out a negative number if more
    // wins than matches are stored.
    record.losses = std::max(0, solo.playedCount - solo.total_win);
    // The statistics know no draw: beside one, they would call it a loss.
    record.show(userPrefs().IsComputerType() && hasWinner);
}

void GameOverUIManager::started() {
    run("StartAnim", StartAnim());
    later("showAds", 4, [this] { showAds(); });
}

Routine GameOverUIManager::StartAnim() {
    playClip(Clip::Swoosh);
    co_await seconds(0.2);
    entrance = 1;
    // Runs beside this routine, so that its own wait does not hold up the next beat.
    if (isCheerful) run("PlayGameOverNewConfetti", PlayGameOverNewConfetti());
    co_await seconds(0.15);
    entrance = 2;
    auto* sounds = find<GameAudioHolder>();
    if (sounds && isCheerful) sounds->GameWin();
    co_await seconds(0.25);
    entrance = 3;
    // Looked up again, since the holder may have gone during the wait.
    if ((sounds = find<GameAudioHolder>())) sounds->ProfileShine();
}

/// The celebrations take turns, from match to match.
Routine GameOverUIManager::PlayGameOverNewConfetti() {
    constexpr int Celebrations = 4;
    // Goes 0, 1, 2, 3 and back to 0, as (3 + 1) % 4 is 0. Anything below -1 is raised to -1 first
    // and so starts at 0.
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

/// How far the player is ahead of the computer, if at all.
void GameOverUIManager::ShowLeadingToast() {
    int lead = record.wins - record.losses;
    auto* toasts = find<Toasts>();
    if (toasts && lead > 0)
        toasts->ShowGreenToast("You_are_ahead_of_computer_by_x_games.", {{"X", std::to_string(lead)}});
}

void GameOverUIManager::showAds() {
    auto* ads = find<Ads>();
    if (!ads || isLeaving) return;
    ads->show(userPrefs().IsAgainstComputer() ? InterstitialAd::ComputerGameOver
                                              : InterstitialAd::LocalGameOver);
}

// --- Ways out. Only the first press counts, whatever it opens on its way.

bool GameOverUIManager::back() {
    goHome();
    return true;
}

void GameOverUIManager::goHome() {
    if (isLeaving) return;
    // After false the buttons stay usable, and neither music nor tab changes.
    isLeaving = sceneManager().GoToMainMenu();
    if (!isLeaving) return;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    userPrefs().TabNumber = TabNumber::Home;
}

void GameOverUIManager::OnClickReplay() {
    // Sets the flag and tests its old value in one step, before the ad opens, so that a second
    // press during the ad or the offer does nothing.
    if (std::exchange(isLeaving, true)) return;
    auto* ads = find<Ads>();
    if (!ads || userPrefs().IsTeamUpMode()) return ReplayGame();
    ads->show(userPrefs().IsComputerType() ? InterstitialAd::ComputerReplay : InterstitialAd::LocalReplay,
              {this, [this] { ReplayGame(); }});
}

void GameOverUIManager::ReplayGame() {
    // A start that returns false clears the flag, so the player can press again.
    PowerAimOffer::propose({this, [this] { isLeaving = sceneManager().StartBotMatch(); }});
}

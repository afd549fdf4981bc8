/*
 * Shows the result of an offline match and leads away from it. gameOverLocal() fills both sides,
 * reports the winner and decides whether the mood is cheerful, which the entrance begun by
 * started() reads. The ways out share isLeaving, so that a second press or a late advert does not
 * interfere once the player is going.
 */
#include "matchui/GameOverUIManager.h"

#include "match/GameAudioHolder.h"
#include "matchui/PlayerUI.h"
#include "matchui/PowerAimOffer.h"
#include "shared/Constants.h"
#include "shared/UserPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Backend.h"
#include "shared/services/RatingPrompt.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shell/SceneManager.h"

GameOverUIManager::GameOverUIManager(GameManager& match)
    : Screen("GameOverUIManager", Layer::Scene), match(match) {
    modal = true;
    HomeBtn.onClick = [this] {
        playClip(Clip::Button);
        goHome();
    };
    ReplayBtn.onClick = [this] { OnClickReplay(); };
}

void GameOverUIManager::gameOverLocal(const PlayerUI& first, const PlayerUI& second) {
    int winner = match.rules.winner();
    bool computer = userPrefs().IsComputerType();
    // The winner goes to the first side, and a draw keeps the given order. This comes before the
    // title, which reads the winner's name from the filled side.
    fill(golProfileI, winner == 2 ? second : first);
    fill(golProfileJ, winner == 2 ? first : second);
    hasWinner = winner >= 0;
    if (winner < 0)
        WinnerTxt.term("Draw");
    else if (computer)
        WinnerTxt.term(winner == 0 ? "You_Win" : "You_Lose");
    else
        WinnerTxt.term("X_Name_wins", {{"X_Name", golProfileI.name.text()}});

    match.reports.completed(winner);
    // Only a win of seat 2 against the computer is no cause to celebrate; a draw is, and so is any
    // result between people.
    isCheerful = winner != 2 || !computer;
    if (!computer) return;
    if (isCheerful)
        later("ShowRatingPopup", 2, [] {
            if (auto* prompt = find<RatingPrompt>()) prompt->ShowReviewPopup();
        });
    later("ShowLeadingToast", 2, [this] { ShowLeadingToast(); });
}

void GameOverUIManager::fill(Side& side, const PlayerUI& player) {
    int seat = player.playerIndex;
    auto& scores = match.scores;
    side.name = player.nameTxt.text();
    side.avatar.source = player.avatarImg.source.get();
    side.frame.source = player.frameImage.source.get();
    bool freestyle = userPrefs().IsFreeStyle();
    int colour = match.rules.match.colourOf(seat);
    // Freestyle has no colour of one's own, so the token stays blank and the score is shown;
    // otherwise it is the number of coins of the seat's colour.
    side.token = freestyle ? "" : colour == Constants::BLACK_INDEX ? "black" : "white";
    side.count = std::to_string(freestyle ? scores.getPlayerScore(seat)
                                          : scores.getPlayerCoinCountForColor(seat, colour));
    side.queen.show(userPrefs().IsCarrom() &&
                    scores.getPlayerCoinCountForColor(seat, Constants::QUEEN_INDEX) > 0);
}

void GameOverUIManager::started() {
    run("StartAnim", StartAnim());
    // Well after the entrance, whose last step comes at 0.6 seconds.
    later("showAds", 4, [this] { showAds(); });
}

Routine GameOverUIManager::StartAnim() {
    playClip(Clip::Swoosh);
    co_await seconds(0.2);
    // The steps fall at 0.2, 0.35 and 0.6 seconds after the start.
    entrance = 1;
    // Runs as a routine of its own, so its wait does not delay the next steps.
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
    // The floor of -1 makes the first celebration 0 whatever negative number is stored; after 3
    // the count wraps to 0.
    Prefs::ConfettiIndex = (std::max<int>(Prefs::ConfettiIndex, -1) + 1) % Celebrations;
    if (auto* sound = find<Sound>()) sound->PlayConfettiSound();
    co_await seconds(0.1);
    int index = Prefs::ConfettiIndex;
    confetti = index;
    if (auto* sound = find<Sound>()) {
        sound->PlayConfettiSound(index);
        // The flag is true for celebrations 1 and 2 only.
        sound->PlayConfettiCheerSound(index == 1 || index == 2);
    }
}

/// How far the player is ahead of the computer, if at all.
void GameOverUIManager::ShowLeadingToast() {
    auto& solo = userPrefs().PlayerStats().soloStats;
    // Wins less the games not won: 7 wins of 10 give 14 - 10 = 4. A draw therefore counts against
    // the player, and a lead of zero or less shows nothing.
    int lead = 2 * solo.total_win - solo.playedCount;
    auto* toasts = find<Toasts>();
    if (toasts && lead > 0)
        toasts->ShowGreenToast("You_are_ahead_of_computer_by_x_games.", {{"X", std::to_string(lead)}});
}

void GameOverUIManager::showAds() {
    auto* ads = find<Ads>();
    // The timer may fire while the scene is already changing; no advert should open then.
    if (!ads || isLeaving) return;
    if (userPrefs().IsComputerType()) ads->show(InterstitialAd::ComputerGameOver);
    if (userPrefs().IsLocalType()) ads->show(InterstitialAd::LocalGameOver);
}

// --- Ways out. Only the first press counts, whatever it opens on its way.

bool GameOverUIManager::back() {
    goHome();
    return true;
}

void GameOverUIManager::goHome() {
    if (isLeaving) return;
    // Takes the answer of the scene manager: if it refuses, the flag stays false and the buttons
    // still work. Music, stats and tab change only once the way home is certain.
    isLeaving = sceneManager().GoToMainMenu();
    if (!isLeaving) return;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    if (auto* account = find<Account>()) account->updateSoloModeStats();
    userPrefs().TabNumber = 2;
}

void GameOverUIManager::OnClickReplay() {
    // Sets the flag and tests its old value in one step, so a second press ends here, and going
    // home is blocked while the advert runs.
    if (std::exchange(isLeaving, true)) return;
    playClip(Clip::Button);
    auto* ads = find<Ads>();
    // Without adverts the replay goes ahead at once; otherwise it waits for the advert's answer.
    if (!ads) return ReplayGame();
    ads->show(userPrefs().IsComputerType() ? InterstitialAd::ComputerReplay : InterstitialAd::LocalReplay,
              {this, [this] { ReplayGame(); }});
}

void GameOverUIManager::ReplayGame() {
    // The match starts only when the offer has answered. If the start fails, isLeaving becomes
    // false again and the player can choose anew.
    PowerAimOffer::propose({this, [this] { isLeaving = sceneManager().StartBotMatch(); }});
}

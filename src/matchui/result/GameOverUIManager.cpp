#include "matchui/result/GameOverUIManager.h"

#include "match/GameAudioHolder.h"
#include "matchui/hud/PlayerUI.h"
#include "matchui/hud/TeamUI.h"
#include "matchui/offer/PowerAimOffer.h"
#include "matchui/result/ResultPrefs.h"
#include "shared/Constants.h"
#include "shared/services/Ads.h"
#include "shared/services/Backend.h"
#include "shared/services/Clips.h"
#include "shared/services/RatingPrompt.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

GameOverUIManager::GameOverUIManager(GameManager& match, const char* name)
    : Screen(name, Layer::Scene), match(match) {
    modal = true;
    HomeBtn.onClick = [this] { goHome(); };
    ReplayBtn.onClick = [this] { OnClickReplay(); };
}

void GameOverUIManager::gameOverLocal(const PlayerUI& first, const PlayerUI& second) {
    int winner = match.rules.winner();
    fill(golProfileI, winner == 2 ? second : first);
    fill(golProfileJ, winner == 2 ? first : second);
    decide(winner, userPrefs().IsComputerType());
    if (userPrefs().IsComputerType()) later("ShowLeadingToast", 2, [this] { ShowLeadingToast(); });
}

void GameOverUIManager::Init(const TeamUI& teamA, const TeamUI& teamB, int winningTeam) {
    fill(golProfileI, winningTeam == 1 ? teamB : teamA);
    fill(golProfileJ, winningTeam == 1 ? teamA : teamB);
    decide(winningTeam > 1 ? -1 : winningTeam, noRotation(userPrefs().TeamUpType));
}

/// Says who won: a seat, or -1 after a draw. Against the computer seat 0 speaks for the people at the device.
void GameOverUIManager::decide(int winner, bool againstComputer) {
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

    match.reports.completed(winner);
    isCheerful = winner <= 0 || !againstComputer;
    if (isCheerful) sharing.offer(againstComputer ? "Computer_Generic_msg" : "Friend_Generic_msg");
    if (isCheerful && userPrefs().IsAgainstComputer())
        later("ShowRatingPopup", 2, [] {
            if (auto* prompt = find<RatingPrompt>()) prompt->ShowReviewPopup();
        });
}

void GameOverUIManager::fill(Side& side, const PlayerUI& player) {
    int seat = player.playerIndex;
    auto& scores = match.scores;
    side.partner.hide();
    side.name = player.nameTxt.text();
    side.avatar.source = player.avatarImg.source.get();
    side.frame.source = player.frameImage.source.get();
    bool freestyle = userPrefs().IsFreeStyle();
    int colour = match.rules.match.colourOf(seat);
    side.token = freestyle ? "" : colour == Constants::BLACK_INDEX ? "black" : "white";
    side.count = std::to_string(freestyle ? scores.getPlayerScore(seat)
                                          : scores.getPlayerCoinCountForColor(seat, colour));
    side.queen.show(userPrefs().IsCarrom() &&
                    scores.getPlayerCoinCountForColor(seat, Constants::QUEEN_INDEX) > 0);
}

void GameOverUIManager::fill(Side& side, const TeamUI& team) {
    auto show = [](Player& player, const TeamUI::Profile& profile) {
        player.name = profile.txt_Name.text();
        player.avatar.source = profile.img_Player.source.get();
        player.frame.source = profile.frame.source.get();
    };
    show(side, team.profileA);
    show(side.partner, team.profileB);
    side.token = team.blackCoin.shown() ? "black" : team.whiteCoin.shown() ? "white" : "";
    side.count = std::to_string(team.total());
    side.queen.show(team.queenCoin.shown());
}

void GameOverUIManager::started() {
    run("StartAnim", StartAnim());
    later("showAds", 4, [this] { showAds(); });
}

Routine GameOverUIManager::StartAnim() {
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
    if ((sounds = find<GameAudioHolder>())) sounds->ProfileShine();
}

/// The celebrations take turns, from match to match.
Routine GameOverUIManager::PlayGameOverNewConfetti() {
    constexpr int Celebrations = 4;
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
    auto& solo = userPrefs().PlayerStats().soloStats;
    int lead = 2 * solo.total_win - solo.playedCount;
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
    isLeaving = sceneManager().GoToMainMenu();
    if (!isLeaving) return;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    if (auto* account = find<Account>()) account->updateSoloModeStats();
    userPrefs().TabNumber = 2;
}

void GameOverUIManager::OnClickReplay() {
    if (std::exchange(isLeaving, true)) return;
    auto* ads = find<Ads>();
    if (!ads || userPrefs().IsTeamUpMode()) return ReplayGame();
    ads->show(userPrefs().IsComputerType() ? InterstitialAd::ComputerReplay : InterstitialAd::LocalReplay,
              {this, [this] { ReplayGame(); }});
}

void GameOverUIManager::ReplayGame() {
    PowerAimOffer::propose({this, [this] { isLeaving = sceneManager().StartBotMatch(); }});
}

#include "matchui/result/GameOverUIManager.h"

#include "match/GameAudioHolder.h"
#include "match/teamup/Player.h"
#include "matchui/offer/PowerAimOffer.h"
#include "records/SoloStats_Node.h"
#include "shared/services/Ads.h"
#include "shared/services/RatingPrompt.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

GameOverUIManager::GameOverUIManager(const GameManager& match, const char* name)
    : ResultScreen(name), outcome(match.outcome()) {
    ReplayBtn.onClick = [this] { OnClickReplay(); };
    size_t firstSide = outcome.winner == 1 ? 1 : 0; // the winner; after a draw, the side of seat 0
    fill(golProfileI, outcome.sides[firstSide], match.players);
    fill(golProfileJ, outcome.sides[1 - firstSide], match.players);
    announceWinner();
    if (auto* sounds = find<GameAudioHolder>();
        sounds && !chosenMatch().IsTeamUpMode() && outcome.winner == 0)
        sounds->PlayLevelComplete();
    // The toast shows how many more matches the player has won than the computer.
    if (chosenMatch().IsComputerType()) later("ShowLeadingToast", 2, [this] { ShowLeadingToast(); });
}

/// Announces the winner. Against the computer, the text addresses the people at the device, as in "You win".
void GameOverUIManager::announceWinner() {
    auto& chosen = chosenMatch();
    // In team matches, `noRotation` is true if no people at this device play against each other.
    bool againstComputer = chosen.IsTeamUpMode() ? noRotation(chosen.TeamUpType) : chosen.IsComputerType();
    int winner = outcome.winner; // 0 for the side of the player, 1 for the other side, -1 after a draw
    auto& firstSide = golProfileI;
    hasWinner = winner >= 0;
    if (winner < 0)
        WinnerTxt.term("Draw");
    else if (againstComputer)
        WinnerTxt.term(winner == 0 ? "You_Win" : "You_Lose");
    else if (firstSide.partner.shown())
        WinnerTxt.term("X_and_Y_win",
                       {{"X_Name", firstSide.name.text()}, {"Y_Name", firstSide.partner.name.text()}});
    else
        WinnerTxt.term("X_Name_wins", {{"X_Name", firstSide.name.text()}});

    isCheerful = winner <= 0 || !againstComputer; // false only if the computer has won
    auto& opponentSide = winner == 1 ? firstSide : golProfileJ;
    sharing.invite("I_just_played_a_match_against_X_Name_Lets_play_together_link",
                   {{"X_Name", opponentSide.name.text()}});
    if (isCheerful) sharing.offerShare(againstComputer ? "Computer_Generic_msg" : "Friend_Generic_msg");
    if (isCheerful && chosenMatch().IsAgainstComputer())
        later("ShowRatingPopup", 2, [] {
            if (auto* prompt = find<RatingPrompt>()) prompt->ShowReviewPopup();
        });
}

void GameOverUIManager::started() {
    run("StartAnim", StartAnim());
    later("showAds", 4, [this] { showAds(); });
}

/// If the player has won more matches against the computer than they have lost, shows the difference.
void GameOverUIManager::ShowLeadingToast() {
    auto& solo = soloStats();
    int lead = 2 * solo.total_win - solo.playedCount;
    if (lead > 0) showGreenToast("You_are_ahead_of_computer_by_x_games.", {{"X", std::to_string(lead)}});
}

void GameOverUIManager::showAds() {
    auto* ads = find<Ads>();
    if (!ads || isLeaving) return;
    ads->show(chosenMatch().IsAgainstComputer() ? InterstitialAd::ComputerGameOver
                                                : InterstitialAd::LocalGameOver);
}

void GameOverUIManager::OnClickReplay() {
    if (isLeaving) return;
    isLeaving = true;
    auto* ads = find<Ads>();
    if (!ads || chosenMatch().IsTeamUpMode()) return ReplayGame();
    ads->show(chosenMatch().IsComputerType() ? InterstitialAd::ComputerReplay : InterstitialAd::LocalReplay,
              {this, [this] { ReplayGame(); }});
}

void GameOverUIManager::ReplayGame() {
    PowerAimOffer::propose(chosenMatch(),
                           {this, [this] { isLeaving = sceneManager().startMatch(chosenMatch()); }});
}

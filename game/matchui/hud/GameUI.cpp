#include "matchui/hud/GameUI.h"
#include "shared/session/ChosenMatch.h"

#include <algorithm>

GameUI::GameUI(GameManager& match, const char* name) : MatchUI(name, match) {
    match.board.isShared = chosenMatch().IsLocalType();
}

// --- Players

void GameUI::setProfile() {
    for (auto* panel : panels) {
        auto& player = gameManager.players[size_t(panel->playerIndex)];
        panel->InitialSetProfileUI(player.name, player.avatar, player.country, player.level);
        panel->frameImage.source = player.frame;
        panel->ProfileBtn.setPlayer(player.card);
    }
}

PlayerUI* GameUI::panelOf(int seat) const {
    auto found = std::ranges::find(panels, seat, &PlayerUI::playerIndex);
    return found == panels.end() ? nullptr : *found;
}

PlayerUI* GameUI::tokenPanelOf(int seat) {
    if (seat < 0 || !chosenMatch().HasFourSeats()) return panelOf(seat);
    bool isFirstTeam = (seat - player1UI.playerIndex) % 2 == 0; // partners sit opposite each other
    return isFirstTeam ? &player1UI : &player2UI;
}

void GameUI::addTokens(int seat, int kind, int count) {
    if (auto* panel = tokenPanelOf(seat)) panel->AddTokens(kind, count);
}

void GameUI::setQueen(int seat) {
    for (auto* panel : {&player1UI, &player2UI}) panel->SetRedActive(panel == tokenPanelOf(seat));
}

// --- The turn

void GameUI::bounceProfile(int seat) {
    for (auto* panel : panels) {
        panel->ActiveTurn = panel->playerIndex == seat;
        panel->ProgressUI = panel->ActiveTurn ? 1 : 0; // the fraction of the time that is left
    }
    bolt = "blue"; // gray when the time is up
}

void GameUI::setProgress(int seat, double timeLeft) {
    if (auto* panel = panelOf(seat)) panel->ProgressUI = timeLeft;
}

/// Hides the exit button. Also clears the time on all panels, because the match is decided.
void GameUI::hideExit() {
    MatchUI::hideExit();
    for (auto* panel : panels) panel->ProgressUI = 0;
}

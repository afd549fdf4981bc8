/*
 * Passes what the match reports on to the two panels, which stand for seats 0 and 2. Tokens and
 * time go to the panel of their seat and are dropped if there is none; turn and queen go to both,
 * so that what one gains the other loses.
 */
#include "matchui/hud/GameUI.h"

GameUI::GameUI(GameManager& match) : MatchUI("GameUI", match) {
    match.board.isShared = userPrefs().IsLocalType();
}

// --- Players

void GameUI::setProfile() {
    for (auto* panel : {&player1UI, &player2UI}) {
        auto& player = gameManager.players[size_t(panel->playerIndex)];
        panel->InitialSetProfileUI(player.name, player.avatar, "", 0);
        panel->frameImage.source = player.frame;
    }
}

PlayerUI* GameUI::panelOf(int seat) {
    for (auto* panel : {&player1UI, &player2UI})
        if (panel->playerIndex == seat) return panel;
    return nullptr;
}

void GameUI::addTokens(int seat, int kind, int count) {
    if (auto* panel = panelOf(seat)) panel->AddTokens(kind, count);
}

void GameUI::setQueen(int seat) {
    // A seat with neither panel takes the queen off both.
    for (auto* panel : {&player1UI, &player2UI}) panel->SetRedActive(panel->playerIndex == seat);
}

// --- The turn

void GameUI::bounceProfile(int seat) {
    for (auto* panel : {&player1UI, &player2UI}) {
        panel->ActiveTurn = panel->playerIndex == seat;
        // The new turn starts with its whole time, 1, and the other panel is emptied.
        panel->ProgressUI = panel->ActiveTurn ? 1 : 0;
    }
    bolt = "blue";
}

void GameUI::setProgress(int seat, double left) {
    if (auto* panel = panelOf(seat)) panel->ProgressUI = left;
}

/// The match is decided: nobody's time runs any more.
void GameUI::hideExit() {
    MatchUI::hideExit();
    player1UI.ProgressUI = 0;
    player2UI.ProgressUI = 0;
}

#pragma once

#include "matchui/hud/MatchUI.h"
#include "matchui/hud/PlayerUI.h"

/// The HUD of a match in which each player has a panel. Levels and team-up matches have other HUDs.
class GameUI : public MatchUI {
public:
    /// The panels of the local player and of the opponent.
    PlayerUI player1UI{*this, "player1UI", gameManager, 0}, player2UI{*this, "player2UI", gameManager, 2};

    // --- Called by the match

    void setProfile() override;
    void bounceProfile(int seat) override;
    void bounceOpponentProfile() override { opponentPulse += 1; }
    void addTokens(int seat, int kind, int count) override;
    void setQueen(int seat) override;
    void setProgress(int seat, double timeLeft) override;
    void hideExit() override;

protected:
    explicit GameUI(GameManager& match, const char* name = "GameUI");

    /// The panels of all players in the match.
    std::vector<PlayerUI*> panels{&player1UI, &player2UI};
    PlayerUI* panelOf(int seat) const;
    /// Returns the panel that counts a seat's tokens. With four players, this is the panel of the first
    /// player in the team.
    PlayerUI* tokenPanelOf(int seat);

private:
    /// Each increase lets the second player's panel pulse once.
    Prop<int> opponentPulse{*this, "opponentPulse", 0};
};

#pragma once

#include "matchui/hud/MatchUI.h"
#include "matchui/hud/PlayerUI.h"

/// The surroundings of a match between seats: each player has a panel.
class GameUI : public MatchUI {
public:
    /// The local player's, or the first one's at a shared device; and the opponent's.
    PlayerUI player1UI{*this, "player1UI", gameManager, 0}, player2UI{*this, "player2UI", gameManager, 2};

    // --- As the match tells it

    void setProfile() override;
    void bounceProfile(int seat) override;
    void bounceOpponentProfile() override { opponentPulse += 1; }
    void addTokens(int seat, int kind, int count) override;
    void setQueen(int seat) override;
    void setProgress(int seat, double left) override;
    void hideExit() override;

protected:
    explicit GameUI(GameManager& match, const char* name = "GameUI");

    /// Of everybody at the board.
    std::vector<PlayerUI*> panels{&player1UI, &player2UI};
    PlayerUI* panelOf(int seat) const;
    /// The panel that counts what a seat has: its own, or of four the first one of its team.
    PlayerUI* counterOf(int seat);

private:
    /// Grows with each pulse of the second panel.
    Prop<int> opponentPulse{*this, "opponentPulse", 0};
};

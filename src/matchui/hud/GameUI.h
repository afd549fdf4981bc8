#pragma once

#include "matchui/hud/MatchUI.h"
#include "matchui/hud/PlayerUI.h"
#include "shared/session/UserPrefs.h"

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
    explicit GameUI(GameManager& match);

private:
    PlayerUI* panelOf(int seat);

    /// Grows with each pulse of the second panel.
    Prop<int> opponentPulse{*this, "opponentPulse", 0};
};

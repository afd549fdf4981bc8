#pragma once

#include "match/teamup/TeamUpHandler.h"
#include "matchui/hud/MatchUI.h"
#include "matchui/hud/TeamUI.h"

/// The HUD of a match between two teams at one device. Each team has a panel, and each side of the board
/// shows the name of its player.
class GameUI_TeamUpOffline : public MatchUI {
public:
    explicit GameUI_TeamUpOffline(TeamUpHandler& teamUp);

    TeamUI teamA, teamB;
    /// Rotation of the board, in degrees.
    Prop<double> turn{*this, "turn", 0};

    /// Returns the profile of the player at this seat.
    TeamUI::Profile& profile(int seat);

    // --- Called by the match. The teams' tokens are read from the rules after each shot.

    void setProfile() override;
    void bounceProfile(int seat) override;
    void setProgress(int seat, double timeLeft) override { profile(seat).TimeLeft = timeLeft; }
    void gameOver() override;
    void bounceOpponentProfile() override {}
    void addTokens(int, int, int) override {}
    void setQueen(int) override {}

private:
    void started() override;
    void lateFrame() override { turn = gameManager.board.turn.get(); }
    void showYouWinPanel() override;

    TeamUpHandler& teamUp;
};

#pragma once

#include "match/teamup/TeamUpHandler.h"
#include "matchui/hud/MatchUI.h"
#include "matchui/hud/TeamUI.h"

/// The surroundings of a match of two teams at one device: each team has a panel, and each side of the board
/// bears the name of who sits there.
class GameUI_TeamUpOffline : public MatchUI {
public:
    explicit GameUI_TeamUpOffline(TeamUpHandler& teams);

    TeamUI teamA, teamB;
    /// How the board is turned, degrees.
    Prop<double> turn{*this, "turn", 0};

    /// The player of a seat.
    TeamUI::Profile& profile(int seat);

    // --- As the match tells it. What the teams have is asked for after each shot.

    void setProfile() override;
    void bounceProfile(int seat) override;
    void setProgress(int seat, double left) override { profile(seat).TimeLeft = left; }
    void gameOver() override;
    void bounceOpponentProfile() override {}
    void addTokens(int, int, int) override {}
    void setQueen(int) override {}

private:
    void started() override;
    void lateFrame() override { turn = gameManager.board.turn.get(); }
    void showYouWinPanel() override;

    TeamUpHandler& teams;
};

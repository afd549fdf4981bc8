#pragma once

#include "match/GameManager.h"
#include "matchui/LocalInfo.h"
#include "matchui/PlayerUI.h"
#include "platform/Screen.h"
#include "shared/UserPrefs.h"

/// What lies around the board in every match: the players, the turn's time, the way out. It keeps no state
/// of the match; whoever leads that one tells it.
class GameUI : public Screen, public MatchHud {
public:
    GameManager& gameManager;

    /// The local player's, or the first one's at a shared device; and the opponent's.
    PlayerUI player1UI{*this, "player1UI", gameManager, 0}, player2UI{*this, "player2UI", gameManager, 2};
    /// The sign of the turn's time: blue while it runs, red in its last seconds, gray once it is up.
    Prop<std::string> bolt{*this, "bolt", "blue"};
    Button ExitBtn{*this, "ExitBtn"};
    LocalInfo localInfo{*this};
    /// The win or lose banner is up or was.
    bool IsWinOrLossToastShown = false;

    // --- Leaving the match

    /// Asks whether the player is sure.
    void ShowPauseUi();

    // --- As the match tells it

    void setProfile(bool computerMatch) override;
    void bounceProfile(int seat) override;
    void bounceOpponentProfile() override { opponentPulse += 1; }
    void hideExit() override;
    void addTokens(int seat, int kind, int count) override;
    void setQueen(int seat) override;
    void setProgress(int seat, double left) override;
    void showTimeAlert(bool on) override { bolt = on ? "red" : "blue"; }
    void Set_BoltGray() override { bolt = "gray"; }
    void winOrLossShown() override { IsWinOrLossToastShown = true; }

protected:
    explicit GameUI(GameManager& match);

    bool back() override;

private:
    PlayerUI* panelOf(int seat);
    void leaveMatch();

    /// A second player has their own slider above the board.
    Prop<bool> isShared{*this, "isShared", userPrefs().IsLocalType()};
    /// Grows with each pulse of the second panel.
    Prop<int> opponentPulse{*this, "opponentPulse", 0};
};

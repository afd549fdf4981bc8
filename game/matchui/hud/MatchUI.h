#pragma once

#include "match/GameManager.h"
#include "match/aim/PowerUp.h"
#include "matchui/hud/LocalInfo.h"
#include "platform/Screen.h"

class ExitPopup;

/// What every match has around its board beside the players: the sign of the turn's time, what is played, the
/// power aim, the way out, and how a match ends. It keeps no state of the match; whoever leads that
/// one tells it.
class MatchUI : public Screen, public MatchHud {
public:
    GameManager& gameManager;

    /// The sign of the turn's time: blue while it runs, red in its last seconds, gray once it is up.
    Prop<std::string> bolt{*this, "bolt", "blue"};
    Button ExitBtn{*this, "ExitBtn"};
    PowerUp powerUpBtn{*this, "powerUpBtn", gameManager};
    LocalInfo localInfo{*this};
    /// The win or lose banner is up or was.
    bool IsWinOrLossToastShown = false;
    /// What has been let off so far.
    Prop<int> confetti{*this, "confetti", 0};

    /// Asks whether the player is sure to leave the match, which stands still meanwhile.
    virtual void ShowPauseUi();

    // --- As the match tells it

    void hideExit() override;
    void showTimeAlert(bool on) override { bolt = on ? "red" : "blue"; }
    void Set_BoltGray() override { bolt = "gray"; }
    void winOrLossShown() override { IsWinOrLossToastShown = true; }
    bool isAimed() const override;
    void coveredBy(PopupAnimation& popup) override;

protected:
    MatchUI(const char* name, GameManager& match);

    bool back() override;
    void disabled() override { cancel("ShowGameOver"); }

    /// The words of the question whether to leave, and what follows a yes.
    virtual void askToLeave(ExitPopup& popup) const;
    virtual void leaveMatch();

    // --- The end of a match

    enum End { Won, Lost, Draw };
    /// Cheers the player at the device, or not, then opens the result. Two people at one device hear no
    /// words: one of them lost.
    void end(End end, bool isAlone);
    virtual void showYouWinPanel() { gameManager.showYouWinPanel(); }
    virtual void showResult();

private:
    Ref<Screen> question;
};

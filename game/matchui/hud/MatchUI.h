#pragma once

#include "match/GameManager.h"
#include "match/aim/PowerUp.h"
#include "matchui/hud/LocalInfo.h"
#include "platform/Screen.h"

class ExitPopup;

/// Base class for the HUD of all matches: turn indicator, match info, power aim, exit button, and the end of
/// the match. The players' panels are in derived classes. `MatchUI` stores no state of the match; the match
/// notifies it of all changes.
class MatchUI : public Screen, public MatchHud {
public:
    GameManager& gameManager;

    /// Colour of the turn indicator: blue while the time runs, red in the last seconds, gray when the time is
    /// up.
    Prop<std::string> bolt{*this, "bolt", "blue"};
    Button ExitBtn{*this, "ExitBtn"};
    PowerUp powerUpBtn{*this, "powerUpBtn", gameManager};
    LocalInfo localInfo{*this};
    /// True once the banner for a win or a loss has been shown.
    bool IsWinOrLossToastShown = false;
    /// Number of confetti bursts so far. Each increase starts another burst.
    Prop<int> confetti{*this, "confetti", 0};

    /// Asks the player to confirm that they want to leave the match. An offline match is paused meanwhile.
    virtual void ShowPauseUi();

    // --- Called by the match

    void hideExit() override;
    void showTimeAlert(bool on) override { bolt = on ? "red" : "blue"; }
    void Set_BoltGray() override { bolt = "gray"; }
    void handleEndBanner() override { IsWinOrLossToastShown = true; }
    bool isAiming() const override;
    void handlePopup(PopupAnimation& popup) override;

protected:
    MatchUI(const char* name, GameManager& match);

    bool back() override;
    void disabled() override { cancel("ShowGameOver"); }

    /// Sets the texts of the popup that asks whether to leave. If the player confirms, `leaveMatch` is
    /// called.
    virtual void setLeaveTexts(ExitPopup& popup) const;
    virtual void leaveMatch();

    // --- The end of a match

    enum End { Won, Lost, Draw };
    /// Shows a banner for a win or a loss, then opens the result screen. If opponents share this device,
    /// `hasBanner` is false, and there is no banner.
    void showEnd(End end, bool hasBanner);
    virtual void showYouWinPanel() { gameManager.showYouWinPanel(); }
    virtual void showResult();

private:
    Ref<Screen> leavePopup;
};

#pragma once

#include "progression/hotwheel/HotWheel.h"
#include "shell/popups/PopupAnimation.h"

/// How the hot wheel is played, as a short film with a wheel of its own. Nothing in it is real, and it ends
/// whenever the player has seen enough.
class HotWheelTutorial : public PopupAnimation {
public:
    HotWheelTutorial();

    enum class Beat {
        Time,    ///< the clock runs
        Stake,   ///< the hand goes to a stake
        Chosen,  ///< and has touched it
        Color,   ///< it goes to a colour
        Bet,     ///< has touched it
        BetMore, ///< and once more
        Draw,    ///< the wheel turns
        Won,     ///< and has stopped there
        Paid,    ///< the coins fly to the counter
        Next,    ///< the clock runs again
    };
    Prop<Beat> beat{*this, "beat", Beat::Time};
    Text hint{*this, "hint"}, timerTxt{*this, "timerTxt"};
    HotWheel wheel{*this, "wheel"};
    /// The counter, and what is on the colour.
    Text coinsTxt{*this, "coinsTxt"}, stakeTxt{*this, "stakeTxt"};
    /// Over all for a moment, and what the counter gains.
    Text youWinCallout{*this, "youWinCallout", "You_Win"}, plusCoinsTxt{*this, "plusCoinsTxt"};

    Text title{*this, "title", "Hot_Wheel"}, skipTxt{*this, "skipTxt", "SKIP"};
    Button skipBtn{*this, "skipBtn"};

private:
    void started() override;
    Routine RunTutorialAnimation();
    Routine TimerTxtAnimation(int from);
    Routine UpdateCoins(int from, int to);
    void countDown(int from);
    void tell(Beat next, const char* term = nullptr);
};

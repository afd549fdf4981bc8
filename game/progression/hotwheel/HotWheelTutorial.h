#pragma once

#include "progression/hotwheel/HotWheel.h"
#include "shell/popups/PopupAnimation.h"

/// An animated tutorial for the hot wheel, with a wheel of its own. It uses no real coins, and the player can
/// close it at any time.
class HotWheelTutorial : public PopupAnimation {
public:
    HotWheelTutorial();

    enum class Step {
        Time,    ///< the countdown runs
        Stake,   ///< the hand moves to a stake
        Chosen,  ///< the hand has touched the stake
        Color,   ///< the hand moves to a colour
        Bet,     ///< the hand has touched the colour
        BetMore, ///< the hand has touched the colour again
        Draw,    ///< the wheel turns
        Won,     ///< the wheel has stopped on the chosen colour
        Paid,    ///< the coins fly to the player's balance
        Next,    ///< the countdown runs again
    };
    Prop<Step> beat{*this, "beat", Step::Time};
    Text hint{*this, "hint"}, timerTxt{*this, "timerTxt"};
    HotWheel wheel{*this, "wheel"};
    /// The player's balance, and the coins bet on the colour.
    Text coinsTxt{*this, "coinsTxt"}, stakeTxt{*this, "stakeTxt"};
    /// The message over the screen, and the coins added to the balance. Both are visible only for a moment.
    Text youWinCallout{*this, "youWinCallout", "You_Win"}, plusCoinsTxt{*this, "plusCoinsTxt"};

    Text title{*this, "title", "Hot_Wheel"}, skipTxt{*this, "skipTxt", "SKIP"};
    Button skipBtn{*this, "skipBtn"};

private:
    void started() override;
    Routine RunTutorialAnimation();
    Routine TimerTxtAnimation(int from);
    Routine UpdateCoins(int from, int to);
    void countDown(int from);
    void showStep(Step nextStep, const char* term = nullptr);
};

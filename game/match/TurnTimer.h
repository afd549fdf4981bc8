#pragma once

#include "platform/Object.h"
#include "platform/Signal.h"
#include "rules/Rules.h"

/// The time that a seat has for its shot. It runs down while it isn't paused, and shows it on the HUD.
class TurnTimer : public Object {
public:
    explicit TurnTimer(Object& match) : Object(match) {}

    /// A fresh countdown for a seat, running at once. Online it began when the server dated the turn.
    void resetTimer(int seat, double turnTime = Rules::TURN_TIME);
    void pauseTimer();
    void unpauseTimer() { isTimerPaused = false; }

    bool isTimerPaused = true;
    double timeLeftToPlay = 0;
    /// Online: how long to wait for the turn's end before passing it on.
    double timeLeftToSkip = 0;

    /// The time is up; the countdown is paused by now.
    Signal<> onTimeUp;

private:
    void frame() override;
    void alert(bool on);

    int seat = 0;
    double length = Rules::TURN_TIME;
    bool isAlert = false;
};

#pragma once

#include "platform/Object.h"
#include "platform/Signal.h"
#include "rules/Rules.h"

/// Counts down the time that a seat has for its shot, and shows the remaining time on the HUD.
class TurnTimer : public Object {
public:
    explicit TurnTimer(Object& match) : Object(match) {}

    /// Starts a new countdown for a seat. Online, the countdown begins at the time when the server started
    /// the turn.
    void resetTimer(int seat, double turnTime = Rules::TURN_TIME);
    void pauseTimer();
    void unpauseTimer() { isTimerPaused = false; }

    bool isTimerPaused = true;
    double timeLeftToPlay = 0;
    /// Online: if no shot is made within this many seconds, this device asks the server to skip the turn.
    double timeLeftToSkip = 0;

    /// Emitted when the time is up.
    Signal<> onTimeUp;

private:
    void frame() override;
    void setTimeAlert(bool on);

    int seat = 0;
    double turnSeconds = Rules::TURN_TIME;
    bool isAlert = false;
};

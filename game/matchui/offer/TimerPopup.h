#pragma once

#include "shell/popups/PopupAnimation.h"

/// Offers a power aim for a video before a match. It counts down and, at the end, takes itself.
///
/// Whoever makes it closes it once the offer is settled; turned down, it goes by itself.
class TimerPopup : public PopupAnimation {
public:
    static constexpr int TotalTimer = 5;

    TimerPopup();

    /// Turns the offer down.
    void ClosePopup() override { closeBtnClick(); }

    Text title{*this, "title", "Free_power_aim"}, message{*this, "message", "Free_power_aim_message"};
    /// Seconds left.
    Text Timer{*this, "Timer"};
    Text btnText{*this, "btnText", "Watch_A_Video"};
    Button saveBtn{*this, "saveBtn"}, closeBtn{*this, "closeBtn"};
    /// It was taken, and the video is on its way.
    Prop<bool> isTaken{*this, "isTaken", false};

    /// One of them, once.
    Signal<> onAccept, onCancel;

private:
    void started() override;
    Routine StartTimer();
    void saveBtnClick();
    void closeBtnClick();
};

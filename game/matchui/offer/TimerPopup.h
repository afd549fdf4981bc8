#pragma once

#include "shell/popups/PopupAnimation.h"

/// Popup that offers a power aim for watching a video before a match. It counts down and accepts the offer by
/// itself at the end.
///
/// If the player declines, the popup closes itself. Otherwise, its owner must close it.
class TimerPopup : public PopupAnimation {
public:
    static constexpr int TotalTimer = 5;

    TimerPopup();

    /// Declines the offer.
    void ClosePopup() override { closeBtnClick(); }

    Text title{*this, "title", "Free_power_aim"}, message{*this, "message", "Free_power_aim_message"};
    /// Seconds left.
    Text Timer{*this, "Timer"};
    Text btnText{*this, "btnText", "Watch_A_Video"};
    Button saveBtn{*this, "saveBtn"}, closeBtn{*this, "closeBtn"};
    /// True once the offer is accepted. The video opens next.
    Prop<bool> isTaken{*this, "isTaken", false};

    /// Exactly one of these signals is emitted, once.
    Signal<> onAccept, onCancel;

private:
    void started() override;
    Routine StartTimer();
    void saveBtnClick();
    void closeBtnClick();
};

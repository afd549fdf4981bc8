#include "matchui/offer/TimerPopup.h"

#include "shared/services/Clips.h"

TimerPopup::TimerPopup() : PopupAnimation("TimerPopup") {
    Timer = std::to_string(TotalTimer);
    saveBtn.onClick = [this] { saveBtnClick(); };
    closeBtn.onClick = [this] { closeBtnClick(); };
}

void TimerPopup::started() { run("StartTimer", StartTimer()); }

Routine TimerPopup::StartTimer() {
    for (int left = TotalTimer; left > 0; --left) {
        Timer = std::to_string(left);
        playClip(Clip::TurnTimer);
        co_await seconds(1);
    }
    Timer = "0";
    saveBtnClick(); // without an answer, the offer is accepted
}

void TimerPopup::saveBtnClick() {
    isTaken = true;
    saveBtn.interactable = false;
    closeBtn.interactable = false;
    stop("StartTimer");
    onAccept();
}

void TimerPopup::closeBtnClick() {
    if (isTaken || leaving) return;
    stop("StartTimer");
    onCancel();
    HideAnim();
}

#include "shell/PopupAnimation.h"

#include "shared/services/Sound.h"

PopupAnimation::PopupAnimation(const char* name, double readingTime)
    : Screen(name, Layer::Popup), readingTime(readingTime) {
    modal = true;
}

void PopupAnimation::enabled() {
    touchableFrom = app().time() + readingTime;
    playClip(Clip::Swoosh);
}

void PopupAnimation::HideAnim(std::function<void()> then) {
    if (leaving) return;
    leaving = true;
    later("HideAnim", Hide_Time, [this, then = std::move(then)] {
        if (then) then();
        destroy();
    });
}

// A popup keeps the back key from all below it, also while it can't be closed yet.
bool PopupAnimation::back() {
    if (takesTouches()) ClosePopup();
    return true;
}

bool PopupAnimation::takesTouches() const { return !leaving && app().time() >= touchableFrom; }

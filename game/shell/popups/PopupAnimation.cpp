#include "shell/popups/PopupAnimation.h"

#include "shared/services/Clips.h"

PopupAnimation::PopupAnimation(const char* name, double readingTime, Layer layer)
    : Screen(name, layer), readingTime(readingTime) {
    modal = true;
}

void PopupAnimation::enabled() {
    touchableFrom = app().screenTime() + readingTime;
    playClip(Clip::Swoosh);
}

void PopupAnimation::HideAnim(std::function<void()> callback) {
    if (leaving) return;
    leaving = true;
    destroyAt = app().screenTime() + Hide_Time;
    hideCallback = std::move(callback);
}

void PopupAnimation::frame() {
    if (!leaving || app().screenTime() < destroyAt) return;
    if (hideCallback) hideCallback();
    destroy();
}

// Always returns true, so that the back key never reaches the screens below the popup.
bool PopupAnimation::back() {
    if (takesTouches()) ClosePopup();
    return true;
}

bool PopupAnimation::takesTouches() const { return !leaving && app().screenTime() >= touchableFrom; }

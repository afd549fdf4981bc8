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

void PopupAnimation::HideAnim(std::function<void()> then) {
    if (leaving) return;
    leaving = true;
    goneAt = app().screenTime() + Hide_Time;
    afterwards = std::move(then);
}

void PopupAnimation::frame() {
    if (!leaving || app().screenTime() < goneAt) return;
    if (afterwards) afterwards();
    destroy();
}

// Always returns true, so that the back key never reaches the screens below the popup.
bool PopupAnimation::back() {
    if (takesTouches()) ClosePopup();
    return true;
}

bool PopupAnimation::takesTouches() const { return !leaving && app().screenTime() >= touchableFrom; }

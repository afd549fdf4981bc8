#pragma once

#include "platform/App.h"
#include "platform/Controls.h"
#include "shared/time/Countdown.h"

/// Short notes over everything else, one at a time.
class Toasts {
public:
    virtual ~Toasts() = default;
    /// Shows a term for that many seconds. Dropped while another one is up.
    virtual void ShowToast(const std::string& term, Text::Parameters parameters = {},
                           double seconds = 2.5) = 0;
    /// One whose parameter "X" counts down to that time, as `serverNow` tells it.
    virtual void ShowCountdown(const std::string& term, int64_t end) {
        ShowToast(term, {{"X", timeLeftText(end - serverNow(), TimeForms::Whole)}});
    }
    /// Good news: takes the place of the one that is up. It goes with its scene, unless it is news for
    /// the next one too.
    virtual void ShowGreenToast(const std::string& term, Text::Parameters parameters = {}, double seconds = 2,
                                [[maybe_unused]] bool dontDestroyOnLoad = false) {
        ShowToast(term, std::move(parameters), seconds);
    }
};

/// Shows one for the usual time, if anybody shows toasts.
inline void showToast(const std::string& term, Text::Parameters parameters = {}) {
    if (auto* toasts = find<Toasts>()) toasts->ShowToast(term, std::move(parameters));
}
/// The same of good news, and of what a partner says.
inline void showGreenToast(const std::string& term, Text::Parameters parameters = {}) {
    if (auto* toasts = find<Toasts>()) toasts->ShowGreenToast(term, std::move(parameters));
}

#pragma once

#include "platform/App.h"
#include "platform/Controls.h"
#include "shared/time/Countdown.h"

/// Shows toasts: short messages that appear on top of all screens and close by themselves. They stay when the
/// scene changes.
class Toasts {
public:
    virtual ~Toasts() = default;
    /// Shows a translated text for some seconds. Does nothing if another toast of the same scene is visible.
    virtual void ShowToast(const std::string& term, Text::Parameters parameters = {},
                           double seconds = 2.5) = 0;
    /// Shows a toast that counts down to `end`, in Unix milliseconds of the server's clock. The remaining
    /// time replaces "X" in the text.
    virtual void ShowCountdown(const std::string& term, int64_t end) {
        ShowToast(term, {{"X", timeLeftText(end - serverNow(), TimeForms::Whole)}});
    }
    /// Shows a green toast for good news. It replaces an earlier green toast, but not a normal toast.
    virtual void ShowGreenToast(const std::string& term, Text::Parameters parameters = {},
                                double seconds = 2) {
        ShowToast(term, std::move(parameters), seconds);
    }
};

/// Shows a toast for the default time, if the app has an implementation of `Toasts`.
inline void showToast(const std::string& term, Text::Parameters parameters = {}) {
    if (auto* toasts = find<Toasts>()) toasts->ShowToast(term, std::move(parameters));
}
/// Shows a green toast for the default time, if the app has an implementation of `Toasts`.
inline void showGreenToast(const std::string& term, Text::Parameters parameters = {}) {
    if (auto* toasts = find<Toasts>()) toasts->ShowGreenToast(term, std::move(parameters));
}

#pragma once

#include "platform/Screen.h"
#include "shared/services/Answers.h"

/// A toast: a short message on top of all screens that closes by itself. Its time runs even if the game is
/// paused, but not while an advert covers it.
class Toast : public Screen {
public:
    /// `message` is a translation key. A text without a translation is shown unchanged. The toast is visible
    /// for `seconds`, and then closes with an animation of `leaveTime` seconds.
    Toast(const char* name, const std::string& message, Text::Parameters parameters, double seconds,
          double leaveTime);

    Text text{*this, "text"};
    /// Shows a countdown to `when` in the text's parameter "X", by the clock of `serverNow`.
    void countTo(int64_t when);
    /// True during the closing animation.
    Prop<bool> leaving{*this, "leaving", false};

private:
    void frame() override;

    const double leavesAt, goneAt; ///< compared with `seen`, in seconds
    double seen = 0, lastFrame;
    int64_t end = 0; ///< end of the countdown; 0 if there is none
};

/// Shows the toasts of the whole game: at most one normal toast, and one for good news.
class ToastManager : public Object, public Toasts, public Answers {
public:
    ToastManager() {
        provide<Toasts>(*this);
        provide<Answers>(*this);
    }

    void ShowToast(const std::string& term, Text::Parameters parameters = {}, double seconds = 2.5) override;
    void ShowCountdown(const std::string& term, int64_t end) override;
    void ShowAnswer(const std::string& term, Text::Parameters parameters) override;
    void TakeBack(const std::string& term) override;
    void ShowGreenToast(const std::string& term, Text::Parameters parameters = {}, double seconds = 2,
                        bool dontDestroyOnLoad = false) override;

private:
    void frame() override;
    /// Returns the owner for toasts that must close when the scene changes.
    Object& scene();
    void showPlain(Object& owner, const std::string& term, Text::Parameters parameters, double seconds);

    Ref<Toast> toastHandler, greenToastHandler;
    std::vector<std::pair<std::string, Text::Parameters>> answers; ///< messages that wait to be shown
};

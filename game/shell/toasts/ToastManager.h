#pragma once

#include "platform/Screen.h"
#include "shared/services/Answers.h"

/// A toast: a short message on top of all screens that closes by itself. Its time also runs while the match
/// is paused, but not while an advert covers the toast.
class Toast : public Screen {
public:
    /// `message` is a translation key, or a text that is shown unchanged. The toast is visible for `seconds`,
    /// and then closes with an animation of `leaveTime` seconds.
    Toast(const char* name, const std::string& message, Text::Parameters parameters, double seconds,
          double leaveTime);

    Text text{*this, "text"};
    /// Starts a countdown in the message, in place of the parameter "X". `endTime` is its end, in Unix
    /// milliseconds of the server's clock.
    void startCountdown(int64_t endTime);
    /// True during the closing animation.
    Prop<bool> leaving{*this, "leaving", false};

private:
    void frame() override;

    const double closeAfter, destroyAfter; ///< compared with `visibleSeconds`, in seconds
    double visibleSeconds = 0, lastFrameTime;
    int64_t countdownEnd = 0; ///< end of the countdown; 0 if there is none
};

/// Shows all toasts of the app. A normal toast and a green toast can be visible at the same time. Both stay
/// when the scene changes.
class ToastManager : public Object, public Toasts, public Answers {
public:
    ToastManager() {
        provide<Toasts>(*this);
        provide<Answers>(*this);
    }

    void ShowToast(const std::string& term, Text::Parameters parameters = {},
                   double seconds = DefaultSeconds) override;
    void ShowCountdown(const std::string& term, int64_t end) override;
    void QueueToast(const std::string& term, Text::Parameters parameters) override;
    void RemoveToast(const std::string& term) override;
    void ShowGreenToast(const std::string& term, Text::Parameters parameters = {},
                        double seconds = 2) override;

private:
    static constexpr double DefaultSeconds = 2.5;
    struct Message {
        std::string term;
        Text::Parameters parameters;
        double seconds = DefaultSeconds;
        bool operator==(const Message&) const = default;
    };
    void enqueue(Message message);
    void frame() override;

    Ref<Toast> toastHandler, greenToastHandler;
    int sceneOfToast = 0; ///< number of the scene in which `toastHandler` was shown
    std::vector<Message> waitingMessages;
};

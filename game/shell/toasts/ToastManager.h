#pragma once

#include "platform/Screen.h"
#include "shared/services/Answers.h"

/// A short note over everything that goes by itself, also over a game that is held. Under an advert it waits.
class Toast : public Screen {
public:
    /// `message` is a term, or a text that no language has and that stands as it is. It stays for `seconds`,
    /// then leaves for `leaveTime`.
    Toast(const char* name, const std::string& message, Text::Parameters parameters, double seconds,
          double leaveTime);

    Text text{*this, "text"};
    /// Its parameter "X" counts down to that time, as `serverNow` tells it.
    void countTo(int64_t when);
    /// On its way out.
    Prop<bool> leaving{*this, "leaving", false};

private:
    void frame() override;

    const double leavesAt, goneAt; ///< when it has been `seen` for so long
    double seen = 0, lastFrame;
    int64_t end = 0; ///< none for most
};

/// The app-wide notes: one plain one at a time, and beside it one for good news.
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
    /// What a note belongs to that is to go with its scene.
    Object& scene();
    void showPlain(Object& owner, const std::string& term, Text::Parameters parameters, double seconds);

    Ref<Toast> toastHandler, greenToastHandler;
    std::vector<std::pair<std::string, Text::Parameters>> answers; ///< that wait
};

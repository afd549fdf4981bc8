#pragma once

#include "platform/Screen.h"
#include "shell/waiting/LoadingOverlay.h"

/// The app's loading overlay. It covers all screens, and blocks touches and the back key.
class ProgressBar : public Object, public LoadingOverlay {
public:
    ProgressBar();

    void Show() override;
    void Hide() override;
    /// Shows the overlay until `wait` is destroyed, even if `Hide` is called before.
    void ShowFor(Object& wait);
    bool IsActive() const { return bool(progressbarPanel); }
    /// Shows the overlay for at most `time` seconds. A later call of `Show` doesn't extend this time.
    void DisableOnTime(double time);

private:
    struct Panel : Screen {
        Panel();
        bool back() override { return true; }
        /// True on the start screen. The spinner is then below the centre, so that it doesn't cover the image
        /// there.
        Prop<bool> isStartScene{*this, "isStartScene", false};
    };
    void lateFrame() override { update(); }
    void update();

    Ref<Panel> progressbarPanel;
    bool isShown = false;
    std::vector<Ref<Object>> pendingWaits;
};

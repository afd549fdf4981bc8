#pragma once

#include "platform/Screen.h"
#include "shell/waiting/LoadingOverlay.h"

/// The loading overlay of the whole game: one panel over everything, which lets no touch and no back key
/// through.
class ProgressBar : public Object, public LoadingOverlay {
public:
    ProgressBar();

    void Show() override;
    void Hide() override;
    /// Shows it for as long as `wait` lives, whoever else shows or hides it meanwhile.
    void ShowFor(Object& wait);
    bool IsActive() const { return bool(progressbarPanel); }
    /// Shows it for at most so many seconds; showing it again meanwhile doesn't make them longer.
    void DisableOnTime(double time);

private:
    struct Panel : Screen {
        Panel();
        bool back() override { return true; }
        /// The start-up picture keeps the middle: the spinner stands below it.
        Prop<bool> isStartScene{*this, "isStartScene", false};
    };
    void lateFrame() override { update(); }
    void update();

    Ref<Panel> progressbarPanel;
    bool isShown = false;
    std::vector<Ref<Object>> waits;
};

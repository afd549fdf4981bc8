/*
 * Keeps at most one loading panel, shown and hidden on request or hidden after a time.
 */
#include "shell/waiting/ProgressBar.h"

ProgressBar::Panel::Panel() : Screen("ProgressBar", Layer::Loading) {
    modal = true;
    isStartScene = SceneManager::GetCurrentSceneName() == SceneManager::splashSceneName;
}

ProgressBar::ProgressBar() {
    provide<LoadingOverlay>(*this);
    provide<ProgressBar>(*this);
}

void ProgressBar::Show() {
    if (!progressbarPanel) progressbarPanel = &make<Panel>();
}

void ProgressBar::Hide() {
    // Otherwise a timer left from before could close a panel that was shown later.
    cancel("DisableLoading");
    if (progressbarPanel) progressbarPanel->destroy();
}

void ProgressBar::DisableOnTime(double time) {
    // A new time replaces the one still running, so the latest call decides.
    cancel("DisableLoading");
    Show();
    later("DisableLoading", time, [this] { Hide(); });
}

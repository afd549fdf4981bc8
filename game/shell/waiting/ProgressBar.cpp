#include "shell/waiting/ProgressBar.h"

#include "shell/SceneManager.h"

ProgressBar::Panel::Panel() : Screen("ProgressBar", Layer::Loading) {
    modal = true;
    isStartScene = SceneManager::GetCurrentSceneName() == SceneManager::splashSceneName;
}

ProgressBar::ProgressBar() {
    provide<LoadingOverlay>(*this);
    provide<ProgressBar>(*this);
}

void ProgressBar::Show() {
    isShown = true;
    update();
}

void ProgressBar::Hide() {
    cancel("DisableLoading");
    isShown = false;
    update();
}

void ProgressBar::ShowFor(Object& wait) {
    pendingWaits.push_back(&wait);
    update();
}

void ProgressBar::update() {
    std::erase_if(pendingWaits, [](auto& wait) { return !wait; });
    bool isWanted = isShown || !pendingWaits.empty();
    if (isWanted && !progressbarPanel) progressbarPanel = &make<Panel>();
    if (!isWanted && progressbarPanel) progressbarPanel->destroy();
}

void ProgressBar::DisableOnTime(double time) {
    cancel("DisableLoading");
    Show();
    later("DisableLoading", time, [this] { Hide(); });
}

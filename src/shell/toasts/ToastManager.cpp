/*
 * Shows short notes that time their own end. A plain one is dropped while another plain one is up,
 * while a green one replaces its predecessor; the two kinds don't wait for each other.
 */
#include "shell/toasts/ToastManager.h"

#include "platform/App.h"
#include "platform/Scenes.h"

Toast::Toast(const char* name, const std::string& message, Text::Parameters parameters, double seconds,
             double leaveTime)
    : Screen(name, Layer::Toast) {
    text = message;
    text.term(message, std::move(parameters));
    // Both timers start now: with 2.5 seconds and a leave time of 0.4, leaving begins at 2.5 and
    // the toast is destroyed at 2.9.
    later("Leave", seconds, [this] { leaving = true; });
    later("HideToast", seconds + leaveTime, [this] { destroy(); });
}

void ToastManager::ShowToast(const std::string& term, Text::Parameters parameters, double seconds) {
    if (toastHandler) return;
    // A plain toast is made within the current scene, or in the manager when there is none. A
    // green one is made in the manager.
    auto* scene = app().scenes().root();
    toastHandler =
        &(scene ? *scene : *this).make<Toast>("PlainToast", term, std::move(parameters), seconds, 0.4);
}

void ToastManager::ShowGreenToast(const std::string& term, Text::Parameters parameters, double seconds) {
    if (greenToastHandler) greenToastHandler->destroy();
    greenToastHandler = &make<Toast>("GreenToast", term, std::move(parameters), seconds, 0.5);
}

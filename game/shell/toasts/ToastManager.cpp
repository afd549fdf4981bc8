#include "shell/toasts/ToastManager.h"

#include "platform/App.h"
#include "platform/Scenes.h"

Toast::Toast(const char* name, const std::string& message, Text::Parameters parameters, double seconds,
             double leaveTime)
    : Screen(name, Layer::Toast) {
    text = message;
    text.term(message, std::move(parameters));
    later("Leave", seconds, [this] { leaving = true; });
    later("HideToast", seconds + leaveTime, [this] { destroy(); });
}

Object& ToastManager::scene() {
    auto* root = app().scenes().root();
    return root ? *root : *this;
}

void ToastManager::ShowToast(const std::string& term, Text::Parameters parameters, double seconds) {
    if (toastHandler) return;
    toastHandler = &scene().make<Toast>("PlainToast", term, std::move(parameters), seconds, 0.4);
}

void ToastManager::ShowGreenToast(const std::string& term, Text::Parameters parameters, double seconds,
                                  bool dontDestroyOnLoad) {
    if (greenToastHandler) greenToastHandler->destroy();
    Object& owner = dontDestroyOnLoad ? *this : scene();
    greenToastHandler = &owner.make<Toast>("GreenToast", term, std::move(parameters), seconds, 0.5);
}

#include "shell/toasts/ToastManager.h"

#include "platform/App.h"
#include "platform/Scenes.h"
#include "platform/Texts.h"

Toast::Toast(const char* name, const std::string& message, Text::Parameters parameters, double seconds,
             double leaveTime)
    : Screen(name, Layer::Toast), leavesAt(seconds), goneAt(seconds + leaveTime),
      lastFrame(app().screenTime()) {
    text = message;
    text.term(message, std::move(parameters));
}

void Toast::countTo(int64_t when) {
    end = when;
    frame();
}

/// If the toast has a countdown, the remaining time is on a separate line: the first line in Hindi, the last
/// one in other languages.
void Toast::frame() {
    double passed = app().screenTime() - std::exchange(lastFrame, app().screenTime());
    auto hidesIt = [](auto* screen) { return screen->layer == Layer::Advert && screen->modal; };
    if (std::ranges::none_of(app().screens(), hidesIt)) seen += passed;
    leaving = seen >= leavesAt;
    if (seen >= goneAt) destroy();
    if (!end) return;
    auto left = timeLeftText(end - serverNow(), TimeForms::Whole);
    text.parameter("X", app().the<Texts>().code() == "hi" ? left + "\n" : "\n" + left);
}

Object& ToastManager::scene() {
    auto* root = app().scenes().root();
    return root ? *root : *this;
}

void ToastManager::ShowToast(const std::string& term, Text::Parameters parameters, double seconds) {
    if (!toastHandler) showPlain(scene(), term, std::move(parameters), seconds);
}

void ToastManager::showPlain(Object& owner, const std::string& term, Text::Parameters parameters,
                             double seconds) {
    toastHandler = &owner.make<Toast>("PlainToast", term, std::move(parameters), seconds, 0.4);
}

void ToastManager::ShowCountdown(const std::string& term, int64_t end) {
    if (toastHandler) return;
    ShowToast(term);
    toastHandler->countTo(end);
}

/// Adds a toast to the queue, unless the same toast is already waiting there.
void ToastManager::ShowAnswer(const std::string& term, Text::Parameters parameters) {
    std::pair answer(term, std::move(parameters));
    if (std::ranges::find(answers, answer) == answers.end()) answers.push_back(std::move(answer));
}

void ToastManager::TakeBack(const std::string& term) {
    std::erase_if(answers, [&](auto& answer) { return answer.first == term; });
    if (toastHandler && toastHandler->text.term() == term) toastHandler->destroy();
}

void ToastManager::frame() {
    if (toastHandler || answers.empty()) return;
    auto [term, parameters] = std::move(answers.front());
    answers.erase(answers.begin());
    showPlain(*this, term, std::move(parameters), 2.5);
}

void ToastManager::ShowGreenToast(const std::string& term, Text::Parameters parameters, double seconds,
                                  bool dontDestroyOnLoad) {
    if (greenToastHandler) greenToastHandler->destroy();
    Object& owner = dontDestroyOnLoad ? *this : scene();
    greenToastHandler = &owner.make<Toast>("GreenToast", term, std::move(parameters), seconds, 0.5);
}

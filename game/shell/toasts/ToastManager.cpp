#include "shell/toasts/ToastManager.h"

#include "platform/App.h"
#include "platform/Scenes.h"
#include "platform/Texts.h"

Toast::Toast(const char* name, const std::string& message, Text::Parameters parameters, double seconds,
             double leaveTime)
    : Screen(name, Layer::Toast), closeAfter(seconds), destroyAfter(seconds + leaveTime),
      lastFrameTime(app().screenTime()) {
    text = message; // stays visible if `message` isn't the key of a translated text
    text.term(message, std::move(parameters));
}

void Toast::startCountdown(int64_t endTime) {
    countdownEnd = endTime;
    frame();
}

/// If the toast has a countdown, the remaining time is on a separate line: the first line in Hindi, the last
/// one in other languages.
void Toast::frame() {
    // The time under an advert doesn't count, because the player can't read the toast then.
    double now = app().screenTime(), elapsed = now - lastFrameTime;
    lastFrameTime = now;
    auto coversToast = [](auto* screen) { return screen->layer == Layer::Advert && screen->modal; };
    if (std::ranges::none_of(app().screens(), coversToast)) visibleSeconds += elapsed;
    leaving = visibleSeconds >= closeAfter;
    if (visibleSeconds >= destroyAfter) destroy();
    if (!countdownEnd) return;
    auto timeLeft = timeLeftText(countdownEnd - serverNow(), TimeForms::Whole);
    bool isHindi = app().singleton<Texts>().languageCode() == "hi";
    text.parameter("X", isHindi ? timeLeft + "\n" : "\n" + timeLeft);
}

void ToastManager::ShowToast(const std::string& term, Text::Parameters parameters, double seconds) {
    if (!toastHandler) {
        toastHandler = &make<Toast>("PlainToast", term, std::move(parameters), seconds, 0.4);
        sceneOfToast = app().scenes().count();
    } else if (sceneOfToast != app().scenes().count()) { // the visible toast is from the last scene
        enqueue({term, std::move(parameters), seconds});
    }
}

void ToastManager::ShowCountdown(const std::string& term, int64_t end) {
    if (toastHandler) return;
    ShowToast(term);
    toastHandler->startCountdown(end);
}

void ToastManager::QueueToast(const std::string& term, Text::Parameters parameters) {
    enqueue({term, std::move(parameters)});
}

/// Adds a message to the queue, unless the same message is already waiting there.
void ToastManager::enqueue(Message message) {
    if (std::ranges::find(waitingMessages, message) == waitingMessages.end())
        waitingMessages.push_back(std::move(message));
}

void ToastManager::RemoveToast(const std::string& term) {
    std::erase_if(waitingMessages, [&](auto& message) { return message.term == term; });
    if (toastHandler && toastHandler->text.term() == term) toastHandler->destroy();
}

void ToastManager::frame() {
    if (toastHandler || waitingMessages.empty()) return;
    auto [term, parameters, seconds] = std::move(waitingMessages.front());
    waitingMessages.erase(waitingMessages.begin());
    ShowToast(term, std::move(parameters), seconds);
}

void ToastManager::ShowGreenToast(const std::string& term, Text::Parameters parameters, double seconds) {
    if (greenToastHandler) greenToastHandler->destroy();
    greenToastHandler = &make<Toast>("GreenToast", term, std::move(parameters), seconds, 0.5);
}

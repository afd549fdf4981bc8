#pragma once

#include "shared/services/Toasts.h"

/// Shows toasts (short messages) with the result of a request, such as a payment or a challenge to a friend.
/// The toasts wait in a queue, so unlike other toasts, none is lost when another one is visible or the scene
/// changes.
class Answers {
public:
    virtual ~Answers() = default;
    virtual void ShowAnswer(const std::string& term, Text::Parameters parameters) = 0;
    /// Removes a toast whose message is no longer true. Also closes the toast if it is already visible.
    virtual void TakeBack(const std::string& term) = 0;
};

/// Queues a toast with the result of a request. If the app has no `Answers` service, shows a normal toast.
inline void showAnswer(const std::string& term, Text::Parameters parameters = {}) {
    if (auto* answers = find<Answers>())
        answers->ShowAnswer(term, std::move(parameters));
    else
        showToast(term, std::move(parameters));
}

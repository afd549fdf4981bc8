#pragma once

#include "shared/services/Toasts.h"

/// Shows toasts about answers to the player's requests and about payments. Unlike other toasts, none of them
/// is dropped: they wait in a queue, which survives a change of scene.
class Answers {
public:
    virtual ~Answers() = default;
    virtual void ShowAnswer(const std::string& term, Text::Parameters parameters) = 0;
    /// Removes a toast whose message is no longer true, even if it is visible.
    virtual void TakeBack(const std::string& term) = 0;
};

/// Queues a toast about an answer. If the game has no `Answers` service, shows a normal toast.
inline void showAnswer(const std::string& term, Text::Parameters parameters = {}) {
    if (auto* answers = find<Answers>())
        answers->ShowAnswer(term, std::move(parameters));
    else
        showToast(term, std::move(parameters));
}

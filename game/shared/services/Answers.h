#pragma once

#include "shared/services/Toasts.h"

/// Notes of what somebody has answered, or hasn't. Unlike other toasts none is dropped: each waits for its
/// turn, and for the next scene too.
class Answers {
public:
    virtual ~Answers() = default;
    virtual void ShowAnswer(const std::string& term, Text::Parameters parameters) = 0;
};

/// Tells one, if anybody shows toasts.
inline void showAnswer(const std::string& term, Text::Parameters parameters = {}) {
    if (auto* answers = find<Answers>())
        answers->ShowAnswer(term, std::move(parameters));
    else
        showToast(term, std::move(parameters));
}

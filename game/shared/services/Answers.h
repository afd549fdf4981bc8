#pragma once

#include "shared/services/Toasts.h"

/// Notes of what somebody has answered, or hasn't, and of money. Unlike other toasts none is dropped: each
/// waits for its turn, and for the next scene too.
class Answers {
public:
    virtual ~Answers() = default;
    virtual void ShowAnswer(const std::string& term, Text::Parameters parameters) = 0;
    /// That one doesn't hold any longer, so nobody is to read on.
    virtual void TakeBack(const std::string& term) = 0;
};

/// Tells one, if anybody shows toasts.
inline void showAnswer(const std::string& term, Text::Parameters parameters = {}) {
    if (auto* answers = find<Answers>())
        answers->ShowAnswer(term, std::move(parameters));
    else
        showToast(term, std::move(parameters));
}

#pragma once

#include "shared/services/Toasts.h"

/// Shows toasts (short messages) with the result of a request, such as a payment. Each toast waits until no
/// other toast is visible.
class Answers {
public:
    virtual ~Answers() = default;
    virtual void QueueToast(const std::string& term, Text::Parameters parameters) = 0;
    /// Removes a toast from the queue, or closes it if it is visible. `term` is the translation key of its
    /// text.
    virtual void RemoveToast(const std::string& term) = 0;
};

/// Queues a toast with the result of a request. If the app has no `Answers` service, shows a normal toast.
inline void queueToast(const std::string& term, Text::Parameters parameters = {}) {
    if (auto* answers = find<Answers>())
        answers->QueueToast(term, std::move(parameters));
    else
        showToast(term, std::move(parameters));
}

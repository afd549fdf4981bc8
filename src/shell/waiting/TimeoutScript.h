#pragma once

#include "platform/Object.h"

#include <functional>

/// Bounds the wait for an answer from outside: gives up after some seconds unless stopped before.
///
/// It holds one wait, which ends when it or its parent is switched off.
class TimeoutScript : public Object {
public:
    using Object::Object;

    /// Calls `giveUp` after the whole seconds of `seconds`, at the earliest in the next frame. Replaces a
    /// wait that is still running.
    void StartTimeout(float seconds, std::function<void()> giveUp);
    /// The answer is there.
    void StopTimeout();

private:
    Routine Wait(int seconds, std::function<void()> giveUp);
};

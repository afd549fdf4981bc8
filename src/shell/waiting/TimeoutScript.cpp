/*
 * Runs the wait as a named routine, which a new start or a stop ends before it can call giveUp.
 */
#include "shell/waiting/TimeoutScript.h"

void TimeoutScript::StartTimeout(float seconds, std::function<void()> giveUp) {
    StopTimeout();
    run("Timeout", Wait(int(seconds), std::move(giveUp)));
}

void TimeoutScript::StopTimeout() { stop("Timeout"); }

Routine TimeoutScript::Wait(int seconds, std::function<void()> giveUp) {
    // The leading colons are needed: the parameter hides the function of the same name.
    co_await ::seconds(seconds);
    if (giveUp) giveUp();
}

/*
 * Ends a wait when the reply calls `StopTimeout`, or when `frame` finds the deadline reached or
 * the asker gone. It also combines two requests into one result.
 */
#include "shell/waiting/Ask.h"

#include "shell/waiting/ProgressBar.h"

// `deadline` calls `now()`, which reads `overlay`, so `overlay` must stay declared before it.
TimeoutScript::TimeoutScript(Object* asker, WaitOptions options, std::function<void()> onTimeout)
    : asker(asker), overlay(options.overlay), deadline(now() + options.seconds),
      onTimeout(std::move(onTimeout)) {
    if (auto* bar = find<ProgressBar>(); bar && overlay) bar->ShowFor(*this);
}

double TimeoutScript::now() const { return overlay ? app().screenTime() : app().time(); }

bool TimeoutScript::StopTimeout() {
    destroy();
    return bool(asker);
}

void TimeoutScript::frame() {
    bool isOver = !asker || now() >= deadline;
    if (!isOver) return;
    bool isAskerThere = StopTimeout();
    if (isAskerThere) onTimeout();
}

std::array<Reply<bool>, 2> firstSuccessOf(Reply<bool> done) {
    // Both callbacks hold copies of this lambda, so they share the count through a pointer. With
    // separate counts, neither would reach 2.
    auto onResult = [done, failures = std::make_shared<int>(0)](bool hasSucceeded) {
        if (!hasSucceeded) ++*failures;
        if (hasSucceeded || *failures == 2) done(hasSucceeded);
    };
    return {Reply<bool>(done.owner(), onResult), Reply<bool>(done.owner(), onResult)};
}

#include "shell/waiting/Ask.h"

#include "shell/waiting/ProgressBar.h"

TimeoutScript::TimeoutScript(Object* asker, WaitOptions options, std::function<void()> giveUp)
    : asker(asker), overlay(options.overlay), end(now() + options.seconds), giveUp(std::move(giveUp)) {
    if (auto* bar = find<ProgressBar>(); bar && overlay) bar->ShowFor(*this);
}

double TimeoutScript::now() const { return overlay ? app().screenTime() : app().time(); }

bool TimeoutScript::StopTimeout() {
    destroy();
    return bool(asker);
}

void TimeoutScript::frame() {
    if ((!asker || now() >= end) && StopTimeout()) giveUp();
}

std::array<Reply<bool>, 2> eitherOf(Reply<bool> either) {
    auto receive = [either, refusals = std::make_shared<int>(0)](bool yes) {
        if (yes || ++*refusals == 2) either(yes);
    };
    return {Reply<bool>(either.owner(), receive), Reply<bool>(either.owner(), receive)};
}

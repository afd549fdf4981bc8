#pragma once

#include "platform/Reply.h"

#include <array>
#include <type_traits>

/// Options for waiting for an answer: the time limit, and whether the loading overlay blocks the player.
struct WaitOptions {
    /// The time limit in seconds. If `overlay` is false, the time stands still while an advert covers the
    /// screen.
    double seconds;
    /// True if the loading overlay covers the screen during the wait.
    bool overlay = false;
};

/// A wait for an answer, which `ask` has started. It ends when the answer arrives, the time limit is reached
/// or the object that asked is destroyed. The loading overlay is then removed.
class TimeoutScript : public Object {
public:
    TimeoutScript(Object* asker, WaitOptions options, std::function<void()> giveUp);
    /// Ends the wait. Returns whether the object that asked still exists.
    bool StopTimeout();

private:
    void frame() override;
    double now() const;

    const Ref<Object> asker;
    const bool overlay;
    const double end;
    const std::function<void()> giveUp;
};

/// Creates a reply with a time limit. Always use this function to wait for a service, and pass its result to
/// the service:
///
///     gift->Claim_FB_Login_Gems(ask<bool>(this, {.seconds = 10, .overlay = true}, [this](bool granted) { ...
///     }));
///
/// `then` runs exactly once, unless `asker` is destroyed before. If no answer arrives within the time limit,
/// `then` receives the default value: false, 0 or an empty value. To handle a timeout differently, pass
/// `giveUp`, which then runs instead of `then`. An answer that arrives after the timeout is ignored.
template <class... Answer>
Reply<Answer...> ask(Object* asker, WaitOptions options,
                     std::type_identity_t<std::function<void(Answer...)>> then,
                     std::function<void()> giveUp = {}) {
    if (!giveUp) giveUp = [then] { then(Answer{}...); };
    auto& wait = asker->app().make<TimeoutScript>(asker, options, std::move(giveUp));
    return {&wait, [&wait, then](Answer... answer) {
                if (wait.StopTimeout()) then(std::move(answer)...);
            }};
}

/// Creates a reply for an answer that must be processed even if the scene has changed, such as an earned
/// reward. `then` must not hold pointers to screens, only a `Ref`, because the screens may be destroyed
/// meanwhile.
template <class... Answer>
Reply<Answer...> lasting(std::type_identity_t<std::function<void(Answer...)>> then) {
    auto& owner = app().make<Object>();
    return {&owner, [&owner, then](Answer... answer) {
                owner.destroy();
                then(std::move(answer)...);
            }};
}

/// Creates two replies for two requests of which only one needs to succeed. `either` receives true after the
/// first success, or false after both requests have failed.
std::array<Reply<bool>, 2> eitherOf(Reply<bool> either);

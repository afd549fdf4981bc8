#pragma once

#include "platform/Reply.h"

#include <array>
#include <type_traits>

/// Options for waiting for an answer: the time limit, and whether the loading overlay blocks the player.
struct WaitOptions {
    /// The time limit in seconds. With `overlay`, the time always runs. Without it, game time is used, which
    /// stops during an advert.
    double seconds;
    /// True to cover the game with the loading overlay during the wait.
    bool overlay = false;
};

/// A single wait that `ask` has started. It ends when the answer arrives, the time is up or the asker is
/// destroyed. The loading overlay is then removed.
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
/// `then` runs exactly once, unless `asker` is destroyed before. If the time is up, `then` receives the
/// default value: false, 0 or an empty value. To handle a timeout differently, pass `giveUp`, which then runs
/// instead of `then`. An answer that arrives after the timeout is ignored.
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
/// reward. `then` may hold screens only as a `Ref`.
template <class... Answer>
Reply<Answer...> lasting(std::type_identity_t<std::function<void(Answer...)>> then) {
    auto& owner = app().make<Object>();
    return {&owner, [&owner, then](Answer... answer) {
                owner.destroy();
                then(std::move(answer)...);
            }};
}

/// Creates two replies for two requests if one success is enough. `either` receives true after the first
/// success, or false after both have failed.
std::array<Reply<bool>, 2> eitherOf(Reply<bool> either);

#pragma once

#include "platform/Reply.h"

#include <array>
#include <type_traits>

/// Options for waiting for an answer: the time limit, and whether the loading overlay blocks the player.
struct WaitOptions {
    /// The time limit in seconds. Without `overlay`, the time of adverts and other pauses doesn't count.
    double seconds;
    /// True if the loading overlay covers the screen during the wait.
    bool overlay = false;
};

/// A wait for an answer, which `ask` has started. It ends when the answer arrives, the time limit is reached
/// or the object that asked is destroyed. The loading overlay is then removed.
class TimeoutScript : public Object {
public:
    TimeoutScript(Object* asker, WaitOptions options, std::function<void()> onTimeout);
    /// Ends the wait. Returns whether the object that asked still exists.
    bool StopTimeout();

private:
    void frame() override;
    double now() const;

    const Ref<Object> asker;
    const bool overlay;
    const double deadline;
    const std::function<void()> onTimeout;
};

/// Creates a callback for a service that must answer within a time limit:
///
///     gift->Claim_FB_Login_Gems(ask<bool>(this, {.seconds = 10}, [this](bool granted) { ... }));
///
/// `onReply` receives the answer. If there is none in time, `onTimeout` runs instead. Without `onTimeout`,
/// `onReply` receives false, 0 or an empty value. If `asker` is destroyed, neither function runs.
template <class... Answer>
Reply<Answer...> ask(Object* asker, WaitOptions options,
                     std::type_identity_t<std::function<void(Answer...)>> onReply,
                     std::function<void()> onTimeout = {}) {
    if (!onTimeout) onTimeout = [onReply] { onReply(Answer{}...); };
    auto& wait = asker->app().make<TimeoutScript>(asker, options, std::move(onTimeout));
    return {&wait, [&wait, onReply](Answer... answer) {
                if (wait.StopTimeout()) onReply(std::move(answer)...);
            }};
}

/// Creates a callback that runs even if the scene has changed, for example to store an earned reward.
/// `callback` may refer to screens only with a `Ref`, because they may be destroyed before it runs.
template <class... Answer>
Reply<Answer...> persistentReply(std::type_identity_t<std::function<void(Answer...)>> callback) {
    auto& owner = app().make<Object>();
    return {&owner, [&owner, callback](Answer... answer) {
                owner.destroy();
                callback(std::move(answer)...);
            }};
}

/// Returns callbacks for two requests. `done` receives true when one request has succeeded, or false when
/// both have failed.
std::array<Reply<bool>, 2> firstSuccessOf(Reply<bool> done);

#pragma once

#include "backend/cloud/Cloud.h"
#include "shared/services/Answers.h"
#include "shell/waiting/Ask.h"

/// Calls `onOffline` once, as soon as the game is offline.
class OfflineWatch : public Object {
public:
    explicit OfflineWatch(std::function<void()> onOffline) : onOffline(std::move(onOffline)) { check(); }

private:
    void lateFrame() override { check(); }
    void check() {
        if (onOffline && cloud().session.isOffline()) std::exchange(onOffline, nullptr)();
    }
    std::function<void()> onOffline;
};

/// Like `ask`, but `onOffline` gets an empty answer as soon as the game is offline. Use it if the player can
/// continue without the server's answer.
template <class... Answer>
Reply<Answer...> askServer(Object* asker, WaitOptions options,
                           std::type_identity_t<std::function<void(Answer...)>> then) {
    auto reply = ask<Answer...>(asker, options, std::move(then));
    reply.owner()->template make<OfflineWatch>([reply] { reply(Answer{}...); });
    return reply;
}

/// Returns a callback for the result of a purchase or a similar request. An empty result means that the call
/// has failed.
///
/// `done` gets true if the request succeeded. If the answer takes too long, `done` gets false, and a message
/// says that the request will be done later.
inline Reply<std::optional<bool>> actionReply(Object* asker, const Reply<bool>& done) {
    // Slightly longer than the session waits for a connection, so that a failed call is reported as failed.
    constexpr double WaitSeconds = Session::TimeoutSeconds + 0.5;
    return ask<std::optional<bool>>(
        asker, {.seconds = WaitSeconds, .overlay = true},
        [done](std::optional<bool> result) {
            if (!result) showToast("Try_After_sometime");
            done(result.value_or(false));
        },
        [done] {
            queueToast("Done_when_online");
            done(false);
        });
}

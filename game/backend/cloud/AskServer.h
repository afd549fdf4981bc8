#pragma once

#include "backend/cloud/Cloud.h"
#include "shared/services/Answers.h"
#include "shell/waiting/Ask.h"

/// Calls `then` once, as soon as the game is offline.
class OfflineWatch : public Object {
public:
    explicit OfflineWatch(std::function<void()> then) : then(std::move(then)) { look(); }

private:
    void lateFrame() override { look(); }
    void look() {
        if (then && cloud().session.isOffline()) std::exchange(then, nullptr)();
    }
    std::function<void()> then;
};

/// Like `ask`, but `then` gets an empty answer as soon as the game is offline. Use it if the player can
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
inline Reply<std::optional<bool>> askForDeed(Object* asker, const Reply<bool>& done) {
    constexpr double Sent = Session::PatienceSeconds + 0.5;
    return ask<std::optional<bool>>(
        asker, {.seconds = Sent, .overlay = true},
        [done](std::optional<bool> isDone) {
            if (!isDone) showToast("Try_After_sometime");
            done(isDone.value_or(false));
        },
        [done] {
            showAnswer("Done_when_online");
            done(false);
        });
}

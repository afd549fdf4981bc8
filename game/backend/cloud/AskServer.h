#pragma once

#include "backend/cloud/Cloud.h"
#include "shared/services/Answers.h"
#include "shell/waiting/Ask.h"

/// Calls `then` once as soon as the game is offline, unless its owner is destroyed before that.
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

/// Like `ask`, but the wait also ends as soon as the game is offline. Use it if the player can continue
/// without the server's answer.
template <class... Answer>
Reply<Answer...> askServer(Object* asker, WaitOptions options,
                           std::type_identity_t<std::function<void(Answer...)>> then) {
    auto reply = ask<Answer...>(asker, options, std::move(then));
    reply.owner()->template make<OfflineWatch>([reply] { reply(Answer{}...); });
    return reply;
}

/// Creates the callback to pass to a service that the player pays for. The service calls it with true or
/// false, or with an empty value if the server couldn't be reached. `done` gets true if the service
/// succeeded.
///
/// If the server hasn't answered in time, it will still process the request, because that was sent. The
/// player is told so, and `done` gets false.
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

#pragma once

#include "backend/cloud/Cloud.h"
#include "shared/services/Answers.h"
#include "shell/waiting/Ask.h"

/// Says once that the game is offline, now or while its owner lives.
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

/// An `ask` for what stands between the player and a game that needs no server: its time is also up as soon
/// as the game is offline.
template <class... Answer>
Reply<Answer...> askServer(Object* asker, Patience patience,
                           std::type_identity_t<std::function<void(Answer...)>> then) {
    auto reply = ask<Answer...>(asker, patience, std::move(then));
    reply.owner()->template make<OfflineWatch>([reply] { reply(Answer{}...); });
    return reply;
}

/// For what a player pays for, and sees done. The service answers whether it is, or none where nobody could
/// be asked; `done` hears whether to go on. What has no answer by its end has been sent, and will be done.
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

#pragma once

#include "backend/cloud/Cloud.h"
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

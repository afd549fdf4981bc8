#pragma once

#include "platform/App.h"

#include <functional>
#include <memory>
#include <optional>

/// A callback for an answer that arrives later. Its owner is the object that waits for the answer.
///
/// A function that receives a `Reply` must call it exactly once, even if the request fails. Further calls are
/// ignored, even if they use a copy of the `Reply`.
///
/// The callback never runs immediately: `App::post` runs it later. If the owner has been destroyed by then,
/// the callback isn't called.
template <class... Args> class Reply {
public:
    /// For requests whose answer isn't needed.
    Reply() = default;
    Reply(Object* owner, std::function<void(Args...)> onReply)
        : state(std::make_shared<State>(State{owner, std::move(onReply)})) {}

    void operator()(Args... args) const {
        if (!state || !state->onReply || !state->owner) return;
        auto onReply = std::exchange(state->onReply, nullptr); // so that further calls are ignored
        state->owner->app().post([owner = state->owner, onReply = std::move(onReply), args...] {
            if (owner) onReply(args...);
        });
    }
    /// True if an answer would still be delivered.
    bool isWanted() const { return state && state->onReply && state->owner; }
    Object* owner() const { return state ? state->owner.get() : nullptr; }

private:
    struct State {
        Ref<Object> owner;
        std::function<void(Args...)> onReply;
    };
    std::shared_ptr<State> state;
};

#pragma once

#include "platform/App.h"

#include <functional>
#include <memory>
#include <optional>

/// Where an answer goes that comes later: an owner and a function.
///
/// Whoever takes a `Reply` answers it exactly once, also when nothing could be done. The answer is delivered
/// with the next input, never inside the call that asked, and is dropped when the owner is gone. A second
/// answer does nothing. Copies share the one answer.
template <class... Args> class Reply {
public:
    /// Nobody wants the answer.
    Reply() = default;
    Reply(Object* owner, std::function<void(Args...)> take)
        : state(std::make_shared<State>(State{owner, std::move(take)})) {}

    void operator()(Args... args) const {
        if (!state || !state->take || !state->owner) return;
        auto take = std::exchange(state->take, nullptr);
        state->owner->app().post([owner = state->owner, take = std::move(take), args...] {
            if (owner) take(args...);
        });
    }
    /// Whether an answer would still reach somebody.
    bool isWanted() const { return state && state->take && state->owner; }
    Object* owner() const { return state ? state->owner.get() : nullptr; }

private:
    struct State {
        Ref<Object> owner;
        std::function<void(Args...)> take;
    };
    std::shared_ptr<State> state;
};

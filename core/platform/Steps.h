#pragma once

#include "platform/App.h"

#include <functional>
#include <map>

/// What several features do one after the other, without knowing of each other. `Rank` is an enum whose order
/// is that of the steps, in whatever order they were added.
template <class Rank, class... Args> class Steps {
public:
    /// A rank has one step: a second one is a failure, and the first one stays.
    void add(Rank rank, std::function<void(Args...)> step) {
        if (!all.emplace(rank, std::move(step)).second)
            logFailure("a second step of rank " + std::to_string(int(rank)));
    }
    void run(Args... args) const {
        for (auto& [rank, step] : all) step(args...);
    }

private:
    std::map<Rank, std::function<void(Args...)>> all;
};

/// Those of the running game.
template <class Rank, class... Args> auto& steps() { return app().the<Steps<Rank, Args...>>(); }

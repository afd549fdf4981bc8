#pragma once

#include "platform/App.h"

#include <functional>
#include <map>

/// A sequence of steps that several features add without knowing each other. `Rank` is an enum. Its order is
/// the order of the steps, whatever the order in which they were added.
template <class Rank, class... Args> class Steps {
public:
    /// Adds the step for a rank. If the rank already has a step, this is logged as a failure, and the first
    /// step stays.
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

/// Returns the steps of the running game.
template <class Rank, class... Args> auto& steps() { return app().the<Steps<Rank, Args...>>(); }

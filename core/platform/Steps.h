#pragma once

#include "platform/App.h"

#include <functional>
#include <map>

/// A list of functions that run one after the other. They run in the order of the enum `Rank`, so features
/// can add them in any order.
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

/// Returns the current `App`'s `Steps`, which run in the order of the enum `Rank`.
template <class Rank, class... Args> auto& steps() { return app().singleton<Steps<Rank, Args...>>(); }

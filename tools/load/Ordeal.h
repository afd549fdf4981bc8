#pragma once

#include "load/ServerProcess.h"

#include <functional>
#include <memory>
#include <vector>

/// A game's own `Session` has new servers count its requests, while the line is cut and the servers killed.
/// Each of those blows falls on requests that have no answer yet.
struct Ordeal {
    int requests, cuts, kills;
    bool areShared = false; ///< the records, in a database
    int crashes = 0;        ///< of that
    std::function<void()> crash = [] {};

    struct Outcome {
        int64_t answered = 0;
        int64_t twice = 0, lost = 0; ///< counted by the server more, and less, often than they were answered
        int64_t askedAgain = 0;      ///< never sent, and failed as offline
        int cuts = 0, kills = 0, crashes = 0;
    };
    /// Throws a `std::runtime_error` when a request fails otherwise, or nothing moves any more.
    Outcome run(std::vector<std::unique_ptr<ServerProcess>>& servers) const;
};

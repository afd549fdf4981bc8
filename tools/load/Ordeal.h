#pragma once

#include "load/ServerProcess.h"

#include <functional>
#include <memory>
#include <vector>

/// Checks that no request is lost or processed twice while connections are cut and servers are killed. The
/// app's own `Session` sends requests that increase counters on the server. Each fault happens while requests
/// are unanswered.
struct Ordeal {
    int requests, cuts, kills;
    bool areShared = false; ///< true if the servers' records are in a database
    int crashes = 0;        ///< number of crashes of the database
    std::function<void()> crashDatabase = [] {};

    struct Outcome {
        int64_t answered = 0;
        int64_t doubled = 0, lost = 0; ///< requests processed twice, and lost, according to the counters
        int64_t repeated = 0;          ///< requests that were repeated because the app was offline
        int cuts = 0, kills = 0, crashes = 0;
    };
    /// Throws a `std::runtime_error` if a request fails although the app is online, or if the app waits too
    /// long for the server.
    Outcome run(std::vector<std::unique_ptr<ServerProcess>>& servers) const;
};

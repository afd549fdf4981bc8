#pragma once

#include <cstdint>

class ServerProcess;

/// A game's own `Session` has a new server count its requests, while the line is cut and the server killed.
/// Each of those blows falls on requests that have no answer yet.
struct Ordeal {
    int requests, cuts, kills;

    struct Outcome {
        int64_t answered = 0;
        int64_t twice = 0, lost = 0; ///< counted by the server more, and less, often than they were answered
        int64_t askedAgain = 0;      ///< never sent, and failed as offline
        int cuts = 0, kills = 0;
    };
    /// Throws a `std::runtime_error` when a request fails otherwise, or nothing moves any more.
    Outcome run(ServerProcess& server) const;
};

#pragma once

#include "load/ServerProcess.h"

#include <memory>
#include <vector>

/// Measures how long a match pauses when its server is killed. Two complete games play in real time, through
/// an HAProxy. The match's server is killed and restarted again and again.
struct Standstill {
    int kills = 5;

    /// The longest times, in seconds, in which a player had no connection: after the server was killed, and
    /// after it was back.
    struct Outcome {
        double killed = 0, back = 0;
    };
    /// Throws a `std::runtime_error` if the match doesn't continue.
    Outcome run(std::vector<std::unique_ptr<ServerProcess>>& servers) const;
};

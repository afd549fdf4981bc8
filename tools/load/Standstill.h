#pragma once

#include "load/ServerProcess.h"

#include <memory>
#include <vector>

/// Measures how long a match pauses when its server is killed. The complete apps of two players run in real
/// time, and connect through an HAProxy. The match's server is killed and restarted again and again.
struct Standstill {
    int kills = 5;

    /// The longest interruptions, in seconds: when the server is killed, and when the players return to the
    /// restarted server.
    struct Outcome {
        double afterKill = 0, afterReturn = 0;
    };
    /// Throws a `std::runtime_error` if the match doesn't continue.
    Outcome run(std::vector<std::unique_ptr<ServerProcess>>& servers) const;
};

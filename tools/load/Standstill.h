#pragma once

#include "load/ServerProcess.h"

#include <memory>
#include <vector>

/// Two whole games play a match in real time, with HAProxy between them and their servers. Again and again
/// the server where it lives is killed, and comes back.
struct Standstill {
    int kills = 5;

    /// The longest seconds in which not both players had a line: without the server, and on their way back to
    /// it.
    struct Outcome {
        double killed = 0, back = 0;
    };
    /// Throws a `std::runtime_error` when it doesn't go on.
    Outcome run(std::vector<std::unique_ptr<ServerProcess>>& servers) const;
};

#pragma once

#include "platform/Line.h"

#include <chrono>
#include <functional>

class App;

/// Makes the frames of driven games wait for a server on the network. Their time runs thousands of times
/// faster than it, so that every time limit would be over before any answer.
class Patience {
public:
    /// Lets the network work, and waits at most so long for something to happen.
    using Work = std::function<void(std::chrono::milliseconds)>;

    /// A server that leaves a game waiting for `longest` is not waited for until it speaks, or `renew`.
    explicit Patience(Work work, std::chrono::milliseconds longest = std::chrono::seconds(10))
        : work(std::move(work)), longest(longest) {}

    /// A line that has all the answers which that game waits for, whenever the game looks.
    std::unique_ptr<Line> around(std::unique_ptr<Line> line, App& game);
    /// Before each frame of a game. If anybody has said something, the frame also waits for the changes that
    /// follow from it.
    void beforeFrame(App& game);
    /// Real time has passed: anything may have happened.
    void renew();

private:
    class Waiting;

    const Work work;
    const std::chrono::milliseconds longest;
    bool isSpent = false;
    uint64_t said = 0; ///< by all games
};

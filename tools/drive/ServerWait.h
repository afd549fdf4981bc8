#pragma once

#include "platform/Connection.h"

#include <chrono>
#include <functional>

class App;

/// Lets games that are controlled by commands wait for a server on the network. Game time runs thousands of
/// times faster than real time. Without this class, every time limit would end before the server answers.
class ServerWait {
public:
    /// Processes network events. If there are none, waits for the next event, up to the given time.
    using Work = std::function<void(std::chrono::milliseconds)>;

    /// If a game waits for an answer for `longest`, all games stop waiting for the server. They wait again
    /// once the server sends something, or after `renew`.
    explicit ServerWait(Work work, std::chrono::milliseconds longest = std::chrono::seconds(10))
        : work(std::move(work)), longest(longest) {}

    /// Wraps a game's connection. When the game reads from the connection, it waits until all its requests
    /// are answered.
    std::unique_ptr<Connection> around(std::unique_ptr<Connection> connection, App& game);
    /// Must be called before each frame of a game. If any game has sent a message, the frame also waits for
    /// the changes that this message causes.
    void beforeFrame(App& game);
    /// Must be called when real time has passed, because the server may have sent changes meanwhile.
    void renew();

private:
    class Waiting;

    const Work work;
    const std::chrono::milliseconds longest;
    bool isSpent = false;
    uint64_t said = 0; ///< number of messages that all games have sent
};

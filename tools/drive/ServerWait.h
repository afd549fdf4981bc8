#pragma once

#include "platform/Connection.h"

#include <chrono>
#include <functional>

class App;

/// Lets apps that are controlled by commands wait for a server on the network. Their game time runs thousands
/// of times faster than real time. Without this class, every time limit would expire before the server
/// answers.
class ServerWait {
public:
    /// Processes network events. If there are none, waits for the next event, up to the given time.
    using EventLoop = std::function<void(std::chrono::milliseconds)>;

    /// If the server doesn't answer for as long as `timeout`, the apps stop waiting for it. They wait again
    /// after the server's next message, or after `waitAgain`.
    explicit ServerWait(EventLoop processEvents, std::chrono::milliseconds timeout = std::chrono::seconds(10))
        : processEvents(std::move(processEvents)), timeout(timeout) {}

    /// Wraps the connection of an app. When the app reads from the connection, the app waits until all of its
    /// requests are answered.
    std::unique_ptr<Connection> wrap(std::unique_ptr<Connection> connection, App& game);
    /// Must be called before each frame of an app. If any app has sent a message, the frame also waits for
    /// the changes that this message causes.
    void beforeFrame(App& game);
    /// Must be called before each command, so that the apps receive what the server has sent since the last
    /// command.
    void waitAgain();

private:
    class WaitingConnection;

    const EventLoop processEvents;
    const std::chrono::milliseconds timeout;
    bool hasTimedOut = false;
    uint64_t sentMessages = 0; ///< number of messages that all apps have sent
};

#pragma once

#include "platform/App.h"
#include "platform/Connection.h"

#include <vector>

/// A connection that delays, duplicates and reorders its messages in both directions. Tests can also cut or
/// stall it. Messages that are still delayed when the connection is cut are lost. If the app closes the
/// connection itself, they are sent at once.
class BadConnection : public Connection {
public:
    /// The faults of a network. All connections through this network share the object.
    struct Faults {
        Random random{7};
        double latency = 0;   ///< seconds that each message takes, in each direction
        double delayRate = 0; ///< probability that a message stays delayed, each time the connection is used
        double duplicateRate = 0; ///< share of messages that arrive twice
        int cuts = 0;             ///< increasing this number cuts all open connections
        bool isStalled = false;   ///< no message arrives, but none is lost
        /// Increasing this number gives the device another address. Nothing arrives through the open
        /// connections any more, but the app isn't notified. New connections work.
        int address = 0;
    };

    BadConnection(std::unique_ptr<Connection> connection, Faults& faults)
        : connection(std::move(connection)), faults(faults), cuts(faults.cuts), address(faults.address) {}
    ~BadConnection() override {
        if (!connection || cuts != faults.cuts || isSilent()) return;
        for (auto& frame : outgoing) connection->send(std::move(frame.content));
    }

    void send(std::string frame) override {
        enqueue(outgoing, std::move(frame));
        if (!faults.delayRate) sendDue(); // otherwise, messages are only sent when the app next reads
    }
    std::optional<std::string> receive() override {
        sendDue();
        // Doesn't read more messages than the app, because the app may wait for each, see `ServerWait`.
        for (;;) {
            // When the other side has closed the connection, its last messages must still arrive.
            constexpr double NoDelay = 0;
            bool isClosedByOther = connection && !connection->isOpen();
            if (auto frame = dequeue(incoming, isClosedByOther ? NoDelay : faults.delayRate)) return frame;
            auto arrived = connection && !isSilent() ? connection->receive() : std::nullopt;
            if (!arrived) return {};
            enqueue(incoming, std::move(*arrived));
        }
    }
    /// The app learns that the other side has closed the connection only after the last message.
    bool isOpen() const override {
        return connection && (isSilent() || connection->isOpen() || !incoming.empty());
    }
    size_t backlog() const override { return 0; }

private:
    struct Frame {
        std::string content;
        double arrivesAt; ///< in the app's real time
    };
    using Frames = std::vector<Frame>;

    /// True if no message arrives in either direction, although the connection seems to be open.
    bool isSilent() const { return faults.isStalled || address != faults.address; }
    /// Returns the time of the app that uses this connection, or 0 in a test without an app.
    static double now() { return currentApp() ? app().realTime() : 0; }

    void enqueue(Frames& frames, std::string content) {
        Frame frame{std::move(content), now() + faults.latency};
        if (faults.random.uniform() < faults.duplicateRate) frames.push_back(frame);
        frames.push_back(std::move(frame));
    }
    std::optional<std::string> dequeue(Frames& frames, double delayRate) {
        if (!connection || isSilent()) return {};
        for (auto it = frames.begin(); it != frames.end(); ++it)
            if (it->arrivesAt <= now() && faults.random.uniform() >= delayRate) {
                auto content = std::move(it->content);
                frames.erase(it);
                return content;
            }
        return {};
    }
    /// Sends the messages whose delay is over.
    void sendDue() {
        if (cuts != faults.cuts) connection.reset();
        while (auto frame = dequeue(outgoing, faults.delayRate)) connection->send(std::move(*frame));
    }

    std::unique_ptr<Connection> connection;
    Faults& faults;
    const int cuts, address;
    Frames incoming, outgoing;
};

#pragma once

#include "platform/Connection.h"
#include "platform/Random.h"

#include <vector>

/// A connection that delays, duplicates and reorders its messages in both directions. Tests can also cut or
/// silence it. Messages that are still delayed when the connection is cut are lost.
class BadConnection : public Connection {
public:
    /// The faults of bad connections. A test shares this object with all its connections.
    struct Faults {
        Random random{7};
        double delayRate = 0; ///< probability that a message stays delayed, each time the connection is used
        double duplicateRate = 0; ///< share of messages that arrive twice
        int cuts = 0;             ///< increasing this number cuts all open connections
        bool isSilent = false;
    };

    BadConnection(std::unique_ptr<Connection> connection, Faults& faults)
        : connection(std::move(connection)), faults(faults), cuts(faults.cuts) {}

    void send(std::string frame) override {
        enqueue(outgoing, std::move(frame));
        if (!faults.delayRate) transfer(); // otherwise, messages are only sent when the app next reads
    }
    std::optional<std::string> receive() override {
        transfer();
        // When the other side has closed the connection, its last messages must still arrive.
        constexpr double NoDelay = 0;
        bool isClosedByOther = connection && !isOpen();
        return dequeue(incoming, isClosedByOther ? NoDelay : faults.delayRate);
    }
    bool isOpen() const override { return connection && (faults.isSilent || connection->isOpen()); }
    size_t backlog() const override { return 0; }

private:
    using Frames = std::vector<std::string>;

    void enqueue(Frames& frames, std::string frame) {
        if (faults.random.uniform() < faults.duplicateRate) frames.push_back(frame);
        frames.push_back(std::move(frame));
    }
    std::optional<std::string> dequeue(Frames& frames, double delayRate) {
        if (!connection || faults.isSilent) return {};
        for (auto it = frames.begin(); it != frames.end(); ++it)
            if (faults.random.uniform() >= delayRate) {
                auto frame = std::move(*it);
                frames.erase(it);
                return frame;
            }
        return {};
    }
    void transfer() {
        if (cuts != faults.cuts) connection.reset();
        while (auto frame = dequeue(outgoing, faults.delayRate)) connection->send(std::move(*frame));
        while (auto frame = connection ? connection->receive() : std::nullopt)
            enqueue(incoming, std::move(*frame));
    }

    std::unique_ptr<Connection> connection;
    Faults& faults;
    const int cuts;
    Frames incoming, outgoing;
};

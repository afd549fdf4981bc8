#pragma once

#include "platform/Connection.h"
#include "platform/Random.h"

#include <vector>

/// A connection that delays, duplicates and reorders its messages in both directions. Tests can also cut or
/// silence it. Messages that are still delayed when the connection is cut are lost.
class BadConnection : public Connection {
public:
    /// The faults of bad connections. A test shares this object with all its connections.
    struct Weather {
        Random random{7};
        double delays = 0;  ///< probability that a message stays delayed, each time the connection is used
        double doubles = 0; ///< share of messages that arrive twice
        int cuts = 0;       ///< increasing this number cuts all open connections
        bool isSilent = false;
    };

    BadConnection(std::unique_ptr<Connection> connection, Weather& weather)
        : connection(std::move(connection)), weather(weather), cuts(weather.cuts) {}

    void send(std::string frame) override {
        hold(out, std::move(frame));
        if (!weather.delays) flow();
    }
    std::optional<std::string> receive() override {
        flow();
        if (!isOpen() && connection) return take(in, 0);
        return take(in, weather.delays);
    }
    bool isOpen() const override { return connection && (weather.isSilent || connection->isOpen()); }
    size_t backlog() const override { return 0; }

private:
    using Frames = std::vector<std::string>;

    void hold(Frames& frames, std::string frame) {
        if (weather.random.uniform() < weather.doubles) frames.push_back(frame);
        frames.push_back(std::move(frame));
    }
    std::optional<std::string> take(Frames& frames, double delays) {
        if (!connection || weather.isSilent) return {};
        for (auto it = frames.begin(); it != frames.end(); ++it)
            if (weather.random.uniform() >= delays) {
                auto frame = std::move(*it);
                frames.erase(it);
                return frame;
            }
        return {};
    }
    void flow() {
        if (cuts != weather.cuts) connection.reset();
        while (auto frame = take(out, weather.delays)) connection->send(std::move(*frame));
        while (auto frame = connection ? connection->receive() : std::nullopt) hold(in, std::move(*frame));
    }

    std::unique_ptr<Connection> connection;
    Weather& weather;
    const int cuts;
    Frames in, out;
};

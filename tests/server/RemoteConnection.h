#pragma once

#include "platform/Connection.h"

#include <memory>

/// Wraps a connection, and reports `from` as its IP address.
struct RemoteConnection : Connection {
    RemoteConnection(std::unique_ptr<Connection> connection, std::string from)
        : connection(std::move(connection)), from(std::move(from)) {}
    void send(std::string frame) override { connection->send(std::move(frame)); }
    std::optional<std::string> receive() override { return connection->receive(); }
    bool isOpen() const override { return connection->isOpen(); }
    size_t backlog() const override { return connection->backlog(); }
    std::string origin() const override { return from; }
    const std::unique_ptr<Connection> connection;
    const std::string from;
};

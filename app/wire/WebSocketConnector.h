#pragma once

#include "platform/Connection.h"
#include "platform/Object.h"

#include <QDeadlineTimer>
#include <QUrl>

class Sockets;

/// Connects a game to a `carrom-server`.
class WebSocketConnector : public Object, public ServerConnector {
public:
    /// Parses the address of a server. Throws a `std::runtime_error` with the reason if the address is
    /// invalid, or if the device's secret would be sent unencrypted to another machine.
    static QUrl parseAddress(const QString& address);

    WebSocketConnector(Sockets& sockets, const QUrl& checked);

    /// Returns the URL of the server that `shard` selects. `service` adds the path of a service, such as
    /// "/callapp" for voice calls.
    QUrl serverUrl(const QString& service = {}) const;

    std::string address() const override { return name; }
    std::unique_ptr<Connection> openConnection() override;

private:
    bool hasNetwork() const override;

    Sockets& sockets;
    const QUrl url;
    const std::string name;
    const bool isLoopback;
    std::string lastFailure;
    mutable bool hasInterface = false;
    mutable QDeadlineTimer nextCheck;
};

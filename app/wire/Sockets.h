#pragma once

#include "platform/Connection.h"

#include <QHostAddress>
#include <QObject>

#include <chrono>
#include <functional>
#include <vector>

class QUrl;
class QWebSocket;
class QWebSocketServer;

/// Creates connections that use WebSockets. Keeps each socket open until the connection's last frames have
/// arrived at the other side. Must outlive its connections.
class Sockets : public QObject {
public:
    /// Waits up to half a second for the last frames to arrive at the other side, even if Qt's event loop has
    /// ended.
    ~Sockets() override;

    /// Connects to a server, and verifies its certificate. If that fails, calls `onFailure` with the reason.
    std::unique_ptr<Connection> dial(const QUrl& address,
                                     std::function<void(const std::string&)> onFailure = {});
    /// Returns the next incoming socket, or null if there is none.
    static QWebSocket* nextSocket(QWebSocketServer& server);
    std::unique_ptr<Connection> accept(QWebSocket* socket);

    /// For programs that don't run Qt's event loop: processes all pending events. If there are none, waits
    /// for the next event, up to `longestWait`.
    static void processEvents(std::chrono::milliseconds longestWait = {});

    /// Called when a connection has received a frame, has closed, or can send more data again. Don't destroy
    /// the connection during this call, because Qt is still using its socket.
    std::function<void()> onActivity = [] {};

    /// Addresses of the load balancers. They forward players' connections, and add each player's address to
    /// the header "X-Forwarded-For".
    std::vector<QHostAddress> balancers;
    bool isBalancer(const QHostAddress& address) const;

private:
    friend class WebSocketConnection;
    void closeGracefully(QWebSocket* socket);
};

#pragma once

#include "platform/Connection.h"

#include <QObject>
#include <QPointer>

#include <deque>
#include <functional>
#include <vector>

class QTcpSocket;
class QWebSocket;
class Sockets;

/// A `Connection` whose frames are the binary messages of a WebSocket. Created by `Sockets`.
class WebSocketConnection : public QObject, public Connection {
public:
    WebSocketConnection(Sockets& owner, QWebSocket* socket,
                        std::function<void(const std::string&)> onFailure);
    ~WebSocketConnection() override;

    void send(std::string frame) override;
    std::optional<std::string> receive() override;
    bool isOpen() const override { return state != Closed; }
    size_t backlog() const override;
    std::string origin() const override;

private:
    friend class Sockets;
    void opened();
    void addFrame(std::string frame);
    void closed();

    Sockets& owner;
    QWebSocket* const socket;
    QPointer<QTcpSocket> tcpSocket; ///< the WebSocket's TCP socket, once the connection is open
    enum { Connecting, Open, Closed } state = Connecting;
    std::vector<std::string> unsent; ///< frames that wait until the connection is open
    std::deque<std::string> arrived;
    size_t messageBacklog = 0; ///< bytes that were waiting to be sent after the last `send`
    bool isCongested = false;
};

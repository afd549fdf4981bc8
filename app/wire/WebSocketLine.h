#pragma once

#include "platform/Line.h"

#include <QObject>
#include <QPointer>

#include <deque>
#include <functional>
#include <vector>

class QTcpSocket;
class QWebSocket;
class Sockets;

/// A line whose frames are the binary messages of a WebSocket. `Sockets` makes them.
class WebSocketLine : public QObject, public Line {
public:
    WebSocketLine(Sockets& owner, QWebSocket* socket, std::function<void(const std::string&)> onFailure);
    ~WebSocketLine() override;

    void send(std::string frame) override;
    std::optional<std::string> receive() override;
    bool isOpen() const override { return state != Closed; }
    size_t backlog() const override;
    std::string origin() const override;

private:
    friend class Sockets;
    void opened();
    void take(std::string frame);
    void closed();

    Sockets& owner;
    QWebSocket* const socket;
    QPointer<QTcpSocket> carrier; ///< under it, once it is open
    enum { Connecting, Open, Closed } state = Connecting;
    std::vector<std::string> unsent; ///< until it is open
    std::deque<std::string> arrived;
    size_t ownBacklog = 0; ///< after the last `send`
    bool isCongested = false;
};

#include "app/wire/Sockets.h"

#include "app/wire/WebSocketConnection.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QNetworkProxy>
#include <QPointer>
#include <QTcpSocket>
#include <QTimer>
#include <QWebSocket>
#include <QWebSocketServer>

#include <algorithm>

using namespace std::chrono_literals;

namespace {
constexpr auto CloseTimeout = 3000ms, ExitTimeout = 500ms;
} // namespace

Sockets::~Sockets() {
    // The children are the sockets that are still sending their last frames.
    for (QDeadlineTimer end(ExitTimeout); !children().empty() && !end.hasExpired();) processEvents(10ms);
    for (auto* socket : findChildren<QWebSocket*>()) socket->abort();
}

std::unique_ptr<Connection> Sockets::dial(const QUrl& address,
                                          std::function<void(const std::string&)> onFailure) {
    auto* socket = new QWebSocket;
    auto connection = std::make_unique<WebSocketConnection>(*this, socket, std::move(onFailure));
    // Only connections to the local machine are unencrypted. They need no proxy.
    if (address.scheme() == "ws") socket->setProxy(QNetworkProxy::NoProxy);
    socket->open(address);
    return connection;
}

bool Sockets::isBalancer(const QHostAddress& address) const {
    return std::ranges::any_of(balancers, [&](auto& balancer) { return balancer.isEqual(address); });
}

QWebSocket* Sockets::nextSocket(QWebSocketServer& server) {
    auto* socket = server.nextPendingConnection();
    if (!socket) return nullptr;
    // `WebSocketConnection` expects the TCP socket to be a child of the WebSocket. But Qt makes the TCP
    // socket of an incoming connection a child of the server, so change its parent.
    //
    // The pause mode is only a mark to find the TCP socket: Qt copies the mode from a WebSocket to its TCP
    // socket. Ports can't identify the socket, because two clients may use the same port.
    socket->setPauseMode(QAbstractSocket::PauseOnSslErrors);
    for (auto* tcpSocket : server.findChildren<QTcpSocket*>())
        if (tcpSocket->pauseMode() != QAbstractSocket::PauseNever) {
            tcpSocket->setParent(socket);
            tcpSocket->disconnect(&server); // otherwise, the server would delete it, even on another thread
        }
    socket->setPauseMode(QAbstractSocket::PauseNever);
    return socket;
}

std::unique_ptr<Connection> Sockets::accept(QWebSocket* socket) {
    auto connection = std::make_unique<WebSocketConnection>(*this, socket, nullptr);
    // If the client has already disconnected, Qt doesn't notify the new `connection` any more.
    if (socket->state() != QAbstractSocket::ConnectedState) connection->closed();
    return connection;
}

void Sockets::processEvents(std::chrono::milliseconds longestWait) {
    if (longestWait <= 0ms) return QCoreApplication::processEvents();
    QTimer alarm;
    alarm.start(longestWait);
    QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

// Closes a socket after the other side has read everything. If a socket is closed while data is still being
// sent, the connection is reset, and the other side loses unread data. The answer to a ping shows that
// everything has been read.
void Sockets::closeGracefully(QWebSocket* socket) {
    // `deleteLater` would wait for Qt's event loop, which some programs never run.
    auto drop = [this, socket = QPointer(socket)] {
        QMetaObject::invokeMethod(
            this,
            [socket] {
                if (socket) socket->abort();
                delete socket.data();
            },
            Qt::QueuedConnection);
    };
    if (socket->state() < QAbstractSocket::ConnectedState) return drop(); // no data is on its way
    connect(socket, &QWebSocket::pong, socket, [socket] { socket->close(); });
    connect(socket, &QWebSocket::disconnected, socket, drop);
    QTimer::singleShot(CloseTimeout, socket, drop);
    if (socket->state() != QAbstractSocket::ConnectedState) return; // the socket is already closing
    socket->ping();
    socket->flush();
}

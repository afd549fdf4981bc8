#include "app/wire/Sockets.h"

#include "app/wire/WebSocketConnection.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QHostInfo>
#include <QNetworkProxy>
#include <QPointer>
#include <QSignalBlocker>
#include <QSslSocket>
#include <QTimer>
#include <QWebSocket>
#include <QWebSocketServer>

#include <algorithm>

using namespace std::chrono_literals;

namespace {
constexpr auto CloseTimeout = 3000ms, ExitTimeout = 500ms;

/// Tries to reach a server at all addresses of its host, if the first one doesn't answer at once.
///
/// Qt tries the addresses one after another, and waits 30 seconds for each. So the game would give up before
/// it reaches a server whose first address never answers, such as an IPv6 address behind a firewall. Qt's own
/// attempt continues meanwhile, so there is no time limit that a slow network could exceed.
class AddressSearch : public QObject {
public:
    AddressSearch(QWebSocket& socket, const QUrl& url)
        : QObject(&socket), url(url), tcpSocket(socket.findChild<QTcpSocket*>()) {
        // Most servers answer before this delay is over. The game then opens no further connections.
        static constexpr auto FirstDelay = 300ms;
        // More attempts follow, in case the network was gone for a while. The system repeats its own attempts
        // less and less often.
        static constexpr auto Interval = 4000ms;
        connect(&timer, &QTimer::timeout, this, [this] {
            timer.start(Interval);
            bool isHostKnown = tcpSocket->state() == QAbstractSocket::ConnectingState;
            if (isHostKnown) QHostInfo::lookupHost(this->url.host(), this, &AddressSearch::tryAddresses);
        });
        connect(tcpSocket, &QTcpSocket::hostFound, this, [this] { timer.start(FirstDelay); });
        connect(tcpSocket, &QTcpSocket::connected, this, &AddressSearch::stop);
        timer.start(FirstDelay);
    }

private:
    void tryAddresses(const QHostInfo& host) {
        if (!timer.isActive()) return; // the search is over
        for (auto& address : host.addresses()) {
            auto* attempt = new QTcpSocket(this);
            attempt->setProxy(tcpSocket->proxy());
            connect(attempt, &QTcpSocket::connected, this, [this, address] { use(address); });
            attempt->connectToHost(address, port());
        }
    }
    void stop() {
        timer.stop();
        tcpSocket->disconnect(this);
        for (auto* attempt : findChildren<QTcpSocket*>()) {
            attempt->disconnect(this);
            attempt->abort();
        }
    }
    /// Connects the WebSocket to the address that has answered.
    void use(const QHostAddress& address) {
        stop();
        {
            QSignalBlocker blocker(tcpSocket); // otherwise, the WebSocket would report a failure
            tcpSocket->abort();
        }
        // The server's certificate has the name of the host, not the address.
        if (auto* encrypted = qobject_cast<QSslSocket*>(tcpSocket))
            encrypted->connectToHostEncrypted(address.toString(), port(), url.host());
        else
            tcpSocket->connectToHost(address, port());
    }
    quint16 port() const { return quint16(url.port(url.scheme() == "wss" ? 443 : 80)); }

    const QUrl url;
    QTcpSocket* const tcpSocket; ///< the TCP socket inside the WebSocket
    QTimer timer;
};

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
    bool isConnecting = socket->state() == QAbstractSocket::ConnectingState; // false for an invalid address
    if (isConnecting) new AddressSearch(*socket, address);                   // owned by the socket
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

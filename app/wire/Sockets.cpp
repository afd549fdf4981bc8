#include "app/wire/Sockets.h"

#include "app/wire/WebSocketLine.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QNetworkProxy>
#include <QPointer>
#include <QTcpSocket>
#include <QTimer>
#include <QWebSocket>
#include <QWebSocketServer>

using namespace std::chrono_literals;

namespace {
constexpr auto LongestParting = 3000ms, LongestEnd = 500ms;
} // namespace

Sockets::~Sockets() {
    for (QDeadlineTimer end(LongestEnd); !children().empty() && !end.hasExpired();) work(10ms);
    for (auto* socket : findChildren<QWebSocket*>()) socket->abort();
}

std::unique_ptr<Line> Sockets::dial(const QUrl& address, std::function<void(const std::string&)> onFailure) {
    auto* socket = new QWebSocket;
    auto line = std::make_unique<WebSocketLine>(*this, socket, std::move(onFailure));
    // What isn't encrypted stays on this machine.
    if (address.scheme() == "ws") socket->setProxy(QNetworkProxy::NoProxy);
    socket->open(address);
    return line;
}

QWebSocket* Sockets::next(QWebSocketServer& door) {
    auto* socket = door.nextPendingConnection();
    if (!socket) return nullptr;
    // The line needs the TCP socket under it. Qt makes that a child of one that dials, but leaves it with the
    // door here. What is told to a WebSocket reaches its own one alone. A port doesn't tell it: who has hung
    // up has none any more, or is back with the same.
    socket->setPauseMode(QAbstractSocket::PauseOnSslErrors);
    for (auto* carrier : door.findChildren<QTcpSocket*>())
        if (carrier->pauseMode() != QAbstractSocket::PauseNever) {
            carrier->setParent(socket);
            carrier->disconnect(&door); // which would delete it, also from another thread
        }
    socket->setPauseMode(QAbstractSocket::PauseNever);
    return socket;
}

std::unique_ptr<Line> Sockets::accept(QWebSocket* socket) {
    auto line = std::make_unique<WebSocketLine>(*this, socket, nullptr);
    // He may have hung up meanwhile.
    if (socket->state() != QAbstractSocket::ConnectedState) line->closed();
    return line;
}

void Sockets::work(std::chrono::milliseconds longest) {
    if (longest <= 0ms) return QCoreApplication::processEvents();
    QTimer alarm;
    alarm.start(longest);
    QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

// Closing a socket that is still being written to resets it, and the other end would lose what it hasn't
// read. The answer to a ping shows that it has read all.
void Sockets::seeOff(QWebSocket* socket) {
    // Not `deleteLater`, which waits for a loop that some programs never run.
    auto drop = [this, socket = QPointer(socket)] {
        QMetaObject::invokeMethod(
            this,
            [socket] {
                if (socket) socket->abort();
                delete socket.data();
            },
            Qt::QueuedConnection);
    };
    if (socket->state() < QAbstractSocket::ConnectedState) return drop();
    connect(socket, &QWebSocket::pong, socket, [socket] { socket->close(); });
    connect(socket, &QWebSocket::disconnected, socket, drop);
    QTimer::singleShot(LongestParting, socket, drop);
    if (socket->state() != QAbstractSocket::ConnectedState) return;
    socket->ping();
    socket->flush();
}

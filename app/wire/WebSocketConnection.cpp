#include "app/wire/WebSocketConnection.h"

#include "app/wire/Sockets.h"
#include "wire/Channel.h"

#include <QSslSocket>
#include <QWebSocket>

#include <algorithm>

namespace {

size_t unwritten(const QTcpSocket& carrier) {
    // Encrypted data waits in a second buffer, so count that buffer, too.
    auto* encrypted = qobject_cast<const QSslSocket*>(&carrier);
    return size_t(carrier.bytesToWrite() + (encrypted ? encrypted->encryptedBytesToWrite() : 0));
}

/// Returns whether too many answers to pings are waiting to be sent. Qt answers every ping by itself, and the
/// answers pile up in memory if a client doesn't read them.
bool isPingedFull(const QTcpSocket& carrier, size_t ownBacklog) {
    return unwritten(carrier) > ownBacklog + Channel::LargestFrame;
}

} // namespace

WebSocketConnection::WebSocketConnection(Sockets& owner, QWebSocket* socket,
                                         std::function<void(const std::string&)> onFailure)
    : owner(owner), socket(socket) {
    socket->setParent(&owner);
    // Qt rejects larger frames as soon as it has read their header, and tells the other side the reason.
    socket->setMaxAllowedIncomingFrameSize(Channel::LargestFrame);
    socket->setMaxAllowedIncomingMessageSize(Channel::LargestFrame);
    // Limits the data that a connection can receive before its owner processes it.
    socket->setReadBufferSize(2 * Channel::LargestFrame);

    connect(socket, &QWebSocket::binaryMessageReceived, this,
            [this](const QByteArray& frame) { take(frame.toStdString()); });
    // Qt doesn't report text messages and oversized messages as frames. So add an invalid frame for each,
    // which the connection's owner rejects.
    connect(socket, &QWebSocket::textMessageReceived, this, [this] { take(""); });
    connect(socket, &QWebSocket::aboutToClose, this, [this] {
        if (this->socket->closeCode() == QWebSocketProtocol::CloseCodeTooMuchData)
            take(std::string(Channel::LargestFrame + 1, ' '));
        closed();
    });
    connect(socket, &QWebSocket::disconnected, this, &WebSocketConnection::closed);
#if QT_VERSION < QT_VERSION_CHECK(6, 5, 0)
    auto failed = qOverload<QAbstractSocket::SocketError>(&QWebSocket::error);
#else
    auto failed = &QWebSocket::errorOccurred;
#endif
    connect(socket, failed, this, [this, onFailure = std::move(onFailure)] {
        if (state == Connecting && onFailure) onFailure(this->socket->errorString().toStdString());
        closed();
    });
    if (socket->state() == QAbstractSocket::ConnectedState)
        opened();
    else
        connect(socket, &QWebSocket::connected, this, &WebSocketConnection::opened);
}

WebSocketConnection::~WebSocketConnection() {
    socket->disconnect(this);
    if (carrier) {
        carrier->disconnect(this);
        connect(
            carrier, &QIODevice::readyRead, socket,
            [carrier = carrier, own = ownBacklog] {
                if (carrier && isPingedFull(*carrier, own)) carrier->abort();
            },
            Qt::QueuedConnection);
    }
    owner.seeOff(socket);
}

void WebSocketConnection::opened() {
    if (state != Connecting) return;
    state = Open;
    carrier = socket->findChild<QTcpSocket*>();
    if (!carrier) return closed();
    carrier->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    connect(carrier, &QIODevice::readyRead, this, [this] {
        if (isPingedFull(*carrier, ownBacklog)) take("");
    });
    auto written = [this] {
        if (!isCongested) return;
        isCongested = backlog() > 0;
        owner.onNews();
    };
    if (auto* encrypted = qobject_cast<QSslSocket*>(carrier))
        connect(encrypted, &QSslSocket::encryptedBytesWritten, this, written);
    else
        connect(carrier, &QIODevice::bytesWritten, this, written);
    for (auto& frame : std::exchange(unsent, {})) send(std::move(frame));
}

void WebSocketConnection::take(std::string frame) {
    if (state == Closed) return;
    arrived.push_back(std::move(frame));
    owner.onNews();
}

void WebSocketConnection::closed() {
    state = Closed;
    owner.onNews();
}

void WebSocketConnection::send(std::string frame) {
    if (state == Connecting) unsent.push_back(std::move(frame));
    if (state != Open) return;
    socket->sendBinaryMessage(QByteArray::fromRawData(frame.data(), qsizetype(frame.size())));
    socket->flush(); // otherwise, Qt sends the frame only after checking all other sockets
    ownBacklog = backlog();
    isCongested |= ownBacklog >= Channel::PieceSize;
}

std::optional<std::string> WebSocketConnection::receive() {
    if (arrived.empty()) return {};
    auto frame = std::move(arrived.front());
    arrived.pop_front();
    return frame;
}

size_t WebSocketConnection::backlog() const {
    size_t bytes = carrier ? unwritten(*carrier) : 0;
    for (auto& frame : unsent) bytes += frame.size();
    return bytes;
}

std::string WebSocketConnection::origin() const {
    auto address = socket->peerAddress();
    auto isBalancer = [&](auto& one) { return one.isEqual(address); };
    // Read this header from its end. Each load balancer appends the address from which it received the
    // request, but clients can forge all entries before that.
    auto told = socket->request().rawHeader("X-Forwarded-For").split(',');
    while (!told.empty() && std::ranges::any_of(owner.balancers, isBalancer))
        address = QHostAddress(QString::fromLatin1(told.takeLast().trimmed()));
    if (address.isNull() || address.isLoopback()) return {};
    bool isOld = false;
    if (auto number = address.toIPv4Address(&isOld); isOld)
        return QHostAddress(number).toString().toStdString();
    // Return only the first 7 bytes of an IPv6 address. A household has many addresses, which differ only in
    // the bytes after that.
    auto bytes = address.toIPv6Address();
    std::fill(bytes.c + 7, bytes.c + 16, quint8(0));
    return QHostAddress(bytes).toString().toStdString();
}

#include "app/wire/WebSocketConnection.h"

#include "app/wire/Sockets.h"
#include "wire/Channel.h"

#include <QSslSocket>
#include <QWebSocket>

#include <algorithm>

namespace {

constexpr const char* InvalidFrame = "";

size_t unwrittenBytes(const QTcpSocket& tcpSocket) {
    // Encrypted data waits in a second buffer, so count that buffer, too.
    auto* encrypted = qobject_cast<const QSslSocket*>(&tcpSocket);
    return size_t(tcpSocket.bytesToWrite() + (encrypted ? encrypted->encryptedBytesToWrite() : 0));
}

/// Returns whether too many answers to pings are waiting to be sent. Qt answers every ping by itself, and the
/// answers pile up in memory if a client doesn't read them. `messageBacklog` is how many bytes were
/// waiting after the last message was sent. All further bytes are such answers.
bool hasPongBacklog(const QTcpSocket& tcpSocket, size_t messageBacklog) {
    return unwrittenBytes(tcpSocket) > messageBacklog + Channel::LargestFrame;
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
            [this](const QByteArray& frame) { addFrame(frame.toStdString()); });
    // Qt doesn't report text messages and oversized messages as frames. So add an invalid frame for each,
    // which the connection's owner rejects.
    connect(socket, &QWebSocket::textMessageReceived, this, [this] { addFrame(InvalidFrame); });
    connect(socket, &QWebSocket::aboutToClose, this, [this] {
        if (this->socket->closeCode() == QWebSocketProtocol::CloseCodeTooMuchData)
            addFrame(std::string(Channel::LargestFrame + 1, ' '));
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
    if (tcpSocket) {
        tcpSocket->disconnect(this);
        // Until the socket is closed, the client could still send pings without reading the answers, which
        // would pile up in memory.
        connect(
            tcpSocket, &QIODevice::readyRead, socket,
            [tcpSocket = tcpSocket, backlog = messageBacklog] {
                if (tcpSocket && hasPongBacklog(*tcpSocket, backlog)) tcpSocket->abort();
            },
            Qt::QueuedConnection);
    }
    owner.closeGracefully(socket);
}

// Called when the WebSocket is connected. Sends the frames that have waited for this.
void WebSocketConnection::opened() {
    if (state != Connecting) return;
    state = Open;
    tcpSocket = socket->findChild<QTcpSocket*>();
    if (!tcpSocket) return closed();
    tcpSocket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    connect(tcpSocket, &QIODevice::readyRead, this, [this] {
        // If the client doesn't read the answers to its pings, they pile up in memory. So add an invalid
        // frame, after which the owner closes the connection.
        if (hasPongBacklog(*tcpSocket, messageBacklog)) addFrame(InvalidFrame);
    });
    auto onWritten = [this] {
        if (!isCongested) return;
        isCongested = backlog() > 0;
        owner.onActivity(); // more data can be sent now
    };
    if (auto* encrypted = qobject_cast<QSslSocket*>(tcpSocket))
        connect(encrypted, &QSslSocket::encryptedBytesWritten, this, onWritten);
    else
        connect(tcpSocket, &QIODevice::bytesWritten, this, onWritten);
    for (auto& frame : std::exchange(unsent, {})) send(std::move(frame));
}

void WebSocketConnection::addFrame(std::string frame) {
    if (state == Closed) return;
    arrived.push_back(std::move(frame));
    owner.onActivity();
}

void WebSocketConnection::closed() {
    state = Closed;
    owner.onActivity();
}

void WebSocketConnection::send(std::string frame) {
    if (state == Connecting) unsent.push_back(std::move(frame));
    if (state != Open) return;
    socket->sendBinaryMessage(QByteArray::fromRawData(frame.data(), qsizetype(frame.size())));
    socket->flush();            // otherwise, Qt sends the frame only after checking all other sockets
    messageBacklog = backlog(); // all bytes beyond these are answers to pings, see `hasPongBacklog`
    // If much is waiting, the owner is notified as soon as some of it has been written, see `opened`.
    isCongested |= messageBacklog >= Channel::PieceSize;
}

std::optional<std::string> WebSocketConnection::receive() {
    if (arrived.empty()) return {};
    auto frame = std::move(arrived.front());
    arrived.pop_front();
    return frame;
}

size_t WebSocketConnection::backlog() const {
    size_t bytes = tcpSocket ? unwrittenBytes(*tcpSocket) : 0;
    for (auto& frame : unsent) bytes += frame.size();
    return bytes;
}

std::string WebSocketConnection::origin() const {
    auto address = socket->peerAddress();
    // Read this header from its end. Each load balancer appends the address from which it received the
    // request, but clients can forge all entries before that.
    auto forwardedFor = socket->request().rawHeader("X-Forwarded-For").split(',');
    while (!forwardedFor.empty() && owner.isBalancer(address))
        address = QHostAddress(QString::fromLatin1(forwardedFor.takeLast().trimmed()));
    if (address.isNull() || address.isLoopback()) return {};
    bool isIPv4 = false;
    if (auto number = address.toIPv4Address(&isIPv4); isIPv4)
        return QHostAddress(number).toString().toStdString();
    // Return only the first 7 bytes of an IPv6 address. A household has many addresses, which differ only in
    // the bytes after that.
    auto bytes = address.toIPv6Address();
    std::fill(bytes.c + 7, bytes.c + 16, quint8(0));
    return QHostAddress(bytes).toString().toStdString();
}

#include "app/wire/WebSocketLine.h"

#include "app/wire/Sockets.h"
#include "shared/wire/Channel.h"

#include <QSslSocket>
#include <QWebSocket>

WebSocketLine::WebSocketLine(Sockets& owner, QWebSocket* socket,
                             std::function<void(const std::string&)> onFailure)
    : owner(owner), socket(socket) {
    socket->setParent(&owner);
    // Qt refuses a larger one by its heading, and tells the other end why.
    socket->setMaxAllowedIncomingFrameSize(Channel::LargestFrame);
    socket->setMaxAllowedIncomingMessageSize(Channel::LargestFrame);
    // No line can bring more than this before its owner has a look.
    socket->setReadBufferSize(2 * Channel::LargestFrame);

    connect(socket, &QWebSocket::binaryMessageReceived, this,
            [this](const QByteArray& frame) { take(frame.toStdString()); });
    // For what is no frame of ours, the owner gets one with the same fault: so he deals with it as on any
    // line.
    connect(socket, &QWebSocket::textMessageReceived, this, [this] { take(""); });
    connect(socket, &QWebSocket::aboutToClose, this, [this] {
        if (this->socket->closeCode() == QWebSocketProtocol::CloseCodeTooMuchData)
            take(std::string(Channel::LargestFrame + 1, ' '));
        closed();
    });
    connect(socket, &QWebSocket::disconnected, this, &WebSocketLine::closed);
    connect(socket, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), this,
            [this, onFailure = std::move(onFailure)] {
                if (state == Connecting && onFailure) onFailure(this->socket->errorString().toStdString());
                closed();
            });
    if (socket->state() == QAbstractSocket::ConnectedState)
        opened();
    else
        connect(socket, &QWebSocket::connected, this, &WebSocketLine::opened);
}

WebSocketLine::~WebSocketLine() {
    socket->disconnect(this);
    if (encrypted) encrypted->disconnect(this);
    owner.seeOff(socket);
}

void WebSocketLine::opened() {
    if (state != Connecting) return;
    state = Open;
    auto* carrier = socket->findChild<QTcpSocket*>();
    if (carrier) carrier->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    auto written = [this] {
        if (!isCongested) return;
        isCongested = backlog() > 0;
        owner.onNews();
    };
    if ((encrypted = qobject_cast<QSslSocket*>(carrier)))
        connect(encrypted, &QSslSocket::encryptedBytesWritten, this, written);
    else
        connect(socket, &QWebSocket::bytesWritten, this, written);
    for (auto& frame : std::exchange(unsent, {})) send(std::move(frame));
}

void WebSocketLine::take(std::string frame) {
    if (state == Closed) return;
    arrived.push_back(std::move(frame));
    owner.onNews();
}

void WebSocketLine::closed() {
    state = Closed;
    owner.onNews();
}

void WebSocketLine::send(std::string frame) {
    if (state == Connecting) unsent.push_back(std::move(frame));
    if (state != Open) return;
    socket->sendBinaryMessage(QByteArray::fromRawData(frame.data(), qsizetype(frame.size())));
    socket->flush(); // else it waits for another round of Qt's loop, which looks at every socket
    isCongested |= backlog() >= Channel::PieceSize;
}

std::optional<std::string> WebSocketLine::receive() {
    if (arrived.empty()) return {};
    auto frame = std::move(arrived.front());
    arrived.pop_front();
    return frame;
}

size_t WebSocketLine::backlog() const {
    // What is encrypted already waits in a buffer of its own.
    auto bytes = size_t(socket->bytesToWrite() + (encrypted ? encrypted->encryptedBytesToWrite() : 0));
    for (auto& frame : unsent) bytes += frame.size();
    return bytes;
}

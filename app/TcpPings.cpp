#include "app/TcpPings.h"

#include <QElapsedTimer>
#include <QHostInfo>
#include <QNetworkProxy>
#include <QTcpSocket>
#include <QTimer>

void TcpPings::lookUp(const std::string& host, Reply<std::string> done) {
    QHostInfo::lookupHost(QString::fromStdString(host), &pending, [done](const QHostInfo& found) {
        auto address = found.addresses().value(0); // null if the host is unknown
        done(address.toString().toStdString());
    });
}

void TcpPings::ping(const std::string& address, Reply<int> done) {
    constexpr int TimeoutMs = 4000, NoAnswer = -1;
    QHostAddress host(QString::fromStdString(address));
    if (host.isNull()) return done(NoAnswer);

    auto* socket = new QTcpSocket(&pending);
    QElapsedTimer timer;
    timer.start();
    auto finish = [socket, timer, done](bool isAnswered) {
        done(isAnswered ? int(timer.elapsed()) : NoAnswer);
        socket->deleteLater();
    };
    QObject::connect(socket, &QTcpSocket::connected, socket, [finish] { finish(true); });
    QObject::connect(socket, &QTcpSocket::errorOccurred, socket, [finish](auto error) {
        bool isAnswered = error == QTcpSocket::ConnectionRefusedError; // a refusal takes one round trip, too
        finish(isAnswered);
    });
    QTimer::singleShot(TimeoutMs, socket, [finish] { finish(false); });
    socket->setProxy(QNetworkProxy::NoProxy); // otherwise, this would measure the time to the proxy
    socket->connectToHost(host, port);
}

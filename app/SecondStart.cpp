#include "app/SecondStart.h"

#include <QDir>
#include <QLocalSocket>
#include <QWindow>

namespace {

constexpr int Patience = 10'000; // the first may still be starting

QString placeIn(const QString& folder) { return QDir(folder).absoluteFilePath("running"); }

} // namespace

SecondStarts::SecondStarts(const QString& folder) {
    QLocalServer::removeServer(placeIn(folder)); // of a game that was killed
    server.setSocketOptions(QLocalServer::UserAccessOption);
    server.listen(placeIn(folder));
}

void SecondStarts::lead(QWindow& window, std::function<void(const std::string& link)> follow) {
    auto take = [this, &window, follow] {
        while (auto* start = server.nextPendingConnection()) {
            auto hear = [start, &window, follow] {
                if (!start->canReadLine()) return;
                if (auto link = start->readLine().trimmed(); !link.isEmpty()) follow(link.toStdString());
                window.setWindowStates(window.windowStates() & ~Qt::WindowMinimized);
                window.raise();
                window.requestActivate();
                start->write("\n");
                start->disconnectFromServer();
            };
            QObject::connect(start, &QLocalSocket::disconnected, start, &QObject::deleteLater);
            QObject::connect(start, &QLocalSocket::readyRead, &window, hear);
            hear();
        }
    };
    QObject::connect(&server, &QLocalServer::newConnection, &window, take);
    take();
}

bool SecondStarts::handOver(const QString& folder, const QString& link) {
    QLocalSocket first;
    first.connectToServer(placeIn(folder));
    if (!first.waitForConnected(Patience)) return false;
    first.write(link.toUtf8().simplified() + "\n");
    return first.waitForReadyRead(Patience);
}

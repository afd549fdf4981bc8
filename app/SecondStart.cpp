#include "app/SecondStart.h"

#include <QDir>
#include <QLocalSocket>
#include <QTimer>
#include <QWindow>

namespace {

QString placeIn(const QString& folder) { return QDir(folder).absoluteFilePath("running"); }

void bringToFront(QWindow& window) {
    if (window.isExposed()) {
        window.raise();
        return window.requestActivate();
    }
    // `raise` has no effect if the window is minimised or on another desktop. So hide the window, and show it
    // again on the current desktop. Some window managers need a delay in between.
    auto states = window.windowStates() & ~Qt::WindowMinimized;
    window.hide();
    QTimer::singleShot(100, &window, [&window, states] {
        window.showNormal();
        window.setWindowStates(states);
        window.requestActivate();
    });
}

} // namespace

SecondStarts::SecondStarts(const QString& folder) {
    QLocalServer::removeServer(placeIn(folder)); // left behind by a game that was killed
    server.setSocketOptions(QLocalServer::UserAccessOption);
    server.listen(placeIn(folder));
}

void SecondStarts::lead(QWindow& window, std::function<void(const std::string& link)> follow) {
    auto take = [this, &window, follow] {
        while (auto* start = server.nextPendingConnection()) {
            auto receive = [start, &window, follow] {
                if (!start->canReadLine()) return;
                if (auto link = start->readLine().trimmed(); !link.isEmpty()) follow(link.toStdString());
                bringToFront(window);
                start->write("\n");
                start->disconnectFromServer();
            };
            QObject::connect(start, &QLocalSocket::disconnected, start, &QObject::deleteLater);
            QObject::connect(start, &QLocalSocket::readyRead, &window, receive);
            receive();
        }
    };
    QObject::connect(&server, &QLocalServer::newConnection, &window, take);
    take();
}

bool SecondStarts::handOver(const QString& folder, const QString& link, QDeadlineTimer patience) {
    QLocalSocket first;
    first.connectToServer(placeIn(folder));
    if (!first.waitForConnected(int(patience.remainingTime()))) return false;
    first.write(link.toUtf8().simplified() + "\n");
    return first.waitForReadyRead(int(patience.remainingTime()));
}

#include "app/SecondStart.h"

#include <QDir>
#include <QLocalSocket>
#include <QTimer>
#include <QWindow>

namespace {

QString socketPath(const QString& folder) { return QDir(folder).absoluteFilePath("running"); }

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
    QLocalServer::removeServer(socketPath(folder)); // left behind by a game that was killed
    server.setSocketOptions(QLocalServer::UserAccessOption);
    server.listen(socketPath(folder));
}

void SecondStarts::handleStarts(QWindow& window, std::function<void(const std::string& link)> onLink) {
    auto acceptStarts = [this, &window, onLink] {
        while (auto* connection = server.nextPendingConnection()) {
            auto readLink = [connection, &window, onLink] {
                if (!connection->canReadLine()) return;
                if (auto link = connection->readLine().trimmed(); !link.isEmpty()) onLink(link.toStdString());
                bringToFront(window);
                connection->write("\n"); // confirms to `passLink` that this process is running
                connection->disconnectFromServer();
            };
            QObject::connect(connection, &QLocalSocket::disconnected, connection, &QObject::deleteLater);
            QObject::connect(connection, &QLocalSocket::readyRead, &window, readLink);
            readLink(); // the link may have arrived already
        }
    };
    QObject::connect(&server, &QLocalServer::newConnection, &window, acceptStarts);
    acceptStarts(); // for connections that were made before this call
}

bool SecondStarts::passLink(const QString& folder, const QString& link, QDeadlineTimer timeout) {
    QLocalSocket runningGame;
    runningGame.connectToServer(socketPath(folder));
    if (!runningGame.waitForConnected(int(timeout.remainingTime()))) return false;
    runningGame.write(link.toUtf8().simplified() + "\n");
    return runningGame.waitForReadyRead(int(timeout.remainingTime()));
}

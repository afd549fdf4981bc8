#pragma once

#include "app/wire/Sockets.h"
#include "server/match/Calls.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QThread>
#include <QTimer>

#include <atomic>
#include <optional>

/// Forwards the sound of voice calls between players. It runs on a thread of its own, so that calls never
/// delay matches.
class CallService {
public:
    /// Starts the thread. `runOnServer` is called there with work that must run on the server's thread.
    /// `mostCalls` limits the number of voice calls.
    CallService(std::function<void(Calls::Work)> runOnServer, int mostCalls,
                std::vector<QHostAddress> balancers);
    ~CallService();

    /// Takes over a socket that belongs to the calling thread.
    void accept(QWebSocket* socket);
    /// Lets `Calls` process newly received messages soon. Can be called from any thread.
    void wake();

private:
    struct Worker : QObject {
        Worker(std::function<void(Calls::Work)> runOnServer, int mostCalls)
            : calls(std::move(runOnServer), mostCalls), clock(this) {}
        /// Removes waiting events. They use `calls`, and Qt could run them after `calls` is destroyed.
        ~Worker() override { QCoreApplication::removePostedEvents(this); }
        QElapsedTimer uptime;
        Sockets sockets;
        Calls calls;
        QTimer clock;
    };

    void step();

    std::atomic<bool> isWoken = false;
    QThread thread;
    Worker* worker; ///< belongs to `thread`, and runs there
};

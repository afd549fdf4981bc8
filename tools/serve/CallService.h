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
    /// Starts the thread. `later` is called there with work that must run on the server's thread. `most`
    /// limits the number of voice calls.
    CallService(std::function<void(Calls::Work)> later, int most, std::vector<QHostAddress> balancers);
    ~CallService();

    /// Takes over a socket that belongs to the calling thread.
    void accept(QWebSocket* socket);
    /// Lets `Calls` process newly received messages soon. Can be called from any thread.
    void stir();

private:
    struct Floor : QObject {
        Floor(std::function<void(Calls::Work)> later, int most)
            : calls(std::move(later), most), clock(this) {}
        /// Removes waiting events. They use `calls`, and Qt could run them after `calls` is destroyed.
        ~Floor() override { QCoreApplication::removePostedEvents(this); }
        QElapsedTimer running;
        Sockets sockets;
        Calls calls;
        QTimer clock;
    };

    void step();

    std::atomic<bool> isStirred = false;
    QThread thread;
    Floor* floor; ///< belongs to `thread`, and runs there
};

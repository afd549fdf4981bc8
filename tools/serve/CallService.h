#pragma once

#include "app/wire/Sockets.h"
#include "server/match/Calls.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QThread>
#include <QTimer>

#include <atomic>
#include <optional>

/// Passes the voices of calls on, on a thread of its own, so that no match waits for a word.
class CallService {
public:
    /// `later` is called on that thread.
    CallService(std::function<void(Calls::Work)> later, int most, std::vector<QHostAddress> balancers);
    ~CallService();

    /// Takes a socket of the calling thread.
    void accept(QWebSocket* socket);
    /// Has the calls look around. From any thread.
    void stir();

private:
    struct Floor : QObject {
        Floor(std::function<void(Calls::Work)> later, int most)
            : calls(std::move(later), most), clock(this) {}
        /// What waits for the calls would still be done while their lines are seen off.
        ~Floor() override { QCoreApplication::removePostedEvents(this); }
        QElapsedTimer running;
        Sockets sockets;
        Calls calls;
        QTimer clock;
    };

    void step();

    std::atomic<bool> isStirred = false;
    QThread thread;
    Floor* floor; ///< lives there
};

#include "serve/CallService.h"

#include <QWebSocket>

using namespace std::chrono_literals;

CallService::CallService(std::function<void(Calls::Work)> runOnServer, int mostCalls,
                         std::vector<QHostAddress> balancers)
    : worker(new Worker(std::move(runOnServer), mostCalls)) {
    worker->sockets.balancers = std::move(balancers);
    worker->sockets.onActivity = [this] { wake(); }; // lets `step` process new messages
    worker->uptime.start();
    // From now on, the events of the sockets and the worker are handled on the new thread.
    worker->sockets.moveToThread(&thread);
    worker->moveToThread(&thread);
    QObject::connect(&worker->clock, &QTimer::timeout, worker,
                     [this] { step(); }); // closes silent connections
    // Qt only starts a timer on the timer's own thread.
    QObject::connect(&thread, &QThread::started, worker, [this] { worker->clock.start(200ms); });
    thread.start();
}

CallService::~CallService() {
    QObject::connect(&thread, &QThread::finished, worker, &QObject::deleteLater);
    thread.quit();
    thread.wait();
}

void CallService::accept(QWebSocket* socket) {
    socket->setParent(nullptr); // an object with a parent can't move to another thread
    socket->moveToThread(&thread);
    QMetaObject::invokeMethod(worker,
                              [this, socket] { worker->calls.accept(worker->sockets.accept(socket)); });
}

void CallService::wake() {
    bool isQueued = isWoken.exchange(true);
    if (!isQueued)
        QMetaObject::invokeMethod(
            worker, [this] { step(); }, Qt::QueuedConnection);
}

void CallService::step() {
    isWoken = false;
    worker->calls.step(worker->uptime.elapsed());
}

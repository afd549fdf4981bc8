#include "serve/CallService.h"

#include <QWebSocket>

using namespace std::chrono_literals;

CallService::CallService(std::function<void(Calls::Work)> later, int most,
                         std::vector<QHostAddress> balancers)
    : floor(new Floor(std::move(later), most)) {
    floor->sockets.balancers = std::move(balancers);
    floor->sockets.onNews = [this] { stir(); };
    floor->running.start();
    floor->sockets.moveToThread(&thread);
    floor->moveToThread(&thread);
    QObject::connect(&floor->clock, &QTimer::timeout, floor, [this] { step(); }); // closes silent connections
    QObject::connect(&thread, &QThread::started, floor, [this] { floor->clock.start(200ms); });
    thread.start();
}

CallService::~CallService() {
    QObject::connect(&thread, &QThread::finished, floor, &QObject::deleteLater);
    thread.quit();
    thread.wait();
}

void CallService::accept(QWebSocket* socket) {
    socket->setParent(nullptr);
    socket->moveToThread(&thread);
    QMetaObject::invokeMethod(floor, [this, socket] { floor->calls.accept(floor->sockets.accept(socket)); });
}

void CallService::stir() {
    if (!isStirred.exchange(true))
        QMetaObject::invokeMethod(
            floor, [this] { step(); }, Qt::QueuedConnection);
}

void CallService::step() {
    isStirred = false;
    floor->calls.step(floor->running.elapsed());
}

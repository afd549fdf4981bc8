#pragma once

#include "platform/Line.h"

#include <QHostAddress>
#include <QObject>

#include <chrono>
#include <functional>
#include <vector>

class QUrl;
class QWebSocket;
class QWebSocketServer;

/// Makes lines of WebSockets, and keeps each socket until its line's last frames have arrived. It must
/// outlive its lines.
class Sockets : public QObject {
public:
    /// Waits a moment for those last frames, also when Qt's loop has ended.
    ~Sockets() override;

    /// Certificates are verified. `onFailure` hears why the line couldn't be made.
    std::unique_ptr<Line> dial(const QUrl& address, std::function<void(const std::string&)> onFailure = {});
    /// The next socket that has come in there; null when none waits.
    static QWebSocket* next(QWebSocketServer& door);
    std::unique_ptr<Line> accept(QWebSocket* socket);

    /// For programs that don't run Qt's loop: does what has happened, and waits so long if nothing has.
    static void work(std::chrono::milliseconds longest = {});

    /// A line has a frame, has closed, or has room again. Called inside Qt's handling of the socket.
    std::function<void()> onNews = [] {};

    /// These pass players' lines on, and say in "X-Forwarded-For" where each comes from.
    std::vector<QHostAddress> balancers;

private:
    friend class WebSocketLine;
    void seeOff(QWebSocket* socket);
};

#pragma once

#include "platform/Line.h"
#include "platform/Object.h"

#include <QDeadlineTimer>
#include <QUrl>

class Sockets;

/// Connects a game with a `carrom-server`.
class WebSocketLines : public Object, public Lines {
public:
    /// The address as the game knows that server by. Throws a `std::runtime_error` that says why, when it is
    /// none that the device's secret may go to.
    static QUrl checked(const QString& address);

    WebSocketLines(Sockets& sockets, const QUrl& checked);

    /// To the server where the next line leads, or to what else it offers there: `wss://host/2/callapp`.
    QUrl way(const QString& service = {}) const;

    std::string address() const override { return name; }
    std::unique_ptr<Line> dial() override;

private:
    bool hasNetwork() const override;

    Sockets& sockets;
    const QUrl url;
    const std::string name;
    const bool isLoopback;
    std::string lastFailure;
    mutable bool hasInterface = false;
    mutable QDeadlineTimer nextLook;
};

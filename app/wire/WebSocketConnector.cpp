#include "app/wire/WebSocketConnector.h"

#include "app/wire/Sockets.h"
#include "platform/App.h"

#include <QNetworkInterface>

#include <algorithm>

using namespace std::chrono_literals;

namespace {

bool isThisMachine(const QUrl& url) {
    return url.host() == "localhost" || QHostAddress(url.host()).isLoopback();
}

bool leadsOut(const QNetworkInterface& way) {
    auto flags = way.flags();
    return flags.testFlags(QNetworkInterface::IsUp | QNetworkInterface::IsRunning) &&
           !flags.testFlag(QNetworkInterface::IsLoopBack) && !way.addressEntries().empty();
}

} // namespace

QUrl WebSocketConnector::checked(const QString& address) {
    QUrl url(address, QUrl::StrictMode);
    if (!url.isValid() || url.host().isEmpty() || (url.scheme() != "ws" && url.scheme() != "wss") ||
        !url.userInfo().isEmpty() || url.hasFragment())
        throw std::runtime_error("A server's address is ws://host:port or wss://host:port.");
    if (url.scheme() == "ws" && !isThisMachine(url))
        throw std::runtime_error("A server on another machine needs wss://: with ws:// this device's secret "
                                 "would be sent unencrypted.");
    if (url.path() == "/") url.setPath({});
    return url;
}

WebSocketConnector::WebSocketConnector(Sockets& sockets, const QUrl& checked)
    : sockets(sockets), url(checked), name(url.toString().toStdString()), isLoopback(isThisMachine(url)) {
    provide<ServerConnector>(*this);
}

QUrl WebSocketConnector::way(const QString& service) const {
    auto way = url;
    way.setPath(url.path() + (shard ? "/" + QString::number(shard) : QString()) + service);
    return way;
}

std::unique_ptr<Connection> WebSocketConnector::dial() {
    return sockets.dial(way(), [me = Ref(this)](const std::string& why) {
        if (me && std::exchange(me->lastFailure, why) != why)
            me->app().log("no connection to " + me->name + ": " + why);
    });
}

// The result is cached for a second, because the game calls this function in every frame, and the system
// needs some time to answer.
bool WebSocketConnector::hasNetwork() const {
    if (isLoopback) return true;
    if (nextLook.hasExpired()) {
        hasInterface = std::ranges::any_of(QNetworkInterface::allInterfaces(), leadsOut);
        nextLook.setRemainingTime(1s);
    }
    return hasInterface;
}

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

bool isConnected(const QNetworkInterface& networkInterface) {
    auto flags = networkInterface.flags();
    return flags.testFlags(QNetworkInterface::IsUp | QNetworkInterface::IsRunning) &&
           !flags.testFlag(QNetworkInterface::IsLoopBack) && !networkInterface.addressEntries().empty();
}

} // namespace

QUrl WebSocketConnector::parseAddress(const QString& address) {
    QUrl url(address, QUrl::StrictMode);
    if (!url.isValid() || url.host().isEmpty() || (url.scheme() != "ws" && url.scheme() != "wss") ||
        !url.userInfo().isEmpty() || url.hasFragment())
        throw std::runtime_error("A server's address is ws://host:port or wss://host:port.");
    if (url.scheme() == "ws" && !isThisMachine(url))
        throw std::runtime_error("A server on another machine needs wss://: with ws:// this device's secret "
                                 "would be sent unencrypted.");
    if (url.path() == "/") url.setPath({}); // `serverUrl` appends paths that begin with "/"
    return url;
}

WebSocketConnector::WebSocketConnector(Sockets& sockets, const QUrl& checked)
    : sockets(sockets), url(checked), name(url.toString().toStdString()), isLoopback(isThisMachine(url)) {
    provide<ServerConnector>(*this);
}

QUrl WebSocketConnector::serverUrl(const QString& service) const {
    auto serverUrl = url;
    serverUrl.setPath(url.path() + (shard ? "/" + QString::number(shard) : QString()) + service);
    return serverUrl;
}

std::unique_ptr<Connection> WebSocketConnector::openConnection() {
    return sockets.dial(serverUrl(), [me = Ref(this)](const std::string& reason) {
        if (!me || me->lastFailure == reason) return; // the same failure is logged only once
        me->lastFailure = reason;
        me->app().log("no connection to " + me->name + ": " + reason);
    });
}

// The result is cached for a second, because the game calls this function in every frame, and the system
// needs some time to answer.
bool WebSocketConnector::hasNetwork() const {
    if (isLoopback) return true;
    if (nextCheck.hasExpired()) {
        hasInterface = std::ranges::any_of(QNetworkInterface::allInterfaces(), isConnected);
        nextCheck.setRemainingTime(1s);
    }
    return hasInterface;
}

#include "backend/internet/Reachability.h"

#include "platform/Connection.h"

bool Reachability::isReachable() const {
    auto* connector = app().find<ServerConnector>();
    return connector && connector->isReachable();
}

// If no check has run yet, checks the network now. Otherwise the device would seem to be offline.
bool Reachability::IsConnected() const { return lastInternetStatus ? *lastInternetStatus : isReachable(); }

void Reachability::CheckInternetConnection() {
    later("CheckInternetConnection", 1, [this] { CheckInternetConnection(); });
    bool now = isReachable();
    if (std::exchange(lastInternetStatus, now).value_or(false) != now) onChange(now);
}

#include "backend/internet/Reachability.h"

#include "platform/Connection.h"

bool Reachability::isReachable() const {
    auto* connector = app().find<ServerConnector>();
    return connector && connector->isReachable();
}

// Checks the network now if the first regular check hasn't run yet.
bool Reachability::IsConnected() const { return lastInternetStatus ? *lastInternetStatus : isReachable(); }

void Reachability::CheckInternetConnection() {
    later("CheckInternetConnection", 1, [this] { CheckInternetConnection(); });
    bool isOnline = isReachable();
    bool wasOnline = lastInternetStatus.value_or(false);
    lastInternetStatus = isOnline;
    if (isOnline != wasOnline) onChange(isOnline);
}

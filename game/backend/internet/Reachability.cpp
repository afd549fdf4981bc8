#include "backend/internet/Reachability.h"

#include "platform/Line.h"

bool Reachability::isReachable() const {
    auto* lines = app().find<Lines>();
    return lines && lines->isReachable();
}

// If there was no check yet, checks now. Otherwise objects that start earlier would see the device as
// offline.
bool Reachability::IsConnected() const { return lastInternetStatus ? *lastInternetStatus : isReachable(); }

void Reachability::CheckInternetConnection() {
    later("CheckInternetConnection", 1, [this] { CheckInternetConnection(); });
    bool now = isReachable();
    if (std::exchange(lastInternetStatus, now).value_or(false) != now) onChange(now);
}

#include "backend/internet/Reachability.h"

#include "platform/Line.h"

bool Reachability::isReachable() const {
    auto* lines = app().find<Lines>();
    return lines && lines->isReachable();
}

// Who starts before this does must not be told that the device is offline.
bool Reachability::IsConnected() const { return lastInternetStatus ? *lastInternetStatus : isReachable(); }

void Reachability::CheckInternetConnection() {
    later("CheckInternetConnection", 1, [this] { CheckInternetConnection(); });
    bool now = isReachable();
    if (std::exchange(lastInternetStatus, now).value_or(false) != now) onChange(now);
}

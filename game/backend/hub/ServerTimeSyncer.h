#pragma once

#include "backend/cloud/Session.h"
#include "shared/services/Backend.h"

/// `ServerTimeSyncer` computes the server's time from the device's clock and an offset. The offset is 0 until
/// the server has sent it. Times are Unix milliseconds.
class ServerTimeSyncer : public Object {
public:
    using Object::Object;

    /// Starts to listen for the offset between the server's clock and the device's clock.
    void startServerTimeSync();

    /// Despite its name, converts a time of the device's clock to the server's time.
    int64_t getLocalTime(int64_t deviceTime) const { return deviceTime + mServerTimeOffset; }
    int64_t getCurrentServerTime() const { return getLocalTime(app().utc()); }

    bool isTimeOffsetAvailable() const { return isOffsetKnown; }
    /// Raised each time the server's offset is received.
    Event<> CallBackOnTimeSyne;

private:
    Subscription serverTimeQuery;
    int64_t mServerTimeOffset = 0;
    bool isOffsetKnown = false;
};

/// Provides the server's time to countdowns.
class ServerTimeSyncerOnHome : public ServerTimeSyncer, public ServerTime {
public:
    ServerTimeSyncerOnHome();
    int64_t now() const override { return getCurrentServerTime(); }

private:
    void started() override { startServerTimeSync(); }
};

#pragma once

#include "backend/cloud/Session.h"
#include "shared/services/Backend.h"

/// The server's clock, as the device's with an offset: 0 until the server has been heard, then the last one
/// known. An online match has one of its own. Times are Unix milliseconds.
class ServerTimeSyncer : public Object {
public:
    using Object::Object;

    /// The present offset comes with the next input, if it is known. Nothing happens while it is started.
    void startServerTimeSync();

    /// A time of the device as the server's.
    int64_t getLocalTime(int64_t deviceTime) const { return deviceTime + mServerTimeOffset; }
    int64_t getCurrentServerTime() const { return getLocalTime(app().utc()); }

    bool isTimeOffsetAvailable() const { return isKnown; }
    /// With each offset.
    Event<> CallBackOnTimeSyne;

private:
    Listening serverTimeQuery;
    int64_t mServerTimeOffset = 0;
    bool isKnown = false;
};

/// The one that all countdowns use.
class ServerTimeSyncerOnHome : public ServerTimeSyncer, public ServerTime {
public:
    ServerTimeSyncerOnHome();
    int64_t now() const override { return getCurrentServerTime(); }

private:
    void started() override { startServerTimeSync(); }
};

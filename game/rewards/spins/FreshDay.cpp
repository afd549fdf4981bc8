#include "rewards/spins/FreshDay.h"

#include "backend/cloud/Cloud.h"
#include "platform/Device.h"

namespace {

/// The device's time zone, which decides when the player's day ends. It changes if the player travels.
struct ZoneWatcher {
    int offset = app().device().utcOffsetNow;
    Event<> onChanged;

    void update() {
        int previousOffset = std::exchange(offset, app().device().utcOffsetNow);
        if (offset != previousOffset) onChanged();
    }
};

} // namespace

FreshDay::FreshDay(Object& parent, std::function<void()> request)
    : Object(parent), request(std::move(request)) {}

void FreshDay::setExpiry(int64_t end) {
    expiresAt = end;
    hasFailed = false;
}

void FreshDay::started() {
    app().singleton<ZoneWatcher>().onChanged.connect(this, [this] {
        if (expiresAt) request(); // in another time zone, the day ends at another time
    });
    connectionListener = cloud().session.whenConnected(this, [this] {
        bool mustRepeat = std::exchange(hasFailed, false);
        if (mustRepeat) request();
    });
}

void FreshDay::frame() {
    if (!expiresAt || !secondHand.updateSecond()) return;
    app().singleton<ZoneWatcher>().update();
    if (serverNow() < expiresAt) return;
    expiresAt = 0; // the answer to this request sets the next end
    request();
}

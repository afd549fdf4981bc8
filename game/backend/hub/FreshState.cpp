#include "backend/hub/FreshState.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "shell/SceneManager.h"
#include "time/Spans.h"

namespace {

/// Notices that the device's clock or time zone was changed.
struct ClockWatcher {
    int utcOffset = app().device().utcOffsetNow;
    int64_t time = serverNow();
    Event<> onChanged;

    void update() {
        // Smaller corrections are normal, because the server's time isn't known exactly on a slow connection.
        constexpr int64_t Tolerance = 10 * Span::Second;
        int previousOffset = std::exchange(utcOffset, app().device().utcOffsetNow);
        auto previousTime = std::exchange(time, serverNow());
        // If the clock was ahead, the game may have taken the next day or the end of a countdown for granted.
        bool wasAhead = time < previousTime - Tolerance;
        if (utcOffset != previousOffset || wasAhead) onChanged();
    }
};

} // namespace

FreshState::FreshState(Object& parent, std::function<void()> request)
    : Object(parent), request(std::move(request)) {}

void FreshState::started() {
    auto setOutdated = [this] { isOutdated = true; };
    connectionListener = cloud().session.whenConnected(this, setOutdated); // changes may have been missed
    app().singleton<ClockWatcher>().onChanged.connect(this, setOutdated);  // the data may be for another day
    statsSync().onAccountChanged.connect(this, setOutdated);               // perhaps by another device
}

void FreshState::frame() {
    // Restores the stored data only now, because the preferences may still be those of another server while
    // the game starts.
    if (restore) std::exchange(restore, nullptr)();
    if (secondHand.updateSecond()) {
        app().singleton<ClockWatcher>().update(); // sets `isOutdated` if the clock was changed
        if (expiresAt && serverNow() >= expiresAt) {
            expiresAt = 0; // the next answer sets the next end
            isOutdated = true;
        }
    }
    if (!isOutdated || SceneManager::isAtOnlineMatch()) return;
    isOutdated = false;
    if (cloud().session.isConnected() && !hub().getCurrentUserId().empty()) request();
}

#pragma once

#include "backend/cloud/Session.h"
#include "shared/time/Countdown.h"

/// Repeats a request when a new day begins. If a request has failed, repeats it once the app is connected
/// again.
class FreshDay : public Object {
public:
    FreshDay(Object& parent, std::function<void()> request);

    /// Sets when the server's last answer expires, as a time of the server's clock. 0 if the answer doesn't
    /// expire.
    void setExpiry(int64_t expiresAt);
    void requestFailed() { hasFailed = true; }

private:
    void started() override;
    void frame() override;

    std::function<void()> request;
    SecondHand secondHand;
    int64_t expiresAt = 0;
    bool hasFailed = false;
    Subscription connectionListener;
};

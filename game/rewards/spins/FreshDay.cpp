#include "rewards/spins/FreshDay.h"

#include "backend/cloud/Cloud.h"
#include "platform/Device.h"

namespace {

/// The device's time zone, which decides when the player's day ends. It changes if the player travels.
struct Zone {
    int offset = app().device().utcOffsetNow;
    Event<> onChanged;

    void look() {
        int now = app().device().utcOffsetNow;
        if (std::exchange(offset, now) != now) onChanged();
    }
};

} // namespace

FreshDay::FreshDay(Object& parent, std::function<void()> ask) : Object(parent), ask(std::move(ask)) {}

void FreshDay::answered(int64_t end) {
    until = end;
    isUnanswered = false;
}

void FreshDay::started() {
    app().the<Zone>().onChanged.connect(this, [this] {
        if (until) ask();
    });
    connection = cloud().session.whenConnected(this, [this] {
        if (std::exchange(isUnanswered, false)) ask();
    });
}

void FreshDay::frame() {
    if (!until || !secondHand.hasMoved()) return;
    app().the<Zone>().look();
    if (serverNow() < until) return;
    until = 0;
    ask();
}

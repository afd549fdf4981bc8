#include "rewards/spins/FreshDay.h"

#include "backend/cloud/Cloud.h"

FreshDay::FreshDay(Object& parent, std::function<void()> ask) : Object(parent), ask(std::move(ask)) {}

void FreshDay::answered(int64_t end) {
    until = end;
    isUnanswered = false;
}

void FreshDay::started() {
    connection = cloud().session.whenConnected(this, [this] {
        if (std::exchange(isUnanswered, false)) ask();
    });
}

void FreshDay::frame() {
    if (!until || !secondHand.hasMoved() || serverNow() < until) return;
    until = 0;
    ask();
}

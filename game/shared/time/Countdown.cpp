#include "shared/time/Countdown.h"

#include "platform/App.h"
#include "shared/services/Backend.h"
#include "time/Dates.h"

#include <cstdio>
#include <utility>

int64_t serverNow() {
    auto* clock = find<ServerTime>();
    return clock ? clock->now() : app().utc();
}

std::string serverDay() { return Dates::utcDay(serverNow()); }

std::string timeLeftText(int64_t milliseconds) {
    auto seconds = (milliseconds + 999) / 1000;
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(seconds / 3600), int(seconds / 60 % 60),
                  int(seconds % 60));
    return text;
}

bool SecondHand::hasMoved() {
    auto now = serverNow() / 1000;
    return std::exchange(second, now) != now;
}

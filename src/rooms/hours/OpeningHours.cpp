/*
 * Tells whether a daily slot is open and how long until it ends or, when closed, until it starts;
 * it also lists the day's slots as dates. All of this uses the server's clock if there is one,
 * otherwise the app's.
 */
#include "rooms/hours/OpeningHours.h"

#include "platform/App.h"
#include "shared/services/Backend.h"
#include "shared/time/DaySlots.h"

#include <cstdio>

namespace {

int64_t serverNow() {
    auto* clock = find<ServerTime>();
    return clock ? clock->now() : app().utc();
}

/// A second that has begun counts, so that "00:00:01" is the last one.
std::string timeText(int64_t milliseconds) {
    // 1000 ms gives 1 second and 1001 ms gives 2. Hours don't wrap at 24.
    auto seconds = int((milliseconds + 999) / 1000);
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
    return text;
}

} // namespace

std::optional<OpeningHours> OpeningHours::now(const std::string& starts, const std::string& ends) {
    auto now = serverNow();
    auto slot = DaySlot::at(now, starts, ends);
    if (!slot) return {};
    bool isOpen = slot->isOpen(now);
    return OpeningHours{isOpen, timeText((isOpen ? slot->end : slot->start) - now)};
}

PopupUi::Schedule OpeningHours::schedule(const std::string& starts, const std::string& ends) {
    PopupUi::Schedule schedule;
    for (auto& slot : DaySlot::ofDay(serverNow(), starts, ends))
        schedule.emplace_back(Dates::GetDateTimeFromUnixTimeStampInMilliseconds(slot.start),
                              Dates::GetDateTimeFromUnixTimeStampInMilliseconds(slot.end));
    return schedule;
}

bool SecondHand::hasMoved() {
    auto now = serverNow() / 1000;
    // exchange stores the new second and returns the old, so a second call within it gives false.
    return std::exchange(second, now) != now;
}

#include "rooms/hours/OpeningHours.h"

#include "time/DaySlots.h"

std::optional<OpeningHours> OpeningHours::current(const std::string& startTimes,
                                                  const std::string& endTimes) {
    auto now = serverNow();
    // The current opening hours or the next ones. Empty if the lists are invalid.
    auto slot = DaySlot::at(now, startTimes, endTimes);
    if (!slot) return {};
    bool isOpen = slot->isOpen(now);
    auto nextChange = isOpen ? slot->end : slot->start;
    return OpeningHours{isOpen, timeLeftText(nextChange - now)};
}

PopupUi::Schedule OpeningHours::schedule(const std::string& startTimes, const std::string& endTimes) {
    PopupUi::Schedule schedule;
    for (auto& slot : DaySlot::ofDay(serverNow(), startTimes, endTimes))
        schedule.emplace_back(Dates::GetDateTimeFromUnixTimeStampInMilliseconds(slot.start),
                              Dates::GetDateTimeFromUnixTimeStampInMilliseconds(slot.end));
    return schedule;
}

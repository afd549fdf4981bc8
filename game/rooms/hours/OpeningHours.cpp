#include "rooms/hours/OpeningHours.h"

#include "time/DaySlots.h"

std::optional<OpeningHours> OpeningHours::now(const std::string& starts, const std::string& ends) {
    auto now = serverNow();
    auto slot = DaySlot::at(now, starts, ends);
    if (!slot) return {};
    bool isOpen = slot->isOpen(now);
    return OpeningHours{isOpen, timeLeftText((isOpen ? slot->end : slot->start) - now)};
}

PopupUi::Schedule OpeningHours::schedule(const std::string& starts, const std::string& ends) {
    PopupUi::Schedule schedule;
    for (auto& slot : DaySlot::ofDay(serverNow(), starts, ends))
        schedule.emplace_back(Dates::GetDateTimeFromUnixTimeStampInMilliseconds(slot.start),
                              Dates::GetDateTimeFromUnixTimeStampInMilliseconds(slot.end));
    return schedule;
}

#include "records/HotWheel.h"

#include "platform/Numbers.h"
#include "time/Spans.h"

namespace {

int64_t sinceMidnight(const std::string& hours, const std::string& minutes) {
    return numberOf<int>(hours).value_or(0) * Span::Hour + numberOf<int>(minutes).value_or(0) * Span::Minute;
}

/// Returns the start of a weekday in the week of `moment`. `weekday` is a number from "0" for Sunday to "6".
int64_t startOfWeekday(int64_t moment, const std::string& weekday) {
    auto day = moment / Span::Day;
    // Day 0 of Unix time was a Thursday, which is weekday 4.
    return (day - (day + 4) % 7 + numberOf<int>(weekday).value_or(0)) * Span::Day;
}

} // namespace

bool isHotWheelOpen(const HotWheelHours& hours, int64_t moment) {
    for (auto& [weekday, slots] : hours)
        for (auto& slot : slots) {
            // On other weekdays, this time is negative or at least 24 hours, so it isn't in the slot.
            auto sinceStartOfDay = moment - startOfWeekday(moment, weekday);
            if (sinceMidnight(slot.startHours, slot.startMins) <= sinceStartOfDay &&
                sinceStartOfDay < sinceMidnight(slot.endHours, slot.endMins))
                return true;
        }
    return false;
}

int64_t nextHotWheelSwitch(const HotWheelHours& hours, int64_t moment) {
    constexpr int64_t Week = 7 * Span::Day;
    auto nextSwitch = moment + Week;
    for (auto& [weekday, slots] : hours)
        for (auto& slot : slots)
            for (auto time : {sinceMidnight(slot.startHours, slot.startMins),
                              sinceMidnight(slot.endHours, slot.endMins)}) {
                auto switchTime = startOfWeekday(moment, weekday) + time;
                if (switchTime <= moment) switchTime += Week; // this week's time has passed
                // If one slot begins when another ends, the wheel stays open, so this time isn't a switch.
                if (switchTime < nextSwitch &&
                    isHotWheelOpen(hours, switchTime) != isHotWheelOpen(hours, moment))
                    nextSwitch = switchTime;
            }
    return nextSwitch;
}

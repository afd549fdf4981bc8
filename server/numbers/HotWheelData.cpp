#include "server/numbers/HotWheelData.h"

#include "platform/Numbers.h"
#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

double HotWheelData::averagePayout(ColorCodeEnum color) const {
    return double(std::ranges::count(HotWheelSegments::colors, color)) / HotWheelSegments::Count *
           bets.BettingCategory[size_t(color) - 1];
}

void readHotWheel(ServerData& data, const Json& file) {
    auto& settings = *data.hotWheel = readOrRefuse<HotWheelData>(file);
    require(settings.bets.BetCards.size() == 3 && std::ranges::min(settings.bets.BetCards) > 0,
            "there must be three stakes above 0");
    require(settings.bets.BettingCategory.size() == HotWheelSegments::Colors,
            "each of the three colours needs a payout");
    for (int color = 1; color <= HotWheelSegments::Colors; ++color) {
        auto payout = settings.averagePayout(ColorCodeEnum(color));
        require(payout > 0 && payout < 1, "colour " + std::to_string(color) + " returns " +
                                              std::to_string(int(payout * 100)) + " % of what is bet on it");
    }
    // Clients show these countdowns as seconds without minutes, so each must be shorter than 60 seconds.
    // The countdown of the wheel is `SecondsToLand` longer than `turnSeconds`.
    require(settings.betSeconds >= 10 && settings.betSeconds < 60 && settings.turnSeconds >= 3 &&
                settings.turnSeconds < 50 && settings.resultSeconds >= 8 && settings.resultSeconds < 60,
            "a lobby has no time for bets, for the wheel or for its result, or too much");
    auto minuteOfDay = [](const std::string& hours, const std::string& minutes) {
        auto hour = numberOf<int>(hours), minute = numberOf<int>(minutes);
        return hour && minute ? *hour * 60 + *minute : -1;
    };
    for (auto& [weekday, slots] : settings.hours)
        for (auto& slot : slots) {
            int from = minuteOfDay(slot.startHours, slot.startMins),
                to = minuteOfDay(slot.endHours, slot.endMins);
            require(weekday.size() == 1 && weekday >= "0" && weekday <= "6" && from >= 0 && from < to &&
                        to <= 24 * 60,
                    "the hours of weekday \"" + weekday + "\" are none");
        }
}

#include "server/numbers/HotWheelData.h"

#include "platform/Numbers.h"
#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

double HotWheelData::returned(ColorCodeEnum color) const {
    return double(std::ranges::count(HotWheelSegments::colors, color)) / HotWheelSegments::Count *
           bets.BettingCategory[size_t(color) - 1];
}

void readHotWheel(ServerData& data, const Json& file) {
    auto& own = *data.hotWheel = readOrRefuse<HotWheelData>(file);
    require(own.bets.BetCards.size() == 3 && std::ranges::min(own.bets.BetCards) > 0,
            "there must be three stakes above 0");
    require(own.bets.BettingCategory.size() == HotWheelSegments::Colors,
            "each of the three colours needs a payout");
    for (int color = 1; color <= HotWheelSegments::Colors; ++color) {
        auto returned = own.returned(ColorCodeEnum(color));
        require(returned > 0 && returned < 1, "colour " + std::to_string(color) + " returns " +
                                                  std::to_string(int(returned * 100)) +
                                                  " % of what is bet on it");
    }
    // Clients show these countdowns as seconds without minutes, so each must be shorter than 60 seconds.
    // The countdown of the wheel is `SecondsToLand` longer than `turnSeconds`.
    require(own.betSeconds >= 10 && own.betSeconds < 60 && own.turnSeconds >= 3 && own.turnSeconds < 50 &&
                own.resultSeconds >= 8 && own.resultSeconds < 60,
            "a lobby has no time for bets, for the wheel or for its result, or too much");
    auto minuteOfDay = [](const std::string& hours, const std::string& minutes) {
        return numberOf<int>(hours).value_or(-100) * 60 + numberOf<int>(minutes).value_or(-1000);
    };
    for (auto& [weekday, slots] : own.hours)
        for (auto& slot : slots) {
            int from = minuteOfDay(slot.startHours, slot.startMins),
                to = minuteOfDay(slot.endHours, slot.endMins);
            require(weekday.size() == 1 && weekday >= "0" && weekday <= "6" && from >= 0 && from < to &&
                        to <= 24 * 60,
                    "the hours of weekday \"" + weekday + "\" are none");
        }
}

#include "server/numbers/MatchKind.h"

#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "time/DaySlots.h"

namespace {

/// Tolerance for differences between the clocks of the server and of the clients, in milliseconds.
constexpr int64_t ClockTolerance = 60'000;

bool isWithin(int64_t now, std::string_view starts, std::string_view ends) {
    for (auto moment : {now, now - ClockTolerance, now + ClockTolerance})
        for (auto& slot : DaySlot::ofDay(moment, starts, ends))
            if (slot.isOpen(moment)) return true;
    return false;
}

const LiveMatchConfig* hoursOf(const ConfiguredData& configured, const MatchKind& kind) {
    bool isMatchOfFour = kind.seats == 4;
    switch (kind.variant) {
    case GameModeEnum::FREESTYLE:
        return isMatchOfFour ? &configured.freestyleCnf2vs2 : &configured.freestyleCnf;
    case GameModeEnum::DISCPOOL:
        return isMatchOfFour ? &configured.discpoolCnf2vs2 : &configured.discpoolCnf;
    default: // classic matches of two are always open, so they have no hours
        return isMatchOfFour ? &configured.carromCnf2vs2 : nullptr;
    }
}

} // namespace

bool MatchKind::isOffered(const ServerData& data) const {
    if (isGold) return betId == data.configured->goldCnf.goldBetId && seats == 2;
    return data.configured->citiesOf(variant, seats == 4).contains(std::to_string(betId));
}

bool MatchKind::isOpen(const ServerData& data, int64_t now) const {
    if (isGold) {
        auto& room = data.configured->goldCnf;
        return room.goldModeActive && isWithin(now, room.goldStartNew, room.goldEndNew);
    }
    auto* hours = hoursOf(*data.configured, *this);
    if (!hours) return true;
    bool isAlwaysOpen = hours->Live;
    return hours->Active && (isAlwaysOpen || isWithin(now, hours->StartNew, hours->EndNew));
}

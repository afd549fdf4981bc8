#include "server/rewards/Days.h"

#include "time/Spans.h"
#include "time/TimeZones.h"

namespace {

int64_t utcOffset(std::string_view midnight, const Json& zone) {
    bool usesPlayersZone = midnight == "player" && zone.is_string();
    return usesPlayersZone ? TimeZones::offsetOf(zone.get_ref<const std::string&>()) * int64_t(1000) : 0;
}

} // namespace

int64_t Days::today(const Change& change, std::string_view midnight, const Json& zone) {
    return (change.rewardTime + utcOffset(midnight, zone)) / Span::Day;
}

int64_t Days::startOf(int64_t day, std::string_view midnight, const Json& zone) {
    return day * Span::Day - utcOffset(midnight, zone);
}

int64_t Days::endOfDay(const Change& change, std::string_view midnight, const Json& zone,
                       int64_t lastRewardDay) {
    return startOf(std::max(today(change, midnight, zone), lastRewardDay) + 1, midnight, zone);
}

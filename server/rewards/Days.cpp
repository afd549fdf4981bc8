#include "server/rewards/Days.h"

#include "time/Spans.h"
#include "time/TimeZones.h"

namespace {

int64_t ahead(std::string_view midnight, const Json& zone) {
    bool isPlayers = midnight == "player" && zone.is_string();
    return isPlayers ? TimeZones::offsetOf(zone.get_ref<const std::string&>()) * int64_t(1000) : 0;
}

} // namespace

int64_t Days::today(const Change& change, std::string_view midnight, const Json& zone) {
    return (change.rewardTime + ahead(midnight, zone)) / Span::Day;
}

int64_t Days::startOf(int64_t day, std::string_view midnight, const Json& zone) {
    return day * Span::Day - ahead(midnight, zone);
}

int64_t Days::end(const Change& change, std::string_view midnight, const Json& zone, int64_t counted) {
    return startOf(std::max(today(change, midnight, zone), counted) + 1, midnight, zone);
}

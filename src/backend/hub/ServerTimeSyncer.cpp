/*
 * Keeps the offset to the server's time up to date and turns instants into dates. The first call
 * of startServerTimeSync() subscribes, and later calls do nothing.
 */
#include "backend/hub/ServerTimeSyncer.h"

#include "backend/cloud/Cloud.h"

#include <cstdio>

void ServerTimeSyncer::startServerTimeSync() {
    if (serverTimeQuery) return;
    serverTimeQuery = cloud().session.listenToInfo("serverTimeOffset", this, [this](const Snapshot& offset) {
        // A value that can't be read as an integer keeps the last offset; the callback runs all
        // the same.
        mServerTimeOffset = offset.as<int64_t>().value_or(mServerTimeOffset);
        CallBackOnTimeSyne();
    });
}

ServerTimeSyncerOnHome::ServerTimeSyncerOnHome() {
    provide<ServerTime>(*this);
    provide<ServerTimeSyncerOnHome>(*this);
}

LocalTime ServerTimeSyncerOnHome::GetLocalTime(int64_t instant) {
    return Dates::GetDateTimeFromUnixTimeStampInMilliseconds(instant);
}

std::optional<int64_t> ServerTimeSyncerOnHome::getSateTimeFromDate(int64_t instant, std::string_view time) {
    using namespace std::chrono;
    unsigned hour, minute, second;
    char more;
    // The trailing %c catches leftovers: "12:30:45 PM" gives 4 conversions and is refused, as is
    // "12:30" with 2.
    if (std::sscanf(std::string(time).c_str(), "%2u:%2u:%2u %c", &hour, &minute, &second, &more) != 3 ||
        hour > 23 || minute > 59 || second > 59)
        return {};
    // Counts from midnight UTC of the instant's day: 86405000 with "01:02:03" gives 86400000 +
    // 3723000 = 90123000.
    return milliseconds(floor<days>(milliseconds(instant)) + hours(hour) + minutes(minute) +
                        std::chrono::seconds(second))
        .count();
}

#include "backend/hub/SharedStats.h"

#include "backend/cloud/Cloud.h"
#include "backend/cloud/TryWrite.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "records/ChallengeStats_Node.h"
#include "records/DeviceMarks.h"
#include "records/SoloStats_Node.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>
#include <array>
#include <climits>
#include <numeric>

namespace {

// Returns the counts that each device adds to, such as the number of wins. `take` requires that the first
// count never decreases.
constexpr auto countsOf(const SoloStats_Node&) {
    using Solo = SoloStats_Node;
    return std::array{&Solo::playedCount, &Solo::total_win, &Solo::total_Pot, &Solo::total_PowerAim};
}
constexpr auto countsOf(const ChallengeStats_Node&) {
    using Campaign = ChallengeStats_Node;
    return std::array{&Campaign::totalStrikeHit, &Campaign::totalPottedToken, &Campaign::awsome};
}

void takeBest(SoloStats_Node&, const SoloStats_Node&) {}
void takeBest(ChallengeStats_Node& both, const ChallengeStats_Node& mine) {
    auto& stars = both.starList;
    both.level = std::max(both.level, mine.level);
    stars.resize(std::max(stars.size(), mine.starList.size()));
    for (size_t i = 0; i < mine.starList.size(); ++i) stars[i] = std::max(stars[i], mine.starList[i]);
    both.starCollected =
        std::max({both.starCollected, mine.starCollected, std::accumulate(stars.begin(), stars.end(), 0)});
}

/// Returns the server's counts `held`, plus what this device has gained from `before` to `mine`. If `before`
/// is null, returns the larger of `held` and `mine` for each count.
template <class Stats> Stats joined(const Stats& held, const Stats& mine, const Stats* before) {
    auto both = held;
    for (auto count : countsOf(held)) {
        // A new player's number of power aims is -1, which means 0.
        int64_t theirs = std::max(held.*count, 0), own = std::max(mine.*count, 0),
                common = before ? std::max(before->*count, 0) : std::min(theirs, own);
        both.*count = int(std::clamp<int64_t>(theirs + own - common, 0, INT_MAX));
    }
    takeBest(both, mine);
    return both;
}

struct Marks {
    TextMap<int> byDevice;

    template <class Me> static inline const Field<Me> fields[] = {{DeviceMarks::Key, &Me::byDevice}};
};
TextMap<int> marksIn(const Json& held) { return readRecord<Marks>(held).value_or(Marks{}).byDevice; }

} // namespace

template <class Stats> struct SharedStats<Stats>::Common {
    std::string device; ///< this device's name in the record's marks
    Stats both;         ///< the values at the last synchronization
    /// This device numbers its writes. `mark` is the last write that the server is known to have committed,
    /// and `number` is the last one that was sent.
    int mark = 0, number = 0;
    /// Values of this device's last write, while its result is unknown.
    std::optional<Stats> sent;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"d", &Me::device}, {"b", &Me::both}, {"m", &Me::mark}, {"n", &Me::number}, {"s", &Me::sent}};
};

template <class Stats> typename SharedStats<Stats>::Common SharedStats<Stats>::common() const {
    if (auto known = readRecordText<Common>(kept.get())) return std::move(*known);
    // True if the account's counts already include this device's counts. `mark` is then 1, so that `take`
    // doesn't add them again.
    bool haveMet = Prefs::StatsLoadedFor == hub().getCurrentUserId();
    return {.mark = haveMet, .number = haveMet};
}

template <class Stats> bool SharedStats<Stats>::isSent() const {
    auto all = common();
    return !all.sent && own() == all.both;
}

template <class Stats> void SharedStats<Stats>::take(const Snapshot& held) {
    last.reset();
    auto theirs = held.exists() ? held.as<Stats>() : Stats{};
    if (!held.ok() || !theirs) return;
    last = held;
    auto all = common();
    if (all.device.empty()) all.device = newSecret().substr(0, DeviceMarks::NameLength);

    auto marks = marksIn(held.value());
    auto* found = marks.find(all.device);
    int mark = found ? *found : 0;
    const Stats mine = own(), *before = nullptr;
    if (mark == all.number && all.sent)
        before = &*all.sent;
    else if (mark == all.mark)
        before = &all.both;
    auto grows = countsOf(mine)[0];
    if (before && (*theirs).*grows < all.both.*grows)
        before = nullptr; // the server was restored from an older copy
    own() = joined(*theirs, mine, before);

    all.both = std::move(*theirs);
    all.mark = mark;
    all.number = std::max(all.number, mark);
    all.sent.reset();
    kept = recordText(all);
    StorePlayerStats();
}

/// Returns the statistics to write to the account's record. Also stores them in the preferences until the
/// server answers.
template <class Stats> Json SharedStats<Stats>::next() const {
    auto all = common();
    all.sent = own();
    ++all.number;
    kept = recordText(all);
    app().preferences().flush(); // otherwise a crash right after this would count the values twice

    auto marks = marksIn(last->value());
    marks.erase(all.device);
    while (marks.size() >= DeviceMarks::MaxDevices) marks.erase(std::string(marks.begin()->first));
    marks[all.device] = all.number;
    auto next = recordJson(own());
    next[DeviceMarks::Key] = recordJson(marks);
    return next;
}

// Ignores the record while a write is in progress, because the answer to the write is newer.
template <class Stats> void SharedStats<Stats>::mergeRecord(const Json& record) {
    if (writesFor == hub().getCurrentUserId()) return;
    auto part = record.find(key);
    take(part == record.end() ? Snapshot() : Snapshot(Json(*part)));
}

template <class Stats> void SharedStats<Stats>::send() {
    auto uid = hub().getCurrentUserId();
    if (!last || writesFor == uid || isSent()) return;
    writesFor = uid;
    auto answered = [this, uid](bool, const Snapshot& present) {
        if (writesFor != uid) return;
        writesFor.clear();
        if (uid != hub().getCurrentUserId()) return;
        take(present);
        send(); // another device has written first, or more has been gained since
    };
    auto place = hub().own(addresses().DEFAULT_DB_URL, "Y") / key;
    tryWrite(cloud().session, place.path(), last->value(), next(), this, answered);
}

template class SharedStats<SoloStats_Node>;
template class SharedStats<ChallengeStats_Node>;

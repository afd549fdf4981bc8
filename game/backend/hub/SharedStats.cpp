#include "backend/hub/SharedStats.h"

#include "backend/cloud/Cloud.h"
#include "backend/cloud/TryWrite.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/UserRecords.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "records/ChallengeStats_Node.h"
#include "records/DeviceMarks.h"
#include "records/SoloStats_Node.h"
#include "records/UserStats_Node.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>
#include <array>
#include <climits>
#include <numeric>

namespace {

// Returns the counts that each device adds to, such as the number of wins. `merge` requires that the first
// count never decreases.
constexpr auto countsOf(const SoloStats_Node&) {
    using Solo = SoloStats_Node;
    return std::array{&Solo::playedCount, &Solo::total_win, &Solo::total_Pot, &Solo::total_PowerAim};
}
constexpr auto countsOf(const ChallengeStats_Node&) {
    using Campaign = ChallengeStats_Node;
    return std::array{&Campaign::totalStrikeHit, &Campaign::totalPottedToken, &Campaign::awsome};
}

/// Merges values that aren't added up, because the better one counts. Offline matches have no such values.
void mergeBest(SoloStats_Node&, const SoloStats_Node&) {}
void mergeBest(ChallengeStats_Node& merged, const ChallengeStats_Node& local) {
    auto& stars = merged.starList;
    merged.level = std::max(merged.level, local.level);
    stars.resize(std::max(stars.size(), local.starList.size()));
    for (size_t i = 0; i < local.starList.size(); ++i) stars[i] = std::max(stars[i], local.starList[i]);
    merged.starCollected =
        std::max({merged.starCollected, local.starCollected, std::accumulate(stars.begin(), stars.end(), 0)});
}

/// Returns the server's counts `received`, plus what this device has gained from `lastSynced` to `local`. If
/// `lastSynced` is null, returns the larger of `received` and `local` for each count.
template <class Stats> Stats mergeStats(const Stats& received, const Stats& local, const Stats* lastSynced) {
    auto merged = received;
    for (auto count : countsOf(received)) {
        // A new player's number of power aims is -1, which means 0.
        int64_t receivedCount = std::max(received.*count, 0), localCount = std::max(local.*count, 0),
                syncedCount =
                    lastSynced ? std::max(lastSynced->*count, 0) : std::min(receivedCount, localCount);
        merged.*count = int(std::clamp<int64_t>(receivedCount + localCount - syncedCount, 0, INT_MAX));
    }
    mergeBest(merged, local);
    return merged;
}

struct Marks {
    TextMap<int> byDevice;

    template <class Me> static inline const Field<Me> fields[] = {{DeviceMarks::Key, &Me::byDevice}};
};
/// Returns the marks in a record: for each device, the number of its last write that the record includes.
TextMap<int> marksIn(const Json& record) { return readRecord<Marks>(record).value_or(Marks{}).byDevice; }

} // namespace

void mergeOfflinePlay(UserStats_Node& stats, const UserStats_Node& other) {
    auto takeLargerCounts = []<class Stats>(Stats& own, const Stats& others) {
        own = mergeStats<Stats>(own, others, /*lastSynced=*/nullptr);
    };
    takeLargerCounts(stats.soloStats, other.soloStats);
    takeLargerCounts(stats.challengeStats, other.challengeStats);
}

template <class Stats> struct SharedStats<Stats>::SyncState {
    std::string deviceName; ///< this device's name in the record's marks
    Stats syncedStats;      ///< the values at the last synchronization
    /// This device numbers its writes. `confirmedWrite` is the last one that the server is known to have
    /// committed, and `lastWrite` is the last one that was sent.
    int confirmedWrite = 0, lastWrite = 0;
    /// Values of this device's last write, while its result is unknown.
    std::optional<Stats> unconfirmedStats;

    template <class Me>
    static inline const Field<Me> fields[] = {{"d", &Me::deviceName},
                                              {"b", &Me::syncedStats},
                                              {"m", &Me::confirmedWrite},
                                              {"n", &Me::lastWrite},
                                              {"s", &Me::unconfirmedStats}};
};

template <class Stats> typename SharedStats<Stats>::SyncState SharedStats<Stats>::syncState() const {
    if (auto stored = readRecordText<SyncState>(syncPreference.get())) return std::move(*stored);
    bool isAlreadyMerged = Prefs::StatsLoadedFor == hub().getCurrentUserId();
    // If the account's counts already include this device's counts, `merge` must not add them again. The
    // server doesn't have a write with number 1, and so `merge` takes the larger of both counts.
    int firstWrite = isAlreadyMerged ? 1 : 0;
    return {.confirmedWrite = firstWrite, .lastWrite = firstWrite};
}

template <class Stats> bool SharedStats<Stats>::isSent() const {
    auto state = syncState();
    return !state.unconfirmedStats && localStats() == state.syncedStats;
}

/// Merges the statistics that the server has sent with those on this device. The server's record also
/// contains the number of each device's last write. This number shows which writes of this device are already
/// included in the record.
template <class Stats> void SharedStats<Stats>::merge(const Snapshot& received) {
    lastReceived.reset();
    auto receivedStats = received.exists() ? received.as<Stats>() : Stats{};
    if (!received.ok() || !receivedStats) return;
    lastReceived = received;
    auto state = syncState();
    if (state.deviceName.empty()) state.deviceName = newSecret().substr(0, DeviceMarks::NameLength);

    auto marks = marksIn(received.value());
    auto* found = marks.find(state.deviceName);
    int committedWrite = found ? *found : 0;
    const Stats local = localStats();
    const Stats* lastSynced = nullptr; // this device's values that the received ones already include
    if (committedWrite == state.lastWrite && state.unconfirmedStats)
        lastSynced = &*state.unconfirmedStats; // the last write has arrived
    else if (committedWrite == state.confirmedWrite)
        lastSynced = &state.syncedStats; // the last write has failed, or there was none
    // The first count never decreases, unless the server was restored from an older copy.
    auto growingCount = countsOf(local)[0];
    bool wasServerReset = (*receivedStats).*growingCount < state.syncedStats.*growingCount;
    if (wasServerReset) lastSynced = nullptr;
    localStats() = mergeStats(*receivedStats, local, lastSynced);

    state.syncedStats = std::move(*receivedStats);
    state.confirmedWrite = committedWrite;
    state.lastWrite = std::max(state.lastWrite, committedWrite);
    state.unconfirmedStats.reset();
    syncPreference = recordText(state);
    StorePlayerStats();
}

/// Returns the statistics to write to the account's record. Also stores them in the preferences until the
/// server answers.
template <class Stats> Json SharedStats<Stats>::prepareWrite() const {
    auto state = syncState();
    state.unconfirmedStats = localStats();
    ++state.lastWrite;
    syncPreference = recordText(state);
    app().preferences().flush(); // otherwise a crash right after this would count the values twice

    auto marks = marksIn(lastReceived->value());
    marks.erase(state.deviceName);
    // Makes room by erasing the first mark, which is that of the oldest write.
    while (marks.size() >= DeviceMarks::MaxDevices) marks.erase(std::string(marks.begin()->first));
    marks[state.deviceName] = state.lastWrite;
    auto record = recordJson(localStats());
    record[DeviceMarks::Key] = recordJson(marks);
    return record;
}

// Ignores the record while a write is in progress, because the answer to the write is newer.
template <class Stats> void SharedStats<Stats>::mergeRecord(const Json& record) {
    if (writingUid == hub().getCurrentUserId()) return;
    auto stats = record.find(key);
    merge(stats == record.end() ? Snapshot() : Snapshot(Json(*stats)));
}

/// Sends this device's statistics, unless the server already has them or another write is in progress.
template <class Stats> void SharedStats<Stats>::send() {
    auto uid = hub().getCurrentUserId();
    if (!lastReceived || writingUid == uid || isSent()) return;
    writingUid = uid;
    auto onReply = [this, uid](bool, const Snapshot& current) {
        if (writingUid != uid) return; // a write for another account has started since
        writingUid.clear();
        if (uid != hub().getCurrentUserId()) return;
        merge(current);
        send(); // another device has written first, or more has been gained since
    };
    auto node = ownStatsNode() / key;
    // Writes only if the server's value is still `lastReceived`, because other devices write it, too.
    tryWrite(cloud().session, node.path(), lastReceived->value(), prepareWrite(), this, onReply);
}

template class SharedStats<SoloStats_Node>;
template class SharedStats<ChallengeStats_Node>;

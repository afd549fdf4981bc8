#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/App.h"
#include "shared/prefs/Pref.h"

struct ChallengeStats_Node;
struct SoloStats_Node;
struct UserStats_Node;

/// Merges the results of offline play in `other` into `stats`. The better value counts.
void mergeOfflinePlay(UserStats_Node& stats, const UserStats_Node& other);

/// `SharedStats` synchronizes statistics that several devices of a player change, even while they are
/// offline.
///
/// Each device stores the values of its last synchronization. The next synchronization adds only what was
/// gained since then, so that nothing is counted twice.
template <class Stats> class SharedStats : public Object {
public:
    /// `key` is the name of these statistics in the account's record. `localStats` returns this device's
    /// values. `syncPreference` stores the values of the last synchronization.
    SharedStats(Object& parent, const char* key, Stats& (*localStats)(),
                const Pref<std::string>& syncPreference)
        : Object(parent), key(key), localStats(localStats), syncPreference(syncPreference) {}

    /// Reads the account's `record`, and adds what was gained on other devices to this device's values.
    void mergeRecord(const Json& record);
    /// Sends this device's statistics to the server if they have changed. Does nothing before the first
    /// `mergeRecord`, because the server's statistics aren't known yet.
    void send();
    /// True if the server has confirmed all values of this device.
    bool isSent() const;
    /// Discards the server's last value when the account changes, because another account has another record.
    void forgetReceived() { lastReceived.reset(); }

private:
    struct SyncState;
    SyncState syncState() const;
    void merge(const Snapshot& received);
    Json prepareWrite() const;

    const char* const key;
    Stats& (*const localStats)();
    const Pref<std::string>& syncPreference;
    /// These statistics as the server has last sent them. Empty after an error or a change of account.
    std::optional<Snapshot> lastReceived;
    /// Id of the account whose record is being written. Empty if no write is in progress.
    std::string writingUid;
};

// Both are compiled in SharedStats.cpp.
extern template class SharedStats<SoloStats_Node>;
extern template class SharedStats<ChallengeStats_Node>;

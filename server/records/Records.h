#pragma once

#include "server/records/SecretHash.h"
#include "server/records/Tree.h"
#include "server/storage/Storage.h"

#include <functional>
#include <memory>
#include <set>
#include <unordered_map>

/// Thrown if a function needs a record that is still being loaded. The function runs again later. This isn't
/// a `std::exception`, so that no handler mistakes it for an error.
struct NotLoaded {};
/// Thrown if a function needs a record that the storage couldn't load.
struct Unreadable {};

/// A cache of the records in use, in front of the storage.
///
/// Changes are visible here at once. They reach the storage in batches: while one batch is being committed,
/// the next one fills. No value may be sent to a client before the batch with its last change is committed
/// (`isCommitted`). Transient records are an exception, such as the aim and the shot in a match
/// (`Tree::isTransient`).
class Records {
public:
    struct Record {
        Json value;
        int64_t deadline = 0;
        uint64_t batch = 0; ///< the batch with the last change

    private:
        friend class Records;
        enum State { Loading, Loaded, Failed } state = Loading;
        int64_t version = 0, lastUsedRound = 0;
        uint64_t loadedAfterRollback = 0; ///< `rollbackCount` when it was loaded
        bool isRolledBack = false;        ///< the value was rolled back, and no client has seen it
    };

    /// The order in which records are evicted depends on `hash`. So a reproducible run needs a fixed hash.
    explicit Records(std::unique_ptr<Storage> storage, SecretHash hash = {})
        : storage(std::move(storage)), records(0, hash) {}

    /// Returns a record. Its value is null if the record doesn't exist. Throws `NotLoaded` or `Unreadable`.
    /// The reference is valid until the next `evictUnused`.
    ///
    /// If `reloadsOutdated` is true, a record that was loaded before the last failed commit is loaded again,
    /// because it may be outdated.
    Record& get(const std::string& key, bool reloadsOutdated = false);
    /// Starts to load a record without waiting, so that several records can be loaded at the same time.
    void prefetch(const std::string& key);
    /// Loads a cached record again, because another server may have changed it. Does nothing if the storage
    /// isn't shared.
    void refresh(const std::string& key);
    /// Adds the record to the next commit. Unlike `replace`, doesn't notify listeners.
    void addToCommit(const std::string& key, Record& record);
    void replace(const std::string& key, Json value, int64_t deadline);
    void appendToLog(Storage::Commit::LogLine line);

    /// Processes what the storage has finished, such as loaded records and commits. Returns false if there
    /// was nothing.
    bool processStorageResults();
    /// Passes the current batch to the storage, unless another batch is still being committed.
    void commit(int64_t now);
    void awaitAllResults() { storage->awaitAllResults(); }
    /// If a function was aborted because a record isn't loaded yet, waits for the storage, but no longer than
    /// `atMost`.
    void awaitMissingRecords(std::chrono::microseconds atMost);
    bool isOpen() const { return hasOpened; }
    /// True if the last commit failed, mostly because the disk is full. A conflict with another server
    /// doesn't count.
    bool hasWriteError() const { return writeError; }
    bool isShared() const { return storage->isShared(); }
    /// Searches the storage for deadlines that other servers have missed, at most every two seconds.
    void findMissedDeadlines(int64_t now);
    /// Returns the number of the current batch, which contains all changes made now.
    uint64_t batch() const { return currentBatch; }
    bool isCommitted(uint64_t batch) const { return batch <= committedBatch; }

    /// Returns the keys of the records whose deadline has passed by `moment`, earliest first.
    std::vector<std::string> keysDueBy(int64_t moment) const;
    /// Ignores a deadline that only a newer version of the server can handle. The deadline stays in the
    /// storage for that version.
    void ignoreDeadline(const std::string& key) { setDeadline(key, 0); }
    /// Evicts cached records that weren't used since the last check, unless `isNeeded` returns true. Each
    /// call checks only a `part` of all records, so that no step takes long.
    void evictUnused(double part, const std::function<bool(const std::string& key)>& isNeeded);

    std::function<void(const Storage::Opened&)> onOpened;
    /// Called after this server or another has changed a record. `before` is the previous value, or null
    /// after a rollback.
    std::function<void(const std::string& key, const Json* before, const Record& now)> onChanged;
    /// Called after a failed commit, right before all uncommitted changes are rolled back. `hasConflict` is
    /// true if the commit failed because another server had changed a record.
    std::function<void(bool conflicted)> onRolledBack;
    std::function<void(const std::string&)> onProblem;

private:
    void addLoaded(Storage::Row row);
    void reload(const std::string& key, Record& record);
    void rollBack(bool hasConflict);
    void setDeadline(const std::string& key, int64_t deadline);

    const std::unique_ptr<Storage> storage;
    bool hasOpened = false, writeError = false, hasMissingRecords = false;
    std::unordered_map<std::string, Record, SecretHash> records;
    // State of `evictUnused`
    int64_t evictionRound = 0;
    size_t evictionBucket = 0;
    double bucketsToCheck = 0;

    uint64_t currentBatch = 1, committedBatch = 0, rollbackCount = 0;
    bool isCommitting = false;
    std::vector<std::string> changedKeys, committingKeys;
    int64_t lastDeadlineSearch = 0; ///< when `findMissedDeadlines` last searched
    std::vector<Storage::Commit::LogLine> logLines;

    std::set<std::pair<int64_t, std::string>> deadlines;
    std::unordered_map<std::string, int64_t, SecretHash> deadlineOfKey;
};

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
        int64_t due = 0;
        uint64_t batch = 0; ///< the batch with the last change

    private:
        friend class Records;
        enum State { Loading, There, Failed } state = Loading;
        int64_t version = 0, used = 0;
        uint64_t loss = 0;     ///< `losses` when it was loaded
        bool isUndone = false; ///< the value was rolled back, and no client has seen it
    };

    /// The order in which records are evicted depends on `hash`. So a reproducible run needs a fixed hash.
    explicit Records(std::unique_ptr<Storage> storage, SecretHash hash = {})
        : storage(std::move(storage)), records(0, hash) {}

    /// Returns a record. Its value is null if the record doesn't exist. Throws `NotLoaded` or `Unreadable`.
    /// The reference is valid until the next `tidyUp`.
    ///
    /// If `anew` is true, a record that was loaded before the last failed commit is loaded again, because it
    /// may be outdated.
    Record& get(const std::string& key, bool anew = false);
    /// Starts to load a record without waiting, so that several records can be loaded at the same time.
    void prefetch(const std::string& key);
    /// Loads a cached record again, because another server may have changed it. Does nothing if the storage
    /// isn't shared.
    void refresh(const std::string& key);
    /// Adds the record to the next commit. Unlike `replace`, doesn't notify listeners.
    void touch(const std::string& key, Record& record);
    void replace(const std::string& key, Json value, int64_t due);
    void appendToLog(Storage::Commit::LogLine line);

    /// Processes what the storage has finished, such as loaded records and commits. Returns false if there
    /// was nothing.
    bool processStorageNews();
    /// Passes the current batch to the storage, unless another batch is still being committed.
    void commit(int64_t now);
    void settle() { storage->settle(); }
    /// If a function was aborted because a record isn't loaded yet, waits for the storage, but no longer than
    /// `atMost`.
    void awaitMissed(std::chrono::microseconds atMost);
    bool isOpen() const { return opened; }
    /// True if the last commit failed, mostly because the disk is full. A conflict with another server
    /// doesn't count.
    bool hasWriteError() const { return writeError; }
    bool isShared() const { return storage->isShared(); }
    /// Searches the storage for deadlines that other servers have missed, at most every two seconds.
    void lookAfterOthers(int64_t now);
    /// Returns the number of the current batch, which contains all changes made now.
    uint64_t batch() const { return filling; }
    bool isCommitted(uint64_t batch) const { return batch <= committed; }

    /// Returns the keys of the records whose deadline has passed by `moment`, earliest first.
    std::vector<std::string> dueBy(int64_t moment) const;
    /// Ignores a deadline that only a newer version of the server can handle. The deadline stays in the
    /// storage for that version.
    void leaveDue(const std::string& key) { setDue(key, 0); }
    /// Evicts cached records that weren't used since the last check, unless `wanted` returns true. Each call
    /// checks only a `part` of all records, so that no step takes long.
    void tidyUp(double part, const std::function<bool(const std::string& key)>& wanted);

    std::function<void(const Storage::Opened&)> onOpened;
    /// Called after this server or another has changed a record. `before` is the previous value, or null
    /// after a rollback.
    std::function<void(const std::string& key, const Json* before, const Record& now)> onChanged;
    /// Called after a failed commit, right before all uncommitted changes are rolled back. `conflicted` is
    /// true if the commit failed because another server had changed a record.
    std::function<void(bool conflicted)> onRolledBack;
    std::function<void(const std::string&)> onProblem;

private:
    void take(Storage::Row row);
    void loadAnew(const std::string& key, Record& record);
    void undo(bool conflicted);
    void setDue(const std::string& key, int64_t due);

    const std::unique_ptr<Storage> storage;
    bool opened = false, writeError = false, hasMissed = false;
    std::unordered_map<std::string, Record, SecretHash> records;
    // State of `tidyUp`
    int64_t round = 0;
    size_t bucket = 0;
    double bucketsDue = 0;

    uint64_t filling = 1, committed = 0, losses = 0;
    bool isCommitting = false;
    std::vector<std::string> changed, onItsWay;
    int64_t looked = 0; ///< when `lookAfterOthers` last searched
    std::vector<Storage::Commit::LogLine> logLines;

    std::set<std::pair<int64_t, std::string>> deadlines;
    std::unordered_map<std::string, int64_t, SecretHash> dues;
};

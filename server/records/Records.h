#pragma once

#include "server/records/SecretHash.h"
#include "server/records/Tree.h"
#include "server/storage/Storage.h"

#include <functional>
#include <memory>
#include <set>
#include <unordered_map>

/// Thrown where a record is needed that is on its way from the storage. Whatever asked is run again later.
/// It is no `std::exception`, so that nobody takes it for a failure.
struct NotLoaded {};
/// The same for one that the storage couldn't give.
struct Unreadable {};

/// The records in use, in front of the storage.
///
/// Changes count at once here, and reach the storage in batches: one is on its way while the next one fills.
/// Whoever tells of a value must hold that back until the record's batch `isKept`.
class Records {
public:
    struct Record {
        Json value;
        int64_t due = 0;
        uint64_t batch = 0; ///< that has its last change

    private:
        friend class Records;
        enum State { Loading, There, Failed } state = Loading;
        int64_t version = 0, used = 0;
        uint64_t loss = 0;     ///< it is at least as new as that one
        bool isUndone = false; ///< its value was told to nobody
    };

    /// Which record is forgotten first hangs on the hash.
    explicit Records(std::unique_ptr<Storage> storage, SecretHash hash = {})
        : storage(std::move(storage)), records(0, hash) {}

    /// The record of a key, with null as its value when there is none. Good until the next `tidyUp`. `anew`:
    /// as it has been since the last loss of a batch to another server.
    Record& get(const std::string& key, bool anew = false);
    /// Has it loaded together with the next one that is missed.
    void prefetch(const std::string& key);
    /// Has it loaded anew before it is used again, where other servers write too.
    void refresh(const std::string& key);
    /// Its value was changed in place, and nobody listens to it.
    void touch(const std::string& key, Record& record);
    void replace(const std::string& key, Json value, int64_t due);
    void appendToLog(Storage::Commit::LogLine line);

    /// Takes the storage's news; says whether there were any.
    bool hear();
    /// Hands the batch that has filled to the storage, unless one is on its way.
    void commit(int64_t now);
    void settle() { storage->settle(); }
    /// When a record has been missed since the last call, waits that long at most for it.
    void awaitMissed(std::chrono::microseconds atMost);
    bool isOpen() const { return opened; }
    /// The storage has refused the last batch, mostly because the disk is full.
    bool isClosed() const { return closed; }
    bool isShared() const { return storage->isShared(); }
    /// Looks for the deadlines of servers that are gone, now and then.
    void lookAfterOthers(int64_t now);
    /// The batch that takes what is changed now.
    uint64_t batch() const { return filling; }
    bool isKept(uint64_t batch) const { return batch <= kept; }

    /// The keys of the records that are due up to then, earliest first.
    std::vector<std::string> dueBy(int64_t moment) const;
    /// Leaves its deadline to a server that starts later.
    void leaveDue(const std::string& key) { setDue(key, 0); }
    /// Looks at that part of the records, in turn, so that nobody waits for it. Forgets those that nobody has
    /// asked for since it last looked at them, and that are not `wanted`.
    void tidyUp(double part, const std::function<bool(const std::string& key)>& wanted);

    std::function<void(const Storage::Opened&)> onOpened;
    /// By this server or another. Null as the value before: one that was undone, so nobody was told of it.
    std::function<void(const std::string& key, const Json* before, const Record& now)> onChanged;
    /// The storage didn't take a batch: all that wasn't kept is undone right after this. `toAnother`: because
    /// another server came first, so that it may be done again at once.
    std::function<void(bool toAnother)> onLost;
    std::function<void(const std::string&)> onProblem;

private:
    void take(Storage::Row row);
    void loadAnew(const std::string& key, Record& record);
    void undo(bool toAnother);
    void setDue(const std::string& key, int64_t due);

    const std::unique_ptr<Storage> storage;
    bool opened = false, closed = false, hasMissed = false;
    std::unordered_map<std::string, Record, SecretHash> records;
    // Of `tidyUp`
    int64_t round = 0;
    size_t bucket = 0;
    double bucketsDue = 0;

    uint64_t filling = 1, kept = 0, losses = 0;
    bool isCommitting = false;
    std::vector<std::string> changed, onItsWay;
    int64_t looked = 0; ///< after others
    std::vector<Storage::Commit::LogLine> logLines;

    std::set<std::pair<int64_t, std::string>> deadlines;
    std::unordered_map<std::string, int64_t, SecretHash> dues;
};

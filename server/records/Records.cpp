#include "server/records/Records.h"

namespace {

/// If another server hasn't handled a deadline after `OthersGrace` milliseconds, this server handles it. It
/// looks for such deadlines every `LookEvery` milliseconds.
constexpr int64_t OthersGrace = 5000, LookEvery = 2000;

} // namespace

Records::Record& Records::get(const std::string& key, bool reloadsOutdated) {
    auto [it, isNew] = records.try_emplace(key);
    auto& record = it->second;
    record.lastUsedRound = evictionRound;
    if (isNew && Tree::isTransient(key)) // never stored, so there is nothing to load
        record.state = Record::Loaded;
    else if (isNew)
        storage->load(key);
    if (isNew) record.loadedAfterRollback = rollbackCount;
    // A commit can fail because another server has changed records. So records that were loaded before the
    // last failed commit may be outdated.
    if (reloadsOutdated && record.loadedAfterRollback != rollbackCount) reload(key, record);
    hasMissingRecords |= record.state == Record::Loading; // then `awaitMissingRecords` waits for the storage
    if (record.state == Record::Loading) throw NotLoaded();
    if (record.state == Record::Failed) throw Unreadable();
    return record;
}

void Records::prefetch(const std::string& key) {
    if (records.try_emplace(key).second) storage->load(key);
}

void Records::refresh(const std::string& key) {
    if (auto it = records.find(key); isShared() && it != records.end()) reload(key, it->second);
}

void Records::addToCommit(const std::string& key, Record& record) {
    bool isInBatch = record.batch == currentBatch;
    if (Tree::isTransient(key) || isInBatch) return;
    record.batch = currentBatch;
    changedKeys.push_back(key);
}

/// Changes a record, adds it to the next commit and notifies its listeners.
void Records::replace(const std::string& key, Json value, int64_t deadline) {
    auto& record = get(key);
    if (value.is_null()) deadline = 0; // the record is deleted
    if (record.value == value && record.deadline == deadline) return;
    std::swap(record.value, value);
    auto& oldValue = value;
    if (record.deadline != deadline) setDeadline(key, deadline);
    record.deadline = deadline;
    addToCommit(key, record);
    onChanged(key, &oldValue, record);
}

void Records::appendToLog(Storage::Commit::LogLine line) { logLines.push_back(std::move(line)); }

// --- The storage

void Records::commit(int64_t now) {
    if (isCommitting || (changedKeys.empty() && logLines.empty())) return;
    Storage::Commit commit{.logLines = std::exchange(logLines, {}), .serverTime = now};
    for (auto& key : changedKeys) {
        auto& record = records.at(key);
        // Versions start at the current time instead of 1. So a record that is deleted and created again
        // can't reuse an old version.
        bool isDeleted = record.value.is_null();
        int64_t version = isDeleted ? 0 : std::max(record.version + 1, now);
        auto text = isDeleted ? "" : jsonText(record.value);
        // The commit fails if the storage has another version than `record.version`.
        commit.writes.push_back({{key, std::move(text), version, record.deadline}, record.version});
        record.version = version;
    }
    committingKeys = std::exchange(changedKeys, {});
    ++currentBatch;
    isCommitting = true;
    storage->commit(std::move(commit));
}

void Records::findMissedDeadlines(int64_t now) {
    if (!isShared() || now - lastDeadlineSearch < LookEvery) return;
    lastDeadlineSearch = now;
    storage->findOverdue(now - OthersGrace);
}

void Records::awaitMissingRecords(std::chrono::microseconds atMost) {
    if (hasMissingRecords && atMost.count()) storage->awaitResults(atMost);
    hasMissingRecords = false;
}

bool Records::processStorageResults() {
    auto results = storage->takeResults();
    if (!results) return false;
    for (auto& problem : results->problems) onProblem(problem);
    if (results->opened) {
        hasOpened = true;
        for (auto& row : results->opened->deadlines) setDeadline(row.key, row.deadline);
        onOpened(*results->opened);
    }
    for (auto& row : results->loaded) addLoaded(std::move(row));
    for (auto& row : results->deadlines) { // deadlines that other servers have missed
        auto it = records.find(row.key);
        bool isOutdated = it != records.end() && it->second.version != row.version;
        if (isOutdated) reload(row.key, it->second);
        setDeadline(row.key, row.deadline);
    }
    for (auto& key : results->unreadable)
        if (auto it = records.find(key); it != records.end() && it->second.state == Record::Loading)
            it->second.state = Record::Failed;
    if (results->committed) {
        isCommitting = false;
        writeError = !*results->committed && !results->hasConflict;
        if (*results->committed)
            committedBatch = currentBatch - 1; // `commit` has already begun the next batch
        else
            rollBack(results->hasConflict);
    }
    if (results->hasMissedChanges) // notifications were lost, so other servers may have changed any record
        for (auto& [key, record] : records) reload(key, record);
    for (auto& key : results->changed) // changed by other servers
        if (auto it = records.find(key); it != records.end()) reload(key, it->second);
    return true;
}

void Records::reload(const std::string& key, Record& record) {
    // Doesn't load a record with uncommitted changes, because loading would overwrite them. If their commit
    // fails, `rollBack` loads the record.
    if (record.state == Record::Failed || !isCommitted(record.batch) || Tree::isTransient(key)) return;
    record.state = Record::Loading;
    record.loadedAfterRollback = rollbackCount;
    storage->load(key);
}

/// Puts a record that the storage has loaded into the cache.
void Records::addLoaded(Storage::Row row) {
    auto it = records.find(row.key);
    if (it == records.end()) return;
    auto& record = it->second;
    if (!isCommitted(record.batch)) return; // has uncommitted changes, as in `reload`
    // The server that has written the record handles its deadline. This server only steps in later.
    bool isOthersDeadline = row.deadline && row.isFromOtherServer;
    setDeadline(row.key, isOthersDeadline ? row.deadline + OthersGrace : row.deadline);
    // A record that was rolled back still has its dropped value here, even if the versions are equal.
    bool isUnchanged = record.version && record.version == row.version && !record.isRolledBack;
    if (isUnchanged) {
        record.state = Record::Loaded;
        return;
    }
    auto value = row.text.empty() ? Json() : Json::parse(row.text, nullptr, false);
    if (value.is_discarded()) {
        record.state = Record::Failed;
        return onProblem("the record " + row.key + " can't be read");
    }
    record.state = Record::Loaded;
    record.version = row.version;
    record.deadline = row.deadline;
    std::swap(record.value, value);
    // No client has seen a value that was rolled back. Without an old value, all listeners are notified.
    auto* oldValue = record.isRolledBack ? nullptr : &value;
    record.isRolledBack = false;
    onChanged(row.key, oldValue, record);
}

/// Called after a failed commit. Drops all uncommitted changes, and loads their records again.
void Records::rollBack(bool hasConflict) {
    onRolledBack(hasConflict);
    ++rollbackCount;
    // A record can be in both lists. Its `batch` becomes 0 the first time, so it is loaded only once.
    for (auto* keys : {&committingKeys, &changedKeys})
        for (auto& key : *keys)
            if (auto& record = records.at(key); !isCommitted(record.batch)) {
                record.state = Record::Loading;
                record.batch = 0;
                record.isRolledBack = true;
                record.loadedAfterRollback = rollbackCount;
                storage->load(key);
            }
    changedKeys.clear();
    logLines.clear();
    committedBatch = currentBatch; // nothing waits for the dropped batches any more
    ++currentBatch;
}

// --- Deadlines and eviction

void Records::setDeadline(const std::string& key, int64_t deadline) {
    if (auto oldDeadline = deadlineOfKey.extract(key)) deadlines.erase({oldDeadline.mapped(), key});
    if (!deadline) return;
    deadlineOfKey.emplace(key, deadline);
    deadlines.emplace(deadline, key);
}

std::vector<std::string> Records::keysDueBy(int64_t moment) const {
    std::vector<std::string> keys;
    for (auto it = deadlines.begin(); it != deadlines.end() && it->first <= moment; ++it)
        keys.push_back(it->second);
    return keys;
}

void Records::evictUnused(double part, const std::function<bool(const std::string&)>& isNeeded) {
    // Checks whole buckets of the hash table. The remaining fraction of a bucket counts for the next call.
    bucketsToCheck += part * double(records.bucket_count());
    for (; bucketsToCheck >= 1; --bucketsToCheck) {
        if (++evictionBucket >= records.bucket_count()) {
            evictionBucket = 0;
            ++evictionRound;
        }
        for (auto next = records.begin(evictionBucket); next != records.end(evictionBucket);) {
            auto& [key, record] = *next++;
            bool isOld = record.state == Record::Loaded && record.lastUsedRound + 1 < evictionRound &&
                         isCommitted(record.batch);
            bool hasFailed = record.state == Record::Failed;
            if ((hasFailed || isOld) && !isNeeded(key)) {
                records.erase(records.find(key));
            } else if (hasFailed) { // has listeners, which don't request it again
                record.state = Record::Loading;
                storage->load(key);
            }
        }
    }
}

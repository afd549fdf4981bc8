#include "server/storage/MemoryStorage.h"

#include <utility>

MemoryStorage::MemoryStorage(std::shared_ptr<Database> given) : database(std::move(given)) {
    database->storages.push_back(this);
    auto& opened = pendingResults().opened.emplace(Opened{.serverTime = database->serverTime});
    for (auto& [key, row] : database->rows)
        if (row.deadline) opened.deadlines.push_back({.key = key, .deadline = row.deadline});
}

MemoryStorage::~MemoryStorage() { std::erase(database->storages, this); }

void MemoryStorage::load(const std::string& key) {
    auto found = database->rows.find(key);
    pendingResults().loaded.push_back(found == database->rows.end() ? Row{key} : found->second);
    pendingResults().loaded.back().isFromOtherServer = isFromOtherServer(key);
}

void MemoryStorage::findOverdue(int64_t upTo) {
    for (auto& [key, row] : database->rows)
        if (row.deadline && row.deadline <= upTo && isFromOtherServer(key))
            pendingResults().deadlines.push_back(
                {.key = key, .version = row.version, .deadline = row.deadline});
}

void MemoryStorage::commit(Commit commit) {
    // The commit fails if the first loop finds a record with another version.
    pendingResults().committed = false;
    pendingResults().hasConflict = true; // only matters if the commit fails
    for (auto& [row, previousVersion] : commit.writes) {
        auto found = database->rows.find(row.key);
        int64_t currentVersion = found == database->rows.end() ? 0 : found->second.version;
        if (previousVersion != currentVersion) return;
    }
    for (auto& [row, previousVersion] : commit.writes) {
        for (auto* other : database->storages)
            if (other != this && !isPrivateToServer(row.key))
                other->pendingResults().changed.push_back(row.key);
        if (row.text.empty())
            database->rows.erase(row.key);
        else
            database->rows[row.key] = row;
        if (database->isShared) database->writers[row.key] = this; // the last writer handles the deadline
    }
    for (auto& [log, line] : commit.logLines) database->logs[log].push_back(std::move(line));
    database->serverTime = commit.serverTime;
    pendingResults().committed = true;
}

std::optional<Storage::Results> MemoryStorage::takeResults() { return std::exchange(results, std::nullopt); }

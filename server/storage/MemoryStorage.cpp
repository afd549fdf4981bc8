#include "server/storage/MemoryStorage.h"

#include <utility>

MemoryStorage::MemoryStorage(std::shared_ptr<Shelf> given) : shelf(std::move(given)) {
    shelf->users.push_back(this);
    auto& opened = next().opened.emplace(Opened{.moment = shelf->moment});
    for (auto& [key, row] : shelf->rows)
        if (row.due) opened.deadlines.push_back({.key = key, .due = row.due});
}

MemoryStorage::~MemoryStorage() { std::erase(shelf->users, this); }

void MemoryStorage::load(const std::string& key) {
    auto found = shelf->rows.find(key);
    next().loaded.push_back(found == shelf->rows.end() ? Row{key} : found->second);
    next().loaded.back().isOthers = isOthers(key);
}

void MemoryStorage::findOverdue(int64_t upTo) {
    for (auto& [key, row] : shelf->rows)
        if (row.due && row.due <= upTo && isOthers(key))
            next().deadlines.push_back({.key = key, .version = row.version, .due = row.due});
}

void MemoryStorage::commit(Commit commit) {
    next().committed = false;
    next().conflicted = true;
    for (auto& [row, before] : commit.writes) {
        auto found = shelf->rows.find(row.key);
        if (before != (found == shelf->rows.end() ? 0 : found->second.version)) return;
    }
    for (auto& [row, before] : commit.writes) {
        for (auto* other : shelf->users)
            if (other != this && !isOneServers(row.key)) other->next().changed.push_back(row.key);
        if (row.text.empty())
            shelf->rows.erase(row.key);
        else
            shelf->rows[row.key] = row;
        if (shelf->isShared) shelf->writers[row.key] = this;
    }
    for (auto& [log, line] : commit.logLines) shelf->logs[log].push_back(std::move(line));
    shelf->moment = commit.moment;
    next().committed = true;
}

std::optional<Storage::News> MemoryStorage::news() { return std::exchange(coming, std::nullopt); }

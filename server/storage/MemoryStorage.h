#pragma once

#include "server/storage/Storage.h"

#include <map>
#include <memory>
#include <unordered_map>

/// Storage in memory, for an app without a data folder and for tests. The records are in a `Database`, which
/// outlives the servers. Several servers can use the same database, one after the other or at the same time.
class MemoryStorage : public Storage {
public:
    struct Database {
        std::unordered_map<std::string, Row> rows;
        std::map<std::string, std::vector<std::string>> logs;
        int64_t serverTime = 0;
        bool isShared = false; ///< several servers use the database at the same time
        std::vector<MemoryStorage*> storages;
        std::unordered_map<std::string, const MemoryStorage*> writers; ///< last writers, if it is shared
    };

    explicit MemoryStorage(std::shared_ptr<Database> database = std::make_shared<Database>());
    ~MemoryStorage() override;

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<Results> takeResults() override;
    void awaitAllResults() override {}
    bool isShared() const override { return database->isShared; }
    void findOverdue(int64_t upTo) override;

    const std::shared_ptr<Database> database;

private:
    Results& pendingResults() { return results ? *results : results.emplace(); }
    bool isFromOtherServer(const std::string& key) const {
        return database->isShared && database->writers.contains(key) && database->writers.at(key) != this;
    }

    std::optional<Results> results;
};

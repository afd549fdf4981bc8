#pragma once

#include "server/storage/Storage.h"

#include <map>
#include <memory>
#include <unordered_map>

/// Storage in memory, for an app without a data folder and for tests. The records are on a `Shelf`, which
/// outlives the servers. Several servers can use the same shelf, one after the other or at the same time.
class MemoryStorage : public Storage {
public:
    struct Shelf {
        std::unordered_map<std::string, Row> rows;
        std::map<std::string, std::vector<std::string>> logs;
        int64_t moment = 0;
        bool isShared = false; ///< several servers use the shelf at the same time
        std::vector<MemoryStorage*> users;
        std::unordered_map<std::string, const MemoryStorage*> writers; ///< last writers, if it is shared
    };

    explicit MemoryStorage(std::shared_ptr<Shelf> shelf = std::make_shared<Shelf>());
    ~MemoryStorage() override;

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<News> news() override;
    void settle() override {}
    bool isShared() const override { return shelf->isShared; }
    void findOverdue(int64_t upTo) override;

    const std::shared_ptr<Shelf> shelf;

private:
    News& next() { return coming ? *coming : coming.emplace(); }
    bool isOthers(const std::string& key) const {
        return shelf->isShared && shelf->writers.contains(key) && shelf->writers.at(key) != this;
    }

    std::optional<News> coming;
};

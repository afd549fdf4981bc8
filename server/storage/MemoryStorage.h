#pragma once

#include "server/storage/Storage.h"

#include <map>
#include <memory>
#include <unordered_map>

/// Storage for a game without a data folder, and for tests: a shelf outlives the servers that use it, one
/// after the other or side by side.
class MemoryStorage : public Storage {
public:
    struct Shelf {
        std::unordered_map<std::string, Row> rows;
        std::map<std::string, std::vector<std::string>> logs;
        int64_t moment = 0;
        std::vector<MemoryStorage*> users;
    };

    explicit MemoryStorage(std::shared_ptr<Shelf> shelf = std::make_shared<Shelf>());
    ~MemoryStorage() override;

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<News> news() override;
    void settle() override {}

private:
    News& next() { return coming ? *coming : coming.emplace(); }

    const std::shared_ptr<Shelf> shelf;
    std::optional<News> coming;
};

#pragma once

#include "server/storage/MemoryStorage.h"

class PostgresStorage;

/// Has a test's server keep its records in PostgreSQL, where the tests are run by `tools/with-postgres`. Its
/// shelf shows what is kept there.
class PostgresShelf : public Storage {
public:
    /// Of the database; null when there is none.
    static const char* address();
    /// Not in the place of one that a test has made for itself.
    static bool isWantedFor(const Storage& storage);

    PostgresShelf(std::shared_ptr<MemoryStorage::Shelf> shelf, int number);
    ~PostgresShelf() override;

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<News> news() override;
    void settle() override;
    bool isShared() const override { return shelf->isShared; }
    void findOverdue(int64_t upTo) override;

private:
    const std::shared_ptr<MemoryStorage::Shelf> shelf;
    std::unique_ptr<PostgresStorage> inner; ///< null once another server has come in this one's place
    Commit underWay;
};

#pragma once

#include "server/storage/MemoryStorage.h"

class PostgresStorage;

/// Stores the records of a test's server in PostgreSQL, if the tests are run by `tools/with-postgres`. Its
/// `Shelf` has a copy of everything committed, so that tests can read it.
class PostgresShelf : public Storage {
public:
    /// Returns the address of the database; null if there is none.
    static const char* address();
    /// True if the database should replace this storage. A storage class that a test has defined is never
    /// replaced.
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
    std::unique_ptr<PostgresStorage> inner; ///< null once another server has replaced this one
    Commit underWay;
};

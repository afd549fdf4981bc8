#pragma once

#include "server/storage/MemoryStorage.h"

class PostgresStorage;

/// Stores a test's records in PostgreSQL if the test is run with `tools/with-postgres`. Also copies them to a
/// `Database`, where tests can read them.
class PostgresShelf : public Storage {
public:
    /// Returns the address of the database; null if there is none.
    static const char* address();
    /// Returns whether a `PostgresShelf` should replace `storage`. Only a plain `MemoryStorage` is replaced,
    /// and only if there is a database.
    static bool isWantedFor(const Storage& storage);

    PostgresShelf(std::shared_ptr<MemoryStorage::Database> copy, int number);
    ~PostgresShelf() override;

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<Results> takeResults() override;
    void awaitAllResults() override;
    bool isShared() const override { return database->isShared; }
    void findOverdue(int64_t upTo) override;

private:
    const std::shared_ptr<MemoryStorage::Database> database; ///< the copy for tests
    std::unique_ptr<PostgresStorage> inner; ///< null once another server has replaced this one
    Commit underWay;
};

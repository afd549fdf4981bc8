#pragma once

#include "server/storage/Storage.h"

#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>

struct sqlite3;
struct sqlite3_stmt;

/// The records in one SQLite file. All functions wait for the disk, and throw a `Failure` on errors.
class DatabaseFile {
public:
    struct Failure : std::runtime_error {
        enum Cause { Damage, OtherError };
        Failure(const std::string& what, Cause cause) : runtime_error(what), isDamage(cause == Damage) {}
        /// True if the file's content is damaged. False for other errors, such as a full disk or a missing
        /// permission.
        bool isDamage;
    };

    /// Creates a database without records. The file appears only when it is complete, so a file of 0 bytes is
    /// always damaged.
    static void create(const std::filesystem::path& path);

    /// Opens an existing file and verifies the checksum of each record.
    explicit DatabaseFile(std::filesystem::path path);
    ~DatabaseFile();

    Storage::Opened opened();
    Storage::Row load(const std::string& key);
    /// Writes a batch and waits until it is safe on the disk. Returns false and writes nothing if a record
    /// doesn't have the expected version.
    bool commit(const Storage::Commit& commit);
    /// Verifies all records, and then replaces the file `copy` with a backup of them. If this fails, the old
    /// copy stays.
    void copyTo(const std::filesystem::path& copy);

private:
    class Query;
    struct Close {
        void operator()(sqlite3* handle) const;
        void operator()(sqlite3_stmt* statement) const;
    };
    DatabaseFile(std::filesystem::path path, int flags);
    void verify();
    void throwOnError(int code);
    Storage::Row readRow(Query& query);

    const std::filesystem::path path;
    std::unique_ptr<sqlite3, Close> handle;
    std::map<const char*, std::unique_ptr<sqlite3_stmt, Close>> statements;
};

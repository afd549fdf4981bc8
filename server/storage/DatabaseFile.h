#pragma once

#include "server/storage/Storage.h"

#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>

struct sqlite3;
struct sqlite3_stmt;

/// The records in one SQLite file. Everything here waits for the disk, and throws a `Failure`.
class DatabaseFile {
public:
    struct Failure : std::runtime_error {
        Failure(const std::string& what, bool isDamage) : runtime_error(what), isDamage(isDamage) {}
        /// The content is at fault; else the machine is, with a full disk or a missing right.
        bool isDamage;
    };

    /// Makes a file without records. It is there whole or not at all, so an empty file is always a damaged
    /// one.
    static void create(const std::filesystem::path& path);

    /// Opens one that is there, and checks each record of it.
    explicit DatabaseFile(std::filesystem::path path);
    ~DatabaseFile();

    Storage::Opened opened();
    Storage::Row load(const std::string& key);
    /// False when a record is not at the version expected. Once it returns, a power cut loses nothing of it.
    bool commit(const Storage::Commit& commit);
    /// Checks the records again, and then replaces `copy` with them, whole or not at all.
    void copyTo(const std::filesystem::path& copy);

private:
    class Query;
    struct Close {
        void operator()(sqlite3* handle) const;
        void operator()(sqlite3_stmt* statement) const;
    };
    DatabaseFile(std::filesystem::path path, int flags);
    void check();
    void expect(int code);
    Storage::Row rowOf(Query& query);

    const std::filesystem::path path;
    std::unique_ptr<sqlite3, Close> handle;
    std::map<const char*, std::unique_ptr<sqlite3_stmt, Close>> statements;
};

#include "server/storage/DatabaseFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Returns the checksum of a record (FNV-1a). It is needed because SQLite detects a broken page, but not a
/// changed digit.
int64_t checksum(const Storage::Row& row) {
    uint64_t sum = 0xcbf29ce484222325u;
    for (auto* text : {&row.key, &row.text})
        for (unsigned char byte : *text) sum = (sum ^ byte) * 0x100000001b3u;
    return int64_t(sum);
}

fs::path temporaryFor(const fs::path& path) {
    fs::path temporary = path.string() + ".new";
    std::error_code ignored;
    for (auto* ending : {"", "-journal"}) fs::remove(temporary.string() + ending, ignored);
    return temporary;
}

/// Renames the complete file `temporary` to `path`. If the device loses power meanwhile, `path` is either the
/// old or the new file, never a part of it.
void replaceFile(const fs::path& temporary, const fs::path& path) {
    auto sync = [](const fs::path& file) {
        int handle = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
        bool isSynced = handle >= 0 && ::fsync(handle) == 0;
        if (handle >= 0) ::close(handle);
        return isSynced;
    };
    std::error_code error;
    fs::permissions(temporary, fs::perms::owner_read | fs::perms::owner_write, error);
    bool isSynced = sync(temporary);
    if (isSynced) fs::rename(temporary, path, error);
    if (!isSynced || error)
        throw DatabaseFile::Failure(path.string() + " can't be written", DatabaseFile::Failure::OtherError);
    sync(path.parent_path()); // makes the new name permanent
}

} // namespace

/// One execution of an SQL statement. The bound values must live longer than the `Query`.
class DatabaseFile::Query {
public:
    template <class... Values>
    Query(DatabaseFile& file, const char* sql, const Values&... values) : file(file) {
        auto& prepared = file.statements[sql];
        if (!prepared) {
            file.throwOnError(sqlite3_prepare_v2(file.handle.get(), sql, -1, &statement, nullptr));
            prepared.reset(statement);
        }
        statement = prepared.get();
        [[maybe_unused]] int index = 0;
        (bind(++index, values), ...);
    }
    ~Query() { sqlite3_reset(statement); }

    /// Steps to the next row. Returns false if there is none.
    bool next() {
        int code = sqlite3_step(statement);
        file.throwOnError(code);
        return code == SQLITE_ROW;
    }
    int64_t number(int column) { return sqlite3_column_int64(statement, column); }
    std::string text(int column) {
        auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
        return bytes ? std::string(bytes, size_t(sqlite3_column_bytes(statement, column))) : "";
    }

private:
    void bind(int index, int64_t value) { sqlite3_bind_int64(statement, index, value); }
    void bind(int index, const std::string& value) {
        sqlite3_bind_text(statement, index, value.data(), int(value.size()), SQLITE_STATIC);
    }

    DatabaseFile& file;
    sqlite3_stmt* statement = nullptr;
};

void DatabaseFile::Close::operator()(sqlite3* handle) const { sqlite3_close(handle); }
void DatabaseFile::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

void DatabaseFile::throwOnError(int code) {
    if (code == SQLITE_OK || code == SQLITE_ROW || code == SQLITE_DONE) return;
    // `SQLITE_ERROR` counts as damage, too: the SQL statements are correct, so a table must have the wrong
    // structure.
    bool isDamage = code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
    // A block that the disk can't read counts as damage, too. Other errors of the disk don't, such as a
    // missing permission.
    int detail = sqlite3_extended_errcode(handle.get());
    isDamage |= detail == SQLITE_IOERR_READ || detail == SQLITE_IOERR_CORRUPTFS;
    throw Failure(path.string() + (isDamage ? " is damaged: " : " can't be used: ") +
                      sqlite3_errmsg(handle.get()),
                  isDamage ? Failure::Damage : Failure::OtherError);
}

DatabaseFile::DatabaseFile(fs::path file, int flags) : path(std::move(file)) {
    sqlite3* opened = nullptr;
    int code = sqlite3_open_v2(path.c_str(), &opened, flags | SQLITE_OPEN_NOMUTEX, nullptr);
    handle.reset(opened);
    throwOnError(code);
    sqlite3_busy_timeout(opened, 5000);
}

DatabaseFile::DatabaseFile(fs::path file) : DatabaseFile(std::move(file), SQLITE_OPEN_READWRITE) {
    verify();
    Query(*this, "PRAGMA journal_mode = WAL").next();
    Query(*this, "PRAGMA synchronous = FULL").next();
    // A larger write-ahead log. A busy server changes the same pages again and again, and this way they are
    // copied to the main file less often.
    Query(*this, "PRAGMA wal_autocheckpoint = 2000").next();
    Query(*this, "PRAGMA cache_size = -16000").next(); // negative: in KiB, not in pages
}

DatabaseFile::~DatabaseFile() = default;

void DatabaseFile::create(const fs::path& path) {
    auto temporary = temporaryFor(path);
    {
        DatabaseFile file(temporary, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
        // SQLite needn't wait for the disk (`synchronous`), because `replaceFile` does. `due` is the record's
        // deadline, and `sum` its checksum. `clock` contains the server's time at the last commit.
        file.throwOnError(sqlite3_exec(file.handle.get(), R"(
            PRAGMA synchronous = OFF;
            PRAGMA page_size = 16384;
            CREATE TABLE records (key TEXT PRIMARY KEY, text TEXT, version INTEGER, due INTEGER, sum INTEGER);
            CREATE TABLE clock (moment INTEGER);
            INSERT INTO clock VALUES (0);)",
                                       nullptr, nullptr, nullptr));
    }
    replaceFile(temporary, path);
}

Storage::Row DatabaseFile::readRow(Query& query) {
    Storage::Row row{query.text(0), query.text(1), query.number(2), query.number(3)};
    if (checksum(row) != query.number(4))
        throw Failure(path.string() + " is damaged: a record has a wrong checksum", Failure::Damage);
    return row;
}

/// Throws a `Failure` if the file is damaged.
void DatabaseFile::verify() {
    auto requireConsistent = [this](bool isConsistent) {
        if (!isConsistent)
            throw Failure(path.string() + " is damaged: its pages or its index are inconsistent",
                          Failure::Damage);
    };
    Query verdict(*this, "PRAGMA quick_check(1)");
    requireConsistent(verdict.next() && verdict.text(0) == "ok");
    // `quick_check` doesn't compare the table with its index, and SQLite's full check takes seconds. So this
    // code adds up checksums over the table and over the index, and compares the sums.
    uint64_t tableSum = 0, indexSum = 0;
    auto keyChecksum = [](Query& query, int column) {
        return uint64_t(checksum({query.text(0), std::to_string(query.number(column))}));
    };
    for (Query all(*this, "SELECT *, rowid FROM records"); all.next();
         tableSum += keyChecksum(all, /*rowid*/ 5))
        readRow(all); // throws if the record's checksum is wrong
    for (Query keys(*this, "SELECT key, rowid FROM records ORDER BY key"); keys.next();)
        indexSum += keyChecksum(keys, /*rowid*/ 1);
    requireConsistent(tableSum == indexSum);
}

Storage::Opened DatabaseFile::opened() {
    Storage::Opened found;
    if (Query clock(*this, "SELECT moment FROM clock"); clock.next()) found.serverTime = clock.number(0);
    for (Query due(*this, "SELECT key, due FROM records WHERE due != 0"); due.next();)
        found.deadlines.push_back({.key = due.text(0), .deadline = due.number(1)});
    return found;
}

Storage::Row DatabaseFile::load(const std::string& key) {
    Query query(*this, "SELECT * FROM records WHERE key = ?", key);
    return query.next() ? readRow(query) : Storage::Row{key};
}

bool DatabaseFile::commit(const Storage::Commit& commit) {
    auto write = [&](const Storage::Row& row, int64_t previousVersion) {
        // The record was created and deleted again since the last commit, so there is nothing to write.
        if (row.text.empty() && !previousVersion) return load(row.key).text.empty();
        if (row.text.empty())
            Query(*this, "DELETE FROM records WHERE key = ? AND version = ?", row.key, previousVersion)
                .next();
        else if (!previousVersion)
            Query(*this, "INSERT OR IGNORE INTO records VALUES (?, ?, ?, ?, ?)", row.key, row.text,
                  row.version, row.deadline, checksum(row))
                .next();
        else
            Query(*this,
                  "UPDATE records SET text = ?, version = ?, due = ?, sum = ? WHERE key = ? AND version = ?",
                  row.text, row.version, row.deadline, checksum(row), row.key, previousVersion)
                .next();
        return sqlite3_changes(handle.get()) == 1; // no row has changed if the record has another version
    };
    // Rolls back at the end of the function, unless the transaction was committed.
    struct Rollback {
        sqlite3* handle;
        ~Rollback() {
            if (!sqlite3_get_autocommit(handle)) sqlite3_exec(handle, "ROLLBACK", nullptr, nullptr, nullptr);
        }
    } rollbackOnExit{handle.get()};

    Query(*this, "BEGIN IMMEDIATE").next();
    for (auto& [row, previousVersion] : commit.writes)
        if (!write(row, previousVersion)) return false;
    Query(*this, "UPDATE clock SET moment = ?", commit.serverTime).next();
    Query(*this, "COMMIT").next();
    return true;
}

void DatabaseFile::copyTo(const fs::path& copy) {
    verify();
    auto temporary = temporaryFor(copy).string();
    try {
        Query(*this, "VACUUM INTO ?", temporary).next();
    } catch (const Failure& failure) {
        throw Failure(copy.string() + " can't be written: " + failure.what(), Failure::OtherError);
    }
    replaceFile(temporary, copy);
}

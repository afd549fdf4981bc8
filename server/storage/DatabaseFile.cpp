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

fs::path draftOf(const fs::path& path) {
    fs::path draft = path.string() + ".new";
    std::error_code ignored;
    for (auto* ending : {"", "-journal"}) fs::remove(draft.string() + ending, ignored);
    return draft;
}

void putInPlace(const fs::path& draft, const fs::path& path) {
    auto sync = [](const fs::path& what) {
        int handle = ::open(what.c_str(), O_RDONLY | O_CLOEXEC);
        bool done = handle >= 0 && ::fsync(handle) == 0;
        if (handle >= 0) ::close(handle);
        return done;
    };
    std::error_code error;
    fs::permissions(draft, fs::perms::owner_read | fs::perms::owner_write, error);
    if (!sync(draft) || (fs::rename(draft, path, error), error))
        throw DatabaseFile::Failure(path.string() + " can't be written", false);
    sync(path.parent_path());
}

} // namespace

/// One execution of an SQL statement. The bound values must live longer than the `Query`.
class DatabaseFile::Query {
public:
    template <class... Values>
    Query(DatabaseFile& file, const char* sql, const Values&... values) : file(file) {
        auto& kept = file.statements[sql];
        if (!kept) {
            file.expect(sqlite3_prepare_v2(file.handle.get(), sql, -1, &statement, nullptr));
            kept.reset(statement);
        }
        statement = kept.get();
        [[maybe_unused]] int index = 0;
        (bind(++index, values), ...);
    }
    ~Query() { sqlite3_reset(statement); }

    /// Steps to the next row. Returns false if there is none.
    bool next() {
        int code = sqlite3_step(statement);
        file.expect(code);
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

void DatabaseFile::expect(int code) {
    if (code == SQLITE_OK || code == SQLITE_ROW || code == SQLITE_DONE) return;
    // `SQLITE_ERROR` counts as damage, too: the SQL statements are correct, so a table must have the wrong
    // structure.
    bool isDamage = code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
    throw Failure(path.string() + (isDamage ? " is damaged: " : " can't be used: ") +
                      sqlite3_errmsg(handle.get()),
                  isDamage);
}

DatabaseFile::DatabaseFile(fs::path where, int flags) : path(std::move(where)) {
    sqlite3* opened = nullptr;
    int code = sqlite3_open_v2(path.c_str(), &opened, flags | SQLITE_OPEN_NOMUTEX, nullptr);
    handle.reset(opened);
    expect(code);
    sqlite3_busy_timeout(opened, 5000);
}

DatabaseFile::DatabaseFile(fs::path where) : DatabaseFile(std::move(where), SQLITE_OPEN_READWRITE) {
    check();
    Query(*this, "PRAGMA journal_mode = WAL").next();
    Query(*this, "PRAGMA synchronous = FULL").next();
    // A larger write-ahead log. A busy server changes the same pages again and again, and this way they are
    // copied to the main file less often.
    Query(*this, "PRAGMA wal_autocheckpoint = 2000").next();
    Query(*this, "PRAGMA cache_size = -16000").next();
}

DatabaseFile::~DatabaseFile() = default;

void DatabaseFile::create(const fs::path& path) {
    auto draft = draftOf(path);
    {
        DatabaseFile file(draft, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
        file.expect(sqlite3_exec(file.handle.get(), R"(
            PRAGMA synchronous = OFF;
            PRAGMA page_size = 16384;
            CREATE TABLE records (key TEXT PRIMARY KEY, text TEXT, version INTEGER, due INTEGER, sum INTEGER);
            CREATE TABLE clock (moment INTEGER);
            INSERT INTO clock VALUES (0);)",
                                 nullptr, nullptr, nullptr));
    }
    putInPlace(draft, path);
}

Storage::Row DatabaseFile::rowOf(Query& query) {
    Storage::Row row{query.text(0), query.text(1), query.number(2), query.number(3)};
    if (checksum(row) != query.number(4))
        throw Failure(path.string() + " is damaged: a record has a wrong checksum", true);
    return row;
}

void DatabaseFile::check() {
    auto expectFit = [this](bool isSo) {
        if (!isSo)
            throw Failure(path.string() + " is damaged: its pages or its index are inconsistent", true);
    };
    Query verdict(*this, "PRAGMA quick_check(1)");
    expectFit(verdict.next() && verdict.text(0) == "ok");
    // `quick_check` doesn't compare the table with its index, and SQLite's full check takes seconds. So this
    // code adds up checksums over the table and over the index, and compares the sums.
    uint64_t records = 0, index = 0;
    auto place = [](Query& query, int column) {
        return uint64_t(checksum({query.text(0), std::to_string(query.number(column))}));
    };
    for (Query all(*this, "SELECT *, rowid FROM records"); all.next(); records += place(all, 5)) rowOf(all);
    for (Query keys(*this, "SELECT key, rowid FROM records ORDER BY key"); keys.next();)
        index += place(keys, 1);
    expectFit(records == index);
}

Storage::Opened DatabaseFile::opened() {
    Storage::Opened found;
    if (Query clock(*this, "SELECT moment FROM clock"); clock.next()) found.moment = clock.number(0);
    for (Query due(*this, "SELECT key, due FROM records WHERE due != 0"); due.next();)
        found.deadlines.push_back({.key = due.text(0), .due = due.number(1)});
    return found;
}

Storage::Row DatabaseFile::load(const std::string& key) {
    Query query(*this, "SELECT * FROM records WHERE key = ?", key);
    return query.next() ? rowOf(query) : Storage::Row{key};
}

bool DatabaseFile::commit(const Storage::Commit& commit) {
    auto write = [&](const Storage::Row& row, int64_t before) {
        if (row.text.empty() && !before) return load(row.key).text.empty();
        if (row.text.empty())
            Query(*this, "DELETE FROM records WHERE key = ? AND version = ?", row.key, before).next();
        else if (!before)
            Query(*this, "INSERT OR IGNORE INTO records VALUES (?, ?, ?, ?, ?)", row.key, row.text,
                  row.version, row.due, checksum(row))
                .next();
        else
            Query(*this,
                  "UPDATE records SET text = ?, version = ?, due = ?, sum = ? WHERE key = ? AND version = ?",
                  row.text, row.version, row.due, checksum(row), row.key, before)
                .next();
        return sqlite3_changes(handle.get()) == 1;
    };
    struct Undo {
        sqlite3* handle;
        ~Undo() {
            if (!sqlite3_get_autocommit(handle)) sqlite3_exec(handle, "ROLLBACK", nullptr, nullptr, nullptr);
        }
    } unlessCommitted{handle.get()};

    Query(*this, "BEGIN IMMEDIATE").next();
    for (auto& [row, before] : commit.writes)
        if (!write(row, before)) return false;
    Query(*this, "UPDATE clock SET moment = ?", commit.moment).next();
    Query(*this, "COMMIT").next();
    return true;
}

void DatabaseFile::copyTo(const fs::path& copy) {
    check();
    auto draft = draftOf(copy).string();
    try {
        Query(*this, "VACUUM INTO ?", draft).next();
    } catch (const Failure& failure) {
        throw Failure(copy.string() + " can't be written: " + failure.what(), false);
    }
    putInPlace(draft, copy);
}

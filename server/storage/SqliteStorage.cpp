#include "server/storage/SqliteStorage.h"

#include "server/storage/DatabaseFile.h"

#include <fstream>
#include <utility>

namespace fs = std::filesystem;
using namespace std::chrono_literals;

namespace {

/// Interval between backups. If the file is damaged, the player loses only the changes since the last backup.
constexpr auto BackupInterval = 2min;
/// Size limit for a log, in bytes. A full log is renamed to `<name>.old.jsonl` and replaces the previous file
/// with that name.
constexpr uintmax_t LargestLog = 8 << 20;

/// Renames a damaged file and its journal to a name that isn't used yet. Returns the new name.
fs::path renameDamaged(const fs::path& file) {
    std::string newName;
    for (int count = 1; newName.empty() || fs::exists(newName) || fs::exists(newName + "-wal"); ++count)
        newName = file.string() + ".damaged" + std::to_string(count);
    for (auto* ending : {"-wal", "-shm", ""})
        if (fs::exists(file.string() + ending)) fs::rename(file.string() + ending, newName + ending);
    return newName;
}

bool appendToLog(const fs::path& folder, const Storage::Commit::LogLine& entry) {
    auto log = folder / (entry.log + ".jsonl");
    std::error_code error;
    fs::create_directories(folder, error);
    if (auto size = fs::file_size(log, error); !error && size > LargestLog)
        fs::rename(log, folder / (entry.log + ".old.jsonl"), error);
    return bool(std::ofstream(log, std::ios::app) << entry.line << std::endl);
}

} // namespace

SqliteStorage::SqliteStorage(Options given)
    : options(std::move(given)), path(options.folder / "server.db"),
      backup(options.folder / "server.good.db"), worker([this] { runThread(); }) {}

SqliteStorage::~SqliteStorage() {
    {
        std::lock_guard lock(mutex);
        isEnding = true;
    }
    stateChanged.notify_all();
    worker.join();
}

// --- Called by the server

void SqliteStorage::load(const std::string& key) {
    std::lock_guard lock(mutex);
    keysToLoad.push_back(key);
    stateChanged.notify_all();
}

void SqliteStorage::commit(Commit commit) {
    std::lock_guard lock(mutex);
    nextCommit = std::move(commit);
    stateChanged.notify_all();
}

std::optional<Storage::Results> SqliteStorage::takeResults() {
    if (!hasResults) return {};
    std::lock_guard lock(mutex);
    hasResults = false;
    return std::exchange(pendingResults, {});
}

void SqliteStorage::awaitAllResults() {
    std::unique_lock lock(mutex);
    stateChanged.wait(lock, [this] { return !isBusy && keysToLoad.empty() && !nextCommit; });
}

void SqliteStorage::awaitResults(std::chrono::microseconds atMost) {
    std::unique_lock lock(mutex);
    stateChanged.wait_for(lock, atMost, [this] { return hasResults.load(); });
}

std::string SqliteStorage::refusal() {
    awaitAllResults();
    std::lock_guard lock(mutex);
    return openError;
}

// --- Runs on the storage's thread

/// Passes results to the server's thread.
void SqliteStorage::publish(Results results) {
    {
        std::lock_guard lock(mutex);
        pendingResults.add(std::move(results));
        hasResults = true;
    }
    stateChanged.notify_all();
    if (options.onResults) options.onResults();
}

/// Opens the database, and then loads and commits records until the storage closes.
void SqliteStorage::runThread() {
    Results results;
    open(results);
    publish(std::exchange(results, {}));
    updateBackup(results);
    for (;;) {
        std::unique_lock lock(mutex);
        isBusy = false;
        stateChanged.notify_all();
        stateChanged.wait(lock, [this] { return isEnding || !keysToLoad.empty() || nextCommit; });
        if (keysToLoad.empty() && !nextCommit) break; // the storage closes, and all requests are finished
        isBusy = true;
        auto keys = std::exchange(keysToLoad, {});
        auto commit = std::exchange(nextCommit, std::nullopt);
        lock.unlock();

        for (auto& key : keys) try {
                if (file) // null if `open` has failed
                    results.loaded.push_back(file->load(key));
                else
                    results.unreadable.push_back(key);
            } catch (const DatabaseFile::Failure& failure) {
                results.unreadable.push_back(key);
                results.problems.push_back(failure.what());
            }
        if (!keys.empty()) publish(std::exchange(results, {}));
        if (!commit) continue;
        writeCommit(*commit, results);
        publish(std::exchange(results, {}));
        if (std::chrono::steady_clock::now() - backupTime > BackupInterval) updateBackup(results);
    }
    updateBackup(results);
    file.reset();
}

/// Opens the database file. Creates it at the first start, and repairs it if it is damaged.
void SqliteStorage::open(Results& results) {
    try {
        fs::create_directories(options.folder);
        auto repair = Repair::None;
        try {
            // At the first start, none of the files exists. If only the main file is missing, it was lost.
            bool wasLost = !fs::exists(path) && (fs::exists(backup) || fs::exists(path.string() + "-wal"));
            if (wasLost)
                throw DatabaseFile::Failure(path.string() + " is missing", DatabaseFile::Failure::Damage);
            if (!fs::exists(path)) DatabaseFile::create(path);
            // An empty file counts as damaged. SQLite would treat it as a new database, and delete its
            // journal.
            if (fs::file_size(path) == 0)
                throw DatabaseFile::Failure(path.string() + " is damaged: it is empty",
                                            DatabaseFile::Failure::Damage);
            file = std::make_unique<DatabaseFile>(path);
        } catch (const DatabaseFile::Failure& failure) {
            if (!failure.isDamage || !options.repairsItself) throw;
            results.problems.push_back(failure.what());
            repair = repairFile(results);
        }
        results.opened = file->opened();
        results.opened->repair = repair;
    } catch (const std::exception& failure) {
        file.reset();
        results.problems.push_back(failure.what());
        std::lock_guard lock(mutex);
        openError = failure.what();
    }
}

// Replaces a damaged file with the backup, or with a new file. If the app is killed meanwhile, the file is
// still missing or damaged, so the next start repeats the repair.
Storage::Repair SqliteStorage::repairFile(Results& results) {
    results.problems.push_back("set aside as " + renameDamaged(path).string());
    auto repair = Repair::StartedEmpty;
    if (fs::exists(backup)) try {
            // Opening a database can change its file. So a copy is opened, and the backup stays as it is.
            fs::path backupCopy = backup.string() + ".trial";
            fs::copy_file(backup, backupCopy, fs::copy_options::overwrite_existing);
            DatabaseFile(backupCopy).copyTo(path);
            fs::remove(backupCopy);
            repair = Repair::RestoredBackup;
        } catch (const DatabaseFile::Failure& failure) {
            if (!failure.isDamage) throw;
            results.problems.push_back("the copy is damaged too, and set aside as " +
                                       renameDamaged(backup).string());
        }
    if (repair == Repair::StartedEmpty) DatabaseFile::create(path);
    file = std::make_unique<DatabaseFile>(path);
    return repair;
}

/// Commits the writes, and then appends the lines to the logs.
void SqliteStorage::writeCommit(const Commit& commit, Results& results) {
    results.committed = false;
    try {
        results.committed = file && file->commit(commit);
        results.hasConflict = file && !*results.committed; // a record had another version
    } catch (const DatabaseFile::Failure& failure) {
        results.problems.push_back(failure.what());
    }
    if (!*results.committed) return;
    isBackupOutdated = true;
    for (auto& line : commit.logLines)
        if (!appendToLog(options.folder / "logs", line))
            results.problems.push_back("the log " + line.log + " can't be written");
}

/// Copies the database to the backup file, if it has changed since the last copy.
void SqliteStorage::updateBackup(Results& results) {
    if (!options.repairsItself || !file || !isBackupOutdated) return;
    backupTime = std::chrono::steady_clock::now();
    try {
        file->copyTo(backup);
        isBackupOutdated = false;
    } catch (const DatabaseFile::Failure& failure) {
        results.problems.push_back(failure.what());
    }
}

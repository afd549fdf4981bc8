#include "server/storage/SqliteStorage.h"

#include "server/storage/DatabaseFile.h"

#include <fstream>
#include <utility>

namespace fs = std::filesystem;
using namespace std::chrono_literals;

namespace {

/// Interval between backups. If the file is damaged, the player loses only the changes since the last backup.
constexpr auto CopyAtLeastEvery = 2min;
/// Size limit for a log, in bytes. A full log is renamed to `<name>.old.jsonl` and replaces the previous file
/// with that name.
constexpr uintmax_t LargestLog = 8 << 20;

/// Renames a damaged file and its journal to a name that isn't used yet. Returns the new name.
fs::path setAside(const fs::path& file) {
    std::string aside;
    for (int count = 1; aside.empty() || fs::exists(aside) || fs::exists(aside + "-wal"); ++count)
        aside = file.string() + ".damaged" + std::to_string(count);
    for (auto* ending : {"-wal", "-shm", ""})
        if (fs::exists(file.string() + ending)) fs::rename(file.string() + ending, aside + ending);
    return aside;
}

bool append(const fs::path& folder, const Storage::Commit::LogLine& what) {
    auto log = folder / (what.log + ".jsonl");
    std::error_code error;
    fs::create_directories(folder, error);
    if (auto size = fs::file_size(log, error); !error && size > LargestLog)
        fs::rename(log, folder / (what.log + ".old.jsonl"), error);
    return bool(std::ofstream(log, std::ios::app) << what.line << std::endl);
}

} // namespace

SqliteStorage::SqliteStorage(Options given)
    : options(std::move(given)), path(options.folder / "server.db"),
      goodCopy(options.folder / "server.good.db"), worker([this] { work(); }) {}

SqliteStorage::~SqliteStorage() {
    {
        std::lock_guard lock(mutex);
        isEnding = true;
    }
    stirred.notify_all();
    worker.join();
}

// --- Called by the server

void SqliteStorage::load(const std::string& key) {
    std::lock_guard lock(mutex);
    loads.push_back(key);
    stirred.notify_all();
}

void SqliteStorage::commit(Commit commit) {
    std::lock_guard lock(mutex);
    toCommit = std::move(commit);
    stirred.notify_all();
}

std::optional<Storage::News> SqliteStorage::news() {
    if (!hasNews) return {};
    std::lock_guard lock(mutex);
    hasNews = false;
    return std::exchange(coming, {});
}

void SqliteStorage::settle() {
    std::unique_lock lock(mutex);
    stirred.wait(lock, [this] { return !isBusy && loads.empty() && !toCommit; });
}

void SqliteStorage::awaitNews(std::chrono::microseconds atMost) {
    std::unique_lock lock(mutex);
    stirred.wait_for(lock, atMost, [this] { return hasNews.load(); });
}

std::string SqliteStorage::refusal() {
    settle();
    std::lock_guard lock(mutex);
    return whyNotOpen;
}

// --- Runs on the storage's thread

void SqliteStorage::publish(News made) {
    auto add = [](auto& all, auto& more) { std::ranges::move(more, std::back_inserter(all)); };
    {
        std::lock_guard lock(mutex);
        if (made.opened) coming.opened = std::move(made.opened);
        if (made.committed) coming.committed = made.committed, coming.conflicted = made.conflicted;
        add(coming.loaded, made.loaded);
        add(coming.unreadable, made.unreadable);
        add(coming.problems, made.problems);
        hasNews = true;
    }
    stirred.notify_all();
    if (options.onNews) options.onNews();
}

void SqliteStorage::work() {
    News made;
    open(made);
    publish(std::exchange(made, {}));
    keepGoodCopy(made);
    for (;;) {
        std::unique_lock lock(mutex);
        isBusy = false;
        stirred.notify_all();
        stirred.wait(lock, [this] { return isEnding || !loads.empty() || toCommit; });
        if (loads.empty() && !toCommit) break;
        isBusy = true;
        auto keys = std::exchange(loads, {});
        auto commit = std::exchange(toCommit, std::nullopt);
        lock.unlock();

        for (auto& key : keys) try {
                if (file)
                    made.loaded.push_back(file->load(key));
                else
                    made.unreadable.push_back(key);
            } catch (const DatabaseFile::Failure& failure) {
                made.unreadable.push_back(key);
                made.problems.push_back(failure.what());
            }
        if (!keys.empty()) publish(std::exchange(made, {}));
        if (!commit) continue;
        keep(*commit, made);
        publish(std::exchange(made, {}));
        if (std::chrono::steady_clock::now() - copied > CopyAtLeastEvery) keepGoodCopy(made);
    }
    keepGoodCopy(made);
    file.reset();
}

void SqliteStorage::open(News& made) {
    try {
        fs::create_directories(options.folder);
        auto repair = Repair::None;
        try {
            if (!fs::exists(path) && (fs::exists(goodCopy) || fs::exists(path.string() + "-wal")))
                throw DatabaseFile::Failure(path.string() + " is missing", true);
            if (!fs::exists(path)) DatabaseFile::create(path);
            // An empty file counts as damaged. SQLite would treat it as a new database, and delete its
            // journal.
            if (fs::file_size(path) == 0)
                throw DatabaseFile::Failure(path.string() + " is damaged: it is empty", true);
            file = std::make_unique<DatabaseFile>(path);
        } catch (const DatabaseFile::Failure& failure) {
            if (!failure.isDamage || !options.mendsItself) throw;
            made.problems.push_back(failure.what());
            repair = mend(made);
        }
        made.opened = file->opened();
        made.opened->repair = repair;
    } catch (const std::exception& failure) {
        file.reset();
        made.problems.push_back(failure.what());
        std::lock_guard lock(mutex);
        whyNotOpen = failure.what();
    }
}

// Replaces a damaged file with the backup, or with a new file. If the app is killed meanwhile, the file is
// still missing or damaged, so the next start repeats the repair.
Storage::Repair SqliteStorage::mend(News& made) {
    made.problems.push_back("set aside as " + setAside(path).string());
    auto repair = Repair::BeganAnew;
    if (fs::exists(goodCopy)) try {
            fs::path trial = goodCopy.string() + ".trial";
            fs::copy_file(goodCopy, trial, fs::copy_options::overwrite_existing);
            DatabaseFile(trial).copyTo(path);
            fs::remove(trial);
            repair = Repair::TookLastGoodCopy;
        } catch (const DatabaseFile::Failure& failure) {
            if (!failure.isDamage) throw;
            made.problems.push_back("the copy is damaged too, and set aside as " +
                                    setAside(goodCopy).string());
        }
    if (repair == Repair::BeganAnew) DatabaseFile::create(path);
    file = std::make_unique<DatabaseFile>(path);
    return repair;
}

void SqliteStorage::keep(const Commit& commit, News& made) {
    made.committed = false;
    try {
        made.committed = file && file->commit(commit);
        made.conflicted = file && !*made.committed;
    } catch (const DatabaseFile::Failure& failure) {
        made.problems.push_back(failure.what());
    }
    if (!*made.committed) return;
    isCopyBehind = true;
    for (auto& line : commit.logLines)
        if (!append(options.folder / "logs", line))
            made.problems.push_back("the log " + line.log + " can't be written");
}

void SqliteStorage::keepGoodCopy(News& made) {
    if (!options.mendsItself || !file || !isCopyBehind) return;
    copied = std::chrono::steady_clock::now();
    try {
        file->copyTo(goodCopy);
        isCopyBehind = false;
    } catch (const DatabaseFile::Failure& failure) {
        made.problems.push_back(failure.what());
    }
}

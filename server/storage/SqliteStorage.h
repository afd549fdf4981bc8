#pragma once

#include "server/storage/Storage.h"

#include <atomic>
#include <condition_variable>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

class DatabaseFile;

/// Storage in a folder: the records in `server.db`, and the logs in `logs/<name>.jsonl`. A separate thread
/// waits for the disk.
class SqliteStorage : public Storage {
public:
    struct Options {
        std::filesystem::path folder;
        /// If true, the storage keeps a verified backup, `server.good.db`, and uses this backup if
        /// `server.db` is damaged. The damaged file is renamed, never overwritten. The server inside the app
        /// needs this, because players can't repair files.
        bool repairsItself = false;
        /// Called on the storage's thread when `takeResults` has results.
        std::function<void()> onResults = {};
    };

    explicit SqliteStorage(Options options);
    /// Finishes the pending loads and commits.
    ~SqliteStorage() override;

    /// Waits until the file is open. Returns which file can't be used and why, or an empty text if all is
    /// well.
    std::string refusal();

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<Results> takeResults() override;
    void awaitAllResults() override;
    void awaitResults(std::chrono::microseconds atMost) override;

private:
    void runThread();
    void open(Results& results);
    Repair repairFile(Results& results);
    void writeCommit(const Commit& commit, Results& results);
    void updateBackup(Results& results);
    void publish(Results results);

    const Options options;
    const std::filesystem::path path, backup;

    // Used only by the storage's thread
    std::unique_ptr<DatabaseFile> file;
    bool isBackupOutdated = true;
    std::chrono::steady_clock::time_point backupTime;

    std::mutex mutex;
    std::condition_variable stateChanged;
    std::vector<std::string> keysToLoad;
    std::optional<Commit> nextCommit;
    Results pendingResults;
    std::atomic<bool> hasResults = false;
    std::string openError;
    bool isBusy = true, isEnding = false;

    std::thread worker;
};

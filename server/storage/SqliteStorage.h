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
        bool mendsItself = false;
        /// Called on the storage's thread when `news` has results.
        std::function<void()> onNews = {};
    };

    explicit SqliteStorage(Options options);
    /// Finishes the pending loads and commits.
    ~SqliteStorage() override;

    /// Waits until the file is open. Returns which file can't be used and why, or an empty text if all is
    /// well.
    std::string refusal();

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<News> news() override;
    void settle() override;
    void awaitNews(std::chrono::microseconds atMost) override;

private:
    void work();
    void open(News& made);
    Repair mend(News& made);
    void keep(const Commit& commit, News& made);
    void keepGoodCopy(News& made);
    void publish(News made);

    const Options options;
    const std::filesystem::path path, goodCopy;

    // Used only by the storage's thread
    std::unique_ptr<DatabaseFile> file;
    bool isCopyBehind = true;
    std::chrono::steady_clock::time_point copied;

    std::mutex mutex;
    std::condition_variable stirred;
    std::vector<std::string> loads;
    std::optional<Commit> toCommit;
    News coming;
    std::atomic<bool> hasNews = false;
    std::string whyNotOpen;
    bool isBusy = true, isEnding = false;

    std::thread worker;
};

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

/// Storage in a folder of one machine: `server.db`, and logs as `logs/<name>.jsonl`. A thread of its own
/// waits for the disk.
class SqliteStorage : public Storage {
public:
    struct Options {
        std::filesystem::path folder;
        /// For a player's device, where nobody else would: it keeps `server.good.db`, a checked copy, and
        /// falls back on that when the file is damaged. The damaged one is set aside, never overwritten.
        bool mendsItself = false;
        /// Called on the storage's thread when there is news.
        std::function<void()> onNews = {};
    };

    explicit SqliteStorage(Options options);
    /// Finishes what was asked.
    ~SqliteStorage() override;

    /// Waits until the file is open. Says which file can't be used and why; empty when all is well.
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

    // The thread's own.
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

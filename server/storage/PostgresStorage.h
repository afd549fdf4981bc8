#pragma once

#include "server/storage/Storage.h"

#include <atomic>
#include <condition_variable>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_set>

class PostgresLine;

/// Storage that any number of servers share. A thread of its own talks to the database over two connections,
/// so that loads don't wait for the disk as commits do.
class PostgresStorage : public Storage {
public:
    struct Options {
        std::string address; ///< of the database, as libpq wants it: "host=… dbname=…"
        int number = 1;      ///< this server's own
        std::string schema = "carrom";
        /// How long a start waits for the database, and for the end of a server that had its number.
        std::chrono::seconds patience{15};
        /// Called on the storage's thread when there is news.
        std::function<void()> onNews = {};
        /// Unix milliseconds.
        std::function<int64_t()> clock = {};
    };

    explicit PostgresStorage(Options options);
    /// Finishes what was asked, if the database is there.
    ~PostgresStorage() override;

    /// Waits until the database can be used. Says why it can't; empty when all is well.
    std::string refusal();

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<News> news() override;
    /// Gives up when the database is gone for some seconds.
    void settle() override;
    void awaitNews(std::chrono::microseconds atMost) override;
    bool isShared() const override { return true; }
    void findOverdue(int64_t upTo) override;

private:
    struct Unfit;

    void work();
    void connect();
    void takeNumber();
    void checkClock();
    void openFirst(News& made);
    void resume(News& made);
    void talk(News& made);
    bool ask();
    void takeAnswer(News& made);
    void send(const Commit& commit);
    void takeOutcome(News& made);
    void takeNotes(News& made);
    void publish(News& made);
    void wake();

    const Options options;
    const int alarm; ///< a file that can be read when there is something to do

    // The thread's own.
    std::unique_ptr<PostgresLine> reader, writer;
    int writersProcess = 0;
    enum Query { Nothing, Loads, Overdue } reading = Nothing;
    std::vector<std::string> asked;
    bool isWriting = false;
    int64_t batch = 0; ///< the number of the latest commit
    int syncs = 0;     ///< that are still to come for it
    std::optional<bool> isKept;
    bool isOutrun = false;
    std::unordered_set<std::string> writing;
    std::unordered_set<std::string> writtenMeanwhile; ///< since the loads were asked for
    std::vector<std::string> changedMeanwhile;        ///< by others, of what is being written here
    std::map<int64_t, int64_t> others;                ///< servers with their processes at the database

    std::mutex mutex;
    std::condition_variable stirred;
    std::vector<std::string> loads;
    std::optional<int64_t> overdue;
    std::optional<Commit> toCommit;
    News coming;
    std::atomic<bool> hasNews = false;
    std::string whyNotOpen;
    bool isOpen = false, isBusy = true, isEnding = false;
    std::optional<std::chrono::steady_clock::time_point> lostAt;

    std::thread worker;
};

#pragma once

#include "server/storage/PostgresLine.h"
#include "server/storage/Storage.h"

#include <atomic>
#include <condition_variable>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_set>

/// Storage that any number of servers share. A thread of its own talks to the database over two connections,
/// so that loads don't wait for the disk as commits do.
class PostgresStorage : public Storage {
public:
    struct Options {
        std::string address; ///< of the database, as libpq wants it: "host=… dbname=…"
        int number = 1;      ///< this server's own
        std::string schema = "carrom";
        /// Stands for what all servers must have alike: one that has it otherwise waits until the others are
        /// gone.
        std::string common = {};
        /// How long a start waits for the database, and for the end of a server that had its number.
        std::chrono::seconds patience{15};
        /// After it the log says that the database keeps nothing, and whoever waits for it gives up.
        std::chrono::milliseconds longestSilence{5000};
        std::chrono::milliseconds compareClocksEvery{60000};
        /// Called on the storage's thread when there is news.
        std::function<void()> onNews = {};
        /// Called there, too, when the server has to end, and why. Nothing that it does is kept any more.
        std::function<void(const std::string&)> onUnfit = {};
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
    void agree();
    void findTables();
    void openFirst(News& made);
    void resume(News& made);
    void talk(News& made);
    bool ask();
    void takeAnswer(News& made);
    void send(const Commit& commit);
    void compareClocks(const PostgresLine::Answer& answer, News& made);
    void takeOutcome(News& made);
    void noticeSilence(News& made);
    void lose(const std::string& why, std::chrono::steady_clock::time_point since, News& made);
    void findAgain(News& made);
    void takeNotes(News& made);
    void publish(News& made);
    void wake();

    const Options options;
    const int alarm; ///< a file that can be read when there is something to do

    // The thread's own.
    std::unique_ptr<PostgresLine> reader, writer;
    int writersProcess = 0;
    std::string database; ///< its id
    enum Query { Nothing, Loads, Overdue, Time } reading = Nothing;
    std::vector<std::string> asked;
    bool isWriting = false;
    int64_t batch = 0; ///< the number of the latest commit
    int syncs = 0;     ///< that are still to come for it
    std::optional<bool> isKept;
    bool isOutrun = false;
    std::chrono::steady_clock::time_point sentAt, askedAt, lookedAt, comparedAt;
    int64_t comparing = 0; ///< this server's clock when it asked for the database's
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
    std::optional<std::chrono::steady_clock::time_point> lostAt; ///< while it keeps nothing

    std::thread worker;
};

#pragma once

#include "server/storage/PostgresConnection.h"
#include "server/storage/Storage.h"

#include <atomic>
#include <condition_variable>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_set>

/// Storage in a PostgreSQL database that any number of servers share. Loads and commits use separate
/// connections, so that a load never waits for a commit.
class PostgresStorage : public Storage {
public:
    struct Options {
        std::string address; ///< libpq connection string: "host=… dbname=…"
        int number = 1;      ///< the number of this server
        std::string schema = "carrom";
        /// A hash of the settings that must be the same on all servers. A server with other settings can't
        /// start until the others have ended.
        std::string common = {};
        /// How long a start waits for the database, and for the end of another server with the same number.
        std::chrono::seconds patience{15};
        /// If the database doesn't answer for this time, the storage logs the problem, and `settle` stops
        /// waiting.
        std::chrono::milliseconds longestSilence{5000};
        std::chrono::milliseconds compareClocksEvery{60000};
        /// Called on the storage's thread when `news` has results.
        std::function<void()> onNews = {};
        /// Called on the storage's thread with the reason if the server has to end. Nothing is committed
        /// after that.
        std::function<void(const std::string&)> onUnfit = {};
        /// Returns the server's time in Unix milliseconds.
        std::function<int64_t()> clock = {};
    };

    explicit PostgresStorage(Options options);
    /// Finishes the pending loads and commits, if the database is reachable.
    ~PostgresStorage() override;

    /// Waits until the database can be used. Returns the reason if it can't be used, and otherwise an empty
    /// text.
    std::string refusal();

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<News> news() override;
    /// Waits until all requests are finished, but only some seconds if the database is unreachable.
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
    void compareClocks(const PostgresConnection::Answer& answer, News& made);
    void takeOutcome(News& made);
    void noticeSilence(News& made);
    void lose(const std::string& why, std::chrono::steady_clock::time_point since, News& made);
    void findAgain(News& made);
    void takeNotes(News& made);
    void publish(News& made);
    void wake();

    const Options options;
    const int alarm; ///< an event file descriptor that wakes the thread

    // Used only by the storage's thread
    std::unique_ptr<PostgresConnection> reader, writer;
    int writersProcess = 0;
    std::string database; ///< the id of the database
    enum Query { Nothing, Loads, Overdue, Time } reading = Nothing;
    std::vector<std::string> asked;
    bool isWriting = false;
    int64_t batch = 0; ///< the number of the latest commit
    int syncs = 0;     ///< results of that commit that haven't arrived yet
    std::optional<bool> isCommitted;
    bool isOutrun = false;
    std::chrono::steady_clock::time_point sentAt, askedAt, lookedAt, comparedAt;
    int64_t comparing = 0; ///< this server's clock when the database's was requested
    std::unordered_set<std::string> writing;
    std::unordered_set<std::string> writtenMeanwhile; ///< by this server, since the loads were sent
    std::vector<std::string> changedMeanwhile; ///< records in `writing` that other servers have changed
    std::map<int64_t, int64_t> others;         ///< connected servers, and their database processes

    std::mutex mutex;
    std::condition_variable stirred;
    std::vector<std::string> loads;
    std::optional<int64_t> overdue;
    std::optional<Commit> toCommit;
    News coming;
    std::atomic<bool> hasNews = false;
    std::string whyNotOpen;
    bool isOpen = false, isBusy = true, isEnding = false;
    std::optional<std::chrono::steady_clock::time_point> lostAt; ///< empty while the database works

    std::thread worker;
};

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
        std::string settingsHash = {};
        /// How long a start waits for the database, and for the end of another server with the same number.
        std::chrono::seconds startTimeout{15};
        /// If the database doesn't answer for this time, the storage logs the problem, and `awaitAllResults`
        /// stops waiting.
        std::chrono::milliseconds longestSilence{5000};
        std::chrono::milliseconds clockCheckInterval{60000};
        /// Called on the storage's thread when `takeResults` has results.
        std::function<void()> onResults = {};
        /// Called on the storage's thread with the reason if the server has to end. Nothing is committed
        /// after that.
        std::function<void(const std::string&)> onFatalError = {};
        /// Returns the server's time in Unix milliseconds.
        std::function<int64_t()> clock = {};
    };

    explicit PostgresStorage(Options options);
    /// Finishes the pending loads and commits, if the database is reachable.
    ~PostgresStorage() override;

    /// Waits until the database can be used. Returns the reason if it can't be used, and otherwise an empty
    /// text.
    std::string refusal();
    /// Returns whether no server had stored anything when this one started. Call `refusal` first.
    bool wasEmpty() const { return isFirstServer; }

    void load(const std::string& key) override;
    void commit(Commit commit) override;
    std::optional<Results> takeResults() override;
    /// Waits until all requests are finished, but only some seconds if the database is unreachable.
    void awaitAllResults() override;
    void awaitResults(std::chrono::microseconds atMost) override;
    bool isShared() const override { return true; }
    /// Returns whether the database can't be reached, or stores nothing.
    bool isDatabaseLost();
    void findOverdue(int64_t upTo) override;

private:
    struct FatalError;

    void runThread();
    void connect();
    void lockServerNumber();
    void checkSettings();
    void findTables();
    void openDatabase(Results& results);
    void resume(Results& results);
    void processRequests(Results& results);
    bool sendRequests();
    void readQueryAnswer(Results& results);
    void sendCommit(const Commit& commit);
    void compareClocks(const PostgresConnection::Answer& answer, Results& results);
    void readCommitAnswers(Results& results);
    void checkSilence(Results& results);
    void reportOutage(const std::string& reason, std::chrono::steady_clock::time_point since,
                      Results& results);
    void reportRecovery(Results& results);
    void readNotifications(Results& results);
    void publish(Results& results);
    void wakeThread();

    const Options options;
    const int wakeEvent; ///< an event file descriptor that wakes the thread

    // Used only by the storage's thread
    std::unique_ptr<PostgresConnection> reader, writer;
    int writersProcess = 0;
    std::string database; ///< the id of the database
    bool isFirstServer = false;
    enum Query { Nothing, Loads, Overdue, Time } currentQuery = Nothing;
    std::vector<std::string> loadingKeys;
    bool isCommitting = false;
    int64_t batch = 0;    ///< the number of the latest commit
    int pendingSyncs = 0; ///< results of that commit that haven't arrived yet
    std::optional<bool> isCommitted;
    bool hasConflict = false;
    std::chrono::steady_clock::time_point commitSentAt, querySentAt, silenceCheckedAt, clocksComparedAt;
    int64_t timeAtComparison = 0; ///< this server's clock when the database's was requested
    std::unordered_set<std::string> committingKeys;
    std::unordered_set<std::string> writtenMeanwhile; ///< by this server, since the loads were sent
    std::vector<std::string>
        changedMeanwhile;                    ///< records in `committingKeys` that other servers have changed
    std::map<int64_t, int64_t> otherServers; ///< connected servers, and their database processes

    std::mutex mutex;
    std::condition_variable stateChanged;
    std::vector<std::string> keysToLoad;
    std::optional<int64_t> overdueLimit;
    std::optional<Commit> nextCommit;
    Results pendingResults;
    std::atomic<bool> hasResults = false;
    std::string openError;
    bool isOpen = false, isBusy = true, isEnding = false;
    std::optional<std::chrono::steady_clock::time_point> lostAt; ///< empty while the database works

    std::thread worker;
};

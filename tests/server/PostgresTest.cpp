#include "server/PostgresShelf.h"
#include "server/RecordWrites.h"
#include "server/storage/PostgresConnection.h"
#include "server/storage/PostgresStorage.h"

#include <gmock/gmock.h>

#include <csignal>
#include <future>
#include <thread>
#include <unistd.h>

using namespace std::chrono_literals;
using testing::AllOf, testing::Contains, testing::HasSubstr, testing::IsEmpty;

namespace {

int64_t utc() { return std::chrono::system_clock::now().time_since_epoch() / 1ms; }

/// Fixture with any number of servers that share a database. A server is only its `PostgresStorage` here.
struct PostgresTest : testing::Test {
    using Results = Storage::Results;

    void SetUp() override {
        if (!PostgresShelf::address()) GTEST_SKIP() << "only tools/with-postgres runs this test";
    }
    PostgresStorage::Options optionsOf(int server) const {
        return {.address = PostgresShelf::address(), .number = server, .schema = schema};
    }
    std::unique_ptr<PostgresStorage> startServer(int number) const {
        auto storage = std::make_unique<PostgresStorage>(optionsOf(number));
        if (auto why = storage->refusal(); !why.empty()) throw std::runtime_error(why);
        return storage;
    }
    /// Waits until all requests are finished, and returns their results.
    static Results waitForResults(Storage& storage) {
        storage.awaitAllResults();
        return storage.takeResults().value_or(Results());
    }
    static Results commit(Storage& storage, Storage::Commit commit) {
        storage.commit(std::move(commit));
        return waitForResults(storage);
    }
    static Storage::Row load(Storage& storage, const std::string& key) {
        storage.load(key);
        return waitForResults(storage).loaded.at(0);
    }
    /// Waits until the storage reports this problem. Returns false if it doesn't within 10 seconds.
    static bool waitForProblem(Storage& storage, const char* part) {
        for (int tries = 0; tries < 100; ++tries, storage.awaitResults(100ms))
            for (auto& problem : storage.takeResults().value_or(Results()).problems)
                if (problem.find(part) != problem.npos) return true;
        return false;
    }
    /// Ends the database process to which this server sends its commits, so the server loses the connection.
    static void cutWritingConnection(int server) {
        PostgresConnection connection(PostgresShelf::address(), "finder");
        auto name = "carrom-server " + std::to_string(server) + ", writing";
        auto process =
            connection.run("SELECT pid FROM pg_stat_activity WHERE application_name = '" + name + "'");
        ::kill(int(process.number(0, 0)), SIGTERM);
    }

    static inline int schemaCount = 0;
    const std::string schema = "p" + std::to_string(getpid()) + "_" + std::to_string(++schemaCount);
};

TEST_F(PostgresTest, CommitIsAtomicAndChecksTheVersions) {
    constexpr int64_t Deadline = 500;
    {
        auto storage = startServer(1);
        struct Case {
            const char* what;
            Storage::Commit commit;
            bool isKept;
        };
        const Case cases[] = {
            {"creates a and b",
             {.writes = {createRecord("b", "Zoë", Deadline), createRecord("a", "2")},
              .logLines = {{"rows", "one"}},
              .serverTime = 77},
             true},
            {"creates a again",
             {.writes = {replaceRecord("b", 1, "3"), createRecord("a", "4")},
              .logLines = {{"rows", "two"}},
              .serverTime = 88},
             false},
            {"removes a version that b doesn't have", {.writes = {removeRecord("b", 9)}}, false},
            {"removes a", {.writes = {removeRecord("a", 1)}, .serverTime = 99}, true},
            {"replaces a, which doesn't exist any more", {.writes = {replaceRecord("a", 1, "5")}}, false},
            {"removes c, which never existed", {.writes = {removeRecord("c", 0)}, .serverTime = 99}, true},
        };
        for (auto& [what, given, isKept] : cases) {
            auto results = commit(*storage, given);
            EXPECT_EQ(results.committed, isKept) << what;
            EXPECT_EQ(results.hasConflict, !isKept) << what;
        }
        EXPECT_EQ(load(*storage, "a").text, "");
        EXPECT_EQ(load(*storage, "b").text, "Zoë");
        EXPECT_EQ(load(*storage, "c").text, "");
    }

    // What the servers learn at their next start.
    auto opened = waitForResults(*startServer(1)).opened.value();
    EXPECT_EQ(opened.serverTime, 99) << "the time of the last commit";
    EXPECT_EQ(opened.deadlines.at(0).deadline, Deadline);
    auto openedByOther = waitForResults(*startServer(2)).opened.value();
    EXPECT_EQ(openedByOther.deadlines.size(), 0u) << "the deadline belongs to server 1";
    EXPECT_EQ(openedByOther.database, opened.database);
    EXPECT_EQ(opened.database.size(), 36u) << "the length of a UUID";
}

TEST_F(PostgresTest, ServersNotifyEachOtherAndNoticeALostServer) {
    auto one = startServer(1), two = startServer(2);
    waitForResults(*two);
    constexpr int64_t DeadlineA = 500, DeadlineB = 900;
    commit(*one, {.writes = {createRecord("a", "1", DeadlineA), createRecord("b", "1", DeadlineB)}});
    EXPECT_TRUE(load(*two, "a").isFromOtherServer) << "server 1 has written it last";
    EXPECT_THAT(waitForResults(*two).changed, IsEmpty())
        << "the notification arrived before the record was loaded";
    EXPECT_THAT(two->takeResults().value_or(Results()).changed, IsEmpty());

    // Each server handles the deadlines that it has set. Server 2 takes over `a`, so only `b` is still a
    // record of server 1.
    commit(*two, {.writes = {replaceRecord("a", 1, "2", DeadlineA)}});
    EXPECT_FALSE(load(*two, "a").isFromOtherServer);
    two->findOverdue(DeadlineB);
    auto overdue = waitForResults(*two);
    ASSERT_EQ(overdue.deadlines.size(), 1u);
    EXPECT_EQ(overdue.deadlines[0].key, "b");
    EXPECT_FALSE(overdue.hasMissedChanges);

    // When server 1 has ended, its last notifications may be lost, so server 2 must report
    // `hasMissedChanges`.
    one.reset();
    do two->findOverdue(0);
    while (!waitForResults(*two).hasMissedChanges);
}

TEST(PostgresConnection, FindsAPasswordInAnAddress) {
    for (auto* address : {"host=there password='a b' dbname=carrom", "postgresql://me:secret@there/carrom",
                          "postgres://there/carrom?password=secret"})
        EXPECT_TRUE(PostgresConnection::containsPassword(address)) << address;
    for (auto* address : {"", "host=there user=password", "postgresql://me@there/carrom", "= no address ="})
        EXPECT_FALSE(PostgresConnection::containsPassword(address)) << address;
}

TEST_F(PostgresTest, ServerReportsWhyItCannotStart) {
    auto whyNot = [](PostgresStorage::Options options) {
        options.startTimeout = 1s;
        return PostgresStorage(std::move(options)).refusal();
    };
    auto one = startServer(1);
    EXPECT_THAT(whyNot(optionsOf(1)), HasSubstr("another server has the number 1"));

    auto unreachable = optionsOf(2);
    unreachable.address = "host=/nowhere,/elsewhere";
    EXPECT_THAT(whyNot(unreachable), AllOf(HasSubstr("/nowhere"), HasSubstr("/elsewhere")));

    auto wrongClock = optionsOf(2);
    wrongClock.clock = [] { return utc() + 3000; }; // may differ from the database's clock by 2 seconds
    EXPECT_THAT(whyNot(wrongClock), HasSubstr("clock"));

    auto otherSettings = optionsOf(2);
    otherSettings.settingsHash = "a higher fee";
    EXPECT_THAT(whyNot(otherSettings), HasSubstr("server/data"));
    one.reset();
    EXPECT_EQ(whyNot(otherSettings), "") << "no server with the old settings is running";

    // The last commit has a time that lies a minute ahead.
    commit(*startServer(1), {.logLines = {{"rows", "from the future"}}, .serverTime = utc() + 60000});
    auto rightClock = optionsOf(2);
    rightClock.clock = utc;
    EXPECT_THAT(whyNot(rightClock), HasSubstr("ahead"));
}

// If its tables are missing, a running server must not create new ones, because operators may be restoring a
// backup.
TEST_F(PostgresTest, RunningServerCreatesNoTablesAndKeepsItsDatabase) {
    auto one = startServer(1);
    PostgresConnection operators(PostgresShelf::address(), "operator");
    auto backup = schema + "_copy";
    operators.run("ALTER SCHEMA " + schema + " RENAME TO " + backup);
    cutWritingConnection(1);
    EXPECT_TRUE(waitForProblem(*one, "lost its tables"));
    EXPECT_EQ(operators.run("SELECT FROM pg_namespace WHERE nspname = '" + schema + "'").rows(), 0);

    auto two = startServer(2); // a server that starts creates the tables
    EXPECT_TRUE(waitForProblem(*one, "another database")) << "the new tables don't have its records";
    two.reset();

    operators.run("DROP SCHEMA " + schema + " CASCADE; ALTER SCHEMA " + backup + " RENAME TO " + schema);
    EXPECT_EQ(commit(*one, {.writes = {createRecord("a", "1")}}).committed, true);
}

// The database may already have a commit that its standby doesn't have. If the standby takes over, this
// commit is lost. So the server must not report the commit as successful before the standby has it.
TEST_F(PostgresTest, CommitWaitsForTheStandbyEvenIfTheConnectionBreaks) {
    auto impatient = optionsOf(1);
    impatient.longestSilence = 100ms;
    std::optional<PostgresStorage> storage(impatient);
    ASSERT_EQ(storage->refusal(), "");

    PostgresConnection operators(PostgresShelf::address(), "operator");
    auto requireStandby = [&](const char* name) {
        operators.run(std::string("ALTER SYSTEM SET synchronous_standby_names = '") + name + "'");
        operators.run("SELECT pg_reload_conf()");
    };
    // The database applies this setting a little later. So this function commits until a commit has to wait
    // for a standby that doesn't exist.
    int64_t version = 0;
    auto commitWithoutStandby = [&] {
        requireStandby("nobody");
        Results results;
        do results = commit(*storage, {.writes = {replaceRecord("a", version, "1")}});
        while (results.committed && ++version);
        EXPECT_THAT(results.problems, Contains(HasSubstr("keeps nothing")));
    };
    commitWithoutStandby();
    cutWritingConnection(1);
    EXPECT_TRUE(waitForProblem(*storage, "closed the connection"));
    for (int tries = 0; tries < 10; ++tries, std::this_thread::sleep_for(100ms))
        if (auto results = storage->takeResults()) {
            EXPECT_FALSE(results->committed);
            EXPECT_THAT(results->problems, Not(Contains(HasSubstr("again"))));
        }

    requireStandby("");
    auto results = waitForResults(*storage);
    EXPECT_EQ(results.committed, true);
    EXPECT_THAT(results.problems, Contains(HasSubstr("keeps records again")));

    // A server that ends doesn't wait for the standby.
    ++version;
    commitWithoutStandby();
    storage.reset();
    requireStandby("");
}

// A server with a wrong clock would end the matches of all other servers.
TEST_F(PostgresTest, ServerEndsIfOnlyItsOwnClockIsWrong) {
    std::atomic<int64_t> clockError = 0;
    std::promise<std::string> fatalError;
    auto options = optionsOf(1);
    options.clock = [&] { return utc() + clockError; };
    options.clockCheckInterval = 10ms;
    options.onFatalError = [&](auto& why) { fatalError.set_value(why); };
    PostgresStorage one(options);
    ASSERT_EQ(one.refusal(), "");
    clockError = -5500;
    EXPECT_TRUE(waitForProblem(one, "clock")) << "the wrong clock could be the database's";

    // The commits of another server show that the database's clock is right.
    auto two = startServer(2);
    auto whyEnded = fatalError.get_future();
    while (whyEnded.wait_for(10ms) != std::future_status::ready)
        commit(*two, {.logLines = {{"rows", "now"}}, .serverTime = utc()});
    EXPECT_THAT(whyEnded.get(), HasSubstr("5 seconds"));
}

// After a lost connection, the server asks the database whether the last commit was successful. If this
// request fails, the server must ask again.
TEST_F(PostgresTest, OutcomeIsRequestedAgainIfTheDatabaseIsLostTwice) {
    auto storage = startServer(18);
    ASSERT_EQ(commit(*storage, {.writes = {createRecord("a", "1")}}).committed, true);

    // Loses the connection during a commit, which a lock holds up.
    PostgresConnection locker(PostgresShelf::address(), "locker"), other(PostgresShelf::address(), "other");
    for (auto* connection : {&locker, &other}) connection->run("SET search_path = " + schema);
    locker.run("BEGIN; LOCK TABLE records IN EXCLUSIVE MODE");
    storage->commit({.writes = {replaceRecord("a", 1, "2")}});
    while (other.run("SELECT FROM pg_locks WHERE relation = 'records'::regclass AND NOT granted").rows() == 0)
        ;
    // The server reads the number of its last commit from `clocks`. This view makes the request fail.
    other.run("ALTER TABLE clocks RENAME TO hidden;"
              "CREATE VIEW clocks AS SELECT server, moment, batch / 0 AS batch FROM hidden");
    cutWritingConnection(18);
    while (!waitForProblem(*storage, "division"))
        ;
    other.run("DROP VIEW clocks; ALTER TABLE hidden RENAME TO clocks");
    locker.run("ROLLBACK");

    std::optional<bool> isCommitted;
    for (int tries = 0; !isCommitted && tries < 50; ++tries) {
        storage->awaitResults(100ms);
        isCommitted = storage->takeResults().value_or(Results()).committed;
    }
    EXPECT_EQ(isCommitted, false) << "the lock still held up the commit when its connection was cut";
}

// Writes invalid text to cause a database error, as a full disk would.
TEST_F(PostgresTest, DatabaseErrorsAndTheirEndAreReported) {
    auto storage = startServer(1);
    auto failed = commit(*storage, {.writes = {createRecord("a", "no text: \xff")}});
    EXPECT_EQ(failed.committed, false);
    EXPECT_THAT(failed.problems, Contains(HasSubstr("invalid byte")));
    EXPECT_THAT(commit(*storage, {.writes = {createRecord("a", "1")}}).problems,
                Contains(HasSubstr("keeps records again")));
}

// The database keeps the last million lines.
TEST_F(PostgresTest, OldestLogLinesAreDeleted) {
    auto storage = startServer(1);
    PostgresConnection reader(PostgresShelf::address(), "reader");
    reader.run("SET search_path = " + schema);
    auto log = [&](const char* line) {
        ASSERT_EQ(commit(*storage, {.logLines = {{"rows", line}}}).committed, true);
    };
    log("first");
    // The next line gets a number as if a million lines had followed the first.
    reader.run("SELECT setval(pg_get_serial_sequence('log_lines', 'number'), 1000001)");
    log("second");
    log("third");
    EXPECT_EQ(reader.run("SELECT string_agg(line, ' ' ORDER BY number) FROM log_lines").text(0, 0),
              "second third");
}

/// Two servers increase the same number, while the database crashes and one server restarts. `KILLS=100` sets
/// the number of crashes.
TEST_F(PostgresTest, SumIsCorrectDespiteCrashesAndRestarts) {
    int crashes = std::getenv("KILLS") ? std::atoi(std::getenv("KILLS")) : 4;
    std::atomic<bool> isOver = false;
    std::atomic<int64_t> successes = 0, conflicts = 0;
    auto waitForRecord = [](Storage& storage, const char* key) {
        storage.load(key);
        while (true) {
            storage.awaitResults(1s);
            if (auto results = storage.takeResults(); results && !results->loaded.empty())
                return results->loaded[0];
        }
    };
    auto waitForCommit = [](Storage& storage) {
        while (true) {
            storage.awaitResults(1s);
            if (auto results = storage.takeResults(); results && results->committed) return *results;
        }
    };
    auto runServer = [&](int number) {
        auto storage = startServer(number);
        for (int turn = 0; !isOver; ++turn) {
            bool restarts = turn % 50 == 49 && number == 2;
            if (restarts) {
                storage.reset();
                storage = startServer(number);
            }
            auto sum = waitForRecord(*storage, "sum");
            auto increased = std::to_string((sum.text.empty() ? 0 : std::stoll(sum.text)) + 1);
            // Each commit also creates a record of its own.
            auto ownKey = "of" + std::to_string(number) + "/" + std::to_string(turn);
            storage->commit(
                {.writes = {replaceRecord("sum", sum.version, increased), createRecord(ownKey, "1")}});
            auto results = waitForCommit(*storage);
            ++(*results.committed ? successes : conflicts);
            if (!*results.committed) {
                EXPECT_TRUE(results.hasConflict) << testing::PrintToString(results.problems);
            }
        }
    };
    std::vector<std::thread> servers;
    for (int number : {1, 2}) servers.emplace_back(runServer, number);

    for (int crash = 0; crash < crashes; ++crash) {
        for (auto before = successes.load(); successes < before + 20;) std::this_thread::sleep_for(5ms);
        // Crashes the database by killing one of its processes. Tries again if the database is still
        // recovering from the last crash.
        for (int process = 0; !process;) try {
                process = PostgresConnection(PostgresShelf::address(), "a victim").process();
                ::kill(process, SIGKILL);
            } catch (const std::runtime_error&) {
                std::this_thread::sleep_for(20ms);
            }
    }
    isOver = true;
    for (auto& server : servers) server.join();

    EXPECT_EQ(load(*startServer(3), "sum").text, std::to_string(successes));
    EXPECT_GT(conflicts, 0) << "otherwise the servers haven't worked at the same time";
    std::printf("%d crashes: %ld commits, %ld conflicts\n", crashes, long(successes), long(conflicts));
}

} // namespace

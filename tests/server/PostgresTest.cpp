#include "server/PostgresShelf.h"
#include "server/storage/PostgresConnection.h"
#include "server/storage/PostgresStorage.h"

#include <gmock/gmock.h>

#include <csignal>
#include <future>
#include <thread>
#include <unistd.h>

using namespace std::chrono_literals;
using testing::AllOf, testing::Contains, testing::HasSubstr;

namespace {

int64_t utc() { return std::chrono::system_clock::now().time_since_epoch() / 1ms; }

struct PostgresTest : testing::Test {
    using Row = Storage::Row;
    using News = Storage::Results;

    void SetUp() override {
        if (!PostgresShelf::address()) GTEST_SKIP() << "only tools/with-postgres runs this test";
    }
    PostgresStorage::Options options(int number) const {
        return {.address = PostgresShelf::address(), .number = number, .schema = schema};
    }
    std::unique_ptr<PostgresStorage> server(int number) const {
        auto storage = std::make_unique<PostgresStorage>(options(number));
        if (auto why = storage->refusal(); !why.empty()) throw std::runtime_error(why);
        return storage;
    }
    static News after(Storage& storage) {
        storage.awaitAllResults();
        return storage.takeResults().value_or(News());
    }
    static News commit(Storage& storage, Storage::Commit commit) {
        storage.commit(std::move(commit));
        return after(storage);
    }
    static Row load(Storage& storage, const std::string& key) {
        storage.load(key);
        return after(storage).loaded.at(0);
    }
    /// Waits until the storage reports this problem. Returns false if it doesn't within 10 seconds.
    static bool complains(Storage& storage, const char* what) {
        for (int tries = 0; tries < 100; ++tries, storage.awaitResults(100ms))
            for (auto& problem : storage.takeResults().value_or(News()).problems)
                if (problem.find(what) != problem.npos) return true;
        return false;
    }
    /// Returns the id of the database process that serves the connection with this name.
    static int processOf(const std::string& name) {
        PostgresConnection connection(PostgresShelf::address(), "finder");
        return int(connection.run("SELECT pid FROM pg_stat_activity WHERE application_name = '" + name + "'")
                       .number(0, 0));
    }

    static inline int made = 0;
    const std::string schema = "p" + std::to_string(getpid()) + "_" + std::to_string(++made);
};

TEST_F(PostgresTest, CommitIsAtomicAndChecksTheVersions) {
    {
        auto storage = server(1);
        struct Case {
            Storage::Commit commit;
            bool isKept;
        };
        const Case cases[] = {
            {{{{{"b", "Zoë", 1, 500}, 0}, {{"a", "2", 1}, 0}}, {{"rows", "one"}}, 77}, true},
            {{{{{"b", "3", 2}, 1}, {{"a", "4", 1}, 0}}, {{"rows", "two"}}, 88}, false}, // `a` already exists
            {{{{{"b", "", 0}, 9}}}, false},
            {{{{{"a", "", 0}, 1}}, {}, 99}, true},
            {{{{{"a", "5", 2}, 1}}}, false}, // `a` was removed meanwhile
            {{{{{"c", "", 0}, 0}}, {}, 99}, true},
        };
        for (int number = 0; auto& [given, isKept] : cases) {
            auto news = commit(*storage, given);
            EXPECT_EQ(news.committed, isKept) << number++;
            EXPECT_EQ(news.hasConflict, !isKept);
        }
        EXPECT_EQ(load(*storage, "b").text + load(*storage, "a").text + load(*storage, "c").text, "Zoë");
    }
    auto opened = after(*server(1)).opened.value();
    EXPECT_EQ(opened.serverTime, 99);
    EXPECT_EQ(opened.deadlines.at(0).deadline, 500);
    EXPECT_EQ(after(*server(2)).opened->deadlines.size(), 0u) << "it belongs to another server";
    EXPECT_EQ(after(*server(2)).opened->database, opened.database);
    EXPECT_EQ(opened.database.size(), 36u);
}

TEST_F(PostgresTest, ServersNotifyEachOtherAndNoticeALostServer) {
    auto one = server(1), two = server(2);
    after(*two);
    commit(*one, {{{{"a", "1", 1, 500}, 0}, {{"b", "1", 1, 900}, 0}}});
    auto row = load(*two, "a");
    EXPECT_TRUE(row.isFromOtherServer);
    EXPECT_THAT(after(*two).changed.size() + two->takeResults().value_or(News()).changed.size(), 0u)
        << "the notification arrived before the record was loaded";

    commit(*two, {{{{"a", "2", 2, 500}, 1}}});
    EXPECT_FALSE(load(*two, "a").isFromOtherServer);
    two->findOverdue(900);
    auto overdue = after(*two);
    ASSERT_EQ(overdue.deadlines.size(), 1u);
    EXPECT_EQ(overdue.deadlines[0].key, "b");
    EXPECT_FALSE(overdue.hasMissedChanges);

    one.reset();
    // Server 1 has ended. Its last notifications may be lost, so server 2 must report `hasMissedChanges`.
    do two->findOverdue(0);
    while (!after(*two).hasMissedChanges);
}

TEST(PostgresConnection, FindsAPasswordInAnAddress) {
    for (auto* address : {"host=there password='a b' dbname=carrom", "postgresql://me:secret@there/carrom",
                          "postgres://there/carrom?password=secret"})
        EXPECT_TRUE(PostgresConnection::containsPassword(address)) << address;
    for (auto* address : {"", "host=there user=password", "postgresql://me@there/carrom", "= no address ="})
        EXPECT_FALSE(PostgresConnection::containsPassword(address)) << address;
}

TEST_F(PostgresTest, ServerReportsWhyItCannotStart) {
    auto why = [](PostgresStorage::Options options) {
        options.startTimeout = 1s;
        return PostgresStorage(std::move(options)).refusal();
    };
    auto one = server(1);
    EXPECT_THAT(why(options(1)), HasSubstr("another server has the number 1"));

    auto there = options(2), ahead = there;
    there.address = "host=/nowhere,/elsewhere";
    EXPECT_THAT(why(there), AllOf(HasSubstr("/nowhere"), HasSubstr("/elsewhere")));
    ahead.clock = [] { return utc() + 3000; };
    EXPECT_THAT(why(ahead), HasSubstr("clock"));

    auto otherNumbers = options(2);
    otherNumbers.settingsHash = "a higher fee";
    EXPECT_THAT(why(otherNumbers), HasSubstr("server/data"));
    one.reset();
    EXPECT_EQ(why(otherNumbers), "");

    auto late = options(2);
    late.clock = utc;
    commit(*server(1), {.logLines = {{"rows", "from tomorrow"}}, .serverTime = utc() + 60000});
    EXPECT_THAT(why(late), HasSubstr("ahead"));
}

// If its tables are missing, a running server must not create new ones, because operators may be restoring a
// backup.
TEST_F(PostgresTest, RunningServerCreatesNoTablesAndKeepsItsDatabase) {
    auto one = server(1);
    auto id = after(*one).opened->database;
    PostgresConnection connection(PostgresShelf::address(), "operator");
    auto schema = options(1).schema;
    auto cut = [&] { ::kill(processOf("carrom-server 1, writing"), SIGTERM); };
    connection.run("ALTER SCHEMA " + schema + " RENAME TO " + schema + "_copy");
    cut();
    EXPECT_TRUE(complains(*one, "lost its tables"));
    EXPECT_EQ(connection.run("SELECT FROM pg_namespace WHERE nspname = '" + schema + "'").rows(), 0);

    auto two = server(2); // creates new tables
    EXPECT_TRUE(complains(*one, "another database"));
    two.reset();
    connection.run("DROP SCHEMA " + schema + " CASCADE; ALTER SCHEMA " + schema + "_copy RENAME TO " +
                   schema);
    EXPECT_EQ(commit(*one, {{{{"a", "1", 1}, 0}}}).committed, true);
}

// The database may already have a commit that its standby doesn't have. If the standby takes over, this
// commit is lost. So the server must not report the commit as successful before the standby has it.
TEST_F(PostgresTest, CommitWaitsForTheStandbyEvenIfTheConnectionBreaks) {
    auto hasty = options(1);
    hasty.longestSilence = 100ms;
    std::optional<PostgresStorage> storage(hasty);
    ASSERT_EQ(storage->refusal(), "");
    PostgresConnection connection(PostgresShelf::address(), "operator");
    auto awaitStandby = [&](const char* name) {
        connection.run(std::string("ALTER SYSTEM SET synchronous_standby_names = '") + name + "'");
        connection.run("SELECT pg_reload_conf()");
    };
    int64_t version = 0;
    auto commitUntilSilent = [&] {
        awaitStandby("nobody");
        News news;
        do news = commit(*storage, {{{{"a", "1", version + 1}, version}}});
        while (news.committed && ++version);
        EXPECT_THAT(news.problems, Contains(HasSubstr("keeps nothing")));
    };
    commitUntilSilent();
    ::kill(processOf("carrom-server 1, writing"), SIGTERM);
    EXPECT_TRUE(complains(*storage, "closed the connection"));
    for (int tries = 0; tries < 10; ++tries, std::this_thread::sleep_for(100ms))
        if (auto news = storage->takeResults()) {
            EXPECT_FALSE(news->committed);
            EXPECT_THAT(news->problems, Not(Contains(HasSubstr("again"))));
        }
    awaitStandby("");
    auto news = after(*storage);
    EXPECT_EQ(news.committed, true);
    EXPECT_THAT(news.problems, Contains(HasSubstr("keeps records again")));

    ++version;
    commitUntilSilent();
    storage.reset(); // no longer waits for the standby
    awaitStandby("");
}

// A server with a wrong clock would end the matches of all other servers.
TEST_F(PostgresTest, ServerEndsIfOnlyItsOwnClockIsWrong) {
    std::atomic<int64_t> lead = 0;
    std::promise<std::string> end;
    auto mine = options(1);
    mine.clock = [&] { return utc() + lead; };
    mine.clockCheckInterval = 10ms;
    mine.onFatalError = [&](auto& why) { end.set_value(why); };
    PostgresStorage one(mine);
    ASSERT_EQ(one.refusal(), "");
    lead = -5500;
    EXPECT_TRUE(complains(one, "clock")) << "the wrong clock could be the database's";

    auto two = server(2);
    auto ended = end.get_future();
    while (ended.wait_for(10ms) != std::future_status::ready)
        commit(*two, {.logLines = {{"rows", "now"}}, .serverTime = utc()});
    EXPECT_THAT(ended.get(), HasSubstr("5 seconds"));
}

// After a lost connection, the server asks the database whether the last commit was successful. If this
// request fails, the server must ask again.
TEST_F(PostgresTest, OutcomeIsRequestedAgainIfTheDatabaseIsLostTwice) {
    auto storage = server(18);
    ASSERT_EQ(commit(*storage, {{{{"a", "1", 1}, 0}}}).committed, true);

    PostgresConnection locker(PostgresShelf::address(), "locker"), other(PostgresShelf::address(), "other");
    for (auto* connection : {&locker, &other}) connection->run("SET search_path = " + options(18).schema);
    locker.run("BEGIN; LOCK TABLE records IN EXCLUSIVE MODE");
    storage->commit({{{{"a", "2", 2}, 1}}});
    while (other.run("SELECT FROM pg_locks WHERE relation = 'records'::regclass AND NOT granted").rows() == 0)
        ;
    other.run("ALTER TABLE clocks RENAME TO hidden;"
              "CREATE VIEW clocks AS SELECT server, moment, batch / 0 AS batch FROM hidden");
    ::kill(processOf("carrom-server 18, writing"), SIGTERM);
    for (std::string problems; problems.find("division") == problems.npos; storage->awaitResults(1s))
        problems = testing::PrintToString(storage->takeResults().value_or(News()).problems);
    other.run("DROP VIEW clocks; ALTER TABLE hidden RENAME TO clocks");
    locker.run("ROLLBACK");

    std::optional<bool> outcome;
    for (int tries = 0; !outcome && tries < 50; ++tries) {
        storage->awaitResults(100ms);
        outcome = storage->takeResults().value_or(News()).committed;
    }
    EXPECT_EQ(outcome, false);
}

// Writes invalid text to cause a database error, as a full disk would.
TEST_F(PostgresTest, DatabaseErrorsAndTheirEndAreReported) {
    auto storage = server(1);
    auto refused = commit(*storage, {{{{"a", "no text: \xff", 1}, 0}}});
    EXPECT_EQ(refused.committed, false);
    EXPECT_THAT(refused.problems, Contains(HasSubstr("invalid byte")));
    EXPECT_THAT(commit(*storage, {{{{"a", "1", 1}, 0}}}).problems,
                Contains(HasSubstr("keeps records again")));
}

TEST_F(PostgresTest, OldestLogLinesAreDeleted) {
    auto storage = server(1);
    PostgresConnection connection(PostgresShelf::address(), "reader");
    connection.run("SET search_path = " + options(1).schema);
    for (auto* text : {"first", "second", "third"}) {
        ASSERT_EQ(commit(*storage, {{}, {{"rows", text}}}).committed, true);
        if (text == std::string("first"))
            connection.run("SELECT setval(pg_get_serial_sequence('log_lines', 'number'), 1000001)");
    }
    EXPECT_EQ(connection.run("SELECT string_agg(line, ' ' ORDER BY number) FROM log_lines").text(0, 0),
              "second third");
}

/// Two servers increase the same number, while the database crashes and one server restarts. `KILLS=100` sets
/// the number of crashes.
TEST_F(PostgresTest, SumIsCorrectDespiteCrashesAndRestarts) {
    int blows = std::getenv("KILLS") ? std::atoi(std::getenv("KILLS")) : 4;
    std::atomic<bool> isOver = false;
    std::atomic<int64_t> kept = 0, conflicts = 0;
    auto count = [&](int number) {
        auto storage = server(number);
        for (int turn = 0; !isOver; ++turn) {
            if (turn % 50 == 49 && number == 2) { // the last batch may be committed or not
                storage.reset();
                storage = server(number);
            }
            storage->load("sum");
            std::optional<Row> row;
            while (!row) {
                storage->awaitResults(1s);
                if (auto news = storage->takeResults(); news && !news->loaded.empty()) row = news->loaded[0];
            }
            auto sum = row->text.empty() ? 0 : std::stoll(row->text);
            storage->commit({{{{"sum", std::to_string(sum + 1), row->version + 1}, row->version},
                              {{"of" + std::to_string(number) + "/" + std::to_string(turn), "1", 1}, 0}}});
            for (std::optional<bool> outcome; !outcome;) {
                storage->awaitResults(1s);
                auto news = storage->takeResults();
                if (!news || !(outcome = news->committed)) continue;
                ++(*outcome ? kept : conflicts);
                if (!*outcome) {
                    EXPECT_TRUE(news->hasConflict) << testing::PrintToString(news->problems);
                }
            }
        }
    };
    std::vector<std::thread> servers;
    for (int number : {1, 2}) servers.emplace_back(count, number);
    for (int blow = 0; blow < blows; ++blow) {
        for (auto before = kept.load(); kept < before + 20;) std::this_thread::sleep_for(5ms);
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
    EXPECT_EQ(load(*server(3), "sum").text, std::to_string(kept));
    EXPECT_GT(conflicts, 0);
    std::printf("%d crashes: %ld kept, %ld done again\n", blows, long(kept), long(conflicts));
}

} // namespace

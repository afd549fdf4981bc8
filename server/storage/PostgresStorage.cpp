#include "server/storage/PostgresStorage.h"

#include <algorithm>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>
#include <utility>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

/// Thrown if the server has to end, because a retry can't help.
struct PostgresStorage::FatalError : std::runtime_error {
    using runtime_error::runtime_error;
};

namespace {

constexpr auto RetryEvery = 200ms, PollInterval = 500ms;
constexpr int64_t LargestDrift = 2000; ///< milliseconds between a server's clock and the database's clock
constexpr size_t MostLoads = 2000;     ///< records in one query, so that later requests don't wait for long
constexpr size_t LongestNotification = 7900; ///< bytes, a little below the limit of PostgreSQL

constexpr const char* Tables = R"(
CREATE TABLE about (id text NOT NULL);
INSERT INTO about VALUES (gen_random_uuid());

-- `server` is the last writer, which handles the deadline. The fill factor speeds up updates.
CREATE TABLE records (
    key text COLLATE "C" PRIMARY KEY, text text NOT NULL, version int8 NOT NULL, due int8 NOT NULL,
    before int8 NOT NULL, server int8 NOT NULL) WITH (fillfactor = 70);
CREATE INDEX records_due ON records (due) WHERE due <> 0;

-- Each server has its own row. Otherwise all servers would wait for the same row.
CREATE TABLE clocks (server int8 PRIMARY KEY, moment int8 NOT NULL, batch int8 NOT NULL);

CREATE TABLE log_lines (number int8 GENERATED ALWAYS AS IDENTITY PRIMARY KEY, moment int8 NOT NULL,
                        log text NOT NULL, line text NOT NULL);

-- Commits all writes or none. Locks the rows in the order of their keys, which prevents deadlocks.
CREATE FUNCTION keep(keys text[], texts text[], versions int8[], dues int8[], befores int8[],
                     logs text[], lines text[], who int8, at int8, which int8) RETURNS void
LANGUAGE plpgsql AS $$
DECLARE fitting int; past int8;
BEGIN
    WITH done AS (
        INSERT INTO records AS r
        SELECT g.*, who FROM unnest(keys, texts, versions, dues, befores) AS g(key, text, version, due, before)
        ORDER BY g.key COLLATE "C"
        ON CONFLICT (key) DO UPDATE SET text = excluded.text, version = excluded.version, due = excluded.due,
                                        before = excluded.before, server = excluded.server
        WHERE r.version = excluded.before
        RETURNING r.xmax = 0 AND r.before <> 0 AS was_gone)
    SELECT count(*) INTO fitting FROM done WHERE NOT was_gone;
    IF fitting < cardinality(keys) THEN
        RAISE EXCEPTION 'another server came first' USING ERRCODE = 'serialization_failure';
    END IF;
    IF '' = ANY(texts) THEN DELETE FROM records WHERE key = ANY(keys) AND text = ''; END IF;
    IF cardinality(logs) > 0 THEN
        INSERT INTO log_lines (moment, log, line) SELECT at, g.* FROM unnest(logs, lines) AS g;
        -- Clients can write logs, so only the latest million lines stay. Other servers can delete at the same time.
        past := lastval() - 1000000;
        DELETE FROM log_lines WHERE number = ANY(ARRAY(
            SELECT number FROM log_lines WHERE number <= past ORDER BY number LIMIT 100 FOR UPDATE SKIP LOCKED));
    END IF;
    INSERT INTO clocks VALUES (who, at, which)
        ON CONFLICT (server) DO UPDATE SET moment = excluded.moment, batch = excluded.batch;
END $$;
)";

constexpr const char* Load = R"(
SELECT g.key, r.text, r.version, r.due, r.server
FROM unnest($1::text[]) AS g(key) LEFT JOIN records r ON r.key = g.key COLLATE "C")";

constexpr const char* CommitRecords = "SELECT keep($1, $2, $3, $4, $5, $6, $7, $8, $9, $10)";

/// Notifies the other servers of a commit. This is a separate transaction that doesn't wait for the disk.
/// PostgreSQL commits transactions with notifications one at a time, so a slow one would delay all servers.
constexpr const char* NotifyServers = R"(
SELECT set_config('synchronous_commit', 'off', true), count(pg_notify(current_schema(), note))
FROM unnest($1::text[]) AS note WHERE EXISTS (SELECT FROM clocks WHERE server = $2::int8 AND batch = $3::int8))";

/// Finds the overdue deadlines of other servers, and the servers that are connected. Each server holds a lock
/// while it is connected, and the second part of the query lists these locks.
constexpr const char* FindOverdue = R"(
(SELECT key, version, due FROM records WHERE due <> 0 AND due <= $1::int8 AND server <> $2::int8
 ORDER BY due LIMIT 1000)
UNION ALL
SELECT NULL, objid::int8, pid FROM pg_locks
WHERE locktype = 'advisory' AND classid = hashtext(current_schema())::oid AND objsubid = 2 AND granted
      AND database = (SELECT oid FROM pg_database WHERE datname = current_database()))";

/// Returns the database's time, and whether another server's clock agrees with it. Each server stores its
/// time in `clocks` at each commit.
constexpr const char* CompareClocks = R"(
SELECT there, EXISTS (SELECT FROM clocks WHERE server <> $1::int8 AND abs(moment - there) <= $2::int8)
FROM (SELECT (extract(epoch FROM clock_timestamp()) * 1000)::int8 AS there) AS now)";

/// Returns an error message if the clocks of the server and the database differ too much, and otherwise an
/// empty text. `databaseTime` is the database's time, read between `before` and `after`.
std::string clockProblem(int64_t before, int64_t databaseTime, int64_t after) {
    auto leastDifference = std::max(before - databaseTime, databaseTime - after);
    if (leastDifference <= LargestDrift) return {};
    return "This server's clock and the database's differ by " + std::to_string(leastDifference / 1000) +
           " seconds. Set the machines' clocks right.";
}

} // namespace

PostgresStorage::PostgresStorage(Options given)
    : options(std::move(given)), wakeEvent(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)),
      worker([this] { runThread(); }) {}

PostgresStorage::~PostgresStorage() {
    {
        std::lock_guard lock(mutex);
        isEnding = true;
    }
    wakeThread();
    worker.join();
    close(wakeEvent);
}

void PostgresStorage::wakeThread() { eventfd_write(wakeEvent, 1); }

// --- Called by the server

void PostgresStorage::load(const std::string& key) {
    std::lock_guard lock(mutex);
    keysToLoad.push_back(key);
    if (keysToLoad.size() == 1) wakeThread(); // an earlier key has already woken the thread otherwise
}

void PostgresStorage::findOverdue(int64_t upTo) {
    std::lock_guard lock(mutex);
    overdueLimit = upTo;
    wakeThread();
}

void PostgresStorage::commit(Commit commit) {
    std::lock_guard lock(mutex);
    nextCommit = std::move(commit);
    wakeThread();
}

std::optional<Storage::Results> PostgresStorage::takeResults() {
    if (!hasResults) return {};
    std::lock_guard lock(mutex);
    hasResults = false;
    return std::exchange(pendingResults, {});
}

void PostgresStorage::awaitAllResults() {
    std::unique_lock lock(mutex);
    auto isSettled = [this] {
        return !openError.empty() || (!isBusy && keysToLoad.empty() && !nextCommit && !overdueLimit);
    };
    while (!stateChanged.wait_for(lock, RetryEvery, isSettled))
        if (lostAt && Clock::now() - *lostAt > options.longestSilence) return;
}

void PostgresStorage::awaitResults(std::chrono::microseconds atMost) {
    std::unique_lock lock(mutex);
    stateChanged.wait_for(lock, atMost, [this] { return hasResults.load(); });
}

bool PostgresStorage::isDatabaseLost() {
    std::lock_guard lock(mutex);
    return lostAt.has_value();
}

std::string PostgresStorage::refusal() {
    std::unique_lock lock(mutex);
    stateChanged.wait(lock, [this] { return isOpen || !openError.empty(); });
    return openError;
}

// --- Runs on the storage's thread

/// Passes results to the server's thread.
void PostgresStorage::publish(Results& results) {
    {
        std::lock_guard lock(mutex);
        pendingResults.add(std::move(results));
        hasResults = true;
    }
    results = {};
    stateChanged.notify_all();
    if (options.onResults) options.onResults();
}

/// Connects to the database and processes requests until the storage closes. After an error, connects again.
void PostgresStorage::runThread() {
    auto wasOpen = [this] {
        std::lock_guard lock(mutex);
        return isOpen;
    };
    auto startTime = Clock::now();
    for (;;) {
        Results results;
        try {
            connect();
            if (wasOpen())
                resume(results);
            else
                openDatabase(results);
            reportRecovery(results);
            publish(results);
            {
                std::lock_guard lock(mutex);
                isOpen = true;
            }
            stateChanged.notify_all();
            return processRequests(results); // runs until the storage closes
        } catch (const std::exception& failure) {
            reader.reset();
            writer.reset();
            bool isFatal = dynamic_cast<const FatalError*>(&failure);
            bool hasStartFailed = !wasOpen() && Clock::now() - startTime > options.startTimeout;
            if (isFatal || hasStartFailed) {
                if (wasOpen() && options.onFatalError) options.onFatalError(failure.what());
                std::lock_guard lock(mutex);
                openError = failure.what();
                break;
            }
            if (wasOpen()) reportOutage(failure.what(), Clock::now(), results);
        }
        std::unique_lock lock(mutex);
        if (isEnding) break;
        lock.unlock();
        std::this_thread::sleep_for(RetryEvery);
    }
    stateChanged.notify_all();
}

/// Opens a connection for reading and one for writing, and prepares their statements.
void PostgresStorage::connect() {
    auto name = "carrom-server " + std::to_string(options.number);
    reader = std::make_unique<PostgresConnection>(options.address, name + ", reading");
    writer = std::make_unique<PostgresConnection>(options.address, name + ", writing");
    for (auto* connection : {reader.get(), writer.get()})
        connection->run("SET search_path = " + options.schema);
    // A commit must be safe on the disk before the server reports success. So this setting overrides a weaker
    // one of the database.
    writer->run("SELECT set_config('synchronous_commit', 'on', false) "
                "WHERE current_setting('synchronous_commit') = 'off'");
    lockServerNumber();

    // One server at a time, because two could create the tables, or start with different settings.
    writer->run("BEGIN; SELECT pg_advisory_xact_lock(hashtext('" + options.schema + "'))");
    checkSettings();
    findTables();
    writer->run("COMMIT");

    reader->prepare("load", Load);
    reader->prepare("overdue", FindOverdue);
    reader->prepare("compare clocks", CompareClocks);
    writer->prepare("keep", CommitRecords);
    writer->prepare("tell", NotifyServers);
    reader->run("LISTEN " + options.schema); // receives the notifications of other servers
    // An empty notification makes the other servers load all their records again. This server may have lost
    // its connection after a commit, before it could notify them.
    //
    // `pg_logical_emit_message` writes to the transaction log, so this statement waits until the standbys
    // have all earlier commits. Otherwise, this server could read values that are lost if a standby takes
    // over.
    writer->run("SELECT pg_logical_emit_message(true, '', ''), pg_notify(current_schema(), '')");
}

/// Locks this server's number, so that no other server can use it. Before that, ends this server's previous
/// connection, which may still be committing.
void PostgresStorage::lockServerNumber() {
    auto ownLock = "hashtext('" + options.schema + "'), " + std::to_string(options.number);
    // Ends the previous connection only if it still holds the lock. Otherwise, its process id may belong to
    // another connection now. Waits up to 5000 ms.
    if (writersProcess)
        writer->run("SELECT pg_terminate_backend(pid, 5000) FROM pg_locks WHERE locktype = 'advisory' AND "
                    "granted AND objid = " +
                    std::to_string(options.number) + " AND pid = " + std::to_string(writersProcess));
    bool isLocked = writer->run("SELECT pg_try_advisory_lock(" + ownLock + ")").text(0, 0) == "t";
    if (!isLocked)
        throw std::runtime_error("another server has the number " + std::to_string(options.number) +
                                 ", or this server's last connection hasn't ended yet");
    writersProcess = writer->process();
}

/// Checks that all connected servers have the same settings (`Options::settingsHash`). Each server holds a
/// lock that is derived from its settings.
void PostgresStorage::checkSettings() {
    auto lockKind = "hashtext('" + options.schema + " in common')",
         ownLock = "hashtext('" + options.settingsHash + "')";
    writer->run("SELECT pg_advisory_lock_shared(" + lockKind + ", " + ownLock + ")");
    // `pg_locks` shows a lock's two numbers as `classid` and `objid`, with 2 as `objsubid`.
    auto others = writer->run("SELECT FROM pg_locks WHERE locktype = 'advisory' AND granted AND objsubid = 2 "
                              "AND database = (SELECT oid FROM pg_database WHERE datname = "
                              "current_database()) AND classid = " +
                              lockKind + "::oid AND objid <> " + ownLock + "::oid");
    if (others.rows())
        throw std::runtime_error(
            "other servers run with different settings: all need the same server/data and CARROM_STORE_KEY");
}

/// Finds the tables. Creates them if they are missing when the server starts. If they disappear later, an
/// operator is restoring a backup, and new tables would be in the way.
void PostgresStorage::findTables() {
    bool isFirst = database.empty();
    if (isFirst) writer->run("CREATE SCHEMA IF NOT EXISTS " + options.schema);
    if (writer->run("SELECT to_regclass('about')").isNull(0, 0)) {
        if (!isFirst) throw std::runtime_error("the database has lost its tables");
        writer->run(Tables);
        isFirstServer = true;
    }
    auto about = writer->run("SELECT id FROM about");
    // While a backup is being restored, the tables exist before their rows.
    if (!about.rows()) throw std::runtime_error("the database is still being loaded");
    if (!isFirst && about.text(0, 0) != database)
        throw std::runtime_error(
            "this is another database than before: its players aren't those of this server");
    database = about.text(0, 0);
}

/// Checks the clocks at the start of the server, and finds the deadlines that this server must handle.
void PostgresStorage::openDatabase(Results& results) {
    auto before = options.clock ? options.clock() : 0;
    auto clocks = writer->run("SELECT (extract(epoch FROM clock_timestamp()) * 1000)::int8, "
                              "(SELECT coalesce(max(moment), 0) FROM clocks)");
    auto databaseTime = clocks.number(0, 0), lastServerTime = clocks.number(0, 1);
    if (options.clock) {
        if (auto problem = clockProblem(before, databaseTime, options.clock()); !problem.empty())
            throw FatalError(problem);
        if (lastServerTime > databaseTime + LargestDrift)
            throw FatalError("The last server's clock was " +
                             std::to_string((lastServerTime - databaseTime) / 1000) +
                             " seconds ahead, and all would follow it. Wait for so long.");
    }
    batch = std::chrono::system_clock::now().time_since_epoch() / 1us; // higher than before the last restart
    results.opened = Opened{};
    auto& opened = *results.opened;
    opened.serverTime = lastServerTime;
    opened.database = database;
    auto ownDeadlines = writer->run("SELECT key, due FROM records WHERE due <> 0 AND server = " +
                                    std::to_string(options.number));
    for (int row = 0; row < ownDeadlines.rows(); ++row)
        opened.deadlines.push_back(
            {.key = ownDeadlines.text(row, 0), .deadline = ownDeadlines.number(row, 1)});
    writer->beginPipeline();
}

/// After a reconnection, finds out whether the interrupted commit has succeeded, and repeats the interrupted
/// loads.
void PostgresStorage::resume(Results& results) {
    results.hasMissedChanges = true; // notifications were lost without a connection
    bool wasLoading = currentQuery == Loads;
    currentQuery = Nothing;
    if (wasLoading) {
        std::lock_guard lock(mutex);
        keysToLoad.insert(keysToLoad.end(), loadingKeys.begin(), loadingKeys.end());
    }
    otherServers.clear();
    committingKeys.clear();
    changedMeanwhile.clear();
    if (isCommitting) {
        auto latest =
            writer->run("SELECT batch FROM clocks WHERE server = " + std::to_string(options.number));
        results.committed = latest.rows() && latest.number(0, 0) == batch;
        results.hasConflict = true; // if the commit is lost, its requests are processed again
        isCommitting = false;       // only now, because the query above may fail, too
    }
    writer->beginPipeline();
}

/// Sends the server's requests to the database and receives the answers, until the storage closes.
void PostgresStorage::processRequests(Results& results) {
    clocksComparedAt = Clock::now();
    while (sendRequests()) {
        pollfd files[] = {{wakeEvent, POLLIN, 0}, {reader->file(), POLLIN, 0}, {writer->file(), POLLIN, 0}};
        ::poll(files, std::size(files), int(PollInterval / 1ms));
        if (eventfd_t count; files[0].revents) eventfd_read(wakeEvent, &count); // resets it
        if (files[1].revents) reader->read();
        if (files[2].revents) writer->read();
        if (isCommitting) readCommitAnswers(results);
        if (currentQuery && reader->hasAnswer()) readQueryAnswer(results);
        checkSilence(results);
        readNotifications(results);
        bool hasNewResults = results.committed || results.hasMissedChanges || !results.loaded.empty() ||
                             !results.unreadable.empty() || !results.deadlines.empty() ||
                             !results.changed.empty() || !results.problems.empty();
        if (hasNewResults) publish(results);
    }
}

/// Sends the next requests on the connections that are idle. Returns false if the storage is closing and has
/// nothing left to do.
bool PostgresStorage::sendRequests() {
    std::optional<Commit> commit;
    int64_t upTo = 0;
    bool canSendQuery = !currentQuery;
    {
        std::lock_guard lock(mutex);
        if (!isCommitting) commit = std::exchange(nextCommit, std::nullopt);
        isCommitting |= commit.has_value();
        if (canSendQuery && !keysToLoad.empty()) {
            auto end = keysToLoad.begin() + long(std::min(keysToLoad.size(), MostLoads));
            loadingKeys.assign(std::make_move_iterator(keysToLoad.begin()), std::make_move_iterator(end));
            keysToLoad.erase(keysToLoad.begin(), end);
            currentQuery = Loads;
        } else if (canSendQuery && overdueLimit) { // set by `findOverdue`
            upTo = *std::exchange(overdueLimit, std::nullopt);
            currentQuery = Overdue;
        } else if (canSendQuery && options.clock &&
                   Clock::now() - clocksComparedAt > options.clockCheckInterval)
            currentQuery = Time;
        isBusy = isCommitting || currentQuery;
        // `lostAt` is set while the database doesn't work. Then the storage closes without waiting for it.
        if (isEnding && (!isBusy || lostAt)) return false;
    }
    if (canSendQuery) querySentAt = Clock::now();
    if (!isBusy) stateChanged.notify_all();
    if (commit) sendCommit(*commit); // first: `resume` needs the number of this commit if a read fails
    if (canSendQuery && currentQuery == Loads) {
        writtenMeanwhile.clear();
        reader->send("load", {PostgresValue::texts(
                                 loadingKeys.size(), [&](size_t i) -> auto& { return loadingKeys[i]; })});
    }
    if (canSendQuery && currentQuery == Overdue)
        reader->send("overdue", {PostgresValue::number(upTo), PostgresValue::number(options.number)});
    if (canSendQuery && currentQuery == Time) {
        clocksComparedAt = Clock::now();
        timeAtComparison = options.clock();
        reader->send("compare clocks",
                     {PostgresValue::number(options.number), PostgresValue::number(LargestDrift)});
    }
    return true;
}

/// Reads the answer to `currentQuery`: loaded records, overdue deadlines, or the database's time.
void PostgresStorage::readQueryAnswer(Results& results) {
    auto answer = reader->answer();
    while (reader->answer()) { // skips the rest, up to the null that marks the end
    }
    auto query = std::exchange(currentQuery, Nothing);
    if (!answer.isGood()) {
        results.problems.push_back(reader->name() + ": " + answer.problem());
        if (query == Loads) results.unreadable = std::exchange(loadingKeys, {});
        return;
    }
    if (query == Time) return compareClocks(answer, results);
    std::map<int64_t, int64_t> servers;
    for (int row = 0; row < answer.rows(); ++row) {
        auto key = answer.text(row, 0);
        if (query == Loads && writtenMeanwhile.contains(key)) { // the loaded row may be outdated
            std::lock_guard lock(mutex);
            keysToLoad.push_back(std::move(key));
        } else if (query == Loads)
            results.loaded.push_back({.key = std::move(key),
                                      .text = answer.text(row, 1),
                                      .version = answer.number(row, 2),
                                      .deadline = answer.number(row, 3),
                                      .isFromOtherServer = answer.number(row, 4) != options.number});
        else if (answer.isNull(row, 0)) // a connected server: its number, and its database process
            servers[answer.number(row, 1)] = answer.number(row, 2);
        else
            results.deadlines.push_back(
                {.key = std::move(key), .version = answer.number(row, 1), .deadline = answer.number(row, 2)});
    }
    if (query != Overdue) return;
    // A server that has disconnected may not have notified the others of its last commit. So all records are
    // loaded again.
    for (auto& server : otherServers) results.hasMissedChanges |= !std::ranges::count(servers, server);
    otherServers = std::move(servers);
}

/// Compares this server's clock with the database's. If this server's clock is wrong, the server must end,
/// because it would end matches too early or too late. If the database's clock may be wrong, the difference
/// is only logged.
void PostgresStorage::compareClocks(const PostgresConnection::Answer& answer, Results& results) {
    auto problem = clockProblem(timeAtComparison, answer.number(0, 0), options.clock());
    if (problem.empty()) return;
    if (answer.text(0, 1) == "t") throw FatalError(problem);
    results.problems.push_back(problem);
}

void PostgresStorage::sendCommit(const Commit& commit) {
    ++batch;
    commitSentAt = Clock::now();
    isCommitted.reset();
    auto& writes = commit.writes;
    // These lambdas return one member of all elements, as an array for PostgreSQL.
    auto texts = [&](auto& all, auto member) {
        return PostgresValue::texts(
            all.size(), [&](size_t i) -> auto& { return std::invoke(member, all[i]); });
    };
    auto numbers = [&](auto member) {
        return PostgresValue::numbers(writes.size(),
                                      [&](size_t i) { return std::invoke(member, writes[i]); });
    };
    auto serverNumber = PostgresValue::number(options.number), batchNumber = PostgresValue::number(batch);
    using Write = Commit::Write;
    writer->send("keep", {texts(
                              writes, [](auto& write) -> auto& { return write.row.key; }),
                          texts(
                              writes, [](auto& write) -> auto& { return write.row.text; }),
                          numbers([](auto& write) { return write.row.version; }),
                          numbers([](auto& write) { return write.row.deadline; }),
                          numbers(&Write::previousVersion), texts(commit.logLines, &Commit::LogLine::log),
                          texts(commit.logLines, &Commit::LogLine::line), serverNumber,
                          PostgresValue::number(commit.serverTime), batchNumber});
    writer->sync();
    pendingSyncs = 1;

    committingKeys.clear();
    std::vector<std::string> notifications;
    for (auto& [row, previousVersion] : writes) {
        committingKeys.insert(row.key);
        if (isPrivateToServer(row.key)) continue;
        if (notifications.empty() || notifications.back().size() + row.key.size() >= LongestNotification)
            notifications.emplace_back();
        notifications.back() += row.key + "\n";
    }
    if (notifications.empty()) return;
    writer->send("tell", {texts(notifications, std::identity()), serverNumber, batchNumber});
    writer->sync();
    ++pendingSyncs;
}

/// Reads the results of a commit. The commit is complete only when the other servers are notified. Otherwise,
/// a client that changes servers could see old values.
void PostgresStorage::readCommitAnswers(Results& results) {
    while (isCommitting && writer->hasAnswer()) {
        auto answer = writer->answer();
        if (!answer) continue; // null marks the end of a statement's results
        if (answer.isSync()) {
            isCommitting = --pendingSyncs > 0;
            continue;
        }
        // `isCommitted` is empty until the first result, which is that of the commit. A second result shows
        // whether the other servers were notified.
        if (!isCommitted) {
            isCommitted = answer.isGood();
            constexpr const char *SerializationFailure = "40001", *Deadlock = "40P01";
            hasConflict = answer.state() == SerializationFailure || answer.state() == Deadlock;
        }
        if (!answer.isGood() && !hasConflict)
            reportOutage(writer->name() + ": " + answer.problem(), commitSentAt, results);
    }
    if (isCommitting) return;
    if (*isCommitted) reportRecovery(results);
    results.committed = isCommitted;
    results.hasConflict = hasConflict;
    if (currentQuery == Loads) writtenMeanwhile.merge(committingKeys);
    committingKeys.clear();
    results.changed = std::exchange(changedMeanwhile, {});
}

/// If the database is silent for too long, checks whether its address now leads to another machine. Only a
/// new connection shows this, because the old one stays open if its machine is frozen.
void PostgresStorage::checkSilence(Results& results) {
    auto silenceLimit = Clock::now() - options.longestSilence;
    bool isCommitSilent = isCommitting && commitSentAt < silenceLimit,
         isQuerySilent = currentQuery && querySentAt < silenceLimit;
    if (silenceCheckedAt > silenceLimit || (!isCommitSilent && !isQuerySilent)) return;
    if (isCommitSilent) reportOutage(writer->silenceProblem(), silenceLimit, results);
    PostgresConnection newConnection(options.address,
                                     "carrom-server " + std::to_string(options.number) + ", looking");
    if (newConnection.endpoint() != writer->endpoint())
        throw std::runtime_error("the database has moved to another machine");
    silenceCheckedAt = Clock::now();
}

void PostgresStorage::reportOutage(const std::string& reason, Clock::time_point since, Results& results) {
    results.problems.push_back(reason);
    publish(results);
    std::lock_guard lock(mutex);
    if (!lostAt) lostAt = since;
}

void PostgresStorage::reportRecovery(Results& results) {
    std::lock_guard lock(mutex);
    if (!lostAt) return;
    results.problems.push_back(writer->name() + " keeps records again, after " +
                               std::to_string((Clock::now() - *lostAt) / 1s) + " seconds");
    lostAt.reset();
}

/// Reads which records other servers have changed. A notification is a list of keys. An empty one means that
/// any record may have changed.
void PostgresStorage::readNotifications(Results& results) {
    while (auto notification = reader->nextNotification()) {
        bool isOwn = notification->process == writer->process();
        if (isOwn) continue;
        results.hasMissedChanges |= notification->text.empty();
        for (std::string_view rest = notification->text; !rest.empty();) {
            std::string key(rest.substr(0, rest.find('\n')));
            rest.remove_prefix(key.size() + 1);
            // If this server is writing the same record, the notification waits for the result of that
            // commit. Only the result shows which change came first.
            (committingKeys.contains(key) ? changedMeanwhile : results.changed).push_back(std::move(key));
        }
    }
}

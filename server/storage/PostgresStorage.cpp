#include "server/storage/PostgresStorage.h"

#include <algorithm>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>
#include <utility>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

/// Thrown if the server has to end, because a retry can't help.
struct PostgresStorage::Unfit : std::runtime_error {
    using runtime_error::runtime_error;
};

namespace {

constexpr auto RetryEvery = 200ms, LookAtLeastEvery = 500ms;
constexpr int64_t LargestDrift = 2000; ///< milliseconds between a server's clock and the database's clock
constexpr size_t MostLoads = 2000;     ///< records in one query, so that later requests don't wait for long
constexpr size_t LongestNote = 7900;   ///< bytes, a little below the limit of PostgreSQL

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

constexpr const char* Keep = "SELECT keep($1, $2, $3, $4, $5, $6, $7, $8, $9, $10)";

/// Notifies the other servers of a commit. This is a separate transaction that doesn't wait for the disk.
/// PostgreSQL commits transactions with notifications one at a time, so a slow one would delay all servers.
constexpr const char* Tell = R"(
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
/// empty text. `there` is the database's time, read between `before` and `after`.
std::string difference(int64_t before, int64_t there, int64_t after) {
    auto least = std::max(before - there, there - after);
    if (least <= LargestDrift) return {};
    return "This server's clock and the database's differ by " + std::to_string(least / 1000) +
           " seconds. Set the machines' clocks right.";
}

} // namespace

PostgresStorage::PostgresStorage(Options given)
    : options(std::move(given)), alarm(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)), worker([this] { work(); }) {}

PostgresStorage::~PostgresStorage() {
    {
        std::lock_guard lock(mutex);
        isEnding = true;
    }
    wake();
    worker.join();
    close(alarm);
}

void PostgresStorage::wake() { eventfd_write(alarm, 1); }

// --- Called by the server

void PostgresStorage::load(const std::string& key) {
    std::lock_guard lock(mutex);
    loads.push_back(key);
    if (loads.size() == 1) wake();
}

void PostgresStorage::findOverdue(int64_t upTo) {
    std::lock_guard lock(mutex);
    overdue = upTo;
    wake();
}

void PostgresStorage::commit(Commit commit) {
    std::lock_guard lock(mutex);
    toCommit = std::move(commit);
    wake();
}

std::optional<Storage::News> PostgresStorage::news() {
    if (!hasNews) return {};
    std::lock_guard lock(mutex);
    hasNews = false;
    return std::exchange(coming, {});
}

void PostgresStorage::settle() {
    std::unique_lock lock(mutex);
    auto isSettled = [this] {
        return !whyNotOpen.empty() || (!isBusy && loads.empty() && !toCommit && !overdue);
    };
    while (!stirred.wait_for(lock, RetryEvery, isSettled))
        if (lostAt && Clock::now() - *lostAt > options.longestSilence) return;
}

void PostgresStorage::awaitNews(std::chrono::microseconds atMost) {
    std::unique_lock lock(mutex);
    stirred.wait_for(lock, atMost, [this] { return hasNews.load(); });
}

std::string PostgresStorage::refusal() {
    std::unique_lock lock(mutex);
    stirred.wait(lock, [this] { return isOpen || !whyNotOpen.empty(); });
    return whyNotOpen;
}

// --- Runs on the storage's thread

void PostgresStorage::publish(News& made) {
    auto add = [](auto& all, auto& more) { std::ranges::move(more, std::back_inserter(all)); };
    {
        std::lock_guard lock(mutex);
        if (made.opened) coming.opened = std::move(made.opened);
        if (made.committed) coming.committed = made.committed, coming.conflicted = made.conflicted;
        add(coming.loaded, made.loaded);
        add(coming.deadlines, made.deadlines);
        add(coming.unreadable, made.unreadable);
        add(coming.changed, made.changed);
        add(coming.problems, made.problems);
        coming.hasMissed |= made.hasMissed;
        hasNews = true;
    }
    made = {};
    stirred.notify_all();
    if (options.onNews) options.onNews();
}

void PostgresStorage::work() {
    auto wasOpen = [this] {
        std::lock_guard lock(mutex);
        return isOpen;
    };
    auto begun = Clock::now();
    for (;;) {
        News made;
        try {
            connect();
            wasOpen() ? resume(made) : openFirst(made);
            findAgain(made);
            publish(made);
            {
                std::lock_guard lock(mutex);
                isOpen = true;
            }
            stirred.notify_all();
            return talk(made);
        } catch (const std::exception& failure) {
            reader.reset();
            writer.reset();
            bool isUnfit = dynamic_cast<const Unfit*>(&failure);
            if (isUnfit || (!wasOpen() && Clock::now() - begun > options.patience)) {
                if (wasOpen() && options.onUnfit) options.onUnfit(failure.what());
                std::lock_guard lock(mutex);
                whyNotOpen = failure.what();
                break;
            }
            if (wasOpen()) lose(failure.what(), Clock::now(), made);
        }
        std::unique_lock lock(mutex);
        if (isEnding) break;
        lock.unlock();
        std::this_thread::sleep_for(RetryEvery);
    }
    stirred.notify_all();
}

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
    takeNumber();

    writer->run("BEGIN; SELECT pg_advisory_xact_lock(hashtext('" + options.schema + "'))");
    agree();
    findTables();
    writer->run("COMMIT");

    reader->prepare("load", Load);
    reader->prepare("overdue", FindOverdue);
    reader->prepare("compare clocks", CompareClocks);
    writer->prepare("keep", Keep);
    writer->prepare("tell", Tell);
    reader->run("LISTEN " + options.schema);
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
void PostgresStorage::takeNumber() {
    auto mine = "hashtext('" + options.schema + "'), " + std::to_string(options.number);
    if (writersProcess)
        writer->run("SELECT pg_terminate_backend(pid, 5000) FROM pg_locks WHERE locktype = 'advisory' AND "
                    "granted AND objid = " +
                    std::to_string(options.number) + " AND pid = " + std::to_string(writersProcess));
    if (writer->run("SELECT pg_try_advisory_lock(" + mine + ")").text(0, 0) != "t")
        throw std::runtime_error("another server has the number " + std::to_string(options.number) +
                                 ", or this server's last connection hasn't ended yet");
    writersProcess = writer->process();
}

/// Checks that all connected servers have the same settings (`Options::common`). Each server holds a lock
/// that is derived from its settings.
void PostgresStorage::agree() {
    auto kind = "hashtext('" + options.schema + " in common')", mine = "hashtext('" + options.common + "')";
    writer->run("SELECT pg_advisory_lock_shared(" + kind + ", " + mine + ")");
    auto others = writer->run("SELECT FROM pg_locks WHERE locktype = 'advisory' AND granted AND objsubid = 2 "
                              "AND database = (SELECT oid FROM pg_database WHERE datname = "
                              "current_database()) AND classid = " +
                              kind + "::oid AND objid <> " + mine + "::oid");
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
    }
    auto about = writer->run("SELECT id FROM about");
    if (!about.rows()) throw std::runtime_error("the database is still being loaded");
    if (!isFirst && about.text(0, 0) != database)
        throw std::runtime_error(
            "this is another database than before: its players aren't those of this server");
    database = about.text(0, 0);
}

void PostgresStorage::openFirst(News& made) {
    auto before = options.clock ? options.clock() : 0;
    auto clocks = writer->run("SELECT (extract(epoch FROM clock_timestamp()) * 1000)::int8, "
                              "(SELECT coalesce(max(moment), 0) FROM clocks)");
    auto there = clocks.number(0, 0), stored = clocks.number(0, 1);
    if (options.clock) {
        if (auto why = difference(before, there, options.clock()); !why.empty()) throw Unfit(why);
        if (stored > there + LargestDrift)
            throw Unfit("The last server's clock was " + std::to_string((stored - there) / 1000) +
                        " seconds ahead, and all would follow it. Wait for so long.");
    }
    batch = std::chrono::system_clock::now().time_since_epoch() / 1us;
    made.opened = Opened{};
    auto& opened = *made.opened;
    opened.moment = stored;
    opened.database = database;
    auto own = writer->run("SELECT key, due FROM records WHERE due <> 0 AND server = " +
                           std::to_string(options.number));
    for (int row = 0; row < own.rows(); ++row)
        opened.deadlines.push_back({.key = own.text(row, 0), .due = own.number(row, 1)});
    writer->beginPipeline();
}

/// After a reconnection, finds out whether the interrupted commit has succeeded, and repeats the interrupted
/// loads.
void PostgresStorage::resume(News& made) {
    made.hasMissed = true;
    if (std::exchange(reading, Nothing) == Loads) {
        std::lock_guard lock(mutex);
        loads.insert(loads.end(), asked.begin(), asked.end());
    }
    others.clear();
    writing.clear();
    changedMeanwhile.clear();
    if (isWriting) {
        auto latest =
            writer->run("SELECT batch FROM clocks WHERE server = " + std::to_string(options.number));
        made.committed = latest.rows() && latest.number(0, 0) == batch;
        made.conflicted = true;
        isWriting = false; // only now, because the query above may fail, too
    }
    writer->beginPipeline();
}

void PostgresStorage::talk(News& made) {
    comparedAt = Clock::now();
    while (ask()) {
        pollfd files[] = {{alarm, POLLIN, 0}, {reader->file(), POLLIN, 0}, {writer->file(), POLLIN, 0}};
        ::poll(files, std::size(files), int(LookAtLeastEvery / 1ms));
        if (eventfd_t count; files[0].revents) eventfd_read(alarm, &count);
        if (files[1].revents) reader->read();
        if (files[2].revents) writer->read();
        if (isWriting) takeOutcome(made);
        if (reading && reader->hasAnswer()) takeAnswer(made);
        noticeSilence(made);
        takeNotes(made);
        bool isNews = made.committed || made.hasMissed || !made.loaded.empty() || !made.unreadable.empty() ||
                      !made.deadlines.empty() || !made.changed.empty() || !made.problems.empty();
        if (isNews) publish(made);
    }
}

/// Sends the next requests on the connections that are idle. Returns false if the storage is closing and has
/// nothing left to do.
bool PostgresStorage::ask() {
    std::optional<Commit> commit;
    int64_t upTo = 0;
    bool wasFree = !reading;
    {
        std::lock_guard lock(mutex);
        if (!isWriting) commit = std::exchange(toCommit, std::nullopt);
        isWriting |= commit.has_value();
        if (wasFree && !loads.empty()) {
            auto end = loads.begin() + long(std::min(loads.size(), MostLoads));
            asked.assign(std::make_move_iterator(loads.begin()), std::make_move_iterator(end));
            loads.erase(loads.begin(), end);
            reading = Loads;
        } else if (wasFree && overdue) {
            upTo = *std::exchange(overdue, std::nullopt);
            reading = Overdue;
        } else if (wasFree && options.clock && Clock::now() - comparedAt > options.compareClocksEvery)
            reading = Time;
        isBusy = isWriting || reading;
        if (isEnding && (!isBusy || lostAt)) return false;
    }
    if (wasFree) askedAt = Clock::now();
    if (!isBusy) stirred.notify_all();
    if (commit) send(*commit); // first: `resume` needs the number of this commit if a read fails
    if (wasFree && reading == Loads) {
        writtenMeanwhile.clear();
        reader->send("load", {PostgresValue::texts(
                                 asked.size(), [&](size_t i) -> auto& { return asked[i]; })});
    }
    if (wasFree && reading == Overdue)
        reader->send("overdue", {PostgresValue::number(upTo), PostgresValue::number(options.number)});
    if (wasFree && reading == Time) {
        comparedAt = Clock::now();
        comparing = options.clock();
        reader->send("compare clocks",
                     {PostgresValue::number(options.number), PostgresValue::number(LargestDrift)});
    }
    return true;
}

void PostgresStorage::takeAnswer(News& made) {
    auto answer = reader->answer();
    while (reader->answer()) {
    }
    auto what = std::exchange(reading, Nothing);
    if (!answer.isGood()) {
        made.problems.push_back(reader->name() + ": " + answer.problem());
        if (what == Loads) made.unreadable = std::exchange(asked, {});
        return;
    }
    if (what == Time) return compareClocks(answer, made);
    std::map<int64_t, int64_t> servers;
    for (int row = 0; row < answer.rows(); ++row) {
        auto key = answer.text(row, 0);
        if (what == Loads && writtenMeanwhile.contains(key)) { // the loaded row may be outdated
            std::lock_guard lock(mutex);
            loads.push_back(std::move(key));
        } else if (what == Loads)
            made.loaded.push_back({.key = std::move(key),
                                   .text = answer.text(row, 1),
                                   .version = answer.number(row, 2),
                                   .due = answer.number(row, 3),
                                   .isOthers = answer.number(row, 4) != options.number});
        else if (answer.isNull(row, 0))
            servers[answer.number(row, 1)] = answer.number(row, 2);
        else
            made.deadlines.push_back(
                {.key = std::move(key), .version = answer.number(row, 1), .due = answer.number(row, 2)});
    }
    if (what != Overdue) return;
    // A server that has disconnected may not have notified the others of its last commit. So all records are
    // loaded again.
    for (auto& server : others) made.hasMissed |= !std::ranges::count(servers, server);
    others = std::move(servers);
}

/// Compares this server's clock with the database's. If this server's clock is wrong, the server must end,
/// because it would end matches too early or too late. If the database's clock may be wrong, the difference
/// is only logged.
void PostgresStorage::compareClocks(const PostgresConnection::Answer& answer, News& made) {
    auto why = difference(comparing, answer.number(0, 0), options.clock());
    if (why.empty()) return;
    if (answer.text(0, 1) == "t") throw Unfit(why);
    made.problems.push_back(why);
}

void PostgresStorage::send(const Commit& commit) {
    ++batch;
    sentAt = Clock::now();
    isCommitted.reset();
    auto& writes = commit.writes;
    auto texts = [&](auto& all, auto member) {
        return PostgresValue::texts(
            all.size(), [&](size_t i) -> auto& { return std::invoke(member, all[i]); });
    };
    auto numbers = [&](auto member) {
        return PostgresValue::numbers(writes.size(),
                                      [&](size_t i) { return std::invoke(member, writes[i]); });
    };
    auto who = PostgresValue::number(options.number), which = PostgresValue::number(batch);
    using Write = Commit::Write;
    writer->send("keep", {texts(
                              writes, [](auto& write) -> auto& { return write.row.key; }),
                          texts(
                              writes, [](auto& write) -> auto& { return write.row.text; }),
                          numbers([](auto& write) { return write.row.version; }),
                          numbers([](auto& write) { return write.row.due; }), numbers(&Write::before),
                          texts(commit.logLines, &Commit::LogLine::log),
                          texts(commit.logLines, &Commit::LogLine::line), who,
                          PostgresValue::number(commit.moment), which});
    writer->sync();
    syncs = 1;

    writing.clear();
    std::vector<std::string> notes;
    for (auto& [row, before] : writes) {
        writing.insert(row.key);
        if (isOneServers(row.key)) continue;
        if (notes.empty() || notes.back().size() + row.key.size() >= LongestNote) notes.emplace_back();
        notes.back() += row.key + "\n";
    }
    if (notes.empty()) return;
    writer->send("tell", {texts(notes, std::identity()), who, which});
    writer->sync();
    ++syncs;
}

/// Reads the results of a commit. The commit is complete only when the other servers are notified. Otherwise,
/// a client that changes servers could see old values.
void PostgresStorage::takeOutcome(News& made) {
    while (isWriting && writer->hasAnswer()) {
        auto answer = writer->answer();
        if (!answer) continue; // null marks the end of a statement's results
        if (answer.isSync()) {
            isWriting = --syncs > 0;
            continue;
        }
        if (!isCommitted) {
            isCommitted = answer.isGood();
            isOutrun = answer.state() == "40001" || answer.state() == "40P01";
        }
        if (!answer.isGood() && !isOutrun) lose(writer->name() + ": " + answer.problem(), sentAt, made);
    }
    if (isWriting) return;
    if (*isCommitted) findAgain(made);
    made.committed = isCommitted;
    made.conflicted = isOutrun;
    if (reading == Loads) writtenMeanwhile.merge(writing);
    writing.clear();
    made.changed = std::exchange(changedMeanwhile, {});
}

/// If the database is silent for too long, checks whether its address now leads to another machine. Only a
/// new connection shows this, because the old one stays open if its machine is frozen.
void PostgresStorage::noticeSilence(News& made) {
    auto longAgo = Clock::now() - options.longestSilence;
    bool keepsNothing = isWriting && sentAt < longAgo, tellsNothing = reading && askedAt < longAgo;
    if (lookedAt > longAgo || (!keepsNothing && !tellsNothing)) return;
    if (keepsNothing) lose(writer->keepsNothing(), longAgo, made);
    PostgresConnection other(options.address,
                             "carrom-server " + std::to_string(options.number) + ", looking");
    if (other.place() != writer->place())
        throw std::runtime_error("the database has moved to another machine");
    lookedAt = Clock::now();
}

void PostgresStorage::lose(const std::string& why, Clock::time_point since, News& made) {
    made.problems.push_back(why);
    publish(made);
    std::lock_guard lock(mutex);
    if (!lostAt) lostAt = since;
}

void PostgresStorage::findAgain(News& made) {
    std::lock_guard lock(mutex);
    if (!lostAt) return;
    made.problems.push_back(writer->name() + " keeps records again, after " +
                            std::to_string((Clock::now() - *lostAt) / 1s) + " seconds");
    lostAt.reset();
}

void PostgresStorage::takeNotes(News& made) {
    while (auto note = reader->note()) {
        if (note->process == writer->process()) continue;
        made.hasMissed |= note->text.empty();
        for (std::string_view rest = note->text; !rest.empty();) {
            std::string key(rest.substr(0, rest.find('\n')));
            rest.remove_prefix(key.size() + 1);
            // If this server is writing the same record, the notification waits for the result of that
            // commit. Only the result shows which change came first.
            (writing.contains(key) ? changedMeanwhile : made.changed).push_back(std::move(key));
        }
    }
}

#include "server/Server.h"

#include "platform/Crypto.h"
#include "server/account/Booster.h"
#include "server/account/Levels.h"
#include "server/account/Online.h"
#include "server/competition/Boards.h"
#include "server/match/Calls.h"
#include "server/match/Matches.h"
#include "server/match/Rooms.h"
#include "server/match/Search.h"
#include "server/rewards/HotWheelLobbies.h"
#include "server/sessions/Devices.h"
#include "server/sessions/Sessions.h"
#include "server/store/Products.h"

#include <cstring>
#include <list>
#include <unordered_set>

namespace {

/// In milliseconds. If more time passes between two steps, the server was paused or its clock was set.
constexpr int64_t LongestStep = 2000;
constexpr int64_t ClockWarningInterval = 3'600'000; ///< in milliseconds
constexpr double TidyUpSeconds = 60; ///< to check all cached records once, and until a log line may repeat
constexpr size_t MostLogLines = 1000, LongestLogLine = 400;

void deleteRecord(Change& change, const Path& record) { change.set(record, nullptr); }

/// The clock that a deadline uses while the app that runs this server is paused.
enum class DeadlineTime {
    Clock, ///< the clock: the deadline can pass during a pause
    Play,  ///< the game: the player has as much time left after the pause as before, for example for a shot
};
using enum DeadlineTime;

/// For each kind of record, the function that runs when a deadline of such a record has passed
/// (`Change::setDeadline`).
constexpr struct DeadlineHandler {
    std::string_view pattern; ///< of the records' paths
    DeadlineTime time;
    void (*handle)(Change&, const Path& record);
} deadlineHandlers[] = {
    {"hotwheel/CL", Play, HotWheelLobbies::updateWheel}, // the current turn of the hot wheel
    {"event/E/*", Play, HotWheelLobbies::settleBet},     // a player's bet on the hot wheel
    {"system/devices/*", Play, Devices::handleDeadline}, // the account and the session of a device
    {"default/A/*", Play, Matches::handleDeadline},      // a match
    {"system/search/*", Play, Search::handleDeadline},   // a list of players waiting for opponents
    {"lobby/R/*", Play, Rooms::handleDeadline},          // a private room for a match of two
    {"lobby/T/*", Play, Rooms::handleDeadline},  // a private room for a pair, which searches for opponents
    {"lobby/TP/*", Play, Rooms::handleDeadline}, // a private room for a match of four
    {"system/lobbies/*", Play, deleteRecord},    // the room that a device shows
    {"default/Y/*", Clock, Booster::end},        // a player's statistics and purchases
    {"system/levelStats/*", Clock, Levels::addToTotals}, // one server's counts of started and won levels
    {"system/wins/*", Clock, Boards::publishWins},  // one server's wins that aren't on the leaderboards yet
    {"system/searches/*", Clock, deleteRecord},     // a player's last searches for opponents
    {"system/newcomers/*", Clock, deleteRecord},    // the number of new guests from one IP address
    {"system/leagueGroups/*", Clock, deleteRecord}, // a group of players in a weekly league
    {"system/calls/*", Clock, deleteRecord},        // a ticket for a voice call
    {"system/links/*", Clock, deleteRecord},        // a short link to a private room
};

/// Returns null if this version of the server can't handle the record's deadline. A newer version has set the
/// deadline then, and this server leaves it to that version.
const DeadlineHandler* deadlineHandlerOf(const Path& record) {
    auto* found =
        std::ranges::find_if(deadlineHandlers, [&](auto& row) { return Tree::matches(row.pattern, record); });
    return found == std::end(deadlineHandlers) ? nullptr : found;
}

/// Runs the handler of a deadline that has passed. Returns the problem if the record can't be handled, for
/// example because it is unreadable. Otherwise returns an empty text.
std::string handleDeadline(Change& change, const Path& record) {
    if (auto deadline = change.deadline(record); !deadline || deadline > change.now) return {};
    change.setDeadline(record, 0);
    std::string problem;
    change.attempt([&] { deadlineHandlerOf(record)->handle(change, record); }, &problem);
    // The match would never end, because it has no deadline any more.
    if (!problem.empty() && Tree::matches("default/A/*", record)) Matches::remove(change, record);
    return problem;
}

} // namespace

class Server::Core : public Sessions::Host {
public:
    Core(std::shared_ptr<const ServerData> data, std::unique_ptr<Storage> storage, Options options);

    void step(int64_t utc, bool waitsForStorage);
    void change(std::optional<uint64_t>& seed, bool isRepeated,
                const std::function<void(Change&)>& work) override;
    const std::string& database() const override { return sharedDatabase; }
    void later(std::function<void(Change&)> work) override { jobs.push_back({std::move(work)}); }
    void logRefusal(const std::string& line) override { log(line, refusals); }
    void logProblem(const std::string& line) override { log(line, problems); }

    const std::shared_ptr<const ServerData> data;
    const Options options;
    Records records;
    Sessions sessions{
        *this,
        records,
        {options.requestsPerSecond, options.mostWaitingBytes, options.mostConnections, options.cpuTime}};
    Storage::Repair repair = Storage::Repair::None;
    int64_t now = 0;
    std::optional<int64_t> lastUtc;
    int64_t nextClockWarning = 0;

private:
    struct Job {
        std::function<void(Change&)> work;
        std::optional<uint64_t> seed = {}; ///< is used again if the job must be repeated
        uint64_t batch = 0;                ///< must be committed before the job is deleted
    };
    double moveClock(int64_t utc);
    void warnOfWrongClock();
    void shiftDeadlines(int64_t pause, bool wasClosed);
    void runJobs();
    uint64_t newSeed();
    /// The lines logged in the last minute. A repeated line isn't logged again.
    using Logged = std::unordered_set<std::string>;
    void log(const std::string& line, Logged& alreadyLogged);

    Random random;
    std::vector<uint64_t> strongSeeds;
    std::list<Job> jobs, uncommittedJobs;
    uint64_t lastBatch = 0; ///< with a value that the latest `change` has read or written
    std::string sharedDatabase;
    int conflictCount = 0; ///< batches rolled back because of a conflict, in the last minute
    double secondsSinceTidyUp = 0;
    Logged refusals, problems; ///< separate, so that a flood of client errors can't hide a full disk
};

Server::Core::Core(std::shared_ptr<const ServerData> data, std::unique_ptr<Storage> storage, Options given)
    : data(std::move(data)), options(std::move(given)),
      // The order in which records leave the cache depends on the hash. So a reproducible run needs a fixed
      // hash.
      records(std::move(storage), options.seed ? SecretHash(Random(*options.seed).next()) : SecretHash()),
      random(options.seed.value_or(0)) {
    records.onOpened = [this](auto& opened) {
        constexpr bool WasClosed = true;
        // `serverTime` is the time of the last commit, before the server was closed.
        if (options.shiftsDeadlines && opened.serverTime) shiftDeadlines(now - opened.serverTime, WasClosed);
        now = std::max(now, opened.serverTime);
        repair = opened.repair;
        sharedDatabase = opened.database;
    };
    records.onChanged = [this](auto& key, auto* before, auto& after) {
        sessions.listeners.notify(key, before, after);
        if (key.starts_with("system/devices/")) sessions.deviceChanged(key, after.value);
    };
    records.onRolledBack = [this](bool hasConflict) {
        conflictCount += hasConflict;
        jobs.splice(jobs.begin(), uncommittedJobs); // these jobs must run again
        sessions.redoUncommitted(hasConflict);
    };
    records.onProblem = [this](auto& problem) { logProblem(problem); };
}

void Server::Core::step(int64_t utc, bool waitsForStorage) {
    double seconds = moveClock(utc);
    auto processResults = [&] {
        if (waitsForStorage) records.awaitAllResults();
        return records.processStorageResults();
    };
    processResults();
    sessions.read(seconds, now);
    if (records.isOpen()) {
        records.findMissedDeadlines(now); // those of other servers, which may have failed
        // If work needs a record that isn't loaded yet, it runs again in the next round. Without a limit,
        // repeated storage errors could cause an endless loop.
        constexpr int MostRounds = 32;
        int round = 0;
        do {
            runJobs();
            sessions.processMessages();
            records.commit(now);
            records.awaitMissingRecords(options.longestLoadWait);
        } while (++round < MostRounds && (waitsForStorage || !sessions.isStepLong()) && processResults());
    }
    sessions.sendCommitted();

    // Each step checks a part of the cache, so that the whole cache is checked once in `TidyUpSeconds`.
    // Records to which clients listen stay in the cache.
    records.evictUnused(seconds / TidyUpSeconds,
                        [this](auto& key) { return sessions.listeners.hasListeners(key); });
    secondsSinceTidyUp += seconds;
    if (secondsSinceTidyUp < TidyUpSeconds) return;
    secondsSinceTidyUp = 0;
    if (records.isShared())
        later([players = sessions.deviceCount()](Change& change) { Online::report(change, players); });
    refusals.clear(); // from now on, the log lines of the last minute can be logged again
    problems.clear();
    // A few conflicts with other servers are normal. More than one a second means that the servers keep
    // writing to the same record.
    if (conflictCount > TidyUpSeconds)
        logProblem(std::to_string(conflictCount) + " batches conflicted with other servers within a minute");
    conflictCount = 0;
}

/// Moves the server's time forward. Returns the seconds that have passed since the last step, without long
/// pauses.
double Server::Core::moveClock(int64_t utc) {
    int64_t passed = std::clamp<int64_t>(utc - lastUtc.value_or(utc), 0, LongestStep);
    // If the system clock is set back, the server's time runs on from its old value and stays ahead of that
    // clock.
    int64_t before = now;
    now = std::max(utc, now + passed);
    int64_t pause = now - before - passed; // the time beyond `LongestStep`
    constexpr bool WasClosed = false;
    if (options.shiftsDeadlines && lastUtc) shiftDeadlines(pause, WasClosed);
    lastUtc = utc;
    bool runsInApp = options.shiftsDeadlines; // only operators of a `carrom-server` need the warning
    if (!runsInApp) warnOfWrongClock();
    return double(passed) / 1000;
}

/// Reports each hour if the server's time is ahead of the system clock. Days and events then begin too early,
/// until the operator resets the server's time.
void Server::Core::warnOfWrongClock() {
    auto aheadMinutes = (now - *lastUtc) / 60'000;
    if (aheadMinutes < 1 || now < nextClockWarning) return;
    nextClockWarning = now + ClockWarningInterval;
    logProblem("the system clock was set back, so the server's time is " + std::to_string(aheadMinutes) +
               " minutes ahead of it: docs/server.md explains how to reset it");
}

/// Moves the deadlines that follow the game by `pause` milliseconds, because the app that runs this server
/// was paused. If the app was closed, moves only those of matches, so that the player can continue their
/// match.
void Server::Core::shiftDeadlines(int64_t pause, bool wasClosed) {
    if (pause <= 0) return;
    constexpr int64_t EndOfTime = INT64_MAX; // later than all deadlines
    for (auto& key : records.keysDueBy(EndOfTime)) {
        auto record = Path::parse(key);
        auto* handler = deadlineHandlerOf(record);
        bool followsGame = handler && handler->time == Play;
        bool isMatch = Tree::matches("default/A/*", record);
        if (!followsGame || (wasClosed && !isMatch)) continue;
        later([=](Change& change) {
            if (auto deadline = change.deadline(record)) change.setDeadline(record, deadline + pause);
            // The records of matches and of the hot wheel contain more times, such as the start of a turn.
            if (isMatch) Matches::shiftTimes(change, record, pause, wasClosed);
            HotWheelLobbies::shiftTimes(change, record, pause); // does nothing for other records
        });
    }
}

/// Runs the waiting jobs, and then the handlers of all deadlines that have passed.
void Server::Core::runJobs() {
    // Returns false if the job needs a record that isn't loaded yet. The job then stays in the list.
    auto tryToRun = [this](Job& job) {
        try {
            bool isRepeated = job.batch != 0; // the batch of the first run was rolled back
            change(job.seed, isRepeated, job.work);
            if (!records.isCommitted(lastBatch)) {
                job.batch = lastBatch;
                uncommittedJobs.push_back(std::move(job)); // `onRolledBack` moves it back to `jobs`
            }
        } catch (NotLoaded) {
            return false;
        } catch (Unreadable) { // the job is dropped; the storage error is already logged
        } catch (const std::exception& failure) {
            logProblem(failure.what());
        }
        return true;
    };
    uncommittedJobs.remove_if([this](auto& job) { return records.isCommitted(job.batch); });
    jobs.remove_if(tryToRun);
    if (!jobs.empty()) return; // the remaining jobs may move a deadline
    for (auto& key : records.keysDueBy(now))
        if (auto record = Path::parse(key); deadlineHandlerOf(record))
            later([this, record](Change& change) {
                if (auto problem = handleDeadline(change, record); !problem.empty())
                    logProblem("the deadline of " + record.text() + " can't be handled: " + problem);
            });
        else
            records.ignoreDeadline(key);
    jobs.remove_if(tryToRun);
}

/// Returns a seed for random numbers that nobody can predict. With `options.seed`, the seeds are
/// reproducible.
uint64_t Server::Core::newSeed() {
    if (options.seed) return random.next();
    if (strongSeeds.empty()) { // many seeds are created at once, to save time
        strongSeeds.resize(512);
        auto bytes = strongRandomBytes(strongSeeds.size() * sizeof(uint64_t));
        std::memcpy(strongSeeds.data(), bytes.data(), bytes.size());
    }
    auto seed = strongSeeds.back();
    strongSeeds.pop_back();
    return seed;
}

void Server::Core::change(std::optional<uint64_t>& seed, bool isRepeated,
                          const std::function<void(Change&)>& work) {
    if (!seed) seed = newSeed(); // the caller keeps the seed, so a repeated run gets the same random numbers
    Random changeRandom(*seed);
    Change change(records, *data, now, changeRandom, options.number, isRepeated);
    work(change);
    change.apply();
    lastBatch = change.batch();
}

/// Logs a line, unless the same line was logged within the last minute.
void Server::Core::log(const std::string& given, Logged& alreadyLogged) {
    auto line = given.substr(0, LongestLogLine);
    auto isControlCharacter = [](unsigned char c) { return c < ' '; };
    std::ranges::replace_if(line, isControlCharacter, '?');
    if (alreadyLogged.size() >= MostLogLines) return;
    bool isNew = alreadyLogged.insert(line).second;
    if (!isNew) return;
    if (options.log)
        options.log("server: " + line);
    else
        std::fprintf(stderr, "server: %s\n", line.c_str());
}

Server::Server(std::shared_ptr<const ServerData> data, std::unique_ptr<Storage> storage, Options options)
    : core(std::make_unique<Core>(std::move(data), std::move(storage), std::move(options))) {}

Server::~Server() = default;

void Server::accept(std::unique_ptr<Connection> connection) { core->sessions.accept(std::move(connection)); }
bool Server::step(int64_t utc) {
    core->step(utc, core->options.waitsForStorage);
    return core->sessions.hasMessagesLeft;
}

void Server::finish() {
    // The first step can add work, for example for a connection that has closed. The second step runs this
    // work.
    constexpr bool WaitsForStorage = true;
    for (int steps = 0; steps < 2; ++steps) core->step(core->lastUtc.value_or(0), WaitsForStorage);
}

int64_t Server::now() const { return core->now; }
size_t Server::connections() const { return core->sessions.connectionCount(); }
Storage::Repair Server::repair() const { return core->repair; }
bool Server::hasWriteError() const { return core->records.hasWriteError(); }

void Server::later(std::function<void(Change&)> work) { core->later(std::move(work)); }

void Server::change(std::function<void(Change&)> work) {
    later(std::move(work));
    finish(); // runs the work, and waits until its changes are committed
}

Json Server::read(const Path& path) {
    auto value = std::make_shared<Json>();
    change([value, path](Change& change) { *value = change.get(path); });
    return std::move(*value);
}

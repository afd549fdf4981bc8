#include "server/account/Levels.h"

#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "time/Spans.h"

namespace {

/// Keys of a level's counts: all starts, all wins, each player's first start, and each player's first win.
constexpr const char *Starts = "p", *Wins = "w", *FirstStarts = "fs", *FirstWins = "fw";

void addCounts(Change& change, const Path& counts, const Json& added) {
    if (change.get(counts).is_null())
        change.set(counts, {{Starts, "0"}, {Wins, "0"}, {FirstStarts, "0"}, {FirstWins, "0"}});
    for (auto& [counter, count] : added.items())
        if (auto amount = readOrRefuse<int64_t>(count)) change.add(counts / counter, amount);
}

/// Returns the path of the counts of all levels, which clients read.
Path totalsPath() { return {"levels", "LV"}; }

} // namespace

void Levels::addToTotals(Change& change, const Path& serverCounts) {
    auto levels = change.get(serverCounts);
    for (auto& [level, counts] : levels.items()) addCounts(change, totalsPath() / level, counts);
    change.set(serverCounts, nullptr); // the server then counts from 0 again
}

/// Counts a start or a win of a level. If it was the player's first start ("fs") or first win ("fw"), the
/// client reports this in another call.
Json UpdateLevelStats(Change& change, const Caller&, const Json& arguments) {
    auto argument = [&](const char* key) {
        return readOrRefuse<std::optional<int>>(Tree::member(arguments, key));
    };
    constexpr int Missing = -1, Started = 0, Won = 1;
    int level = argument("level").value_or(Missing), status = argument("status").value_or(Missing);
    if (level < 0 || level >= int(change.data.mostLevels) || (status != Started && status != Won))
        throw Refusal("no such level or status");

    Json added;
    if (!argument("fs") && !argument("fw")) added[status == Won ? Wins : Starts] = 1;
    // First starts aren't counted on a server with automatic rivals. So clients show no failure rate of the
    // level, which would be meaningless with only one player.
    if (argument("fs") == 1 && !change.data.hasRivals) added[FirstStarts] = 1;
    if (argument("fw") == 1) added[FirstWins] = 1;
    auto counts = totalsPath();
    if (change.isShared()) { // each server has its own counts; at the deadline, `addToTotals` adds them up
        counts = {"system", "levelStats", std::to_string(change.server)};
        if (!change.deadline(counts)) change.setDeadline(counts, change.now + Span::Minute);
    }
    addCounts(change, counts / ("l" + std::to_string(level)), added);
    return success();
}

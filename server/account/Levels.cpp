#include "server/account/Levels.h"

#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "time/Spans.h"

namespace {

void countLevel(Change& change, const Path& counts, const Json& more) {
    if (change.get(counts).is_null()) change.set(counts, {{"p", "0"}, {"w", "0"}, {"fs", "0"}, {"fw", "0"}});
    for (auto& [which, count] : more.items())
        if (auto times = readOrRefuse<int64_t>(count)) change.add(counts / which, times);
}

Path levelsOfAll() { return {"levels", "LV"}; }

} // namespace

void Levels::addUp(Change& change, const Path& own) {
    auto counted = change.get(own);
    for (auto& [level, counts] : counted.items()) countLevel(change, levelsOfAll() / level, counts);
    change.set(own, nullptr);
}

/// Counts a start or a win of a level. If it was the player's first start ("fs") or first win ("fw"), the
/// client reports this in another call.
Json UpdateLevelStats(Change& change, const Caller&, const Json& arguments) {
    auto given = [&](const char* key) {
        return readOrRefuse<std::optional<int>>(Tree::member(arguments, key));
    };
    int level = given("level").value_or(-1), status = given("status").value_or(-1);
    if (level < 0 || level >= int(change.data.mostLevels) || status < 0 || status > 1)
        throw Refusal("no such level or status");

    Json more;
    if (!given("fs") && !given("fw")) more[status ? "w" : "p"] = 1;
    // First starts aren't counted on a server with automatic rivals. So clients show no failure rate of the
    // level, which would be meaningless with only one player.
    if (given("fs") == 1 && !change.data.hasRivals) more["fs"] = 1;
    if (given("fw") == 1) more["fw"] = 1;
    auto counts = levelsOfAll();
    if (change.isShared()) {
        counts = {"system", "levelStats", std::to_string(change.server)};
        if (!change.due(counts)) change.setDue(counts, change.now + Span::Minute);
    }
    countLevel(change, counts / ("l" + std::to_string(level)), more);
    return success();
}

#include "platform/CleanLine.h"
#include "records/AuthUser.h"
#include "records/UserStats_Node.h"
#include "server/account/Accounts.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/requests/Rights.h"
#include "time/Spans.h"

#include <algorithm>

namespace {

/// They are kept for the makers. No account is ever handed over because one of them matches.
void keepDeviceIds(Change& change, const Caller& caller, const Json& arguments) {
    for (auto* key : {"os", "aId", "advertisingId"})
        if (auto id = readOrRefuse<std::string>(Tree::member(arguments, key)); !id.empty())
            change.set({"system", "accounts", caller.uid, key}, id.substr(0, 128));
}

} // namespace

Json onAuthentication(Change& change, const Caller& caller, const Json& arguments) {
    if (!Accounts::userOf(change, caller.uid).providers.empty()) return {{"s", true}, {"m", 201}};
    Path user{"default", "E", caller.uid};
    if (change.get(user).is_null()) {
        auto guest = readOrRefuse<AuthUser>(arguments);
        if (cleanLine(guest.name).empty()) guest.name = "Guest";
        Rights::write(change, caller,
                      {{user / "a", guest.avatarId},
                       {user / "c", guest.countryId},
                       {user / "n", guest.name},
                       {user / "p", AuthUser::Guest},
                       {user / "f", ""},
                       {user / "ap", AuthUser::Guest}});
    }
    keepDeviceIds(change, caller, arguments);
    auto reply = success();
    reply["stats"] = jsonText(change.get(Accounts::statsOf(caller)));
    reply["user"] = jsonText(change.get(user));
    return reply;
}

Json addAndUpdateAndroidId(Change& change, const Caller& caller, const Json& arguments) {
    keepDeviceIds(change, caller, arguments);
    return success();
}

/// Gives a record of the old layout all members of the new one, and takes its mark away.
Json updateStats1(Change& change, const Caller& caller, const Json&) {
    auto stats = change.read<UserStats_Node>(Accounts::statsOf(caller));
    if (stats.l.empty()) return success();
    stats.multiplayerStats.totalPlayed = std::max(stats.multiplayerStats.totalPlayed, 0);
    auto rewritten = recordJson(stats);
    for (auto* part : {"m", "s", "c"}) change.set(Accounts::statsOf(caller) / part, rewritten[part]);
    change.set(Accounts::statsOf(caller) / "l", nullptr);
    return success();
}

/// `striker` is the stock of power aims that there is: older games take it for theirs.
Json oldUserBonuss(Change& change, const Caller& caller, const Json&) {
    change.set(Accounts::statsOf(caller) / "v", "1");
    auto reply = success();
    reply["striker"] = change.read<int>(Accounts::statsOf(caller) / "s" / "s");
    return reply;
}

Json onBuddyNumberManager(Change& change, const Caller& caller, const Json& arguments) {
    auto& limits = *change.data.configured;
    auto allow = [&](const char* asked, const char* slot, int most) {
        auto& wish = Tree::member(arguments, asked);
        if (wish.is_null()) throw Refusal(asked + std::string(" is missing"));
        change.set(Accounts::statsOf(caller) / "P" / "sf" / slot,
                   std::clamp(readOrRefuse<int>(wish), 0, most));
    };
    allow("freeBuddy", "fb", std::max(limits.max_buddy_count, limits.total_buddy));
    allow("freeRecent", "fr", limits.max_recent_count);
    return success();
}

namespace {

void countLevel(Change& change, const Path& counts, const Json& more) {
    if (change.get(counts).is_null()) change.set(counts, {{"p", "0"}, {"w", "0"}, {"fs", "0"}, {"fw", "0"}});
    for (auto& [which, count] : more.items())
        if (auto times = readOrRefuse<int64_t>(count)) change.add(counts / which, times);
}

Path levelsOfAll() { return {"levels", "LV"}; }

} // namespace

void Accounts::addUpLevels(Change& change, const Path& own) {
    auto counted = change.get(own);
    for (auto& [level, counts] : counted.items()) countLevel(change, levelsOfAll() / level, counts);
    change.set(own, nullptr);
}

/// A start and a win each come twice: plain, and with the flags that say whether it was the player's first.
Json UpdateLevelStats(Change& change, const Caller&, const Json& arguments) {
    auto given = [&](const char* key) {
        return readOrRefuse<std::optional<int>>(Tree::member(arguments, key));
    };
    int level = given("level").value_or(-1), status = given("status").value_or(-1);
    if (level < 0 || level >= int(Accounts::MostLevels) || status < 0 || status > 1)
        throw Refusal("no such level or status");

    Json more;
    if (!given("fs") && !given("fw")) more[status ? "w" : "p"] = 1;
    // Without first starts games show no share of who has failed: one player alone is no measure.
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

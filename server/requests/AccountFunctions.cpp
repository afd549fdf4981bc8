#include "platform/CleanLine.h"
#include "records/AuthUser.h"
#include "records/UserStats_Node.h"
#include "server/account/Accounts.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/requests/Rights.h"

#include <algorithm>

namespace {

/// Stores the ids of the player's device. They are only information for developers, and never give access to
/// an account.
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

/// Converts a statistics record from the old layout to the new one. Then deletes the member "l", which marks
/// the old layout.
Json updateStats1(Change& change, const Caller& caller, const Json&) {
    auto stats = change.read<UserStats_Node>(Accounts::statsOf(caller));
    if (stats.oldLayout.empty()) return success();
    stats.multiplayerStats.totalPlayed = std::max(stats.multiplayerStats.totalPlayed, 0);
    auto rewritten = recordJson(stats);
    for (auto* part : {"m", "s", "c"}) change.set(Accounts::statsOf(caller) / part, rewritten[part]);
    change.set(Accounts::statsOf(caller) / "l", nullptr);
    return success();
}

/// Sets the version of the player's statistics to 1. Returns the number of power aims, because older clients
/// read it.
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

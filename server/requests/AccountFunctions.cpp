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
void storeDeviceIds(Change& change, const Caller& caller, const Json& arguments) {
    for (auto* key : {"os", "aId", "advertisingId"})
        if (auto id = readOrRefuse<std::string>(Tree::member(arguments, key)); !id.empty())
            change.set({"system", "accounts", caller.uid, key}, id.substr(0, 128));
}

} // namespace

/// Creates the profile of a new guest, if there is none yet. Returns the player's profile and statistics.
Json onAuthentication(Change& change, const Caller& caller, const Json& arguments) {
    constexpr int IsNoGuest = 201; // status code, the member "m" of the reply
    if (!Accounts::userOf(change, caller.uid).providers.empty()) return {{"s", true}, {"m", IsNoGuest}};
    Path user{"default", "E", caller.uid};
    if (change.get(user).is_null()) {
        auto guest = readOrRefuse<AuthUser>(arguments);
        if (cleanLine(guest.name).empty()) guest.name = "Guest";
        // The keys are those of `AuthUser`. "p" is the sign-in provider, and "ap" the list of all providers.
        // A guest isn't signed in at the social network, so their id there ("f") is empty.
        Rights::write(change, caller,
                      {{user / "a", guest.avatarId},
                       {user / "c", guest.countryId},
                       {user / "n", guest.name},
                       {user / "p", AuthUser::Guest},
                       {user / "f", ""},
                       {user / "ap", AuthUser::Guest}});
    }
    storeDeviceIds(change, caller, arguments);
    auto reply = success();
    reply["stats"] = jsonText(change.get(Accounts::statsPath(caller)));
    reply["user"] = jsonText(change.get(user));
    return reply;
}

Json addAndUpdateAndroidId(Change& change, const Caller& caller, const Json& arguments) {
    storeDeviceIds(change, caller, arguments);
    return success();
}

/// Converts a statistics record from the old layout to the new one. Then deletes the member "l", which marks
/// the old layout.
Json updateStats1(Change& change, const Caller& caller, const Json&) {
    auto stats = change.read<UserStats_Node>(Accounts::statsPath(caller));
    if (stats.oldLayout.empty()) return success();
    // In clients, -1 means that the number was never loaded from the server.
    stats.multiplayerStats.totalPlayed = std::max(stats.multiplayerStats.totalPlayed, 0);
    auto rewritten = recordJson(stats);
    constexpr const char *OnlineMatches = "m", *SoloMatches = "s", *Campaign = "c";
    for (auto* part : {OnlineMatches, SoloMatches, Campaign})
        change.set(Accounts::statsPath(caller) / part, rewritten[part]);
    change.set(Accounts::statsPath(caller) / "l", nullptr);
    return success();
}

/// Sets the version of the player's statistics to 1. Returns the number of power aims, because older clients
/// read it.
Json oldUserBonuss(Change& change, const Caller& caller, const Json&) {
    change.set(Accounts::statsPath(caller) / "v", "1");
    auto reply = success();
    auto soloPowerAims = Accounts::statsPath(caller) / "s" / "s"; // `SoloStats_Node::total_PowerAim`
    reply["striker"] = change.read<int>(soloPowerAims);
    return reply;
}

/// Stores how many buddies and recent players fit into the player's lists. The client sends the numbers, and
/// the configuration limits them.
Json onBuddyNumberManager(Change& change, const Caller& caller, const Json& arguments) {
    auto& limits = *change.data.configured;
    auto storeLimit = [&](const char* argument, const char* key, int most) {
        auto& requested = Tree::member(arguments, argument);
        if (requested.is_null()) throw Refusal(argument + std::string(" is missing"));
        change.set(Accounts::friendSlotsOf(caller) / key, std::clamp(readOrRefuse<int>(requested), 0, most));
    };
    // Clients send one of these two numbers as the limit for buddies.
    storeLimit("freeBuddy", "fb", std::max(limits.max_buddy_count, limits.total_buddy));
    storeLimit("freeRecent", "fr", limits.max_recent_count);
    return success();
}

#include "server/account/Cards.h"

#include "server/account/Accounts.h"
#include "server/account/OwnedAssets.h"

#include <algorithm>
#include <utility>

namespace {

/// Returns the part of a player's statistics that other players see in the player's profile.
UserStats_Node shownOf(UserStats_Node own) {
    own.multiplayerStats.levelUp.clear();
    own.multiplayerStats.PowerAim = 0;
    own.soloStats.total_PowerAim = 0;
    // The client reports both numbers, so it could claim more wins than matches.
    own.soloStats.total_win = std::min(own.soloStats.total_win, own.soloStats.playedCount);
    own.challengeStats.starList.clear();
    UserStats_Node shown{.multiplayerStats = std::move(own.multiplayerStats),
                         .soloStats = own.soloStats,
                         .challengeStats = std::move(own.challengeStats),
                         .UserAssets = std::move(own.UserAssets)};
    if (own.extras && own.extras->friendSlots)
        shown.extras = PurchaseableItems{
            .friendSlots = SocialBuddies{.friendCount = own.extras->friendSlots->friendCount,
                                         .buddyCount = own.extras->friendSlots->buddyCount}};
    if (own.league) shown.league = CurrentLeagueData{.tier = own.league->tier};
    return shown;
}

} // namespace

AuthUser Cards::userOf(Change& change, const std::string& uid) {
    auto user = change.read<AuthUser>({"default", "E", uid});
    if (user.avatarId == "0") user.avatarId = user.fbId;
    if (user.countryId.empty()) user.countryId = "OT";
    return user;
}

UserInPs Cards::cardOf(Change& change, const std::string& uid) {
    auto user = userOf(change, uid);
    auto stats = change.read<UserStats_Node>(Accounts::statsOf({uid}));
    return {.avatarId = user.avatarId,
            .countryId = user.countryId,
            .name = user.name,
            .streak = stats.multiplayerStats.streak,
            .level = stats.multiplayerStats.level,
            .multiplayerStats = stats.multiplayerStats,
            .equippedAssets = OwnedAssets::worn(change, uid, stats.UserAssets),
            .uid = uid};
}

PublicRecord Cards::publicRecordOf(Change& change, const std::string& uid) {
    auto user = userOf(change, uid);
    auto stats = shownOf(change.read<UserStats_Node>(Accounts::statsOf({uid})));
    stats.UserAssets = OwnedAssets::worn(change, uid, std::move(stats.UserAssets));
    return {.name = std::move(user.name),
            .avatarId = std::move(user.avatarId),
            .countryId = std::move(user.countryId),
            .isAutomatic = Accounts::isAutomatic(change, uid),
            .stats = std::move(stats)};
}

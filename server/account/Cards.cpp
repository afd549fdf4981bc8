#include "server/account/Cards.h"

#include "server/account/Accounts.h"
#include "server/account/OwnedAssets.h"

#include <algorithm>
#include <utility>

namespace {

/// Returns the part of a player's statistics that other players see in the player's profile.
UserStats_Node publicStats(UserStats_Node stats) {
    // Other players don't get these private fields.
    stats.multiplayerStats.levelUp.clear();
    stats.multiplayerStats.PowerAim = 0;
    stats.soloStats.total_PowerAim = 0;
    // The client reports both numbers, so it could claim more wins than matches.
    stats.soloStats.total_win = std::min(stats.soloStats.total_win, stats.soloStats.playedCount);
    stats.challengeStats.starList.clear(); // the stars of each level; `starCollected` has their total
    UserStats_Node shown{.multiplayerStats = std::move(stats.multiplayerStats),
                         .soloStats = stats.soloStats,
                         .challengeStats = std::move(stats.challengeStats),
                         .UserAssets = std::move(stats.UserAssets)};
    // Shows how many friends the player has, but not how many they can have.
    if (stats.extras && stats.extras->friendSlots)
        shown.extras = PurchaseableItems{
            .friendSlots = SocialBuddies{.friendCount = stats.extras->friendSlots->friendCount,
                                         .buddyCount = stats.extras->friendSlots->buddyCount}};
    if (stats.league) shown.league = CurrentLeagueData{.tier = stats.league->tier};
    return shown;
}

} // namespace

AuthUser Cards::userOf(Change& change, const std::string& uid) {
    auto user = change.read<AuthUser>({"default", "E", uid});
    constexpr const char *SocialPortrait = "0", *UnknownCountry = "OT";
    if (user.avatarId == SocialPortrait) user.avatarId = user.fbId;
    if (user.countryId.empty()) user.countryId = UnknownCountry;
    return user;
}

/// Returns the data about a player that the other players of a match get.
UserInPs Cards::profileOf(Change& change, const std::string& uid) {
    auto user = userOf(change, uid);
    auto stats = change.read<UserStats_Node>(Accounts::statsPath({uid}));
    return {.avatarId = user.avatarId,
            .countryId = user.countryId,
            .name = user.name,
            .streak = stats.multiplayerStats.streak,
            .level = stats.multiplayerStats.level,
            .multiplayerStats = stats.multiplayerStats,
            .equippedAssets = OwnedAssets::onlyUsable(change, uid, stats.UserAssets),
            .uid = uid};
}

/// Returns what other players see in the player's profile.
PublicRecord Cards::publicRecordOf(Change& change, const std::string& uid) {
    auto user = userOf(change, uid);
    auto stats = publicStats(change.read<UserStats_Node>(Accounts::statsPath({uid})));
    stats.UserAssets = OwnedAssets::onlyUsable(change, uid, std::move(stats.UserAssets));
    return {.name = std::move(user.name),
            .avatarId = std::move(user.avatarId),
            .countryId = std::move(user.countryId),
            .isAutomatic = Accounts::isAutomatic(change, uid),
            .stats = std::move(stats)};
}

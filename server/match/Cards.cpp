#include "server/match/Cards.h"

#include "records/UserStats_Node.h"
#include "server/account/Accounts.h"
#include "server/store/OwnedAssets.h"

AuthUser Cards::userOf(Change& change, const std::string& uid) {
    auto user = change.read<AuthUser>({"default", "E", uid});
    if (user.avatarId == "0") user.avatarId = user.fbId;
    if (user.countryId.empty()) user.countryId = "OT";
    return user;
}

UserInPs Cards::cardOf(Change& change, const std::string& uid) {
    auto user = userOf(change, uid);
    auto stats = change.read<UserStats_Node>(Accounts::statsOf({uid}));
    return {.a = user.avatarId,
            .c = user.countryId,
            .n = user.name,
            .s = stats.multiplayerStats.streak,
            .l = stats.multiplayerStats.level,
            .m = stats.multiplayerStats,
            .z = OwnedAssets::worn(change, uid, stats.UserAssets)};
}

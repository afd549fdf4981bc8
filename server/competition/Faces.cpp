#include "server/competition/Faces.h"

#include "records/BuiltInAssets.h"
#include "server/account/Accounts.h"
#include "server/account/Cards.h"
#include "server/competition/Rivals.h"
#include "server/records/Function.h"

/// Returns what a league or leaderboard shows of a player. `Rival` is an automatic player.
ListedPlayer ListedPlayer::of(Change& change, const std::string& uid) {
    if (auto rival = Rival::find(change.data, uid))
        return {.name = rival->person.name,
                .country = rival->person.country,
                .avatar = rival->person.avatar,
                .level = rival->levelAt(change.now)};
    auto profile = Cards::profileOf(change, uid);
    auto* avatar = profile.equippedAssets.find(equippedKey(AssetType::AVATAR));
    return {.name = std::move(profile.name),
            .country = std::move(profile.countryId),
            .avatar = std::move(profile.avatarId),
            .equippedAvatar = avatar && !isDefaultAsset(*avatar) ? std::to_string(*avatar) : "",
            .level = profile.level};
}

void ListedPlayer::prefetch(Change& change, const std::string& uid) {
    if (Rival::find(change.data, uid)) return;
    for (auto path : {Path{"default", "E", uid}, {"default", "Y", uid}, {"system", "assets", uid}})
        change.prefetch(path);
}

/// Returns the public profile of any player, including guests and automatic players.
Json getPublicRecord(Change& change, const Caller&, const Json& arguments) {
    auto uid = readOrRefuse<std::string>(Tree::member(arguments, "uid"));
    if (auto rival = Rival::find(change.data, uid)) return recordJson(rival->profile(change.now));
    if (Accounts::userOf(change, uid).uid.empty()) throw Refusal("there is no such player");
    return recordJson(Cards::publicRecordOf(change, uid));
}

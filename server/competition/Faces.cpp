#include "server/competition/Faces.h"

#include "records/BuiltInAssets.h"
#include "server/account/Accounts.h"
#include "server/account/Cards.h"
#include "server/competition/Rivals.h"
#include "server/records/Function.h"

Face Face::of(Change& change, const std::string& uid) {
    if (auto rival = Rival::find(change.data, uid))
        return {.name = rival->person.name,
                .country = rival->person.country,
                .avatar = rival->person.avatar,
                .level = rival->levelAt(change.now)};
    auto card = Cards::cardOf(change, uid);
    auto* worn = card.equippedAssets.find(equippedKey(AssetType::AVATAR));
    return {.name = std::move(card.name),
            .country = std::move(card.countryId),
            .avatar = std::move(card.avatarId),
            .collected = worn && !isDefaultAsset(*worn) ? std::to_string(*worn) : "",
            .level = card.level};
}

void Face::prefetch(Change& change, const std::string& uid) {
    if (Rival::find(change.data, uid)) return;
    for (auto place : {Path{"default", "E", uid}, {"default", "Y", uid}, {"system", "assets", uid}})
        change.prefetch(place);
}

/// Returns the public profile of any player, including guests and automatic players.
Json getPublicRecord(Change& change, const Caller&, const Json& arguments) {
    auto uid = readOrRefuse<std::string>(Tree::member(arguments, "uid"));
    if (auto rival = Rival::find(change.data, uid)) return recordJson(rival->card(change.now));
    if (Accounts::userOf(change, uid).uid.empty()) throw Refusal("there is no such player");
    return recordJson(Cards::publicRecordOf(change, uid));
}

#include "online/hud/OnlineSeating.h"

#include "platform/Texts.h"
#include "rules/Seats.h"
#include "shared/Portrait.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

namespace {

/// Returns a player's data from the match's `Users_Node` record, or nothing if that record hasn't arrived.
std::optional<Users_Node::Player> userAt(int seat) {
    auto& users = localStorage().node_U;
    return users ? std::optional(users->player(chosenMatch().IsGame2VS2() ? seat : seat / 2)) : std::nullopt;
}

/// Returns a player's data, combined from the player status and the `Users_Node` record.
UserInPs playerAt(const PlayerStatus& match, int seat) {
    bool four = chosenMatch().IsGame2VS2();
    auto* announced = match.otherPlayers.find(Seats::getPlayerId_ToString(seat, match.seatCount == 4));
    UserInPs player = announced                          ? *announced
                      : match.opponentOrPartner && !four ? *match.opponentOrPartner
                                                         : UserInPs{};
    auto known = userAt(seat);
    if (!known) return player;
    if (player.name.empty()) player.name = known->name;
    if (player.avatarId.empty()) player.avatarId = known->avatarid;
    if (player.countryId.empty()) player.countryId = known->countryid;
    if (known->stats) player.level = known->stats->multiplayerStats.level;
    return player;
}

SeatedPlayer seated(const UserInPs& player) {
    auto portrait = portraitOf(player);
    return {.name = player.name,
            .avatar = portrait.avatar,
            .frame = portrait.frame,
            .country = player.countryId == "OT" ? "" : player.countryId, // "OT" stands for any other country
            .level = player.level,
            .card = {.uid = player.uid,
                     .name = player.name,
                     .avatarId = player.avatarId,
                     .countryId = player.countryId,
                     .level = player.level,
                     .worn = player.equippedAssets}};
}

} // namespace

Seating seatOnlinePlayers(const PlayerStatus& match) {
    Seating seats;
    int own = localStorage().online_me_playerIndex;
    for (int seat = 0; seat < int(seats.size()); seat += chosenMatch().IsGame2VS2() ? 1 : 2) {
        if (seat != own) {
            auto& other = seats[size_t(seat)] = seated(playerAt(match, seat));
            if (auto user = userAt(seat)) {
                other.card.chats = user->chat_status == 1;
                other.card.version = user->vcode;
            }
            continue;
        }
        // Use the level from the start of the match. A new level is announced only on the result screen.
        auto user = userAt(seat);
        int level = user && user->stats ? user->stats->multiplayerStats.level : onlineStats().level;
        seats[size_t(seat)] = seated({.avatarId = PlayerIdentity::PlayerAvatarId(),
                                      .countryId = PlayerIdentity::PlayerCountry(),
                                      .name = app().the<Texts>().translate("YOU").value_or(""),
                                      .level = level,
                                      .equippedAssets = equippedAssets()});
    }
    return seats;
}

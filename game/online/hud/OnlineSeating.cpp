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
    if (!users) return {};
    // A match of two has the seats 0 and 2, but the entries 0 and 1.
    int entry = chosenMatch().IsGame2VS2() ? seat : seat / 2;
    return users->player(entry);
}

/// Returns a player's data, combined from the player status and the `Users_Node` record.
UserInPs playerAt(const PlayerStatus& match, int seat) {
    bool isMatchOfFour = chosenMatch().IsGame2VS2();
    auto* statusPlayer = match.otherPlayers.find(Seats::getPlayerId_ToString(seat, match.seatCount == 4));
    UserInPs player;
    if (statusPlayer)
        player = *statusPlayer;
    else if (match.opponentOrPartner && !isMatchOfFour) // the only other player in a match of two
        player = *match.opponentOrPartner;
    auto user = userAt(seat);
    if (!user) return player;
    if (player.name.empty()) player.name = user->name;
    if (player.avatarId.empty()) player.avatarId = user->avatarid;
    if (player.countryId.empty()) player.countryId = user->countryid;
    if (user->stats) player.level = user->stats->multiplayerStats.level;
    return player;
}

SeatedPlayer toSeatedPlayer(const UserInPs& player) {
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
                     .equippedAssets = player.equippedAssets}};
}

} // namespace

Seating seatOnlinePlayers(const PlayerStatus& match) {
    Seating seats;
    int ownSeat = localStorage().online_me_playerIndex;
    int seatDistance = chosenMatch().IsGame2VS2() ? 1 : 2; // a match of two has the seats 0 and 2
    for (int seat = 0; seat < int(seats.size()); seat += seatDistance) {
        if (seat != ownSeat) {
            auto& other = seats[size_t(seat)];
            other = toSeatedPlayer(playerAt(match, seat));
            if (auto user = userAt(seat)) {
                other.card.hasChatOn = user->chat_status == 1;
                other.card.versionCode = user->vcode;
            }
            continue;
        }
        // Use the level from the start of the match. A new level is announced only on the result screen.
        auto user = userAt(seat);
        int level = user && user->stats ? user->stats->multiplayerStats.level : onlineStats().level;
        seats[size_t(seat)] = toSeatedPlayer({.avatarId = PlayerIdentity::PlayerAvatarId(),
                                              .countryId = PlayerIdentity::PlayerCountry(),
                                              .name = app().singleton<Texts>().translate("YOU").value_or(""),
                                              .level = level,
                                              .equippedAssets = equippedAssets()});
    }
    return seats;
}

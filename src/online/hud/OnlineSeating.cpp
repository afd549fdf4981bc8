/*
 * Collects what the panels show of the players in an online match. seatOnlinePlayers() walks the
 * seats in play, takes the own player from what this device stores and the others from playerAt(),
 * which merges two records. Both kinds then pass through seated(), which turns ids into pictures.
 */
#include "online/hud/OnlineSeating.h"

#include "platform/Texts.h"
#include "shared/AvatarsList.h"
#include "shared/Seats.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Cosmetics.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"

namespace {

/// What both records say of a player, in the form of the first.
UserInPs playerAt(const PlayerStatus& match, int seat) {
    bool four = userPrefs().IsGame2VS2();
    auto* announced = match.ao.find(Seats::getPlayerId_ToString(seat));
    // `o` holds a single player, so it can stand in for a missing entry only in a match of two.
    // With four it wouldn't tell whose seat it is.
    UserInPs player = announced ? *announced : match.o && !four ? *match.o : UserInPs{};
    auto& users = localStorage().node_U;
    if (!users) return player;
    // In a match of two the players sit at seats 0 and 2 but are numbered 0 and 1 here: 2 / 2 = 1.
    auto known = users->player(four ? seat : seat / 2);
    if (player.n.empty()) player.n = known.name;
    if (player.a.empty()) player.a = known.avatarid;
    if (player.c.empty()) player.c = known.countryid;
    // Name, avatar and country only fill gaps; the level from the stats replaces the one above.
    if (known.stats) player.l = known.stats->multiplayerStats.level;
    return player;
}

SeatedPlayer seated(const UserInPs& player) {
    SeatedPlayer shown{.name = player.n,
                       .avatar = AvatarsList::getImage(player.a),
                       .country = player.c == "OT" ? "" : player.c, // from anywhere
                       .level = player.l};
    // What the player has put on goes first, where this device has the picture.
    auto* looks = Prefs::ActiveAssetStore ? find<Cosmetics>() : nullptr;
    if (!looks) return shown;
    if (auto* avatar = player.z.find("a3"))
        if (auto look = looks->avatar(std::to_string(*avatar)); !look.empty()) shown.avatar = look;
    if (auto* frame = player.z.find("a4"))
        if (auto look = looks->frame(*frame); !look.empty()) shown.frame = look;
    return shown;
}

} // namespace

Seating seatOnlinePlayers(const PlayerStatus& match) {
    Seating seats;
    int own = localStorage().online_me_playerIndex;
    // A match of two visits the even seats only, and the odd ones keep their defaults.
    for (int seat = 0; seat < int(seats.size()); seat += userPrefs().IsGame2VS2() ? 1 : 2) {
        if (seat != own) {
            seats[size_t(seat)] = seated(playerAt(match, seat));
            continue;
        }
        auto& stats = userPrefs().PlayerStats();
        seats[size_t(seat)] = seated({.a = UserPrefs::PlayerAvatarId(),
                                      .c = UserPrefs::PlayerCountry(),
                                      .n = app().the<Texts>().translate("YOU").value_or(""),
                                      .l = stats.multiplayerStats.level,
                                      .z = stats.UserAssets});
    }
    return seats;
}

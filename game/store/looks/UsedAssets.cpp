#include "store/looks/UsedAssets.h"

#include "records/BuiltInAssets.h"
#include "records/GameTypes.h"
#include "rules/Seats.h"
#include "shared/AssetsList.h"

#include <algorithm>
#include <utility>

namespace {

/// Returns the equipped item of a type. 0 if there is none, or if this version has no picture of it.
int wornBy(const TextMap<int>& worn, AssetType type) {
    auto* id = worn.find(equippedKey(type));
    return id && assetsList().IsAssetAvailable(*id, type) ? *id : 0;
}

int ownSeat(const PlayerStatus& match) {
    return std::max(0, Seats::getPlayerId(match.ownSeat, match.seatCount == 4));
}

const UserInPs* playerAt(int seat, const PlayerStatus& match) {
    if (match.seatCount != 4) return match.opponentOrPartner ? &*match.opponentOrPartner : nullptr;
    return match.otherPlayers.find(Seats::getPlayerId_ToString(seat, true));
}

/// There are two standard sets of tokens, 75 and 76. Returns the other one, or 0 if `puck` isn't a standard
/// set.
int otherUsual(int puck) { return puck == 75 ? 76 : puck == 76 ? 75 : 0; }

void choosePucks(UsedAssets& used, const TextMap<int>& own, const PlayerStatus& match) {
    constexpr int OfOtherTeam[] = {1, 0, 3, 2};
    int seat = ownSeat(match);
    bool isFreestyle = match.variant == int(GameModeEnum::FREESTYLE);
    bool isBlack = !isFreestyle && (seat == 0 || (match.seatCount == 4 && seat == 2));
    int &black = used.BlackToken, &white = used.WhiteToken;
    int &mine = isBlack ? black : white, &theirs = isBlack ? white : black;

    mine = used.QueenToken = wornBy(own, AssetType::PUCK);
    auto* other = playerAt(OfOtherTeam[seat], match);
    theirs = other ? wornBy(other->equippedAssets, AssetType::PUCK) : 0;
    if (mine && theirs == mine) theirs = otherUsual(mine) ? otherUsual(mine) : isBlack ? 75 : 76;
    if (!theirs) theirs = otherUsual(mine);
    if (!mine) mine = otherUsual(theirs);
    // Set 75 is white and set 76 is black. In freestyle, they are swapped if they have been assigned to the
    // wrong colour.
    if (isFreestyle && (white == 76 || black == 75)) std::swap(black, white);
}

} // namespace

UsedAssets SetAsset_Ingame(const TextMap<int>& own, const PlayerStatus& match) {
    UsedAssets used{.Theme = wornBy(own, AssetType::THEME)};
    for (int seat = 0; seat < 4; seat += match.seatCount == 4 ? 1 : 2) {
        auto* player = seat == ownSeat(match) ? nullptr : playerAt(seat, match);
        used.striker[size_t(seat)] = wornBy(player ? player->equippedAssets : own, AssetType::STRIKER);
    }
    choosePucks(used, own, match);
    return used;
}

std::vector<UserTheme> allUsersThemes(const UserInPs& own, const PlayerStatus& match) {
    int ownTheme = wornBy(own.equippedAssets, AssetType::THEME);
    std::vector<UserTheme> all{{ownTheme ? ownTheme : defaultAssetOf(AssetType::THEME), own}};
    for (int seat = 0; seat < 4; seat += match.seatCount == 4 ? 1 : 2) {
        auto* player = seat == ownSeat(match) ? nullptr : playerAt(seat, match);
        auto* theme = player ? player->equippedAssets.find(equippedKey(AssetType::THEME)) : nullptr;
        if (theme && (match.seatCount != 4 || assetsList().IsAssetAvailable(*theme, AssetType::THEME)))
            all.push_back({*theme, *player});
    }
    return all;
}

#include "store/looks/UsedAssets.h"

#include "records/BuiltInAssets.h"
#include "records/GameTypes.h"
#include "rules/Seats.h"
#include "shared/AssetsList.h"

#include <algorithm>
#include <utility>

namespace {

/// Returns the equipped item of a type. 0 if there is none, or if this version has no picture of it.
int equippedAsset(const TextMap<int>& equipped, AssetType type) {
    auto* id = equipped.find(equippedKey(type));
    return id && assetsList().IsAssetAvailable(*id, type) ? *id : 0;
}

int ownSeat(const PlayerStatus& match) {
    return std::max(0, Seats::getPlayerId(match.ownSeat, match.seatCount == 4));
}

const UserInPs* playerAt(int seat, const PlayerStatus& match) {
    if (match.seatCount != 4) return match.opponentOrPartner ? &*match.opponentOrPartner : nullptr;
    return match.otherPlayers.find(Seats::getPlayerId_ToString(seat, true));
}

/// There are two standard sets of tokens, 75 and 76. Returns the other one, or 0 if `tokenSet` isn't a
/// standard set.
int otherStandardSet(int tokenSet) { return tokenSet == 75 ? 76 : tokenSet == 76 ? 75 : 0; }

void choosePucks(UsedAssets& used, const TextMap<int>& ownAssets, const PlayerStatus& match) {
    constexpr int OpponentSeats[] = {1, 0, 3, 2};
    int seat = ownSeat(match);
    bool isFreestyle = match.variant == int(GameModeEnum::FREESTYLE);
    bool isBlack = !isFreestyle && (seat == 0 || (match.seatCount == 4 && seat == 2));
    int &black = used.BlackToken, &white = used.WhiteToken;
    int &ownSet = isBlack ? black : white, &opponentSet = isBlack ? white : black;

    ownSet = used.QueenToken = equippedAsset(ownAssets, AssetType::PUCK);
    auto* opponent = playerAt(OpponentSeats[seat], match);
    opponentSet = opponent ? equippedAsset(opponent->equippedAssets, AssetType::PUCK) : 0;
    if (ownSet && opponentSet == ownSet)
        opponentSet = otherStandardSet(ownSet) ? otherStandardSet(ownSet) : isBlack ? 75 : 76;
    if (!opponentSet) opponentSet = otherStandardSet(ownSet);
    if (!ownSet) ownSet = otherStandardSet(opponentSet);
    // Set 75 is white and set 76 is black. In freestyle, they are swapped if they have been assigned to the
    // wrong colour.
    if (isFreestyle && (white == 76 || black == 75)) std::swap(black, white);
}

} // namespace

UsedAssets SetAsset_Ingame(const TextMap<int>& ownAssets, const PlayerStatus& match) {
    UsedAssets used{.Theme = equippedAsset(ownAssets, AssetType::THEME)};
    for (int seat = 0; seat < 4; seat += match.seatCount == 4 ? 1 : 2) {
        auto* player = seat == ownSeat(match) ? nullptr : playerAt(seat, match);
        used.striker[size_t(seat)] =
            equippedAsset(player ? player->equippedAssets : ownAssets, AssetType::STRIKER);
    }
    choosePucks(used, ownAssets, match);
    return used;
}

std::vector<UserTheme> allUsersThemes(const UserInPs& ownPlayer, const PlayerStatus& match) {
    int ownTheme = equippedAsset(ownPlayer.equippedAssets, AssetType::THEME);
    std::vector<UserTheme> themes{{ownTheme ? ownTheme : defaultAssetOf(AssetType::THEME), ownPlayer}};
    for (int seat = 0; seat < 4; seat += match.seatCount == 4 ? 1 : 2) {
        auto* player = seat == ownSeat(match) ? nullptr : playerAt(seat, match);
        auto* theme = player ? player->equippedAssets.find(equippedKey(AssetType::THEME)) : nullptr;
        if (theme && (match.seatCount != 4 || assetsList().IsAssetAvailable(*theme, AssetType::THEME)))
            themes.push_back({*theme, *player});
    }
    return themes;
}

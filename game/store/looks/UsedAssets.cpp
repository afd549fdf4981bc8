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

/// The distance from one player's seat to the next. Two players have the seats 0 and 2.
int seatStep(const PlayerStatus& match) { return match.seatCount == 4 ? 1 : 2; }

/// The ids of the two standard sets of tokens.
constexpr int WhiteSet = 75, BlackSet = 76;

/// Returns the other standard set, or 0 if `tokenSet` isn't a standard set.
int otherStandardSet(int tokenSet) {
    return tokenSet == WhiteSet ? BlackSet : tokenSet == BlackSet ? WhiteSet : 0;
}

/// Chooses the look of the black and white tokens and the queen. Each colour gets the set that its player has
/// equipped, or 0 for the standard look. Both colours must look different.
void choosePucks(UsedAssets& used, const TextMap<int>& ownAssets, const PlayerStatus& match) {
    // The opponent of each seat in a match of four. In a match of two, `playerAt` ignores the seat.
    constexpr int OpponentSeats[] = {1, 0, 3, 2};
    int seat = ownSeat(match);
    bool isFreestyle = match.variant == int(GameModeEnum::FREESTYLE); // the players have no colours
    bool isBlackSeat = seat == 0 || (match.seatCount == 4 && seat == 2);
    bool isBlack = !isFreestyle && isBlackSeat;
    int &black = used.BlackToken, &white = used.WhiteToken;
    int &ownSet = isBlack ? black : white, &opponentSet = isBlack ? white : black;
    used.QueenToken = equippedAsset(ownAssets, AssetType::PUCK);
    ownSet = used.QueenToken;
    auto* opponent = playerAt(OpponentSeats[seat], match);
    opponentSet = opponent ? equippedAsset(opponent->equippedAssets, AssetType::PUCK) : 0;
    bool isSameSet = ownSet && opponentSet == ownSet;
    if (isSameSet) {
        // The opponent's tokens get the other standard set. If `ownSet` isn't a standard set, `otherSet` is
        // 0, and they get the standard set of their colour.
        int otherSet = otherStandardSet(ownSet), setOfOpponentColour = isBlack ? WhiteSet : BlackSet;
        opponentSet = otherSet ? otherSet : setOfOpponentColour;
    }
    // If one player has no set and the other player uses a standard set, the first player's tokens get the
    // other standard set.
    if (!opponentSet) opponentSet = otherStandardSet(ownSet);
    if (!ownSet) ownSet = otherStandardSet(opponentSet);
    // In freestyle, the standard sets may have been assigned to the wrong colour.
    if (isFreestyle && (white == BlackSet || black == WhiteSet)) std::swap(black, white);
}

} // namespace

UsedAssets SetAsset_Ingame(const TextMap<int>& ownAssets, const PlayerStatus& match) {
    UsedAssets used{.Theme = equippedAsset(ownAssets, AssetType::THEME)};
    for (int seat = 0; seat < 4; seat += seatStep(match)) { // two players have the seats 0 and 2
        // `player` is null at the player's own seat and at empty seats. Both get the player's own striker.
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
    for (int seat = 0; seat < 4; seat += seatStep(match)) { // two players have the seats 0 and 2
        auto* player = seat == ownSeat(match) ? nullptr : playerAt(seat, match);
        auto* theme = player ? player->equippedAssets.find(equippedKey(AssetType::THEME)) : nullptr;
        // In a match of two, the list may contain a board that this version of the game has no pictures of.
        // The player sees that board in the list, but can't choose it.
        if (theme && (match.seatCount != 4 || assetsList().IsAssetAvailable(*theme, AssetType::THEME)))
            themes.push_back({*theme, *player});
    }
    return themes;
}

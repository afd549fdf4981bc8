#pragma once

#include "records/PlayerStatus.h"

#include <array>

/// The ids of the items that this device shows in a match. 0 is the standard look.
struct UsedAssets {
    int Theme = 0;
    /// The striker of each seat, 0 to 3.
    std::array<int, 4> striker = {};
    int BlackToken = 0, WhiteToken = 0, QueenToken = 0;

    bool operator==(const UsedAssets&) const = default;
};

/// Returns the items to show in a match. `ownAssets` has the local player's items, and `match` those of the
/// other players.
///
/// The tokens of each colour look as the player of that colour has chosen. If both players use the same set,
/// the opponent's tokens get a standard look.
UsedAssets SetAsset_Ingame(const TextMap<int>& ownAssets, const PlayerStatus& match);

/// A player in a match, with the board design that they have equipped.
struct UserTheme {
    int theme = 0;
    UserInPs player;
};
/// Returns the board designs that the local player can choose from: their own, then those of the other
/// players in the match.
std::vector<UserTheme> allUsersThemes(const UserInPs& ownPlayer, const PlayerStatus& match);

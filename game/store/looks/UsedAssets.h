#pragma once

#include "records/PlayerStatus.h"

#include <array>

/// The ids of the assets that this device shows in a match. 0 is the standard look.
struct UsedAssets {
    int Theme = 0;
    /// The striker of each seat, 0 to 3.
    std::array<int, 4> striker = {};
    int BlackToken = 0, WhiteToken = 0, QueenToken = 0;

    bool operator==(const UsedAssets&) const = default;
};

/// Returns the assets to show in a match. `own` are those of the local player; `match` has those of the
/// others.
///
/// The tokens of each colour look as their player has chosen. If both players use the same set, the
/// opponent's tokens get a standard look.
UsedAssets SetAsset_Ingame(const TextMap<int>& own, const PlayerStatus& match);

/// The board of one player in a match.
struct UserTheme {
    int theme = 0;
    UserInPs player;
};
/// Returns the boards that the local player can choose from, starting with the player's own. In a match of
/// four, boards without a picture in this version are left out.
std::vector<UserTheme> allUsersThemes(const UserInPs& own, const PlayerStatus& match);

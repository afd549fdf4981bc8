#pragma once

#include "records/PlayerStatus.h"

#include <array>

/// The assets that a match shows at this device, by their ids; 0 is the usual look.
struct UsedAssets {
    int Theme = 0;
    /// By seat, 0 to 3.
    std::array<int, 4> striker = {};
    int BlackToken = 0, WhiteToken = 0, QueenToken = 0;

    bool operator==(const UsedAssets&) const = default;
};

/// From what the player at this device has on, and what the match's record says of the others. Each colour
/// wears what its player has on; were both sets the same, the other player's is the usual one.
UsedAssets SetAsset_Ingame(const TextMap<int>& own, const PlayerStatus& match);

/// The board of one of a match's players.
struct UserTheme {
    int theme = 0;
    UserInPs player;
};
/// Those to choose from, the own one first. Of four players only those whose board this device has a picture
/// of.
std::vector<UserTheme> allUsersThemes(const UserInPs& own, const PlayerStatus& match);

#pragma once

#include "server/records/Change.h"

/// How a player appears in a list. The data comes from the player's account or, for an automatic player, from
/// `Rival`. Data sent by clients is never used.
struct ListedPlayer {
    std::string name, country;
    std::string avatar;         ///< the avatar of the player's profile
    std::string equippedAvatar; ///< the equipped avatar that replaces it; empty if there is none
    int level = 0;

    static ListedPlayer of(Change& change, const std::string& uid);
    /// Starts to load a player's records. For a list, call this for all players before `ListedPlayer::of`, so
    /// that their records are loaded together.
    static void prefetch(Change& change, const std::string& uid);
};

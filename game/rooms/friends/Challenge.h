#pragma once

#include "shared/session/ChosenMatch.h"

#include <cstdint>
#include <optional>
#include <string>

/// A friend whom the player challenges to a match.
struct ChallengedFriend {
    std::string id, name;
    std::optional<int64_t> coins = {}; ///< as far as they are known
};

/// Makes the match's room and calls the friend to it. The player is told whether that has reached him, and
/// later if he hasn't come.
void sendChallenge(const ChallengedFriend& buddy, const ChosenMatch& match);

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

/// Makes the match's room and calls the friend to it.
void sendChallenge(const ChallengedFriend& buddy, const ChosenMatch& match);
/// Calls a friend to the room that the player is in, or to the side of it that `roomId` names. The player is
/// told whether that has reached him, and later if he hasn't come.
void callToRoom(const ChallengedFriend& buddy, const std::string& roomId = {});
/// He has been called a short while ago, and has neither come nor declined.
bool isCalled(const std::string& friendsId);
void forgetCall(const std::string& friendsId);
/// The player waits for nobody any more.
void RemovAll_ChallengeAgainToast();

#pragma once

#include "shared/session/ChosenMatch.h"

#include <cstdint>
#include <optional>
#include <string>

/// A friend whom the player challenges to a match.
struct ChallengedFriend {
    std::string id, name;
    std::optional<int64_t> coins = {}; ///< empty if not known
};

/// Creates a private room for the match, and invites the friend to it.
void sendChallenge(const ChallengedFriend& buddy, const ChosenMatch& match);
/// Invites a friend to the player's private room. In a room of two teams, `roomId` can also name the team.
/// The player is told whether the invitation was sent, and later if the friend hasn't come.
void callToRoom(const ChallengedFriend& buddy, const std::string& roomId = {});
/// Returns whether the friend was invited a short while ago, and has neither come nor declined.
bool isCalled(const std::string& friendsId);
void forgetCall(const std::string& friendsId);
/// Forgets all invitations and their messages, because the player no longer waits for a friend.
void RemovAll_ChallengeAgainToast();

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
/// Invites a friend to the player's current room. If the room has two teams, `roomId` is its number and the
/// letter of the friend's team, such as "12345678A".
void inviteToRoom(const ChallengedFriend& buddy, const std::string& roomId = {});
/// Returns whether the friend was invited a short while ago, and has neither come nor declined.
bool isInvited(const std::string& friendsId);
void removeInvitation(const std::string& friendsId);
/// Cancels all messages about invited friends who haven't come yet.
void RemovAll_ChallengeAgainToast();

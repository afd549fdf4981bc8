#pragma once

#include "platform/Reply.h"

#include <optional>
#include <string>

class DatabaseReference;
struct PushMessage;
struct Room;

// Sends push messages to friends. `pushMessages()` handles received messages, and knows which friends were
// challenged.

/// Loads a friend's push token into `FriendTokens`. `done` gets true if there is a token.
void FetchFriendsFcmToken(const std::string& uid, Reply<bool> done = {});
/// Notifies a friend that the player is online. `done` gets true if the push relay has accepted the message.
void SendOnlinePresenceFCM(const std::string& friendsId, Reply<bool> done = {});
void SendFriendRequestFCM(const std::string& friendsId, Reply<bool> done = {});
void SendChallengeCancelFCM(const std::string& friendsId, const std::string& roomId, Reply<bool> done = {});
/// Invites a friend to the room `roomId`, or to the current room if `roomId` is empty. A letter at the end of
/// `roomId` selects the friend's team.
void ChallengedTo(const std::string& friendsId, Reply<bool> done = {}, const std::string& roomId = {});

/// Returns the path of the room that a friend has invited the player to.
DatabaseReference challengeRoom(const PushMessage& challenge);
/// True if the room is open and has a free seat for the player, on any team.
bool hasFreeSeat(const PushMessage& challenge, const std::optional<Room>& room);

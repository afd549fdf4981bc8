#pragma once

#include "platform/Reply.h"

#include <optional>
#include <string>

class DatabaseReference;
struct PushMessage;
struct Room;

// Sends push messages to friends. `pushMessages()` handles received messages, and knows which friends were
// challenged.

/// Loads a friend's push token into `FriendTokens`. `known` gets true if there is a token.
void FetchFriendsFcmToken(const std::string& uid, Reply<bool> known = {});
/// Notifies a friend that the player is online. `sent` gets true if the push relay has accepted the message.
void SendOnlinePresenceFCM(const std::string& friendsId, Reply<bool> sent = {});
void SendFriendRequestFCM(const std::string& friendsId, Reply<bool> sent = {});
void SendChallengeCancelFCM(const std::string& friendsId, const std::string& roomId, Reply<bool> sent = {});
/// Invites a friend to the room `roomId`, or to the current room if `roomId` is empty. A letter at the end of
/// `roomId` selects the friend's team.
void ChallengedTo(const std::string& friendsId, Reply<bool> sent = {}, const std::string& roomId = {});

/// Returns the path of the room that a friend has invited the player to.
DatabaseReference roomOf(const PushMessage& challenge);
/// True if the room is open and has a free seat for the player, on any team.
bool hasPlace(const PushMessage& challenge, const std::optional<Room>& room);

#pragma once

#include "platform/Reply.h"

#include <optional>
#include <string>

class DatabaseReference;
struct PushMessage;
struct Room;

// Messages to friends. What comes from them is in `pushMessages()`, as is who has been challenged.

/// Reads it into `FriendTokens`.
void FetchFriendsFcmToken(const std::string& uid, Reply<bool> known = {});
// They answer whether the relay has taken it.
void SendOnlinePresenceFCM(const std::string& friendsId, Reply<bool> sent = {});
void SendFriendRequestFCM(const std::string& friendsId, Reply<bool> sent = {});
void SendChallengeCancelFCM(const std::string& friendsId, const std::string& roomId, Reply<bool> sent = {});
/// To the player's room, or to the side of it that `roomId` names.
void ChallengedTo(const std::string& friendsId, Reply<bool> sent = {}, const std::string& roomId = {});

/// The room that a friend has called the player to.
DatabaseReference roomOf(const PushMessage& challenge);
/// Whether it has a place for him still, on the side that he was called to.
bool hasPlace(const PushMessage& challenge, const std::optional<Room>& room);

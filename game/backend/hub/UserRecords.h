#pragma once

#include "platform/Reply.h"
#include "records/AuthUser.h"
#include "wire/Protocol.h"

class DatabaseReference;
struct PublicRecord;
struct UserStats_Node;

// User records on the server.

/// Returns the path of a player's `AuthUser` record.
DatabaseReference userNode(const std::string& uid);
/// Returns the path of the signed-in player's `UserStats_Node` record.
DatabaseReference ownStatsNode();

/// Callback for the result of a sign-in: the user record as JSON text, or an empty text if the sign-in
/// failed.
using SuccessAction = Reply<std::string>;

/// Time limit for a change of the user record. It is slightly longer than the session needs to notice a dead
/// connection, so that a failed change is reported as failed.
constexpr double UserChangeSeconds = Protocol::SilenceSeconds + 0.5;

/// Changes the signed-in player's user record on the server. `edit` gets the record that the server has now,
/// or an empty one for a new player, and returns false to leave it as it is. If another device changes the
/// record at the same time, `edit` is called again.
void updtateUse(std::function<bool(AuthUser&)> edit, SuccessAction success);
/// Changes the player's profile. Sends only what differs from this device's profile, and only if no other
/// device has changed the same. `done` gets true if the server has committed the change.
void updateUserInfo(const std::string& name, const std::string& imageUrl, const std::string& selectedCountry,
                    Reply<bool> done);

// The replies below get an empty value if the record doesn't exist or can't be read.

/// Loads the user record of any player.
void getUserInfo(const std::string& userId, Reply<std::optional<AuthUser>> done);
void getPublicRecord(const std::string& userId, Reply<std::optional<PublicRecord>> done);
/// Loads the signed-in player's own statistics from the server.
void getOwnStats(Reply<std::optional<UserStats_Node>> done);

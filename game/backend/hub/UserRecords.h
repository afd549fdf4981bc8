#pragma once

#include "platform/Reply.h"
#include "records/AuthUser.h"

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

/// Writes the signed-in player's user record to the server.
void updtateUse(const AuthUser& userData, SuccessAction success);
/// Changes the player's profile on the server, and then on this device. `done` gets true if the server has
/// committed the change.
void updateUserInfo(const std::string& name, const std::string& imageUrl, const std::string& selectedCountry,
                    Reply<bool> done);

// The replies below get an empty value if the record doesn't exist or can't be read.

/// Loads the user record of any player.
void getUserInfo(const std::string& userId, Reply<std::optional<AuthUser>> done);
void getPublicRecord(const std::string& userId, Reply<std::optional<PublicRecord>> done);
/// Loads the signed-in player's own statistics from the server.
void getOwnStats(Reply<std::optional<UserStats_Node>> done);

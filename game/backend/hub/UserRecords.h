#pragma once

#include "platform/Reply.h"
#include "records/AuthUser.h"

struct PublicRecord;
struct UserStats_Node;

// The user records that the server keeps.

/// The answer of every sign-in: the account's user record as JSON text, or none.
using SuccessAction = Reply<std::string>;

/// Writes the signed-in player's record.
void updtateUse(const AuthUser& userData, SuccessAction success);
/// Edits the profile, here too once it is kept; answers whether it is.
void updateUserInfo(const std::string& name, const std::string& imageUrl, const std::string& selectedCountry,
                    Reply<bool> done);

// Nothing where there is none, or it can't be had.

/// Of any player.
void getUserInfo(const std::string& userId, Reply<std::optional<AuthUser>> done);
void getPublicRecord(const std::string& userId, Reply<std::optional<PublicRecord>> done);
/// The signed-in player's own, as the server has it.
void getOwnStats(Reply<std::optional<UserStats_Node>> done);

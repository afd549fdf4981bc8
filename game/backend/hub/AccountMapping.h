#pragma once

#include "platform/Reply.h"

#include <string>

// Maps a player's id at a login provider to their account.

/// Finds the account that belongs to a user id at Apple or the social network. `done` gets the account's id,
/// or an empty text if none was found.
void getUserIdFromMapping(const std::string& providerUserId, Reply<std::string> done);
/// Stores the player's user ids at Apple and the social network on the server, unless the server has
/// confirmed them before.
void updateMapping();
void mapUser();
void ApplemapUser(const std::string& appleUserId);

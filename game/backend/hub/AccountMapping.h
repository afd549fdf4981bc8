#pragma once

#include "platform/Reply.h"

#include <string>

// Maps a player's id at a login provider to their account.

/// `done` gets the id of the account that a provider's user id belongs to. The id is empty if there is no
/// such account, or if the mapping can't be read.
void getUserIdFromMapping(const std::string& providerUserId, Reply<std::string> done);
/// Writes the mappings from the player's provider ids to their account, if the server hasn't confirmed them
/// yet.
void updateMapping();
void mapUser();
void ApplemapUser(const std::string& appleUserId);

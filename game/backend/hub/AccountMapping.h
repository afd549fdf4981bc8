#pragma once

#include "platform/Reply.h"

#include <string>

// Whose account an id at a provider is.

/// Answers the account of an id at either provider; none where it has none, or that can't be read.
void getUserIdFromMapping(const std::string& providerUserId, Reply<std::string> done);
/// Writes those of the player's own that the server isn't known to have.
void updateMapping();
void mapUser();
void ApplemapUser(const std::string& appleUserId);

#pragma once

#include "server/records/Change.h"
#include "shared/records/AuthUser.h"
#include "shared/records/PlayerStatus.h"

/// Players as the others are shown them: by their accounts, never by what a game says.
namespace Cards {

AuthUser userOf(Change& change, const std::string& uid);
UserInPs cardOf(Change& change, const std::string& uid);

} // namespace Cards

#pragma once

#include "records/AuthUser.h"
#include "records/PlayerStatus.h"
#include "records/PublicRecord.h"
#include "server/records/Change.h"

/// Players as the others are shown them: by their accounts, never by what a game says.
namespace Cards {

AuthUser userOf(Change& change, const std::string& uid);
UserInPs cardOf(Change& change, const std::string& uid);
PublicRecord publicRecordOf(Change& change, const std::string& uid);

} // namespace Cards

#pragma once

#include "records/AuthUser.h"
#include "records/PlayerStatus.h"
#include "records/PublicRecord.h"
#include "server/records/Change.h"

/// Players as other players see them. The data comes from the server's records, never from the request.
namespace Cards {

AuthUser userOf(Change& change, const std::string& uid);
UserInPs cardOf(Change& change, const std::string& uid);
PublicRecord publicRecordOf(Change& change, const std::string& uid);

} // namespace Cards

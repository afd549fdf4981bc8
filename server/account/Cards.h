#pragma once

#include "records/AuthUser.h"
#include "records/PlayerStatus.h"
#include "records/PublicRecord.h"
#include "server/records/Change.h"

/// The public profiles of players, which other players see. The data comes from the server's records, never
/// from a request.
namespace Cards {

AuthUser userOf(Change& change, const std::string& uid);
UserInPs profileOf(Change& change, const std::string& uid);
PublicRecord publicRecordOf(Change& change, const std::string& uid);

} // namespace Cards

#pragma once

#include "server/records/Change.h"

/// Counts the connected players of all servers that share their records.
namespace Online {

/// Reports this server's number of players to the other servers. Must be called once a minute.
void tell(Change& change, size_t here);
int64_t elsewhere(Change& change);

} // namespace Online

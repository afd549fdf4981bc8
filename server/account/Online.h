#pragma once

#include "server/records/Change.h"

/// Counts the connected players of all servers that share their records.
namespace Online {

/// Reports this server's number of players to the other servers. Must be called once a minute.
void report(Change& change, size_t players);
int64_t playersElsewhere(Change& change);

} // namespace Online

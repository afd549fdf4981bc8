#pragma once

#include "server/records/Change.h"

/// Players with a line, of all servers that share their records.
namespace Online {

/// Tells the others how many there are here; to be done once a minute.
void tell(Change& change, size_t here);
int64_t elsewhere(Change& change);

} // namespace Online

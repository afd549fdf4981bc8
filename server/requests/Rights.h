#pragma once

#include "server/records/Change.h"

/// What games may read and write themselves. All that has no row in the table is closed, and nothing is open
/// before the sign-in.
namespace Rights {

/// Refuses a place that the caller may not read.
void checkRead(Change& change, const Caller& caller, const Path& place);

/// Writes for a game, with all that follows from it; refuses all when one of them is not allowed.
void write(Change& change, const Caller& caller, std::vector<std::pair<Path, Json>> values,
           bool isLive = false);

} // namespace Rights

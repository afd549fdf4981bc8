#pragma once

#include "server/records/Change.h"

/// Counts how often all players together have started and won each level of the campaign.
namespace Levels {

/// Adds the counts of one server to the totals. Servers that share their records count separately and call
/// this function once a minute. Otherwise, all servers would keep writing to the same record.
void addToTotals(Change& change, const Path& serverCounts);

} // namespace Levels

#pragma once

#include "server/records/Change.h"

/// The three locked deals, of which one after the other opens.
namespace Deals {

/// Gives what a deal holds, once: it was paid for, whatever else has happened to it.
void credit(Change& change, const Caller& caller, int64_t number);
bool isClaimed(Change& change, const Caller& caller, int64_t number);

} // namespace Deals

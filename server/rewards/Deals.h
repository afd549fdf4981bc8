#pragma once

#include "server/records/Change.h"

/// The three locked deals, of which one after the other opens.
namespace Deals {

/// What one that is paid for brings, by kinds of goods.
TextMap<int64_t> contents(Change& change, const Caller& caller, int64_t number);
/// It has been paid for, and opens the next one.
void claim(Change& change, const Caller& caller, int64_t number);
bool isClaimed(Change& change, const Caller& caller, int64_t number);

} // namespace Deals

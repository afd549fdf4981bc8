#pragma once

#include "server/records/Change.h"

/// The three deals: packages of coins, gems and boosters, which are free or cost videos or money. When the
/// player claims a deal, the next one opens.
namespace Deals {

/// Returns the goods in a paid deal: amounts by kind.
TextMap<int64_t> contents(Change& change, const Caller& caller, int64_t number);
/// Marks a paid deal as claimed and opens the next one.
void claim(Change& change, const Caller& caller, int64_t number);
bool isClaimed(Change& change, const Caller& caller, int64_t number);

} // namespace Deals

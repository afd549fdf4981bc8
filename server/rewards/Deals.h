#pragma once

#include "server/records/Change.h"

/// The three deals: packages of coins, gems and boosters. A deal is free, or the player gets it for money or
/// for watching videos. When the player claims a deal, the next one opens.
namespace Deals {

/// Returns the goods in a paid deal: amounts by kind.
TextMap<int64_t> contents(Change& change, const Caller& caller, int64_t number);
/// Marks a paid deal as claimed and opens the next one.
void claim(Change& change, const Caller& caller, int64_t number);
bool isClaimed(Change& change, const Caller& caller, int64_t number);

} // namespace Deals

#pragma once

#include "server/records/Change.h"

/// Two piggy banks, one after the other: matches fill them, and a purchase breaks them.
namespace Piggy {

/// Puts a part of a match's fee into the player's, and tells his game.
void fill(Change& change, const std::string& uid, int64_t fee, std::string_view match);
/// What the bank of that number holds, as goods that are sold.
TextMap<int64_t> contents(Change& change, const Caller& caller, int64_t number);
/// It has been paid for, and the next one fills.
void breakBank(Change& change, const Caller& caller, int64_t number);
bool isBroken(Change& change, const Caller& caller, int64_t number);

} // namespace Piggy

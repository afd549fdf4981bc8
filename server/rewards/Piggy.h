#pragma once

#include "server/records/Change.h"

/// The two piggy banks. Matches fill them with coins, first one and then the other. The player must buy a
/// bank to get its coins.
namespace Piggy {

/// Adds a part of a match's fee to the player's piggy bank, and notifies their client.
void fill(Change& change, const std::string& uid, int64_t fee, std::string_view match);
/// Returns the goods in the piggy bank with this number.
TextMap<int64_t> contents(Change& change, const Caller& caller, int64_t number);
/// Opens a piggy bank that the player has bought. The next matches fill the other one.
void breakBank(Change& change, const Caller& caller, int64_t number);
bool isBroken(Change& change, const Caller& caller, int64_t number);

} // namespace Piggy

#pragma once

#include "records/HotWheel.h"
#include "server/records/Function.h"
#include "server/records/WriteRequest.h"

/// The hot wheel, a game of chance that all players play at the same time. Each turn of the wheel is called a
/// lobby.
///
/// The current lobby depends only on the clock. Its colour depends on the lobby's id and a secret. So all
/// servers turn the same wheel without any communication. Only the players' bets are stored. Each bet is
/// settled separately when its lobby ends.
namespace HotWheelLobbies {

/// Called when a client wants to read the hot wheel's public records. Starts the wheel if it isn't running
/// yet. Always returns true, because all players may read these records.
bool canRead(Change& change, const Caller& caller, const Path& path);
/// Updates the public records of the hot wheel to the current time.
void updateWheel(Change& change, const Path& record);
/// Pays a bet on the hot wheel when its lobby is over.
void settleBet(Change& change, const Path& record);
/// Delays the current turn of the hot wheel, or the settlement of a player's bet, by `pause` milliseconds.
/// Called after the server was paused, for each record with a deadline. Other records don't change.
void shiftTimes(Change& change, const Path& record, int64_t pause);

/// Deletes the player's bet on the hot wheel after its result was shown. The written value is the id of the
/// bet's lobby. If another device has placed a newer bet meanwhile, that bet stays.
void dismissBet(const WriteRequest& request);

/// Returns the colour that wins in this lobby, which is one turn of the hot wheel. No player may learn the
/// colour before the wheel has turned.
ColorCodeEnum colorOf(Change& change, int64_t lobby);

} // namespace HotWheelLobbies

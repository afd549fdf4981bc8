#pragma once

#include "server/records/PlainRequest.h"

/// Who has won most coins, of all players: this day, week and month, by the clock of UTC, and ever.
///
/// The first hundred stand in a list. Of the others it is only counted how many have won how much, in
/// `Buckets`: so nobody's rank needs more than a few records, and neither does a match, however many play.
/// Below the list, players whose coins differ by less than a four-thousandth share a rank.
namespace Boards {

enum Board { Day, Week, Month, Ever };

void win(Change& change, const std::string& uid, int64_t coins);
/// Servers that share their records would all write the boards all the time. So each keeps what its players
/// win for two seconds, and puts it on them at once.
void showWins(Change& change, const Path& waiting);
/// From 1; -1 for who has won nothing.
int64_t rankOf(Change& change, const std::string& uid, Board board);

/// The boards; that of a player's friends, and who these are.
PlainAnswerer ofAll, ofFriends, keepFriends;

} // namespace Boards

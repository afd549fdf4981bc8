#pragma once

#include "server/records/PlainRequest.h"

/// Leaderboards of all players by the coins they have won: today, this week, this month, and in total.
///
/// Each leaderboard lists the first hundred players. For all others, `Buckets` computes an approximate rank
/// from a few records.
namespace Boards {

enum Board { Day, Week, Month, AllTime };

void addWin(Change& change, const std::string& uid, int64_t coins);
/// Adds the wins that one server has collected to the leaderboards. Servers that share their records do this
/// only every two seconds. Otherwise, they would write to the same records all the time.
void publishWins(Change& change, const Path& collectedWins);
/// Returns the player's rank, starting from 1, or -1 if the player has won nothing.
int64_t rankOf(Change& change, const std::string& uid, Board board);

/// `listAll` and `listFriends` answer requests for the leaderboards of all players and of the caller's
/// friends. `storeFriends` stores who the caller's friends are.
PlainHandler listAll, listFriends, storeFriends;

} // namespace Boards
